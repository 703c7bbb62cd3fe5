#include "ui/framework/lists/ui_chat_layout.h"

#include "engine/scene/component_type.h"

using engine::Rectangle;

void UIChatLayout::GotoEnd() {
    if (m_Call && ScrollView()) BeginSlide({Content().anchoredPosition.x, 0}, m_BounceDuration);
}

void UIChatLayout::Measure(int count) {
    heights_.Grow(count, minHeight);
    SetContentSize(static_cast<float>(heights_.Sum(count)));
}

ListLayout::Range UIChatLayout::FindShown(int count) {
    const float up = -Content().anchoredPosition.y, view = Viewport().Height();
    const double total = heights_.Sum(count);
    // Returns how many items are completely above an edge. `edge` is measured from the bottom of
    // the list, but `sum` from its top, so the edge is subtracted from the total height.
    const auto countAbove = [&](float edge) {
        return heights_.CountWhile([&](int, double sum) { return sum < total - edge; });
    };
    // `up` is how far the player has scrolled up from the bottom. It can be too large while the
    // player drags the list beyond its first item, or after items were removed.
    const float start = std::max(std::min(up, Content().Height() - view), 0.0f);
    const float limit = std::abs(up) + view + minHeight;
    return {countAbove(limit), std::min(countAbove(start), count - 1)};
}

void UIChatLayout::Draw(Range shown) {
    const int count = m_Call->OnSourceCount();
    const float view = Viewport().Height();
    float y = static_cast<float>(heights_.Sum(count) - heights_.Sum(shown.last + 1));
    std::vector<std::pair<Rectangle*, float>> drawn;
    for (int i = shown.last; i >= shown.first; --i) {
        drawn.emplace_back(&DrawCell(!IsShown(i), i), y);
        heights_.Set(i, std::max(m_Call->GetCellHeightAtIndex(i), 0.0f));
        y += heights_[i];
    }
    // If the items do not fill the view, they start at its top.
    for (const auto& [cell, at] : drawn) Place(*cell, {0, at + std::max(view - y, 0.0f)});
}

COMPONENT(UIChatLayout);
