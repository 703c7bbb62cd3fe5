#include "drive/screen_monitor.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/step.h"
#include "engine/ui/event_system.h"
#include "engine/ui/hole.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"

using engine::Rect;
using engine::SceneObject;

namespace {

// Views that are ignored, because they do not present anything to read.
constexpr std::string_view Furniture[] = {
    "UIBottomMenu",        // the tab bar
    "UICoachSelect",       // part of a page
    "UIChapterSelection",  // a page
    "UITips",              // a toast, shown after a tap
    "UIClickFx",           // shows touches
    "UINetReqMask",        // waits for the server
    "UILoading",           // these cover a change of scene
    "UITransition",        //
    "UIGradient",          //
};

// Nodes that appear by themselves without being a view.
struct Piece {
    std::string_view view, node, name;
    bool stays = false;  // part of its page: once read, it may stay while others appear
};
constexpr Piece Pieces[] = {
    {"UIGameTips", "scoreShow", "the score board"},
    {"UIGameTips", "Banner", "a coach's banner"},
    {"UIGameTips", "serveTips", "the serve's hint"},
    {"UISelectLv", "TipsObj", "an opponent's last word", true},
};

constexpr double Often = 0.1;   // seconds between two checks
constexpr double Blink = 0.25;  // seconds for which two things may overlap

bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

// Returns the number of Chinese characters. Numbers and tags can be read at a glance.
int LettersIn(const std::string& text) {
    return static_cast<int>(std::ranges::count_if(
        text, [](char byte) { return static_cast<unsigned char>(byte) >= 0xE3; }));
}

float AlphaOf(const SceneObject* node) {
    float alpha = 1;
    for (; node; node = node->Parent())
        if (const engine::Rectangle* const rectangle = engine::Rectangle::Of(*node))
            if (const engine::CanvasGroup* const group = rectangle->Parts().group)
                alpha *= group->alpha;
    return alpha;
}

void LookAt(const SceneObject& node, float alpha, bool isInList, ScreenMonitor::Sight& sight) {
    constexpr float Clear = 0.5f, Covers = 0.7f, Opaque = 0.95f;
    const engine::Rectangle* const rectangle = engine::Rectangle::Of(node);
    if (!node.ActiveInHierarchy() || !rectangle) return;
    const engine::NodeParts& parts = rectangle->Parts();
    if (parts.group) alpha *= parts.group->alpha;
    if (alpha < Clear) return;
    isInList = isInList || node.Get<engine::ScrollView>();
    for (const auto& child : node.Children()) LookAt(*child, alpha, isInList, sight);

    const engine::Graphic* const graphic = parts.graphic;
    if (!graphic || dynamic_cast<const engine::HitTarget*>(graphic)) return;
    const engine::Vector2 size = engine::Screen::Size();
    const Rect place = rectangle->ScreenRect();
    const bool isOnScreen =
        place.width >= 1 && place.height >= 1 && Overlap(place, {0, 0, size.x, size.y});
    alpha *= graphic->color.a;
    if (alpha < Clear || !isOnScreen) return;
    // What covers the whole screen is only a background.
    const bool isWide = place.width >= size.x - 1 && place.height >= size.y - 1;
    sight.isSeen = sight.isSeen || !isWide;
    if (const auto* const text = dynamic_cast<const engine::Text*>(graphic)) {
        sight.letters += LettersIn(text->text);
        if (!isInList && LettersIn(text->text) > 0) sight.texts.push_back(place);
    }
    // Only plain areas can hide a text. Sprites are not larger than what they show, and hands only
    // point at buttons.
    const auto* const image = dynamic_cast<const engine::Image*>(graphic);
    if (!image || alpha < Covers || (image->material && engine::HasHole(*image->material))) return;
    if (!image->ActiveSprite()) sight.surfaces.push_back(place);
    sight.fillsScreen = sight.fillsScreen || (isWide && alpha >= Opaque);
}

ScreenMonitor::Sight LookAt(const SceneObject& node) {
    ScreenMonitor::Sight sight;
    LookAt(node, AlphaOf(node.Parent()), false, sight);
    sight.isPressable = sight.isSeen && node.GetInChildren<engine::PointerClickHandler>();
    return sight;
}

std::string NameOf(const UIView& view) {
    const std::string& name = view.Object().Name();
    return name.substr(0, name.find("(Clone)"));
}

}  // namespace

bool ScreenMonitor::Sight::IsCoveredBy(const Sight& other) const {
    return std::ranges::any_of(texts, [&](const Rect& text) {
        return std::ranges::any_of(other.surfaces,
                                   [&](const Rect& surface) { return Overlap(text, surface); });
    });
}

ScreenMonitor::ScreenMonitor() {
    engine::During(engine::Phase::Draw).Add(life_.GetLife(), [this] {
        if (engine::Clock::UnscaledTime() >= now_ + Often) Look();
    });
    engine::Input::Events().Add(life_.GetLife(), [this](const engine::WindowEvent& event) {
        if (event.kind != engine::WindowEvent::Kind::Down) return;
        Look();  // before the touch changes anything
        touchedAt_ = now_;
        const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(event.position);
        using engine::EventSystem, engine::PointerClickHandler;
        if (hits.empty() || !EventSystem::FindHandler<PointerClickHandler>(hits.front().object))
            return;
        tappedAt_ = touchedAt_;
        // After a tap in a view, the view counts as requested: its results may appear over it.
        const UIView* const view = hits.front().object->GetInParents<UIView>();
        used_ = view ? NameOf(*view) : "";
        const auto used = things_.find(used_);
        if (used != things_.end() && !used->second.IsAsked()) used->second.askedAt = touchedAt_;
    });
}

void ScreenMonitor::Look() {
    now_ = engine::Clock::UnscaledTime();
    // Views up to this order are pages or the HUD of a match, on which everything else appears.
    constexpr int Pages = 10;
    std::vector<std::pair<std::string, Thing>> all;
    int curtain = 0;
    for (const engine::Ref<UIView>& view : UIMgr::Opens()) {
        if (!view || !view->Object().ActiveInHierarchy() || view->m_Canvas.empty()) continue;
        const std::string name = NameOf(*view);
        Thing seen{.front = view->m_Canvas[0]->sortingOrder};
        for (const Piece& piece : Pieces)
            if (piece.view == name)
                view->Object().Visit([&](SceneObject& node) {
                    if (node.Name() == piece.node) {
                        seen.sight = LookAt(node);
                        seen.stays = piece.stays;
                        all.emplace_back(piece.name, seen);
                    }
                    return node.ActiveInHierarchy();
                });
        seen.stays = false;
        seen.sight = view->m_Order > Pages ? LookAt(view->Object()) : Sight{.isSeen = true};
        seen.isPage = view->m_Order <= Pages || seen.sight.fillsScreen;
        if (seen.sight.fillsScreen) curtain = std::max(curtain, seen.front);
        if (std::ranges::count(Furniture, name) == 0) all.emplace_back(name, std::move(seen));
    }
    for (auto& [name, seen] : all)
        if (seen.sight.isSeen && seen.front >= curtain) See(name, std::move(seen));
    Miss();
    Compare();
}

// Updates a thing that is visible. The first page or button that appears after a tap counts as
// requested.
void ScreenMonitor::See(const std::string& name, Thing seen) {
    constexpr double Answers = 1;
    const auto known = things_.find(name);
    if (known != things_.end()) {
        seen.since = known->second.since;
        seen.askedAt = known->second.askedAt;
    } else {
        seen.since = now_;
        if (tappedAt_ >= 0 && now_ - tappedAt_ < Answers && (seen.isPage || seen.sight.isPressable))
            seen.askedAt = std::exchange(tappedAt_, -1);
        // A loading screen may have hidden the view until it was tapped.
        if (name == used_ && now_ - touchedAt_ < Answers) seen.since = seen.askedAt = touchedAt_;
    }
    seen.until = now_;
    things_[name] = std::move(seen);
}

// Removes things that have disappeared. It is a fault if one could not be read, unless the player
// closed it.
void ScreenMonitor::Miss() {
    constexpr double Goes = 1.2;  // seconds until a closed thing is gone; tips stay until the shot
    std::erase_if(things_, [&](const auto& entry) {
        const auto& [name, thing] = entry;
        if (thing.until == now_) return false;
        // It may reappear at once with its next text.
        if (touchedAt_ < thing.until && now_ - thing.until < Blink) return false;
        const double seconds = thing.until - thing.since;
        const bool isSentAway = touchedAt_ >= thing.since && touchedAt_ > thing.until - Goes;
        if (!thing.isPage && !thing.IsAsked() && !isSentAway && seconds > Blink &&
            seconds + Blink < thing.sight.ReadingTime())
            Tell(name + " was gone before it could be read");
        return true;
    });
}

void ScreenMonitor::Compare() {
    std::map<std::pair<std::string, std::string>, double> together;
    for (const auto& [name, later] : things_)
        for (const auto& [other, earlier] : things_) {
            if (std::tie(earlier.since, other) >= std::tie(later.since, name)) continue;
            if (earlier.until < now_ || later.until < now_) continue;
            if (earlier.isPage || later.isPage) continue;
            if (earlier.stays && earlier.WasRead(later.since)) continue;
            // The player saw the earlier one and opened the later one.
            if (later.IsAsked() && earlier.since <= later.askedAt) continue;
            // Explanations may appear over something that the player requested, but must not hide
            // it. Nothing may appear over a question that waits for an answer.
            const bool isAsked = earlier.IsAsked() && other != "UIPopupTip";
            if (isAsked && !Hides(later, earlier)) continue;
            const std::pair pair(name, other);
            const auto before = together_.find(pair);
            const double since = before == together_.end() ? now_ : before->second;
            together[pair] = since;
            // A speech bubble disappears with the next touch, which may come quickly here.
            if (!isAsked && now_ - since < Blink) continue;
            Tell(isAsked ? fmt::format("{} hid {} before it could be read", name, other)
                         : fmt::format("{} came while {} was there", name, other));
        }
    together_ = std::move(together);
}

bool ScreenMonitor::Hides(const Thing& later, const Thing& earlier) const {
    return later.front > earlier.front && touchedAt_ < earlier.since &&
           !earlier.WasRead(later.since) && earlier.sight.IsCoveredBy(later.sight);
}

void ScreenMonitor::Tell(std::string what) {
    if (std::ranges::count(faults_, what, &Fault::what) > 0) return;
    const int seconds = static_cast<int>(now_);
    faults_.push_back({std::move(what), fmt::format("{}:{:02}", seconds / 60, seconds % 60)});
}
