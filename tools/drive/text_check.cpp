/*
 * Searches the open views for texts that are too small, don't fit or lie under the frame of a
 * guide. Each view is examined twice: first its own texts, then, if it contains such a frame, the
 * texts of the other views around it. The results are collected in one list, in which a text can
 * occur more than once. The helpers for areas and view names also serve the screen monitor.
 */
#include "drive/text_check.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "engine/scene/template_words.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"

namespace {

void FindUnreadableTexts(const UIView& view, std::vector<UnreadableText>& found) {
    static const float smallest = engine::FindSizeWord(engine::Json("smallest")).value();
    view.Object().Visit([&](engine::SceneObject& node) {
        if (!node.ActiveInHierarchy()) return false;
        auto* const text = node.Get<engine::Text>();
        if (!text || text->text.empty()) return true;
        const std::string name = NameOf(view) + "/" + node.Name();
        // A text with a minimum size can shrink to it, so that size counts: with fontSize 30 and
        // minFontSize 12, 12 is checked. Without a minimum, the size is fixed.
        const int size = text->minFontSize > 0 ? text->minFontSize : text->fontSize;
        if (static_cast<float>(size) < smallest)
            found.push_back({name, fmt::format("{} allows a font size of {}", name, size)});
        else if (!text->Fits())
            found.push_back({name, fmt::format("{} is too small for \"{}\"", name, text->text)});
        return true;
    });
}

// Returns whether the border of a frame covers a part of this area. `border` is its width in
// pixels.
bool IsUnderBorder(const engine::Rect& area, const engine::Rect& frame, float border) {
    // With a frame from 0 to 100 in both directions and a border of 10, an area from 20 to 80 is
    // inside and thus readable, one from 5 to 50 is under the border, and one that starts at 200
    // doesn't touch the frame at all.
    const bool isInside = area.x >= frame.x + border && area.Right() <= frame.Right() - border &&
                          area.y >= frame.y + border && area.Top() <= frame.Top() - border;
    return Overlap(area, frame) && !isInside;
}

// Returns the areas of the text's lines on the screen, without the free space around the
// characters.
std::vector<engine::Rect> LinesOf(engine::Text& text) {
    const engine::Rectangle& node = text.Rectangle();
    std::vector<engine::Rect> lines = text.RectsOf(0, static_cast<int>(text.text.size()));
    for (engine::Rect& line : lines) {
        const engine::Vector2 low = node.LocalToScreen({line.x, line.y});
        const engine::Vector2 high = node.LocalToScreen({line.Right(), line.Top()});
        // Keeps the middle half of the height and cuts an eighth of the height off each end. A
        // line of 200 by 40 pixels becomes 190 by 20, so a border that only touches the free space
        // is no fault.
        const float height = high.y - low.y, side = height / 8;
        line = {low.x + side, low.y + height / 4, high.x - low.x - 2 * side, height / 2};
    }
    return lines;
}

// Adds the texts next to the button that a guide points at, if the frame around this button covers
// them. Numbers are ignored, because the frame may cover the badge of the next button.
void FindTextsUnderFrame(const UIView& guide, std::vector<UnreadableText>& found) {
    // Most views have no such node and end here, so the caller needn't know which view is a guide.
    const engine::SceneObject* const copy = guide.Object().Find("btnForceButton");
    engine::SceneObject* const node = copy ? copy->Find("frame") : nullptr;
    if (!node || !node->ActiveInHierarchy()) return;
    const engine::Image& image = *node->Get<engine::Image>();
    const engine::Rect frame = image.Rectangle().ScreenRect();
    const float border = image.border * image.Rectangle().PixelsPerUnit();
    const engine::Rect button = engine::Rectangle::Of(*copy)->ScreenRect();
    // The original button is recognized by its place: its center is less than a pixel from that of
    // the copy.
    const auto isButton = [&](const engine::Button* other) {
        const engine::Rect area = engine::Rectangle::Of(other->Object())->ScreenRect();
        return Length(area.Center() - button.Center()) < 1;
    };
    // Only views with a button at this place are searched. Texts of other views don't belong to
    // what the guide explains.
    for (const engine::Ref<UIView>& view : UIMgr::Opens()) {
        if (!view || view.Get() == &guide ||
            std::ranges::none_of(view->Object().GetAllInChildren<engine::Button>(), isButton))
            continue;
        for (engine::Text* const text : view->Object().GetAllInChildren<engine::Text>()) {
            // Also skips empty texts. "12" is skipped, but "12/30" is checked.
            if (text->text.find_first_not_of("0123456789") == std::string::npos) continue;
            // The node gets a suffix below, because ScreenMonitor reports each node once: a text
            // that is too small can then still be reported as covered.
            const std::string name = NameOf(*view) + "/" + text->Object().Name();
            if (std::ranges::any_of(LinesOf(*text), [&](const engine::Rect& line) {
                    return IsUnderBorder(line, frame, border);
                }))
                found.push_back(
                    {name + " at a guide",
                     fmt::format("the frame of a guide covers {}: \"{}\"", name, text->text)});
        }
    }
}

}  // namespace

std::vector<UnreadableText> FindUnreadableTexts() {
    std::vector<UnreadableText> found;
    for (const engine::Ref<UIView>& view : UIMgr::Opens()) {
        if (!view) continue;
        FindUnreadableTexts(*view, found);
        FindTextsUnderFrame(*view, found);
    }
    return found;
}

// Areas that only share an edge don't overlap, such as 0 to 10 and 10 to 20.
bool Overlap(const engine::Rect& a, const engine::Rect& b) {
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

std::string NameOf(const UIView& view) {
    const std::string& name = view.Object().Name();
    // Without "(Clone)", find returns npos and the whole name is kept.
    return name.substr(0, name.find("(Clone)"));
}
