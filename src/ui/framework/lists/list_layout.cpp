/*
 * Runs the frame cycle that the scrolling lists share: measure the content, move it, find the
 * visible range, hide the cells outside it and draw the others. LayOut() fixes this order, and the
 * derived lists supply the steps. The indices in shown_ carry over from frame to frame and tell
 * new items from those already drawn. Viewport() and ReleaseCells() use m_Sv unchecked, so callers
 * need a successful ScrollView() first.
 */
#include "ui/framework/lists/list_layout.h"

#include "engine/tasks/clock.h"

using engine::Rectangle;
using engine::Vector2;

engine::ScrollView* ListLayout::ScrollView() {
    if (!m_Sv) SetScrollView(Object().Get<engine::ScrollView>());
    return m_Sv && m_Sv->content ? m_Sv.Get() : nullptr;
}

Rectangle& ListLayout::Viewport() {
    return m_Sv->viewport ? *m_Sv->viewport : *Rectangle::Of(m_Sv->Object());
}

void ListLayout::SetScrollView(engine::ScrollView* view) {
    m_Sv = view;
    if (!view || !view->content) return;
    // A separate viewport node is stretched over its parent. If the viewport is the scroll view's
    // own node, stretching it would move and resize the list itself.
    if (view->viewport && &view->viewport->Object() != &view->Object()) {
        view->viewport->anchorMin = {0, 0};
        view->viewport->anchorMax = {1, 1};
        view->viewport->pivot = {0, 1};
        view->viewport->SetOffsets({}, {});
    }
    Rectangle& content = *view->content;
    content.anchorMin = content.anchorMax = content.pivot = Origin();
    content.anchoredPosition = {};
    content.SetSize(Viewport().Size());
}

void ListLayout::OnPointerDown(const engine::PointerEvent&) {
    if (ScrollView()) m_Sv->StopMovement();
}

void ListLayout::OnLateFrame() {
    if (m_Call && ScrollView()) LayOut();
}

void ListLayout::LayOut() {
    const int count = m_Call->OnSourceCount();
    Measure(count);
    Slide();
    const Range range = FindShown(count);
    // Goes backwards, so that erase() does not shift entries that are still to be checked. Hiding
    // comes before Draw(), so that a source can reuse the returned cells for new items in the same
    // frame.
    for (std::size_t i = shown_.size(); i-- > 0;) {
        const int index = shown_[i];
        if (index >= range.first && index <= range.last) continue;
        shown_.erase(shown_.begin() + i);
        m_Call->OnHideCellAtIndex(index);
    }
    Draw(range);
}

bool ListLayout::IsShown(int index) const {
    return std::ranges::find(shown_, index) != shown_.end();
}

std::string ListLayout::MissingCell(int index) const {
    return fmt::format("列表节点异常 <{} >", index);
}

Rectangle& ListLayout::DrawCell(bool repaint, int index) {
    Rectangle* cell = m_Call->OnDrawCellAtIndex(repaint, index);
    if (!cell) throw std::runtime_error(MissingCell(index));
    if (!IsShown(index)) shown_.push_back(index);
    cell->Object().SetName(std::to_string(index));
    cell->Object().SetParent(&Content().Object());
    return *cell;
}

void ListLayout::Place(Rectangle& cell, Vector2 corner) const {
    const Vector2 size = cell.Size(), origin = Origin();
    // With origin {0, 1}, a cell of height 40 with pivot.y 0.5 and corner.y -90 gets position -90
    // + (0.5 - 1) * 40 = -110.
    const auto place = [](float& min, float& max, float& position, float from, float at) {
        if (min != max) return;
        min = max = from;
        position = at;
    };
    place(cell.anchorMin.x, cell.anchorMax.x, cell.anchoredPosition.x, origin.x,
          corner.x + (cell.pivot.x - origin.x) * size.x);
    place(cell.anchorMin.y, cell.anchorMax.y, cell.anchoredPosition.y, origin.y,
          corner.y + (cell.pivot.y - origin.y) * size.y);
}

void ListLayout::ReleaseCells() {
    for (const int index : std::exchange(shown_, {})) m_Call->OnHideCellAtIndex(index);
    slideTime_ = -1;
    m_Sv->StopMovement();
}

void ListLayout::SetContentSize(float length) {
    const Vector2 view = Viewport().Size();
    Content().SetSize(m_Sv->vertical ? Vector2{view.x, std::max(view.y, length)}
                                     : Vector2{std::max(view.x, length), view.y});
}

void ListLayout::BeginSlide(Vector2 to, float seconds) {
    slideFrom_ = Content().anchoredPosition;
    slideTo_ = to;
    slideTime_ = m_BounceDuration = seconds;
}

void ListLayout::Slide() {
    if (m_Sv->IsDragged()) slideTime_ = -1;  // dragging stops the animation
    if (slideTime_ <= 0) return;
    slideTime_ -= engine::Clock::UnscaledDeltaTime();
    // After a quarter of the duration, `left` is 0.75, so the content is still 75% at slideFrom_.
    // Clamping an overshoot to 0 makes it end exactly at slideTo_.
    const float left = engine::Clamp01(slideTime_ / m_BounceDuration);
    Content().anchoredPosition = Lerp(slideTo_, slideFrom_, left);
}
