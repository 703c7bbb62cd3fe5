// Sample content for screenshots of panels. A panel that needs no arguments needs no sample. The
// samples are in samples/, one file for each folder of panels.
#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "ui/panels/panel.h"

namespace dev {

class Lobby;

struct PanelSample {
    const PanelInfo& (*panel)();
    void (*show)();          // opens the panel with sample content
    bool isInMatch = false;  // whether the panel needs a running match
    double seconds = 1;      // time between opening and screenshot
};

struct PanelSamples {
    PanelSamples(std::initializer_list<PanelSample> samples);
};

// Opens the home page of a player who has reached this level of the map, without a story in front.
void OpenHome(int level, std::function<void()> opened = {});

// Returns the sample for this panel, or null.
const PanelSample* FindPanelSample(const PanelInfo& panel);

// A page that is not a panel of the game, such as the login pages of the account SDK.
struct PageSample {
    const char* name;
    void (*show)(Lobby& lobby);
};

struct PageSamples {
    PageSamples(std::initializer_list<PageSample> samples);
};
const std::vector<PageSample>& AllPageSamples();

}  // namespace dev
