// Pictures as files. None of this fails: what cannot be shown is a box with its name on it.
#pragma once

#include <span>

#include "engine/draw/batch.h"

namespace engine {

// From the bytes of a PNG, JPEG or the like; null, with a warning that names it, when it is none.
AssetRef<Texture> DecodePicture(std::span<const std::uint8_t> file, const std::string& name);
// The same for those that anybody may have made: PNG, JPEG, GIF, WebP and BMP of at most 2048 x
// 2048 pixels that take no longer than such pictures do. Of a GIF that moves it takes the first
// frame.
AssetRef<Texture> DecodeWebPicture(std::span<const std::uint8_t> file, const std::string& name);
AssetRef<Texture> LoadPicture(const std::string& path);
// The box that stands for a picture that is not there.
AssetRef<Texture> MissingPicture(const std::string& name, int width = 128, int height = 128);
void AddMissingPicture(Batch& batch, const Rect& place, std::string_view name, Color color = {});

// Whether it could be written; when not, a warning says why.
bool SavePicture(const Texture& texture, const std::string& path);

}  // namespace engine
