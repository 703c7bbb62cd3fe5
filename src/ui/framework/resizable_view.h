// The base class for the nodes of panels that calculate positions or sizes themselves and have to
// repeat that when the window is resized:
//
//   nodes.onResized.Add(GetLife(), [this] { PlaceImage(); });
#pragma once

#include "engine/ui/listeners.h"
#include "ui/framework/ui_view.h"

class ResizableViewProperties : public UIViewProperties {
  public:
    engine::Listeners<> onResized{*this};

    void OnRectangleResized() override { onResized.Call(); }
};
