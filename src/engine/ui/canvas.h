// The UI. A canvas shows a tree of nodes. A node has a position and size, and components that draw
// it or react to the player:
//
//   rectangle.h                       the position and size of a node
//   image.h, text.h, particle_image.h, mask.h: the visible components
//   button.h, toggle.h, slider.h, input_field.h, scroll_view.h, drop_down.h
//   layout.h                          rows, columns and grids that place their children
//   event_system.h, pointer_event.h   which node is touched, and the events that it receives
//   input.h                           the state of touches, mouse and keys
//
// Code, tweens, clips and templates can set the fields of components at any time. At the end of
// each frame, the canvases find the changed fields, update the layouts and draw. Getters such as
// Rect() and PreferredWidth() use the changed fields at once. To update a layout at once, call
// RebuildLayout().
//
// Setting a field does not call listeners. SetValue() and SetOn() call them, like a change by the
// player.
//
// Your own graphics and layouts work in the same way if they describe their fields (see graphic.h).
//
// World coordinates are screen pixels with y up, even if the canvas has a camera. Coordinates
// within a node are units of its canvas.
#pragma once

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

namespace engine {

enum class RenderMode { Overlay, Camera };

class Canvas : public Component {
  public:
    // Overlays are in front of all canvases that have a camera. Within each of the two kinds:
    // - the canvas with the highest sortingOrder is in front
    // - if these are equal, the one with the smallest planeDistance
    // - if these are equal too, the one that was enabled last
    RenderMode renderMode = RenderMode::Overlay;
    int sortingOrder = 0;
    float planeDistance = 100;
    Ref<Camera> worldCamera;
    // The smallest size of the canvas in its own units. If the screen has another aspect ratio, the
    // canvas is wider or higher.
    Vector2 referenceResolution{750, 1334};
    // Only for a canvas inside another one. true: its own sortingOrder decides what it covers.
    // false: it is drawn at its place in the tree.
    bool overrideSorting = false;

    // Returns the screen pixels per unit.
    float ScaleFactor() const;
    // Returns the outermost canvas around this one, or this one if no other is around it.
    Canvas& Root() const;
    // Adapts the canvas to the current screen size, which also happens in each frame. Does nothing
    // if the canvas is inside another one.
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

// Settings that apply to the node of this component and to all nodes below it.
class CanvasGroup : public Component {
  public:
    float alpha = 1;
    bool interactable = true;
    bool blocksInput = true;  // false: touches reach the nodes behind

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (alpha, interactable, blocksInput), (), ())
};

}  // namespace engine
