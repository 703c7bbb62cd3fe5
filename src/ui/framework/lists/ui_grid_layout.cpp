/*
 * Arranges equal cells in lines across the scroll direction, so positions follow from the index
 * alone. Measure() sets lineNum_, the number of cells per line, which the range, the alignment,
 * the drawing and Goto() divide or multiply by. It therefore has to run before them. Restart()
 * draws everything anew, while Repaint() and Hide() only notify the source about items in shown_.
 */
#include "ui/framework/lists/ui_grid_layout.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"

using engine::Log;
using engine::Rectangle;
using engine::Vector2;

void UIGridLayout::OnLateFrame() {
    if (!isFrozen_ && m_Call) LayOut();
}

void UIGridLayout::LayOut() {
    if (!ScrollView()) return Log::Error("UI", "m_Sv null");
    // Does nothing if the view scrolls in both directions, because lines need one fixed direction.
    if (!(m_Sv->vertical && m_Sv->horizontal)) ListLayout::LayOut();
}

void UIGridLayout::Measure(int count) {
    // A line of cells may be longer than the visible area by this many canvas units.
    constexpr float Tolerance = 10;
    const Vector2 view = Viewport().Size(), pitch = Pitch();
    const bool vertical = m_Sv->vertical;
    const float cells = vertical ? (view.x + Tolerance) / pitch.x : (view.y + Tolerance) / pitch.y;
    // At least 1, because lineNum_ is a divisor. With a pitch of 100 and a view of 395, 4.05 is
    // cut to 4 cells; 10 items then need (10 + 3) / 4 = 3 lines.
    lineNum_ = std::max(1, static_cast<int>(cells));
    const auto lines = static_cast<float>((count + lineNum_ - 1) / lineNum_);
    SetContentSize(vertical ? lines * pitch.y - m_CellSpacingY + padding.top + padding.bottom
                            : lines * pitch.x - m_CellSpacingX + padding.left + padding.right);
}

ListLayout::Range UIGridLayout::FindShown(int count) {
    // The range also contains the line before the visible ones and the line after them, so that
    // their cells exist before they scroll into view.
    const Vector2 position = Content().anchoredPosition, view = Viewport().Size();
    const float pitch = m_Sv->vertical ? Pitch().y : Pitch().x;
    const float size = m_Sv->vertical ? view.y : view.x;
    const float start = std::max((m_Sv->vertical ? position.y : -position.x) - pitch, 0.0f);
    // With 4 cells per line, pitch 100, view 300 and scroll position 250, start is 150. The range
    // begins at item 4 and ends before item 4 * 6 = 24.
    const int end = lineNum_ * static_cast<int>((start + size + 2 * pitch) / pitch);
    return {lineNum_ * static_cast<int>(start / pitch), std::min(end, count) - 1};
}

Vector2 UIGridLayout::AlignmentOffset(int count) {
    const auto cells = static_cast<float>(std::min(lineNum_, count));
    // The last cell has no gap after it, so one spacing is added back. With a width of 500, 4
    // cells, pitch 110, spacing 10 and no padding, 70 units are free. An alignment value of 1
    // moves the cells by half of this, 35.
    const Vector2 free = Content().Size() - Pitch() * cells +
                         Vector2{m_CellSpacingX - padding.left - padding.right,
                                 m_CellSpacingY - padding.top - padding.bottom};
    if (m_Sv->vertical) return {free.x * static_cast<float>(horizontalAlignment) / 2, 0};
    return {0, -free.y * static_cast<float>(verticalAlignment) / 2};
}

void UIGridLayout::Draw(Range shown) {
    const Vector2 start =
        AlignmentOffset(m_Call->OnSourceCount()) + Vector2{padding.left, -padding.top};
    for (int i = shown.first; i <= shown.last; ++i) {
        Rectangle& cell = DrawCell(IsShown(i), i);
        const auto inLine = static_cast<float>(i % lineNum_);
        const auto line = static_cast<float>(i / lineNum_);
        const Vector2 steps = m_Sv->vertical ? Vector2{inLine, -line} : Vector2{line, -inLine};
        Place(cell, start + Pitch() * steps);
    }
}

std::string UIGridLayout::MissingCell(int index) const {
    return fmt::format("列表节点异常 <${} >", index);
}

void UIGridLayout::Slide() {
    // Goto() with duration 0 sets slideTime_ to exactly 0. The content is then held at slideTo_ in
    // each frame until a press, a drag or Restart() makes the time negative.
    if (slideTime_ == 0 && !m_Sv->IsDragged())
        Content().anchoredPosition = slideTo_;
    else
        ListLayout::Slide();
}

void UIGridLayout::OnPointerDown(const engine::PointerEvent& event) {
    slideTime_ = -1;
    ListLayout::OnPointerDown(event);
}

void UIGridLayout::Restart() {
    if (!m_Call) return Log::Error("UI", "m_call null");
    if (ScrollView()) {
        ReleaseCells();
        Content().anchoredPosition = {};
    }
    OnLateFrame();
}

void UIGridLayout::Goto(int index, float duration) {
    if (!m_Call || !ScrollView()) return;
    m_Sv->StopMovement();
    // Items may have changed since the last frame, so the content size and lineNum_ are updated
    // before they are used.
    Measure(m_Call->OnSourceCount());
    const Vector2 hidden = Content().Size() - Viewport().Size();
    const auto line = static_cast<float>(index / lineNum_);
    Vector2 to = Content().anchoredPosition;
    if (m_Sv->vertical)
        to.y = std::max(std::min(line * Pitch().y, hidden.y), 0.0f);
    else
        to.x = std::min(std::max(-line * Pitch().x, -hidden.x), 0.0f);
    BeginSlide(to, duration >= 0 ? duration : m_BounceDuration);
}

template <class Function>
void UIGridLayout::EachShown(int index, Function&& function) {
    if (!m_Call) return;
    // Goes through a copy, so the source may cause changes to shown_ during the call. A negative
    // index selects all shown items.
    for (const int shown : std::vector(shown_))
        if (index < 0 || shown == index) function(shown);
}

void UIGridLayout::Repaint(int index, bool repaint) {
    EachShown(index, [&](int shown) { m_Call->OnDrawCellAtIndex(repaint, shown); });
}

void UIGridLayout::Hide(int index) {
    EachShown(index, [&](int shown) { m_Call->OnHideCellAtIndex(shown); });
}

COMPONENT(UIGridLayout);
