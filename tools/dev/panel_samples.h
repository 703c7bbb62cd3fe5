// What panels are asked to show when only their picture is wanted: as whoever opens them would. A
// panel that shows itself without being asked needs no sample. They stand in samples/, a file for
// each room.
#pragma once

#include <initializer_list>
#include <vector>

#include "ui/panels/panel.h"

namespace dev {

class Lobby;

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

// Pages that are no panels: they stand by themselves in the scene.
struct PageSample {
    const char* name;
    void (*show)(Lobby& lobby);
    void (*close)();
};

struct PageSamples {
    PageSamples(std::initializer_list<PageSample> samples);
};
const std::vector<PageSample>& AllPageSamples();

}  // namespace dev
