// Long lists. Only the visible items have cells, so that the length does not affect the speed.
//
//   ui_grid_layout.h       cells of equal size
//   ui_flexible_layout.h   items of different sizes, one after the other
//   ui_chat_layout.h       the same from the bottom up, with the newest item last
//   ui_virtual_list.h      rows made from one template
//
// This is their base class. It has a scroll view and a source that provides the cells. In each
// frame it asks the source for the visible cells, places them, and gives the others back.
#pragma once

#include "engine/ui/scroll_view.h"
#include "ui/framework/controls/ui_control.h"

class ListLayout : public UIRect, public engine::PointerDownHandler {
  public:
    class ICallback : public engine::Owner {
      public:
        virtual int OnSourceCount() = 0;
        // Returns the active cell with the data of this item. In grids, `repaint` is true for cells
        // that were already visible; in all other lists, for new ones.
        virtual engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) = 0;
        virtual void OnHideCellAtIndex(int index) = 0;
        // Returns the size in the scroll direction. Grids do not call it.
        virtual float GetCellHeightAtIndex(int index) = 0;
    };

    engine::Ref<engine::ScrollView> m_Sv;  // null: the one of this node
    float m_BounceDuration = 0.23f;        // seconds that a slide takes
    engine::Ref<ICallback> m_Call;

    void Bind(ICallback* target) { m_Call = target; }
    // Returns null if there is no scroll view with a content.
    engine::ScrollView* ScrollView();
    // Sets the scroll view and arranges its viewport and content for this list.
    void SetScrollView(engine::ScrollView* view);
    engine::Rectangle& Content() { return *ScrollView()->content; }
    engine::Rectangle& Viewport();
    bool Vertical() { return ScrollView() && m_Sv->vertical; }

    void OnLateFrame() override;
    static constexpr int FrameOrder = 10;  // after the scroll views
    void OnPointerDown(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(ListLayout, (UIRect), (m_Sv, m_BounceDuration), (), ())

  protected:
    struct Range {
        int first, last;  // both inclusive
        float limit = 0;  // no cell begins after this position; unused by grids
    };

    // Updates the sizes, the cells and their positions.
    virtual void LayOut();
    // Sets the size of the content to that of all items.
    virtual void Measure(int count) = 0;
    virtual Range FindShown(int count) = 0;
    virtual void Draw(Range shown) = 0;
    // Returns the corner from which the content and the cells are positioned.
    virtual engine::Vector2 Origin() const { return {0, 1}; }
    virtual std::string MissingCell(int index) const;

    bool IsShown(int index) const;
    engine::Rectangle& DrawCell(bool repaint, int index);
    // Places the corner of a cell, for any pivot. A stretched axis does not change.
    void Place(engine::Rectangle& cell, engine::Vector2 corner) const;
    // Gives all cells back to the source and stops all movement.
    void ReleaseCells();
    void SetContentSize(float length);  // in the scroll direction; across, it fills the viewport

    void BeginSlide(engine::Vector2 to, float seconds);
    virtual void Slide();
    float slideTime_ = 0;  // seconds left; 0 or less: no slide
    engine::Vector2 slideFrom_, slideTo_;

    std::vector<int> shown_;  // in the order in which they appeared
};
