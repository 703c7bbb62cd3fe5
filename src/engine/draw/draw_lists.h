// Who takes part in drawing at the moment.
#pragma once

#include "engine/draw/camera.h"
#include "engine/draw/drawable.h"
#include "engine/draw/light.h"

namespace engine {

struct DrawLists {
    std::vector<Camera*> cameras;  // the oldest first, as all of these
    std::vector<Drawable*> drawables;
    std::vector<Light*> lights;

    static DrawLists& Get();
};

}  // namespace engine
