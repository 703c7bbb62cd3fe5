// What panels are asked to show when only their picture is wanted: as whoever opens them would. A
// panel that shows itself without being asked needs no sample. They stand in samples/, a file for
// each room.
#pragma once

#include <initializer_list>

#include "ui/framework/panel.h"

namespace dev {

struct PanelSample {
    const PanelInfo& (*panel)();
    void (*show)();
    bool isInMatch = false;
};

struct PanelSamples {
    PanelSamples(std::initializer_list<PanelSample> samples);
};

// Null when there is none.
const PanelSample* FindPanelSample(const PanelInfo& panel);

}  // namespace dev
