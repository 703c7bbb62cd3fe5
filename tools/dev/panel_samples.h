// Sample content for screenshots of panels. The screenshots show the player in samples/player.json,
// who is in the middle of the game. A panel that needs no arguments needs no sample. The samples
// for all other panels are in samples/, one file for each folder of panels.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "ui/panels/lobby.h"

namespace dev {

class Lobby;

// What is open behind the panel.
enum class Behind {
    Home,            // the home page
    NewPlayersHome,  // the home page of a new player, which the sample opens
    Match,           // a running match
    Nothing,         // only the character in the lobby
};

struct PanelSample {
    const PanelInfo& (*panel)();
    void (*show)();  // opens the panel with sample content
    Behind behind = Behind::Home;
    double seconds = 3;  // time between opening and screenshot
};

struct PanelSamples {
    PanelSamples(std::initializer_list<PanelSample> samples);
};

// Saves the account of a player in samples/, such as "player". This player has seen all stories
// and all guides except those in the account's "guides". Returns the path of the file.
std::string SaveSamplePlayer(const std::string& name);

// Opens a panel on its tab of the lobby.
void OnTab(Tab tab, const std::function<void()>& open);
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

// Something that rarely happens, for example during a match. The step "show NAME" of a walk lets it
// happen.
struct Event {
    const char* name;
    void (*show)();
};
struct Events {
    Events(std::initializer_list<Event> events);
};
// Throws if there is no event with this name.
void ShowEvent(const std::string& name);

}  // namespace dev
