// A list whose rows are copies of one template. Rows that scroll out of view are reused. The panel
// only has to fill the rows:
//
//   list.ItemProvideHandler = [panel = Ref(this)](SceneObject& row, int index) { ... };
//   list.SetItemCount(tasks.size());
#pragma once

#include <functional>

#include "ui/framework/lists/ui_flexible_layout.h"

class UIVirtualList : public UIFlexibleLayout {
  public:
    engine::Ref<engine::SceneObject> itemPrefab;  // the template of the rows; inactive
    std::function<void(engine::SceneObject& row, int index)> ItemProvideHandler;

    UIVirtualList();

    bool IsReady() { return itemPrefab && ScrollView(); }
    // Adds the template of the rows to the content, so that it gets the size of a row and can be
    // measured. SetItemCount() does this too.
    void PrepareRow();
    bool Horizontal() { return ScrollView() && m_Sv->horizontal; }
    int ItemCount() const { return itemCount_; }
    // Sets the number of rows and scrolls to the first one.
    void SetItemCount(int count);

    // Calls ItemProvideHandler again for all visible rows.
    void Refresh();
    // Scrolls at once, so that this row is the first visible one. Near the end of the list, the
    // last rows are shown instead.
    void RefillCells(int index = 0);
    // Scrolls at once, so that this row is the last visible one. `contentOffset` scrolls further by
    // this number of canvas units.
    void RefillCellsFromEnd(int endItem, float contentOffset = 0);
    // Scrolls until this row is the first visible one. The speed is in canvas units per second.
    // With speed 0, the list jumps there.
    void ScrollToItem(int index, float speed);
    bool IsScrolling();

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIVirtualList, (UIFlexibleLayout), (itemPrefab), (), ())

  private:
    class Rows : public ICallback {
      public:
        explicit Rows(UIVirtualList& list) : list_(list) {}

        int OnSourceCount() override { return list_.itemPrefab ? list_.itemCount_ : 0; }
        engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) override;
        void OnHideCellAtIndex(int index) override;
        float GetCellHeightAtIndex(int index) override;

      private:
        UIVirtualList& list_;
    };

    engine::SceneObject& GetObject();
    void ReturnObject(engine::SceneObject& row);
    void ProvideData(engine::SceneObject& row, int index);
    float RowSize(const engine::SceneObject& row) const;
    // Returns the position to which the content must be moved, so that the visible part begins
    // `start` canvas units after the first row.
    engine::Vector2 PositionAt(float start);
    void RefillAt(float start);

    Rows source_{*this};
    int itemCount_ = 0;
    std::map<int, engine::Ref<engine::SceneObject>> rows_;
    std::vector<engine::Ref<engine::SceneObject>> pool_;
};
