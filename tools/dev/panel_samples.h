// Sample content for screenshots of panels. The screenshots show the player in samples/player.json,
// who is in the middle of the game. A panel that needs no arguments needs no sample. The others are
// in samples/, one file for each folder of panels.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "ui/panels/panel.h"

namespace dev {

class Lobby;

struct PanelSample {
    const PanelInfo& (*panel)();
    void (*show)();            // opens the panel with sample content
    bool isInMatch = false;    // whether the panel needs a running match
    double seconds = 3;        // time between opening and screenshot
    bool isNewPlayer = false;  // whether the panel is only shown to new players
};

struct PanelSamples {
    PanelSamples(std::initializer_list<PanelSample> samples);
};

// Saves the account of the player in samples/player.json, who has seen all stories and guides.
// Returns the path of the file.
std::string SaveSamplePlayer();

// Opens the home page.
void OpenHome(std::function<void()> opened = {});
// Opens the home page of a new player who has won the first level, without a story in front.
void OpenNewPlayersHome(std::function<void()> opened = {});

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
