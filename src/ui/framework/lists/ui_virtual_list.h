// Rows that are copies of one template and are used again and again: the panel only fills them.
//
//   list.ItemProvideHandler = [panel = Ref(this)](SceneObject& row, int index) { ... };
//   list.SetItemCount(tasks.size());
#pragma once

#include <functional>

#include "ui/framework/lists/ui_flexible_layout.h"

class UIVirtualList : public UIFlexibleLayout {
  public:
    engine::Ref<engine::SceneObject> itemPrefab;  // a row, which sleeps in the view
    std::function<void(engine::SceneObject& row, int index)> ItemProvideHandler;

    UIVirtualList();

    bool IsReady() { return itemPrefab && ScrollView(); }
    // The row as large as it will be in the list. Setting the count does it too.
    void PrepareRow();
    bool Horizontal() { return ScrollView() && m_Sv->horizontal; }
    int ItemCount() const { return itemCount_; }
    // Begins anew at the first row.
    void SetItemCount(int count);

    // Fills the rows in view again.
    void Refresh();
    // Begins with that row, as far as there are enough behind it.
    void RefillCells(int index = 0);
    // Ends with that row, moved by the offset.
    void RefillCellsFromEnd(int endItem, float contentOffset = 0);
    // Until the row stands at the beginning; the speed is in units a second.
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
    // The content's position when what lies so far into it is at the beginning of the view.
    engine::Vector2 PositionAt(float start);
    void RefillAt(float start);

    Rows source_{*this};
    int itemCount_ = 0;
    std::map<int, engine::Ref<engine::SceneObject>> rows_;
    std::vector<engine::Ref<engine::SceneObject>> pool_;
};
