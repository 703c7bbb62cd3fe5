/*
 * Lays out items whose sizes become known only when they are drawn. Until then, sizes_ holds
 * m_DefaultSize for them. Draw() stores the real sizes, and Measure() uses them for the content
 * size in the next frame.
 */
#include "ui/framework/lists/ui_flexible_layout.h"

#include "engine/scene/component_type.h"

using engine::Vector2;

void UIFlexibleLayout::GotoEnd() {
    if (m_Call && ScrollView()) BeginSlide({Content().anchoredPosition.x, 0}, m_BounceDuration);
}

void UIFlexibleLayout::Measure(int count) {
    sizes_.Grow(count, m_DefaultSize);
    SetContentSize(Start(count));
}

ListLayout::Range UIFlexibleLayout::FindShown(int count) {
    const bool vertical = m_Sv->vertical;
    const Vector2 position = Content().anchoredPosition, size = Content().Size(),
                  view = Viewport().Size();
    const float border = vertical ? m_Border.y : m_Border.x;
    const float hidden = vertical ? size.y - view.y : size.x - view.x;
    // While the player drags the list beyond its end, or after items were removed, the scroll
    // position can be too large. Limiting it keeps the last items visible.
    const float start =
        std::max(std::min((vertical ? position.y : -position.x) - border, hidden), 0.0f);
    const float limit = std::abs(vertical ? position.y : position.x) +
                        (vertical ? view.y : view.x) + m_DefaultSize +
                        (vertical ? border : 2 * border);
    const auto endsBefore = [&](float edge) {
        return [this, edge](int items, double sum) {
            return sum + Spacing() * static_cast<float>(items - 1) < edge;
        };
    };
    // The number of items that end before the visible area is also the index of the first one to
    // show. With the default values, a long list of undrawn items, a view of 300 and a scroll
    // position of 200, start is 160 and limit 590. Two items end before 160 and ten before 590, so
    // items 2 to 10 are shown.
    return {std::min(sizes_.CountWhile(endsBefore(start)), count),
            std::min(sizes_.CountWhile(endsBefore(limit)), count - 1), limit};
}

void UIFlexibleLayout::Draw(Range shown) {
    float at = Start(shown.first);
    for (int i = shown.first; i <= shown.last && at <= shown.limit; ++i) {
        engine::Rectangle& cell = DrawCell(!IsShown(i), i);
        // Negative sizes become 0, because CountWhile() needs sums that do not decrease.
        sizes_.Set(i, std::max(m_Call->GetCellHeightAtIndex(i), 0.0f));
        Place(cell, m_Sv->vertical ? Vector2{m_Spacing.x, -at} : Vector2{at, m_Spacing.y});
        at += sizes_[i] + Spacing();
    }
}

COMPONENT(UIFlexibleLayout);
