#include "drive/ui_navigator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/red_dots/red_point_module.h"
#include "core/utils/input_utils.h"
#include "drive/clumsy_player.h"
#include "engine/draw/screen.h"
#include "engine/tasks/log.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_mgr.h"

using engine::SceneObject;
using engine::Vector2;

namespace {

// Buttons of panels that cover everything else until they are closed.
const std::vector<std::string> BlockingButtons{"UIStory/mask",
                                               "UIGuideView/btnForceButton",
                                               "UIGuideView/btnForceBg",
                                               "UIFuncUnlock/bgClose",
                                               "UIRewardList/CloseBtn",
                                               "UIRewardTitleList/CloseBtn",
                                               "uititleobtained/bgClose",
                                               "uisignin/ReceiveBtn",
                                               "UIFirstGiftPack/closeBtn",
                                               "UIUnLockChapterShow/skipBtn",
                                               "UIPopupTip/confirm"};

const SceneObject* FindClickHandler(SceneObject* object) {
    return engine::EventSystem::FindHandler<engine::PointerClickHandler>(object);
}
bool IsWithin(const SceneObject* node, const SceneObject& other) {
    while (node && node != &other) node = node->Parent();
    return node;
}

const SceneObject* ViewOf(std::string_view panel) {
    for (const PanelInfo* info : UIMgr::Registered())
        if (info->name == panel)
            return Panels::IsOpen(*info) ? &Panels::Find(*info).View()->Object() : nullptr;
    const SceneObject* const page = SceneObject::FindActive(fmt::format("{}(Clone)", panel));
    return page ? page : SceneObject::FindActive(panel);
}

bool ContainsText(const SceneObject& row, std::string_view words) {
    return std::ranges::any_of(row.GetAllInChildren<engine::Text>(), [&](const engine::Text* text) {
        return text->text.find(words) != text->text.npos;
    });
}

// The panel and the nodes that an entry of UiNavigator::buttons describes.
struct ButtonSearch {
    explicit ButtonSearch(std::string_view button) {
        const std::size_t slash = button.find('/'), space = button.find(' ');
        if (slash == button.npos) {
            view = SceneObject::FindActive(button);
            if (view) nodes.push_back(const_cast<SceneObject*>(view));
            return;
        }
        const std::string_view name = button.substr(slash + 1, space - slash - 1);
        const std::string_view words = space == button.npos ? "" : button.substr(space + 1);
        view = ViewOf(button.substr(0, slash));
        if (view)
            view->Visit([&](SceneObject& node) {
                if (!node.ActiveInHierarchy()) return false;
                if (node.Name() == name && engine::Rectangle::Of(node) &&
                    (words.empty() || ContainsText(*node.Parent(), words)))
                    nodes.push_back(&node);
                return true;
            });
    }

    const SceneObject* view;
    std::vector<SceneObject*> nodes;
};

// Returns where to tap the node, or nothing if something covers it. A node without graphics marks a
// place in its panel, so the panel may receive the tap.
std::optional<Vector2> FindTapPoint(const SceneObject& view, SceneObject& node) {
    const Vector2 point = engine::Rectangle::Of(node)->ScreenRect().Center();
    const Vector2 screen = engine::Screen::Size();
    if (point.x < 0 || point.y < 0 || point.x > screen.x || point.y > screen.y) return {};
    const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(point);
    const SceneObject* const receiver =
        hits.empty() ? nullptr : FindClickHandler(hits.front().object);
    const bool isInvisible = !node.GetInChildren<engine::Graphic>();
    if (!IsWithin(receiver, isInvisible ? view : node)) return {};
    return point;
}

// Sorts points by rows from top to bottom, and each row from left to right.
std::pair<long, float> ReadingOrder(const Vector2& point) {
    constexpr float RowHeight = 8;  // pixels
    return {-std::lround(point.y / RowHeight), point.x};
}

}  // namespace

void UiNavigator::Update(double seconds) {
    time_ += seconds;
    if (BattleManager::GetInstance().isInBattle) {
        if (!player_) {
            ++matches_;
            player_ = isClumsy ? std::make_unique<ClumsyPlayer>(matches_)
                               : std::make_unique<SwipePlayer>(matches_, habits);
        }
        player_->Update(time_);
        checksSinceTap_ = 0;
        return;
    }
    player_.reset();
    gesture_.DoUntil(time_);
    if (time_ < nextCheck_) return;
    // Times in seconds. Guides and messages appear a moment after the page below them, so the
    // navigator waits for several checks before it taps a button of the page.
    constexpr double CheckInterval = 0.25, TapInterval = 0.8;
    constexpr int ChecksUntilSettled = 6, ChecksUntilStuck = 16;
    const bool isBlocked = InputUtils::InputBlock() > 0;
    const bool hasActed =
        isBlocked ? OpenBag()
                  : (isHasty && checksSinceTap_ < ChecksUntilSettled && TapFirst(buttons)) ||
                        TapFirst(BlockingButtons) ||
                        (checksSinceTap_ > ChecksUntilSettled && TapFirst(buttons)) ||
                        (checksSinceTap_ > ChecksUntilStuck && GoBack());
    checksSinceTap_ = hasActed ? 0 : checksSinceTap_ + 1;
    nextCheck_ = time_ + (hasActed ? TapInterval : CheckInterval);
}

// Taps the first button that can be tapped. A button that was tapped three times in a row did not
// help, so it is tried last.
bool UiNavigator::TapFirst(const std::vector<std::string>& candidates) {
    constexpr std::size_t MaxRepeats = 3;
    const auto hasFailed = [this](const std::string& button) {
        return taps_.size() >= MaxRepeats &&
               std::ranges::count(taps_.end() - MaxRepeats, taps_.end(), button) == MaxRepeats;
    };
    const std::string* last = nullptr;
    for (const std::string& button : candidates)
        if (hasFailed(button))
            last = &button;
        else if (Tap(button))
            return true;
    return last && Tap(*last);
}

std::vector<Vector2> UiNavigator::FindButtons(const std::string& button) {
    std::vector<Vector2> points;
    const ButtonSearch search(button);
    for (SceneObject* const node : search.nodes)
        if (const auto point = FindTapPoint(*search.view, *node)) points.push_back(*point);
    // The nodes have another order: lists use their rows again, in any order.
    std::ranges::sort(points, {}, ReadingOrder);
    return points;
}

std::optional<UiNavigator::Target> UiNavigator::FindRedDot() const {
    constexpr std::ptrdiff_t MaxTaps = 2, RememberedTaps = 60;
    const auto isTiresome = [&](const std::string& name) {
        const auto remembered = taps_.end() - std::min(std::ssize(taps_), RememberedTaps);
        return std::count(remembered, taps_.end(), name) >= MaxTaps;
    };
    std::optional<Target> target;
    for (const engine::Ref<UIView>& view : UIMgr::Opens())
        view->Object().Visit([&](SceneObject& node) {
            if (target || !node.ActiveInHierarchy()) return false;
            if (!node.Get<RedPointShowItem>() && !node.Name().ends_with("RedPoint")) return true;
            // The dot is on its button, or next to it.
            const auto* const nextTo = node.Parent()->GetInChildren<engine::Button>();
            SceneObject* const button =
                nextTo
                    ? &nextTo->Object()
                    : engine::EventSystem::FindHandler<engine::PointerClickHandler>(node.Parent());
            if (!button) return true;
            const std::string name =
                fmt::format("{}/{} with {}", view->Object().Name(), button->Name(), node.Name());
            if (isTiresome(name)) return true;
            if (const auto point = FindTapPoint(view->Object(), *button))
                target = Target{*point, name};
            return !target;
        });
    return target;
}

bool UiNavigator::Tap(const std::string& button) {
    if (button == RedDot) {
        const std::optional<Target> dot = FindRedDot();
        if (dot) Tap(dot->point, dot->name);
        return dot.has_value();
    }
    if (const std::vector<Vector2> points = FindButtons(button); !points.empty()) {
        Tap(points.front(), button);
        return true;
    }
    return std::ranges::any_of(ButtonSearch(button).nodes,
                               [this](SceneObject* node) { return ScrollTo(*node); });
}

void UiNavigator::Tap(Vector2 point, const std::string& name) {
    engine::Log::Info("Tap", "{}", name);
    engine::Input::Tap(point);
    taps_.push_back(name);
}

void UiNavigator::Swipe(Vector2 from, Vector2 distance) {
    gesture_ = {};
    gesture_.AddSwipe(time_, from, from + distance, 0.4);
}

// If the node is outside the visible part of its list, scrolls towards it and returns true.
bool UiNavigator::ScrollTo(const SceneObject& node) {
    const auto* const list = node.GetInParents<engine::ScrollView>();
    if (!list) return false;
    const engine::Rect frame = engine::Rectangle::Of(list->Object())->ScreenRect();
    const float distance = frame.Center().y - engine::Rectangle::Of(node)->ScreenRect().Center().y;
    if (std::abs(distance) < frame.height / 2) return false;
    Swipe(frame.Center(), {0, std::clamp(distance, -frame.height * 0.4f, frame.height * 0.4f)});
    return true;
}

// Opens a ball bag, which requires a swipe along its zip. Returns false if there is none.
bool UiNavigator::OpenBag() {
    if (!SceneObject::FindActive("swipeTip")) return false;
    const Vector2 screen = engine::Screen::Size();
    Swipe(screen * 0.5f - Vector2{screen.x * 0.3f, 0}, {screen.x * 0.6f, 0});
    return true;
}

// Leaves a page on which no other button helps, with any button that looks as if it closes the
// page.
bool UiNavigator::GoBack() {
    const auto looksLikeClosing = [](const std::string& name) {
        constexpr const char* Words[] = {"lose",   "ontinue", "onfirm",  "ackBtn",
                                         "askBtn", "btnBack", "btnMask", "Bg"};
        return std::ranges::any_of(Words,
                                   [&](const char* word) { return name.find(word) != name.npos; });
    };
    std::optional<Vector2> point;
    for (const engine::Ref<UIView>& view : UIMgr::Opens())
        view->Object().Visit([&](SceneObject& node) {
            if (point || !node.ActiveInHierarchy()) return false;
            if (looksLikeClosing(node.Name()) && FindClickHandler(&node) == &node)
                if ((point = FindTapPoint(view->Object(), node)))
                    Tap(*point, view->Object().Name() + "/" + node.Name());
            return !point;
        });
    return point || TapFirst({"UIBottomMenu/tagMain"});
}
