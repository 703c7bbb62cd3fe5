#include "drive/screen_monitor.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "drive/text_check.h"
#include "engine/draw/screen.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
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
constexpr std::string_view IgnoredViews[] = {
    "UIBottomMenu",        // the tab bar
    "UICoachSelect",       // part of a page
    "UIChapterSelection",  // a page
    "UITips",              // a toast, shown after a tap
    "UIClickFx",           // shows touches
    "UINetReqMask",        // waits for the server
    "UILoading",           // covers a change of scene
    "UITransition",        // covers a change of scene
    "UIGradient",          // covers a change of scene
};

// Views that wait for an answer of the player. Nothing may appear over them.
constexpr std::string_view Questions[] = {"UIPopupTip", "UISelectConfirm", "uichangetips"};

// Nodes that appear by themselves without being a view.
struct WatchedNode {
    std::string_view view, node, name;
    bool stays = false;  // true: other items may appear over the node once it was read
};
constexpr WatchedNode WatchedNodes[] = {
    {"UIGameTips", "scoreShow", "the score board"},
    {"UIGameTips", "Banner", "a coach's banner"},
    {"UIGameTips", "serveTips", "the serve hint"},
    {"UISelectLv", "TipsObj", "the opponent's comment", true},
};

// Small views that other items may appear next to.
constexpr std::string_view SmallViews[] = {
    "UIGuideAssistView",  // stays on the screen during a whole match
    "UIPowerChangeTip",   // appears under the score of a match if the player wins a title
};

constexpr double CheckInterval = 0.1;  // seconds between two checks
constexpr double MaxOverlap = 0.25;    // seconds for which two items may overlap

bool IsSmall(std::string_view name) {
    return std::ranges::count(SmallViews, name) > 0;
}

bool AnyOverlap(const std::vector<Rect>& some, const std::vector<Rect>& others) {
    return std::ranges::any_of(some, [&](const Rect& a) {
        return std::ranges::any_of(others, [&](const Rect& b) { return Overlap(a, b); });
    });
}

// Returns the number of Chinese characters. Other characters are not counted, because numbers and
// formatting tags take no time to read.
int CountCharacters(const std::string& text) {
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

void ReadContent(const SceneObject& node, float alpha, bool isInList,
                 ScreenMonitor::Content& content) {
    constexpr float MinAlpha = 0.5f, CoveringAlpha = 0.7f, OpaqueAlpha = 0.95f;
    const engine::Rectangle* const rectangle = engine::Rectangle::Of(node);
    if (!node.ActiveInHierarchy() || !rectangle) return;
    const engine::NodeParts& parts = rectangle->Parts();
    if (parts.group) alpha *= parts.group->alpha;
    if (alpha < MinAlpha) return;
    isInList = isInList || node.Get<engine::ScrollView>();
    for (const auto& child : node.Children()) ReadContent(*child, alpha, isInList, content);

    const engine::Graphic* const graphic = parts.graphic;
    if (!graphic || dynamic_cast<const engine::HitTarget*>(graphic)) return;
    const engine::Vector2 size = engine::Screen::Size();
    const Rect area = rectangle->ScreenRect();
    const bool isOnScreen =
        area.width >= 1 && area.height >= 1 && Overlap(area, {0, 0, size.x, size.y});
    alpha *= graphic->color.a;
    if (alpha < MinAlpha || !isOnScreen) return;
    // A graphic that covers the whole screen is only a background, which the player does not
    // notice.
    const bool isWide = area.width >= size.x - 1 && area.height >= size.y - 1;
    content.isVisible = content.isVisible || !isWide;
    if (const auto* const text = dynamic_cast<const engine::Text*>(graphic)) {
        content.characters += CountCharacters(text->text);
        if (!isInList && CountCharacters(text->text) > 0) content.texts.push_back(area);
    }
    // Only images without a sprite are large areas that can hide a text. Images with a sprite, such
    // as the hand that points at a button, cover little.
    const auto* const image = dynamic_cast<const engine::Image*>(graphic);
    if (!image || alpha < CoveringAlpha || (image->material && engine::HasHole(*image->material)))
        return;
    if (!image->ActiveSprite()) content.surfaces.push_back(area);
    content.fillsScreen = content.fillsScreen || (isWide && alpha >= OpaqueAlpha);
}

ScreenMonitor::Content ReadContent(const SceneObject& node) {
    ScreenMonitor::Content content;
    ReadContent(node, AlphaOf(node.Parent()), false, content);
    content.isPressable = content.isVisible && node.GetInChildren<engine::PointerClickHandler>();
    return content;
}

}  // namespace

bool ScreenMonitor::Content::Overlaps(const Content& other) const {
    return AnyOverlap(surfaces, other.surfaces);
}

bool ScreenMonitor::Content::IsCoveredBy(const Content& other) const {
    return AnyOverlap(texts, other.surfaces);
}

ScreenMonitor::ScreenMonitor() {
    engine::During(engine::Phase::Draw).Add(owner_.GetLife(), [this] {
        if (engine::Clock::UnscaledTime() >= now_ + CheckInterval) Check();
    });
    engine::Input::Events().Add(owner_.GetLife(), [this](const engine::WindowEvent& event) {
        if (event.kind != engine::WindowEvent::Kind::Down) return;
        Check();  // reads the screen before the touch changes it
        lastTouch_ = now_;
        const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(event.position);
        using engine::EventSystem, engine::PointerClickHandler;
        if (hits.empty() || !EventSystem::FindHandler<PointerClickHandler>(hits.front().object))
            return;
        lastTap_ = lastTouch_;
        // The player is using the view that they tap. So treat it like a view that they have
        // opened: other items may then appear over it.
        const UIView* const view = hits.front().object->GetInParents<UIView>();
        lastTappedView_ = view ? NameOf(*view) : "";
        const auto used = items_.find(lastTappedView_);
        if (used != items_.end() && !used->second.IsRequested())
            used->second.requestedAt = lastTouch_;
    });
}

void ScreenMonitor::Check() {
    now_ = engine::Clock::UnscaledTime();
    // Views with a drawing order of up to 10 are pages or the HUD of a match. Everything else
    // appears in front of them.
    constexpr int Pages = 10;
    std::vector<std::pair<std::string, Item>> all;
    int coveredBelow = 0;
    for (const engine::Ref<UIView>& view : UIMgr::Opens()) {
        if (!view || !view->Object().ActiveInHierarchy() || view->m_Canvas.empty()) continue;
        const std::string name = NameOf(*view);
        Item current{.sortingOrder = view->m_Canvas[0]->sortingOrder};
        for (const WatchedNode& watched : WatchedNodes)
            if (watched.view == name)
                view->Object().Visit([&](SceneObject& node) {
                    if (node.Name() == watched.node) {
                        current.content = ReadContent(node);
                        current.stays = watched.stays;
                        all.emplace_back(watched.name, current);
                    }
                    return node.ActiveInHierarchy();
                });
        current.stays = false;
        current.content =
            view->m_Order > Pages ? ReadContent(view->Object()) : Content{.isVisible = true};
        current.isPage = view->m_Order <= Pages || current.content.fillsScreen;
        if (current.content.fillsScreen)
            coveredBelow = std::max(coveredBelow, current.sortingOrder);
        if (std::ranges::count(IgnoredViews, name) == 0) all.emplace_back(name, std::move(current));
    }
    for (auto& [name, current] : all)
        if (current.content.isVisible && current.sortingOrder >= coveredBelow)
            Update(name, std::move(current));
    RemoveClosed();
    FindOverlaps();
    for (UnreadableText& text : FindUnreadableTexts())
        if (unreadableTexts_.insert(text.node).second) AddFault(std::move(text.what));
}

// Updates an item that is visible. All pages and buttons that appear within a second after a tap
// count as requested by the player, and may cover what the player was looking at. It is not enough
// to accept the first one, because another one can appear before the page that the tap has opened.
void ScreenMonitor::Update(const std::string& name, Item current) {
    constexpr double ResponseTime = 1;
    const auto known = items_.find(name);
    if (known != items_.end()) {
        current.openedAt = known->second.openedAt;
        current.requestedAt = known->second.requestedAt;
    } else {
        current.openedAt = now_;
        if (lastTap_ >= 0 && now_ - lastTap_ < ResponseTime &&
            (current.isPage || current.content.isPressable))
            current.requestedAt = lastTap_;
        // The player has tapped a view that was not visible at the last check, for example because
        // a loading screen has just closed. Such a view counts as opened and requested by the tap.
        if (name == lastTappedView_ && now_ - lastTouch_ < ResponseTime)
            current.openedAt = current.requestedAt = lastTouch_;
    }
    current.seenAt = now_;
    items_[name] = std::move(current);
}

// Removes items that have disappeared. Reports those that closed before they could be read, except
// those that the player closed.
void ScreenMonitor::RemoveClosed() {
    // After the tap that closes an item, the item may stay visible for this many seconds. Hints in
    // a match take the longest: they stay until the next shot.
    constexpr double ClosingTime = 1.2;
    std::erase_if(items_, [&](const auto& entry) {
        const auto& [name, item] = entry;
        if (item.seenAt == now_) return false;
        // An item that disappears for a moment may only be changing its text.
        if (lastTouch_ < item.seenAt && now_ - item.seenAt < MaxOverlap) return false;
        const double seconds = item.seenAt - item.openedAt;
        const bool wasClosedByPlayer =
            lastTouch_ >= item.openedAt && lastTouch_ > item.seenAt - ClosingTime;
        if (!item.isPage && !wasClosedByPlayer && seconds > MaxOverlap &&
            seconds + MaxOverlap < item.content.ReadingTime())
            AddFault(name + " closed before it could be read");
        return true;
    });
}

void ScreenMonitor::FindOverlaps() {
    std::map<std::pair<std::string, std::string>, double> overlaps;
    for (const auto& [name, later] : items_)
        for (const auto& [other, earlier] : items_) {
            if (std::tie(earlier.openedAt, other) >= std::tie(later.openedAt, name)) continue;
            if (earlier.seenAt < now_ || later.seenAt < now_) continue;
            if (earlier.isPage || later.isPage) continue;
            if (earlier.stays && earlier.WasReadBy(later.openedAt)) continue;
            if ((IsSmall(name) || IsSmall(other)) && !earlier.content.Overlaps(later.content))
                continue;
            // No fault: the player saw the earlier item and then opened the later one.
            if (later.IsRequested() && earlier.openedAt <= later.requestedAt) continue;
            // Explanations may appear over something that the player requested, but must not hide
            // it.
            const bool isRequested =
                earlier.IsRequested() && std::ranges::count(Questions, other) == 0;
            if (isRequested && !Hides(later, earlier)) continue;
            const std::pair pair(name, other);
            const auto before = overlaps_.find(pair);
            const double since = before == overlaps_.end() ? now_ : before->second;
            overlaps[pair] = since;
            // A short overlap is accepted: a speech bubble stays until the next touch, which
            // follows soon.
            if (!isRequested && now_ - since < MaxOverlap) continue;
            AddFault(isRequested ? fmt::format("{} covered {} before it could be read", name, other)
                                 : fmt::format("{} opened while {} was still shown", name, other));
        }
    overlaps_ = std::move(overlaps);
}

bool ScreenMonitor::Hides(const Item& later, const Item& earlier) const {
    return later.sortingOrder > earlier.sortingOrder && lastTouch_ < earlier.openedAt &&
           !earlier.WasReadBy(later.openedAt) && earlier.content.IsCoveredBy(later.content);
}

void ScreenMonitor::AddFault(std::string what) {
    if (std::ranges::count(faults_, what, &Fault::what) > 0) return;
    engine::Log::Warning("Screen", "{}", what);
    const int seconds = static_cast<int>(now_);
    faults_.push_back({std::move(what), fmt::format("{}:{:02}", seconds / 60, seconds % 60)});
}
