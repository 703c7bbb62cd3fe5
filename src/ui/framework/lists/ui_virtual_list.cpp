/*
 * Feeds a scrolling list from a row count and a callback, and reuses the objects of rows that
 * scroll out of view. The base layout asks the nested source for the row of an index and tells it
 * when that row is hidden. rows_ maps indices to the objects in use, and pool_ holds the inactive
 * ones until GetObject() needs them. Jumps measure the content first, because their target is
 * limited by its size.
 */
#include "ui/framework/lists/ui_virtual_list.h"

#include "engine/scene/component_type.h"
#include "engine/scene/template.h"

using engine::Rectangle;
using engine::SceneObject;
using engine::Vector2;

UIVirtualList::UIVirtualList() {
    m_Call = &source_;
    m_Spacing = {};
}

void UIVirtualList::OnCreated() {
    UIFlexibleLayout::OnCreated();
    if (itemPrefab) itemPrefab->SetActive(false);
    PrepareRow();
}

void UIVirtualList::PrepareRow() {
    if (!IsReady()) return;
    itemPrefab->SetParent(&Content().Object(), false);
    Measure(itemCount_);
}

void UIVirtualList::SetItemCount(int count) {
    itemCount_ = std::max(count, 0);
    PrepareRow();
    sizes_.Clear();
    if (IsReady()) m_DefaultSize = RowSize(*itemPrefab);
    RefillCells();
}

void UIVirtualList::Refresh() {
    // Iterates over a copy, because ItemProvideHandler may change the list and with it rows_,
    // which would invalidate the iterators.
    for (const auto& [index, row] : std::map(rows_))
        if (row) ProvideData(*row, index);
}

void UIVirtualList::RefillCells(int index) {
    if (!IsReady()) return;
    Measure(itemCount_);
    RefillAt(Start(std::clamp(index, 0, itemCount_)));
}

void UIVirtualList::RefillCellsFromEnd(int endItem, float contentOffset) {
    if (!IsReady()) return;
    Measure(itemCount_);
    const Vector2 view = Viewport().Size();
    // The start of the next row minus one spacing is the end of endItem. If row 10 starts at 600
    // and the spacing is 10, row 9 ends at 590, and a view 200 high must begin at 390.
    const float end = Start(std::clamp(endItem + 1, 0, itemCount_)) - Spacing();
    RefillAt(end - (m_Sv->vertical ? view.y : view.x) + contentOffset);
}

void UIVirtualList::RefillAt(float start) {
    ReleaseCells();
    Content().anchoredPosition = PositionAt(start);
    LayOut();
}

Vector2 UIVirtualList::PositionAt(float start) {
    const Vector2 hidden = Content().Size() - Viewport().Size();
    const Vector2 now = Content().anchoredPosition;
    // Vertical content moves towards positive y, horizontal content towards negative x. With
    // content of 500 and a view of 200, a start of 390 is limited to 300. If the content is
    // shorter than the view, `hidden` is negative and the outer max gives 0; std::clamp() would
    // not allow such limits.
    return m_Sv->vertical ? Vector2{now.x, std::max(std::min(start, hidden.y), 0.0f)}
                          : Vector2{-std::max(std::min(start, hidden.x), 0.0f), now.y};
}

void UIVirtualList::ScrollToItem(int index, float speed) {
    if (!IsReady()) return;
    m_Sv->StopMovement();
    Measure(itemCount_);
    const Vector2 to = PositionAt(Start(std::clamp(index, 0, itemCount_)));
    const float distance = Length(to - Content().anchoredPosition);
    if (speed > 0 && distance > 0)
        BeginSlide(to, distance / speed);
    else
        Content().anchoredPosition = to;
}

bool UIVirtualList::IsScrolling() {
    return ScrollView() && (slideTime_ > 0 || m_Sv->IsDragged() || m_Sv->Velocity() != Vector2());
}

SceneObject& UIVirtualList::GetObject() {
    SceneObject* row = nullptr;
    // A pooled reference is null if its object was destroyed meanwhile. Such entries are dropped
    // until a living row is found or the pool is empty.
    while (!row && !pool_.empty()) {
        row = pool_.back().Get();
        pool_.pop_back();
    }
    if (!row) row = &engine::Instantiate(*itemPrefab, &Content().Object());
    row->SetActive(true);
    return *row;
}

void UIVirtualList::ReturnObject(SceneObject& row) {
    row.SetActive(false);
    pool_.push_back(&row);
}

void UIVirtualList::ProvideData(SceneObject& row, int index) {
    if (ItemProvideHandler) ItemProvideHandler(row, index);
}

float UIVirtualList::RowSize(const SceneObject& row) const {
    const Rectangle* rectangle = Rectangle::Of(row);
    return !rectangle ? 0 : m_Sv->vertical ? rectangle->Height() : rectangle->Width();
}

Rectangle* UIVirtualList::Rows::OnDrawCellAtIndex(bool repaint, int index) {
    engine::Ref<SceneObject>& row = list_.rows_[index];
    if (repaint || !row) {
        row = &list_.GetObject();
        list_.ProvideData(*row, index);
    }
    return Rectangle::Of(*row);
}

void UIVirtualList::Rows::OnHideCellAtIndex(int index) {
    if (const auto row = list_.rows_.extract(index); row && row.mapped())
        list_.ReturnObject(*row.mapped());
}

float UIVirtualList::Rows::GetCellHeightAtIndex(int index) {
    // For an unknown index, operator[] adds an empty entry. This is why Refresh() and
    // OnHideCellAtIndex() check for null.
    const engine::Ref<SceneObject>& row = list_.rows_[index];
    return row ? list_.RowSize(*row) : 0;
}

COMPONENT(UIVirtualList);
