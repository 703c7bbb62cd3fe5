// Looks at the world: what is where on the screen, and what of it is drawn.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/texture.h"
#include "engine/scene/component.h"

namespace engine {

// Where a camera stands and how it projects.
struct CameraView {
    Vector3 position, right, up, forward;
    Vector2 middle;       // of the picture, in pixels
    float pixelsPerUnit;  // at distance 1
    float nearPlane;

    // To the right, up and away from the camera.
    Vector3 FromWorld(Vector3 world) const {
        const Vector3 offset = world - position;
        return {Dot(offset, right), Dot(offset, up), Dot(offset, forward)};
    }
    // Only for what lies in front.
    Vector2 ToScreen(Vector3 view) const { return middle + view.XY() * (pixelsPerUnit / view.z); }
};

enum class ClearFlags { Sky, Color, Nothing };

class Camera : public Component {
  public:
    float fieldOfView = 60;  // degrees from the lower to the upper edge, at 9 : 16 or wider
    float nearPlane = 0.3f;
    int depth = 0;                    // cameras with a higher one draw over the others
    std::vector<std::string> layers;  // what it shows; none named: everything
    ClearFlags clearFlags = ClearFlags::Sky;
    Color background{0.42f, 0.60f, 0.72f};  // a sky runs from this, above, to the horizon's colour
    Color horizon{0.80f, 0.87f, 0.88f};
    AssetRef<RenderTexture> targetTexture;  // instead of the screen

    // The oldest live camera that draws to the screen; null when there is none.
    static Camera* Main();

    // Pixels from the bottom left corner, and in z the distance in front of the camera; below 0:
    // behind it.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    // The same with 0 to 1 from edge to edge.
    Vector3 WorldToViewport(Vector3 world) const;
    Ray ScreenRay(Vector2 screen) const;

    // Of what it draws to, in pixels.
    Vector2 TargetSize() const;
    CameraView View() const;

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (fieldOfView, nearPlane, depth, layers, clearFlags, background, horizon),
                         (), ())
};
BOOST_DESCRIBE_ENUM(ClearFlags, Sky, Color, Nothing)

}  // namespace engine
