// What SDL has decoded, on its way to the game: for the engine's own files only.
#pragma once

#include <SDL_surface.h>

#include "engine/draw/texture.h"

namespace engine {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Null, with a warning that names the picture, when there is none.
AssetRef<Texture> ToTexture(Surface surface, const std::string& name);

}  // namespace engine
