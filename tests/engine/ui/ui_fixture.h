#pragma once

#include "engine/draw/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/rectangle.h"
#include "support/engine_test.h"

namespace engine {

// Fixture with an event system and a canvas of 750 x 1334 units, one per pixel of the screen.
class UiTest : public EngineTest {
  protected:
    UiTest() {
        Screen::SetSize(750, 1334);
        events.AddComponent<EventSystem>();
        canvas.AddComponent<Canvas>();
    }

    template <class T>
    T& Add(SceneObject& parent, Rect place, std::string name = "Node") {
        T& component = SceneObject::Create(std::move(name), &parent).AddComponent<T>();
        Rectangle& rectangle = component.Object().template GetOrAdd<Rectangle>();
        // `place` is measured from the bottom left corner of the canvas.
        rectangle.anchorMin = rectangle.anchorMax = rectangle.pivot = {};
        rectangle.anchoredPosition = {place.x, place.y};
        rectangle.sizeDelta = {place.width, place.height};
        return component;
    }
    static void Frame() { Step(1 / 60.0); }
    void Tap(Vector2 position) {
        Input::Tap(position);
        Frame();
    }

    SceneObject& events = SceneObject::Create("Events");
    SceneObject& canvas = SceneObject::Create("Canvas");
};

}  // namespace engine
