// Converts between images of SDL and textures. Only for the engine's own files.
#pragma once

#include <SDL_surface.h>

#include "engine/draw/texture.h"

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Returns null if the surface is null, and logs a warning with the name.
AssetRef<Texture> ToTexture(Surface surface, const std::string& name);
// Returns null if there is no memory left.
Surface ToSurface(const Texture& texture);

}  // namespace engine
