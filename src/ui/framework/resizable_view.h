// The nodes of a panel that places or measures some of them itself, and has to do it again when the
// window has another size:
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
