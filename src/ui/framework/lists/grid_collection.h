// The usual data source of a grid: a list of items, and cells that are copies of one template.
//
//   GridCollection<MailCell, MailPreview> mails;
//
//   mails.Init(&grid.Content(), previews, [this](bool repaint, int index) {
//       MailCell& cell = mails.Get(index, cellTemplate);
//       if (!repaint) cell.Show(mails.sources[index]);
//       return engine::Rectangle::Of(cell.Object());
//   });
//   grid.Bind(&mails);
//   grid.Restart();
//
// T is the component of the template that the panel fills. U is the type of the items.
#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/scene/template.h"
#include "ui/framework/lists/ui_grid_layout.h"

template <class T, class U>
class GridCollection : public UIGridLayout::ICallback {
  public:
    using DrawFunction = std::function<engine::Rectangle*(bool repaint, int index)>;

    std::vector<U> sources;  // call Restart() of the grid after changes

    // With autoReorder, cells with lower indices are drawn in front of those with higher ones.
    void Init(engine::Rectangle* root, std::vector<U> records, DrawFunction ondraw,
              bool autoReorder = true) {
        root_ = root;
        sources = std::move(records);
        ondraw_ = std::move(ondraw);
        autoReorder_ = autoReorder;
    }

    // Returns the cell for an item and activates it. This is the cell that already shows the item,
    // an unused cell, or a new copy of the template.
    T& Get(int index, const engine::SceneObject& original) {
        engine::Ref<T>& cell = caches_[index];
        if (!cell) {
            while (!cell && !pool_.empty()) {
                cell = pool_.back();
                pool_.pop_back();
            }
            if (!cell) cell = engine::Instantiate(original, &root_->Object()).template Get<T>();
            if (autoReorder_) ReorderByIndex();
        }
        if (!cell->Object().ActiveSelf()) cell->Object().SetActive(true);
        return *cell;
    }
    T& Get(int index, const engine::Component& original) { return Get(index, original.Object()); }

    void ReorderByIndex() {
        // The cells start at child index 1, because the first child of the list is usually the
        // template of the cells.
        int index = 0;
        for (auto cell = caches_.rbegin(); cell != caches_.rend(); ++cell)
            if (cell->second && cell->second->Object().SiblingIndex() != ++index)
                cell->second->Object().SetSiblingIndex(index);
    }

    int OnSourceCount() override { return static_cast<int>(sources.size()); }
    engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) override {
        return ondraw_ ? ondraw_(repaint, index) : nullptr;
    }
    void OnHideCellAtIndex(int index) override {
        const auto found = caches_.find(index);
        if (found == caches_.end()) return;
        if (const engine::Ref<T> cell = found->second) {
            cell->Object().SetActive(false);
            pool_.push_back(cell);
        }
        caches_.erase(found);
    }
    float GetCellHeightAtIndex(int) override { return -1; }

  private:
    engine::Ref<engine::Rectangle> root_;
    DrawFunction ondraw_;
    bool autoReorder_ = true;
    std::vector<engine::Ref<T>> pool_;
    std::map<int, engine::Ref<T>> caches_;
};
