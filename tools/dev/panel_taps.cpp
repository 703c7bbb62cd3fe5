/*
 * Reads walks from a text file and performs their steps in the running game. LoadWalks splits the
 * file into plain strings without checking them; Perform then chooses the action by how a string
 * begins, and takes whatever matches no known form as the name of a button. Input is sent first
 * and frames are run afterwards through the lobby, so the game can react before the next step. A
 * button that can't be tapped makes Perform return false, while a rejected notification or an
 * unreadable number ends it with an exception.
 */
#include "panel_taps.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <set>
#include <sstream>
#include <stdexcept>

#include "config/tables/item_conf.h"
#include "core/utils/input_utils.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "drive/swipe_player.h"
#include "drive/touch_script.h"
#include "drive/ui_navigator.h"
#include "engine/draw/screen.h"
#include "engine/files/files.h"
#include "engine/tasks/step.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input.h"
#include "lobby.h"
#include "match/battle_manager.h"
#include "panel_samples.h"

namespace {

// Returns the names of all buttons that can be tapped, in the format of the steps.
std::set<std::string> TappableButtons() {
    // A button that is smaller than this can lie between the points and be missing from the
    // result. A screen of 540x960 pixels needs 45 * 80 = 3600 checks.
    constexpr float Distance = 12;  // between the points that are checked, in pixels
    constexpr std::string_view Clone = "(Clone)";
    std::set<std::string> buttons;
    const engine::Vector2 screen = engine::Screen::Size();
    for (float x = 0; x < screen.x; x += Distance)
        for (float y = 0; y < screen.y; y += Distance) {
            const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt({x, y});
            if (hits.empty()) continue;
            const engine::SceneObject* const node =
                engine::EventSystem::FindHandler<engine::PointerClickHandler>(hits.front().object);
            if (!node) continue;
            // The loop doesn't stop at the first match, so the outermost clone above the node, or
            // the node itself, gives the prefix. A node "Close" somewhere in "Shop(Clone)" becomes
            // "Shop/Close"; without any clone the name stands alone.
            const engine::SceneObject* view = nullptr;
            for (const engine::SceneObject* parent = node; parent; parent = parent->Parent())
                if (parent->Name().ends_with(Clone)) view = parent;
            const std::string panel =
                view ? view->Name().substr(0, view->Name().size() - Clone.size()) + "/" : "";
            buttons.insert(panel + node->Name());
        }
    return buttons;
}

// Swipes over more than half the screen. `movement` is the direction, and optionally the height of
// the swipe's middle, in percent of the screen from below.
void Swipe(const dev::Lobby& lobby, const std::string& movement) {
    std::istringstream words(movement);
    std::string direction;
    float height = 0;
    // Reading fails if there is only a direction, and the height would remain 0, at the bottom
    // edge. So "left" swipes across the middle, and "left 30" at 30 percent.
    if (!(words >> direction >> height)) height = 50;
    const engine::Vector2 screen = engine::Screen::Size();
    const engine::Vector2 middle{screen.x * 0.5f, screen.y * height * 0.01f};
    // This is half the way, so a swipe covers 60 percent of the screen: on a width of 540, "right"
    // goes from x = 108 to 432. Any word other than the three that are checked swipes down.
    const engine::Vector2 half = direction == "right"  ? engine::Vector2{screen.x * 0.3f, 0}
                                 : direction == "left" ? engine::Vector2{-screen.x * 0.3f, 0}
                                 : direction == "up"   ? engine::Vector2{0, screen.y * 0.3f}
                                                       : engine::Vector2{0, -screen.y * 0.3f};
    TouchScript gesture;
    gesture.AddSwipe(0, middle - half, middle + half, 0.4);
    // The touches that are due are sent before each frame runs, so the game sees the finger move
    // over several frames instead of jumping to the end.
    for (double time = 0; !gesture.IsOver(); time += 1 / 60.0) {
        gesture.DoUntil(time);
        lobby.RunFast(1 / 60.0);
    }
}

// Presses a point for a moment: some nodes show something only while they are pressed. `place` is
// in percent of the screen's width and height, from below.
void Press(const dev::Lobby& lobby, const std::string& place) {
    std::istringstream numbers(place);
    engine::Vector2 point;
    numbers >> point.x >> point.y;
    // For example, "50 25" on a screen of 540x960 pixels becomes the point (270, 240).
    point = point * engine::Screen::Size() * 0.01f;
    engine::Input::Down(point);
    lobby.RunFast(0.1);
    engine::Input::Up(point);
}

// Plays the match on the screen.
void Play(const dev::Lobby& lobby, double seconds) {
    constexpr double Frame = 1 / 60.0;
    constexpr int Seed = 1;
    SwipePlayer player(Seed);
    // Stops when the time is up or the match ends, whichever is first. If no match is running,
    // nothing happens, and the step still counts as done.
    for (double time = 0; time < seconds && BattleManager::GetInstance().isInBattle;
         time += Frame) {
        player.Update(time);
        lobby.RunFast(Frame);
    }
}

// `step` is a button, or "#3 " and a button: the third one with this name.
bool Tap(const dev::Lobby& lobby, const std::string& step) {
    constexpr double MaxSeconds = 6, Interval = 0.1;
    const bool isNumbered = step.starts_with('#');
    // "#3 Buy" gives index 2 and the button "Buy"; std::stoul stops reading at the space, and
    // throws if no number follows the "#".
    const std::size_t index = isNumbered ? std::stoul(step.substr(1)) - 1 : 0;
    const std::string button = isNumbered ? step.substr(step.find(' ') + 1) : step;
    lobby.RunFast(0.2);  // otherwise, the game could take this tap for a double tap
    // Tries again every 0.1 seconds, because the button may appear only after an animation or a
    // response. A button that never appears costs about six seconds of game time.
    for (double time = 0; time < MaxSeconds; time += Interval) {
        lobby.RunFast(Interval);
        if (InputUtils::InputBlock() > 0) continue;
        const std::vector<engine::Vector2> points = UiNavigator::FindButtons(button);
        // Fewer buttons than needed is not yet a failure: the missing one may appear in a later
        // frame.
        if (index >= points.size()) continue;
        engine::Input::Tap(points[index]);
        return true;
    }
    return false;
}

// Turns the message that the lobby returns into an exception, so a bad notification is not
// mistaken for a button that can't be tapped.
void Notify(dev::Lobby& lobby, const std::string& name, const std::string& json) {
    const std::string error = lobby.Notify(name, json);
    if (!error.empty()) throw std::runtime_error(name + ": " + error);
}

// Takes all items from the player, with a notification of the server. The experience stays, because
// the player's level depends on it.
void TakeAllItems(dev::Lobby& lobby) {
    std::vector<std::string> items;
    for (const auto& [id, item] : Datas().itemDatas->itemsMap)
        if (id != ItemConfManager::expID) items.push_back(fmt::format(R"({{"id": {}}})", id));
    // Doubled braces are literal ones in fmt. Items 5 and 7 become {"items": [{"id": 5}, {"id":
    // 7}]}: each entry has an id, but no amount.
    Notify(lobby, "NotifyItems", fmt::format(R"({{"items": [{}]}})", fmt::join(items, ", ")));
}

}  // namespace

std::vector<dev::Walk> dev::LoadWalks() {
    std::vector<Walk> walks;
    std::istringstream lines(*engine::ReadFile("tools/dev/samples/taps.txt"));
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#')) continue;
        // An indented line adds steps to the walk above it; any other line begins a new walk.
        const bool continues = line.starts_with(' ');
        std::istringstream words(line);
        if (!continues) {
            Walk& walk = walks.emplace_back();
            std::getline(words, walk.start, ':');
            // "Shop of rich: Buy" starts at "Shop" with the player "rich". Without " of ", `of` is
            // npos, and the std::min below keeps the whole text.
            const std::size_t of = walk.start.find(" of ");
            walk.player = of == line.npos ? "player" : walk.start.substr(of + 4);
            walk.start.resize(std::min(of, walk.start.size()));
        }
        if (walks.empty())
            throw std::runtime_error("tools/dev/samples/taps.txt: the first walk has no panel");
        std::vector<std::string>& steps = walks.back().steps;
        std::string rest;
        std::getline(words >> std::ws, rest);
        // Splits at each ", ", so no step may contain this, not even in its JSON. "A, B -> C"
        // becomes the steps "A", "B" and "-> C": the arrow stays in front, which keeps the two
        // kinds of arrow apart.
        for (std::size_t end = 0; end != rest.npos; rest.erase(0, end + 2)) {
            end = rest.find(", ");
            const std::string step = rest.substr(0, end);
            const std::size_t arrow = std::min(step.find(" -> "), step.find(" => "));
            steps.push_back(step.substr(0, arrow));
            if (arrow != step.npos) steps.push_back(step.substr(arrow + 1));
        }
    }
    return walks;
}

// The order of the cases matters, because tapping comes last: a button called "code" can't be
// reached by its plain name, but "#1 code" matches no other form and taps it.
bool dev::Perform(Lobby& lobby, const std::string& step) {
    if (step.starts_with('"')) {
        engine::Input::Type(std::string_view(step).substr(1, step.size() - 2));
    } else if (step == "code") {
        engine::Input::Type(lobby.VerificationCode());
    } else if (step.starts_with("swipe ")) {
        Swipe(lobby, step.substr(6));
    } else if (step.starts_with("at ")) {
        Press(lobby, step.substr(3));
    } else if (step.starts_with("wait ")) {
        lobby.RunFast(std::stod(step.substr(5)));
    } else if (step.starts_with("sleep ")) {
        // Unlike "wait", this makes a single engine step, with 0 where a frame would have its
        // length.
        engine::Step(0, std::stod(step.substr(6)));
    } else if (step.starts_with("play ")) {
        Play(lobby, std::stod(step.substr(5)));
    } else if (step.starts_with("show ")) {
        ShowEvent(step.substr(5));
    } else if (step == "poor") {
        TakeAllItems(lobby);
    } else if (step.starts_with("Notify")) {
        const std::size_t space = step.find(' ');
        // Only the first space separates the name from the JSON, so the JSON itself can contain
        // spaces.
        Notify(lobby, step.substr(0, space), step.substr(space + 1));
    } else if (!Tap(lobby, step)) {
        // The list is made after Tap has given up, so it shows what is on the screen at the end of
        // the wait.
        fmt::print(stderr, "{} can't be tapped, only {}\n", step,
                   fmt::join(TappableButtons(), ", "));
        return false;
    }
    lobby.RunFast(0.2);
    return true;
}
