// The UI: canvases, which show the nodes below them, and what those nodes can do.
//
//   rectangle.h                       where a node is
//   image.h, text.h, particle_image.h, mask.h: what is seen
//   button.h, toggle.h, slider.h, input_field.h, scroll_view.h, drop_down.h
//   layout.h                          rows, columns and grids that place their children
//   event_system.h, pointer_event.h   who is under a finger, and what it is told
//   input.h                           what the fingers, the mouse and the keys do
//
// Fields may be set at any time, by code, tweens, clips and templates alike. Nobody has to be told:
// each frame, after all hooks, the canvases look for what changed, lay out and draw. Who needs the
// outcome earlier asks a method (Rect(), PreferredSize()), which looks first, or calls
// UpdateCanvases(). A field that is set tells no listener; a method that sets (SetValue, SetOn)
// tells them, as a finger would.
//
// A class of one's own is noticed the same way when it describes its fields (see graphic.h).
//
// The world of a canvas is the screen, whether it has a camera or not: positions are pixels, y up.
// Within a node they are units of its canvas.
#pragma once

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

namespace engine {

enum class RenderMode { Overlay, Camera };

class Canvas : public Component {
  public:
    // Canvases of a camera lie below all overlays. Among equals the higher sorting order is in
    // front, then the smaller plane distance, then the younger canvas.
    RenderMode renderMode = RenderMode::Overlay;
    int sortingOrder = 0;
    float planeDistance = 100;
    Ref<Camera> worldCamera;
    // The screen is as many units wide and high, or more along one side.
    Vector2 referenceResolution{750, 1334};
    // A canvas below another: sorted by its own order instead of staying among its neighbours.
    bool overrideSorting = false;

    // Pixels of the screen for each unit.
    float ScaleFactor() const;
    // The uppermost above this one, or itself.
    Canvas& Root() const;
    // Takes the screen's size now; each frame does it. Nothing for a canvas below another.
    void FitScreen();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Canvas, (Component),
                         (renderMode, sortingOrder, planeDistance, worldCamera, referenceResolution,
                          overrideSorting),
                         (), ())
};
BOOST_DESCRIBE_ENUM(RenderMode, Overlay, Camera)

// Holds for its node and all below it.
class CanvasGroup : public Component {
  public:
    float alpha = 1;
    bool interactable = true;
    bool blocksInput = true;  // else fingers reach what lies behind

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (alpha, interactable, blocksInput), (), ())
};

// Notices, lays out and resizes now what the end of the frame would.
void UpdateCanvases();

}  // namespace engine
