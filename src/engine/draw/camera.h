// The camera: converts between world and screen coordinates and selects what is drawn.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/texture.h"
#include "engine/scene/component.h"

namespace engine {

// The position and projection of a camera.
struct CameraView {
    Vector3 position, right, up, forward;
    Vector2 middle;       // of the screen or texture, in pixels
    float pixelsPerUnit;  // the size on the screen of one unit, seen from a distance of 1
    float nearPlane;

    // Returns camera coordinates: x to the right, y up, z away from the camera.
    Vector3 FromWorld(Vector3 world) const {
        const Vector3 offset = world - position;
        return {Dot(offset, right), Dot(offset, up), Dot(offset, forward)};
    }
    // Converts camera coordinates to pixels of the target. The point must be in front of the
    // camera.
    Vector2 ToScreen(Vector3 view) const { return middle + view.XY() * (pixelsPerUnit / view.z); }
};

enum class ClearFlags { Sky, Color, Nothing };

class Camera : public Component {
  public:
    // The vertical angle, in degrees. On screens narrower than 9 : 16, the camera increases it to
    // show the same width.
    float fieldOfView = 60;
    float nearPlane = 0.3f;
    int depth = 0;                    // cameras with a higher depth draw over the others
    std::vector<std::string> layers;  // the layers that it shows; empty: all
    ClearFlags clearFlags = ClearFlags::Sky;
    // The colour at the top of the sky. With ClearFlags::Color, the colour of the whole background.
    Color background{0.42f, 0.60f, 0.72f};
    Color horizon{0.80f, 0.87f, 0.88f};
    AssetRef<RenderTexture> targetTexture;  // null: draws to the screen

    // Returns the enabled camera that draws to the screen, or null if there is none. If there are
    // several, returns the one that was enabled first.
    static Camera* Main();

    // Convert between world coordinates and pixels, counted from the bottom left corner of the
    // target. z is the distance in front of the camera, negative behind it.
    Vector3 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector3 screen) const;
    // Converts a point like WorldToScreen(), but x and y range from 0 to 1 across the target.
    Vector3 WorldToViewport(Vector3 world) const;
    // Returns the ray from the camera through this pixel.
    Ray ScreenRay(Vector2 screen) const;

    // Returns the size of the texture or screen that this camera draws to, in pixels.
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
