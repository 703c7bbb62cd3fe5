// Reads and writes image files. An image that can't be loaded can be replaced by a placeholder: a
// box with the name of the file.
#pragma once

#include <span>

#include "engine/draw/batch.h"

namespace engine {

// Decodes the contents of a PNG, JPEG or similar file. Logs a warning and returns null on failure.
AssetRef<Texture> DecodePicture(std::span<const std::uint8_t> file, const std::string& name);
// Decodes an image from the internet, whose contents may be harmful. Accepts PNG, JPEG, GIF, WebP
// and BMP with at most 2048 x 2048 pixels, and stops when decoding takes too long. An animated GIF
// gives its first frame.
AssetRef<Texture> DecodeWebPicture(std::span<const std::uint8_t> file, const std::string& name);
// Loads an image file. If this fails, returns a box with the name of the file.
AssetRef<Texture> LoadPicture(const std::string& path);
// Returns the image that replaces a missing one: a box with this name.
AssetRef<Texture> MissingPicture(const std::string& name, int width = 128, int height = 128);
// Draws a box with this name, in place of a missing image.
void AddMissingPicture(Batch& batch, const Rect& rect, std::string_view name, Color color = {});

// Writes a PNG file. Returns the error, or an empty string.
std::string WritePicture(const Texture& texture, const std::string& path);
// Writes a PNG file. Logs a warning and returns false on failure.
bool SavePicture(const Texture& texture, const std::string& path);

}  // namespace engine
