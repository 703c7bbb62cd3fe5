// What panels are asked to show when only their picture is wanted: as whoever opens them would. A
// panel that shows itself without being asked needs no sample.
#pragma once

#include "ui/framework/panel.h"

namespace dev {

struct PanelSample {
    const PanelInfo& (*panel)();
    void (*show)();
    bool isInMatch = false;
};

// Null when there is none.
const PanelSample* FindPanelSample(const PanelInfo& panel);

}  // namespace dev
