// Lists of the enabled cameras, drawables and lights, from which each frame is drawn.
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/drawable.h"
#include "engine/draw/light.h"

namespace engine {

struct DrawLists {
    // All lists are in the order in which the components were enabled.
    std::vector<Camera*> cameras;
    std::vector<Drawable*> drawables;
    std::vector<Light*> lights;

    static DrawLists& Get();
};

}  // namespace engine
