// The base class of scrolling lists. Only visible items have cells, so a long list is as fast as a
// short one. Use one of the derived classes:
//
//   ui_grid_layout.h       cells of equal size
//   ui_flexible_layout.h   items of different sizes, one after another
//   ui_chat_layout.h       starts at the bottom, with the newest item last
//   ui_virtual_list.h      rows that are copies of one template
//
// A list has a scroll view and a source (ICallback) that provides the cells. In each frame the list
// requests the visible cells from the source, places them, and returns cells that became invisible.
#pragma once

#include "engine/ui/scroll_view.h"
#include "ui/framework/controls/ui_control.h"

class ListLayout : public UIRect, public engine::PointerDownHandler {
  public:
    class ICallback : public engine::Owner {
      public:
        virtual int OnSourceCount() = 0;
        // Returns the active cell that shows this item. The meaning of `repaint` depends on the
        // list. In grids, it is true if the cell was already visible. In all other lists, it is
        // true if the cell has just become visible.
        virtual engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) = 0;
        virtual void OnHideCellAtIndex(int index) = 0;
        // Returns the size of an item in the scroll direction. Grids do not call this, because
        // their cells have equal sizes.
        virtual float GetCellHeightAtIndex(int index) = 0;
    };

    engine::Ref<engine::ScrollView> m_Sv;  // null: the scroll view of this node
    float m_BounceDuration = 0.23f;        // seconds that scrolling to an item takes
    engine::Ref<ICallback> m_Call;

    void Bind(ICallback* target) { m_Call = target; }
    // Returns null if there is no scroll view, or if the scroll view has no content node.
    engine::ScrollView* ScrollView();
    // Sets the scroll view and arranges its viewport and content for this list.
    void SetScrollView(engine::ScrollView* view);
    engine::Rectangle& Content() { return *ScrollView()->content; }
    engine::Rectangle& Viewport();
    bool Vertical() { return ScrollView() && m_Sv->vertical; }

    void OnLateFrame() override;
    static constexpr int FrameOrder = 10;  // runs after the scroll views have moved their content
    void OnPointerDown(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(ListLayout, (UIRect), (m_Sv, m_BounceDuration), (), ())

  protected:
    struct Range {
        int first, last;  // indices of the first and the last item with a cell
        // Position in the scroll direction. Cells that would begin after it are not shown. Only
        // flexible lists use this limit.
        float limit = 0;
    };

    // Updates the sizes, the cells and their positions.
    virtual void LayOut();
    // Calculates the size of the content, which has to hold all items.
    virtual void Measure(int count) = 0;
    virtual Range FindShown(int count) = 0;
    virtual void Draw(Range shown) = 0;
    // Returns the corner of the content from which positions are measured: {0, 0} is the lower left
    // corner, {0, 1} the upper left one.
    virtual engine::Vector2 Origin() const { return {0, 1}; }
    virtual std::string MissingCell(int index) const;

    bool IsShown(int index) const;
    engine::Rectangle& DrawCell(bool repaint, int index);
    // Places a cell so that its corner is at this position, whatever its pivot is. If the cell is
    // stretched along an axis, its position on this axis does not change.
    void Place(engine::Rectangle& cell, engine::Vector2 corner) const;
    // Returns all cells to the source and stops all movement.
    void ReleaseCells();
    // Sets the length of the content in the scroll direction. On the other axis it fills the
    // viewport.
    void SetContentSize(float length);

    void BeginSlide(engine::Vector2 to, float seconds);
    virtual void Slide();
    float slideTime_ = 0;  // seconds left until the target; 0 or less: not sliding
    engine::Vector2 slideFrom_, slideTo_;

    std::vector<int> shown_;  // indices of the visible items, in the order in which they appeared
};
