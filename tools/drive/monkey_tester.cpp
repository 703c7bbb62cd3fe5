#include "drive/monkey_tester.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/utils/input_utils.h"
#include "drive/clumsy_player.h"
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
    for (const SceneObject* parent = object.Parent(); parent && parent->Parent();
         parent = parent->Parent())
        path = parent->Name() + "/" + path;
    return path;
}

}  // namespace

MonkeyTester::MonkeyTester(unsigned seed) : random_(seed) {
    // Taps the start button only on the first screen, because the page of a level has a button with
    // the same name.
    std::ranges::replace(firstLogin_.buttons, std::string("startBtn"),
                         std::string("UIAppEntry(Clone)/startBtn"));
}

std::vector<MonkeyTester::Target> MonkeyTester::FindTargets() {
    constexpr int Samples = 60;
    std::vector<Target> targets;
    std::vector<engine::Hit> hits;
    const Vector2 screen = engine::Screen::Size();
    for (int i = 0; i < Samples; ++i) {
        const Vector2 point{screen.x * static_cast<float>(Draw(1000)) / 1000,
                            screen.y * static_cast<float>(Draw(1000)) / 1000};
        engine::EventSystem::HitsAt(point, hits);
        SceneObject* const node =
            hits.empty() ? nullptr
                         : engine::EventSystem::FindHandler<engine::PointerClickHandler>(
                               hits.front().object);
        if (node && std::ranges::find(targets, node, &Target::node) == targets.end())
            targets.push_back({node, point});
    }
    return targets;
}

void MonkeyTester::Update(double seconds) {
    time_ += seconds;
    if (BattleManager::GetInstance().isInBattle) {
        if (!player_) {
            const int seed = static_cast<int>(random_() % 1000);
            // Plays every other match well, to win some and reach further levels.
            player_ = ++matches_ % 2 == 0 ? std::make_unique<SwipePlayer>(seed)
                                          : std::make_unique<ClumsyPlayer>(seed);
            matchStart_ = time_;
        }
        constexpr double MaxMatchTime = 20 * 60;
        if (time_ - matchStart_ > MaxMatchTime) stuck_ = "a match has taken more than 20 minutes";
        player_->Update(time_);
        lastReaction_ = time_;
        // Taps something during the match now and then. This may even be the button that leaves the
        // match.
        if (time_ < nextTap_) return;
        nextTap_ = time_ + 90;
        return TapSomething();
    }
    if (player_) nextTap_ = time_;  // after the match, taps are frequent again
    player_.reset();
    swipe_.DoUntil(time_);
    if (time_ < nextTap_ || !swipe_.IsOver()) return;
    nextTap_ = time_ + 0.3 + 0.1 * Draw(12);
    if (const std::string next = firstLogin_.Next(); !next.empty() && Draw(4) > 0) {
        FirstLogin::Tap(next);
        AddTap(next);
        return CheckProgress(true);
    }
    TapSomething();
}

// Returns one of the nodes, mostly the one that was tapped least, so that all pages are visited.
const MonkeyTester::Target& MonkeyTester::Choose(const std::vector<Target>& targets) {
    const auto randomTarget = targets.begin() + Draw(static_cast<int>(targets.size()));
    if (Draw(3) == 0) return *randomTarget;
    return *std::ranges::min_element(targets, {}, [this](const Target& target) {
        const auto known = tapCounts_.find(PathOf(*target.node));
        return known == tapCounts_.end() ? 0 : known->second;
    });
}

void MonkeyTester::TapSomething() {
    const std::vector<Target> targets = FindTargets();
    CheckProgress(!targets.empty());
    // If nothing can be tapped, a ball bag may be on the screen, which is opened with a swipe.
    if (targets.empty() || InputUtils::InputBlock() > 0)
        return Swipe(engine::Screen::Size() * 0.5f);
    const Target& target = Choose(targets);
    AddTap(PathOf(*target.node));
    ++tapCounts_[lastTaps_.back()];
    const bool isField = target.node->Get<engine::InputField>();
    ++taps_;
    if (Draw(12) == 0) return Swipe(target.point);
    engine::Input::Tap(target.point);
    static constexpr const char* Words[] = {"13800000001", "小羽毛", "<b>", "123456", "🏸"};
    if (isField) engine::Input::Type(Words[Draw(std::size(Words))]);
}

// Swipes half the screen's width, mostly vertically, in the direction that has more room.
void MonkeyTester::Swipe(Vector2 from) {
    const Vector2 screen = engine::Screen::Size();
    const float distance = screen.x * 0.5f;
    Vector2 to = from;
    if (Draw(3) == 0)
        to.x += from.x > screen.x * 0.5f ? -distance : distance;
    else
        to.y += from.y > screen.y * 0.5f ? -distance : distance;
    swipe_ = {};
    swipe_.AddSwipe(time_, from, to, 0.3);
}

void MonkeyTester::AddTap(std::string path) {
    constexpr std::size_t MaxTaps = 40;
    if (lastTaps_.size() == MaxTaps) lastTaps_.erase(lastTaps_.begin());
    lastTaps_.push_back(std::move(path));
}

// Reports an error if nothing could be tapped for a minute. Loading, searching and animations take
// less.
void MonkeyTester::CheckProgress(bool hasTargets) {
    const bool isBlocked = InputUtils::InputBlock() > 0, isFrozen = engine::Clock::TimeScale() == 0;
    if (hasTargets && !isBlocked && !isFrozen) lastReaction_ = time_;
    constexpr double MaxIdleTime = 60;
    if (time_ - lastReaction_ < MaxIdleTime) return;
    stuck_ = isBlocked  ? "input has been blocked for a minute"
             : isFrozen ? "game time has been stopped for a minute"
                        : "nothing on the screen could be tapped for a minute";
}
