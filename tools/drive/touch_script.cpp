/*
 * Reads touch scripts from text and plays them back as input. Parsing turns each line into one or
 * more timed actions, where taps and swipes are split into single touches, and then sorts them by
 * time. Playback performs the actions in this order and remembers the next one, so it has to be
 * called again and again with a rising time.
 */
#include "drive/touch_script.h"

#include <algorithm>
#include <sstream>

#include "engine/draw/screen.h"
#include "engine/ui/input.h"

using engine::Vector2;
using Kind = TouchAction::Kind;

namespace {

constexpr double Frame = 1 / 60.0;

// Reads the rest of the line into the values. Returns false if it contains anything else, or too
// little.
template <class... Values>
bool Read(std::istringstream& line, Values&... values) {
    std::string rest;
    // The second part succeeds only if another word follows, which makes the line invalid. Without
    // values, this just checks that the line has ended.
    return (line >> ... >> values) && !(line >> rest);
}

bool ReadAction(std::istringstream& line, TouchScript& script) {
    TouchAction action;
    std::string kind, to, in;
    if (!(line >> action.time >> kind)) return false;
    if (kind == "picture") {
        action.kind = Kind::Picture;
        if (!Read(line, action.file)) return false;
        script.actions.push_back(action);
        return true;
    }
    if (kind == "end") {
        action.kind = Kind::End;
        script.actions.push_back(action);
        // The action is already added at this point. If more words follow, it stays in the script,
        // but Parse sets the error and stops.
        return Read(line);
    }
    if (!(line >> action.position.x >> action.position.y)) return false;
    if (kind == "swipe") {
        Vector2 end;
        double seconds = 0;
        // The fixed words are read like values and compared afterwards, as in "1.5 swipe 100 200
        // to 300 200 in 0.5".
        if (!Read(line, to, end.x, end.y, in, seconds) || to != "to" || in != "in") return false;
        script.AddSwipe(action.time, action.position, end, seconds);
        return true;
    }
    if (kind == "tap") {
        // A tap is a swipe without movement. It is so short that AddSwipe adds no moves, only a
        // down and, one frame later, an up.
        script.AddSwipe(action.time, action.position, action.position, Frame);
    } else if (kind == "down" || kind == "move" || kind == "up") {
        action.kind = kind == "down" ? Kind::Down : kind == "move" ? Kind::Move : Kind::Up;
        script.actions.push_back(action);
    } else {
        return false;
    }
    return Read(line);
}

}  // namespace

std::string TouchAction::ToString() const {
    if (kind == Kind::End) return fmt::format("{:.3f} end", time);
    if (kind == Kind::Picture) return fmt::format("{:.3f} picture {}", time, file);
    const char* const word = kind == Kind::Down ? "down" : kind == Kind::Move ? "move" : "up";
    // Parse can read this form again, with the time rounded to milliseconds and the position to
    // whole numbers.
    return fmt::format("{:.3f} {} {:.0f} {:.0f}", time, word, position.x, position.y);
}

bool TouchAction::Do(int pointerId) const {
    switch (kind) {
        case Kind::Down:
            engine::Input::Down(position, pointerId);
            return true;
        case Kind::Move:
            engine::Input::Move(position, pointerId);
            return true;
        case Kind::Up:
            engine::Input::Up(position, pointerId);
            return true;
        case Kind::Picture:
            // The only action that can fail, which stops DoUntil.
            return engine::Screen::SaveFrame(file);
        case Kind::End:
            return true;
    }
    return false;
}

void TouchScript::AddSwipe(double time, Vector2 from, Vector2 to, double seconds) {
    actions.push_back({time, Kind::Down, from, {}});
    // The margin of half a frame prevents a move at the same moment as the release, which rounding
    // errors could otherwise cause. A swipe of 0.05 seconds gets moves after 1/60 and 2/60, then
    // the release at 3/60.
    for (double passed = Frame; passed < seconds - Frame / 2; passed += Frame)
        actions.push_back({time + passed,
                           Kind::Move,
                           engine::Lerp(from, to, static_cast<float>(passed / seconds)),
                           {}});
    actions.push_back({time + seconds, Kind::Up, to, {}});
}

bool TouchScript::DoUntil(double time) {
    // Performs everything that is due, so a late call catches up in order. After a failure, next
    // still points at the failed action.
    for (; !IsOver() && actions[next].time <= time; ++next)
        if (!actions[next].Do(pointerId)) return false;
    return true;
}

TouchScript TouchScript::Parse(std::string_view text) {
    TouchScript script;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // Removes a comment. Such lines and empty ones still count, so the number in the error
        // matches the text.
        line = line.substr(0, line.find('#'));
        if (line.find_first_not_of(" \t\r") == line.npos) continue;
        std::istringstream words(line);
        if (ReadAction(words, script)) continue;
        script.error = fmt::format(
            "line {}: expected SECONDS and tap X Y, swipe X Y to X Y in SECONDS or picture FILE",
            number);
        return script;
    }
    // The actions of a swipe can reach past the start of a later line, and DoUntil stops at the
    // first action that isn't due. Stable, so that actions with the same time keep the order of
    // the text.
    std::stable_sort(script.actions.begin(), script.actions.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
    return script;
}
