// Long lists. Only the items in view exist, so that a thousand cost no more than ten.
//
//   ui_grid_layout.h       cells of one size
//   ui_flexible_layout.h   items of any size, one after the other
//   ui_chat_layout.h       the same from the bottom up, the newest last
//   ui_virtual_list.h      rows made of one template
//
// Here stands what they share: a scroll view, a source that hands out cells and takes them back,
// and slides to some item. In each frame the list asks its source for the cells in view and puts
// them in their places.
#pragma once

#include "engine/ui/scroll_view.h"
#include "ui/framework/controls/ui_control.h"

class ListLayout : public UIRect, public engine::PointerDownHandler {
  public:
    class ICallback : public engine::Owner {
      public:
        virtual int OnSourceCount() = 0;
        // The cell of that item, active and filled. A grid says `repaint` for cells that were there
        // before, all others for those that are new.
        virtual engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) = 0;
        virtual void OnHideCellAtIndex(int index) = 0;
        // Along the way in which the list scrolls. Grids don't ask.
        virtual float GetCellHeightAtIndex(int index) = 0;
    };

    engine::Ref<engine::ScrollView> m_Sv;  // none: that of the same object
    float m_BounceDuration = 0.23f;        // seconds of a slide
    engine::Ref<ICallback> m_Call;

    void Bind(ICallback* target) { m_Call = target; }
    // Null as long as there is none with a content.
    engine::ScrollView* ScrollView();
    // Arranges its rectangles too. One that the template names keeps those that it has there.
    void SetScrollView(engine::ScrollView* view);
    engine::Rectangle& Content() { return *ScrollView()->content; }
    engine::Rectangle& Viewport();
    bool Vertical() { return ScrollView() && m_Sv->vertical; }

    void OnLateFrame() override;
    static constexpr int FrameOrder = 10;  // after scroll views have moved
    void OnPointerDown(const engine::PointerEvent&) override;
    BOOST_DESCRIBE_CLASS(ListLayout, (UIRect), (m_Sv, m_BounceDuration), (), ())

  protected:
    struct Range {
        int first, last;  // both in it
        float limit = 0;  // where what is drawn may begin at most; unused by grids
    };

    // One pass: everything is where it belongs afterwards.
    virtual void LayOut();
    // Makes the content as large as all items together.
    virtual void Measure(int count) = 0;
    virtual Range FindShown(int count) = 0;
    virtual void Draw(Range shown) = 0;
    // The corner from which content and cells are placed.
    virtual engine::Vector2 Origin() const { return {0, 1}; }
    virtual std::string MissingCell(int index) const;

    bool IsShown(int index) const;
    engine::Rectangle& DrawCell(bool repaint, int index);
    // By its corner, wherever its pivot is. Along an axis in which it stretches it stays.
    void Place(engine::Rectangle& cell, engine::Vector2 corner) const;
    // Gives all cells back and stops every movement.
    void Forget();
    void SetContentSize(float length);  // across the way it is as large as the viewport

    void BeginSlide(engine::Vector2 to, float seconds);
    virtual void Slide();
    float slideTime_ = 0;  // what is left of it
    engine::Vector2 slideFrom_, slideTo_;

    std::vector<int> shown_;  // in the order in which they came
};
