#include "drive/monkey_tester.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/utils/input_utils.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "match/battle_manager.h"

using engine::SceneObject;
using engine::Vector2;

namespace {

std::string PathOf(const SceneObject& object) {
    std::string path = object.Name();
    for (const SceneObject* above = object.Parent(); above && above->Parent();
         above = above->Parent())
        path = above->Name() + "/" + path;
    return path;
}

}  // namespace

MonkeyTester::MonkeyTester(unsigned seed) : random_(seed) {
    // Only the button of the first screen: the page of a level has one with the same name.
    std::ranges::replace(firstLogin_.way, std::string("startBtn"),
                         std::string("UIAppEntry(Clone)/startBtn"));
}

std::vector<MonkeyTester::Place> MonkeyTester::Places() {
    constexpr int Looks = 60;
    std::vector<Place> places;
    std::vector<engine::Hit> hits;
    const Vector2 screen = engine::Screen::Size();
    for (int i = 0; i < Looks; ++i) {
        const Vector2 point{screen.x * static_cast<float>(Draw(1000)) / 1000,
                            screen.y * static_cast<float>(Draw(1000)) / 1000};
        engine::EventSystem::HitsAt(point, hits);
        SceneObject* const target =
            hits.empty() ? nullptr
                         : engine::EventSystem::FindHandler<engine::PointerClickHandler>(
                               hits.front().object);
        if (target && std::ranges::find(places, target, &Place::target) == places.end())
            places.push_back({target, point});
    }
    return places;
}

void MonkeyTester::Move(double seconds) {
    time_ += seconds;
    if (BattleManager::GetInstance().isInBattle) {
        if (!player_) {
            player_.emplace(static_cast<int>(random_() % 1000));
            ++matches_;
            matchStart_ = time_;
        }
        constexpr double LongestMatch = 20 * 60;
        if (time_ - matchStart_ > LongestMatch) stuck_ = "a match has not ended for twenty minutes";
        player_->Move(time_);
        lastReaction_ = time_;
        // Sometimes taps something during the match, even the button that leaves it.
        if (time_ < nextTap_) return;
        nextTap_ = time_ + 90;
        return Act();
    }
    player_.reset();
    swipe_.DoUntil(time_);
    if (time_ < nextTap_ || !swipe_.IsOver()) return;
    nextTap_ = time_ + 0.3 + 0.1 * Draw(12);
    if (const std::string next = firstLogin_.Next(); !next.empty() && Draw(4) > 0) {
        FirstLogin::Tap(next);
        AddTap(next);
        return CheckProgress(true);
    }
    Act();
}

// Returns one of the places, mostly the one that was tapped least, so that all pages are visited.
const MonkeyTester::Place& MonkeyTester::Choose(const std::vector<Place>& places) {
    const auto any = places.begin() + Draw(static_cast<int>(places.size()));
    if (Draw(3) == 0) return *any;
    return *std::ranges::min_element(places, {}, [this](const Place& place) {
        const auto known = tapCounts_.find(PathOf(*place.target));
        return known == tapCounts_.end() ? 0 : known->second;
    });
}

void MonkeyTester::Act() {
    const std::vector<Place> places = Places();
    CheckProgress(!places.empty());
    // If nothing can be tapped, there may be a ball bag, which is opened with a swipe.
    if (places.empty() || InputUtils::InputBlock() > 0) return Swipe(engine::Screen::Size() * 0.5f);
    const Place& place = Choose(places);
    AddTap(PathOf(*place.target));
    ++tapCounts_[lastTaps_.back()];
    const bool isField = place.target->Get<engine::InputField>();
    ++taps_;
    if (Draw(12) == 0) return Swipe(place.point);
    engine::Input::Tap(place.point);
    static constexpr const char* Words[] = {"13800000001", "小羽毛", "<b>", "123456", "🏸"};
    if (isField) engine::Input::Type(Words[Draw(std::size(Words))]);
}

// Swipes half the screen's width, mostly vertically, in the direction that has more room.
void MonkeyTester::Swipe(Vector2 from) {
    const Vector2 screen = engine::Screen::Size();
    const float way = screen.x * 0.5f;
    Vector2 to = from;
    if (Draw(3) == 0)
        to.x += from.x > screen.x * 0.5f ? -way : way;
    else
        to.y += from.y > screen.y * 0.5f ? -way : way;
    swipe_ = {};
    swipe_.AddSwipe(time_, from, to, 0.3);
}

void MonkeyTester::AddTap(std::string step) {
    constexpr std::size_t Most = 40;
    if (lastTaps_.size() == Most) lastTaps_.erase(lastTaps_.begin());
    lastTaps_.push_back(std::move(step));
}

// Reports an error if nothing could be tapped for a minute. Loading, searching and animations take
// less.
void MonkeyTester::CheckProgress(bool hasPlaces) {
    const bool isBlocked = InputUtils::InputBlock() > 0, isFrozen = engine::Clock::TimeScale() == 0;
    if (hasPlaces && !isBlocked && !isFrozen) lastReaction_ = time_;
    constexpr double Longest = 60;
    if (time_ - lastReaction_ < Longest) return;
    stuck_ = isBlocked  ? "fingers have been blocked for a minute"
             : isFrozen ? "time has stood still for a minute"
                        : "nothing on the screen has answered for a minute";
}
