// Shows as many copies of a node as there are items, and hides surplus copies. For the few items of
// a card or a dialog; for scrolling lists see list_layout.h.
//
//   Copies<UICommonAwardItem> cells_;
//
//   cells_.Show(*Nodes().rewardPrefab, *Nodes().rewardParent, rewards.size(),
//               [&](UICommonAwardItem& cell, int i) { cell.Show(rewards[i], false); });
//
// T is a component of the node, or SceneObject.
#pragma once

#include <vector>

#include "engine/scene/bound_nodes.h"
#include "engine/scene/template.h"

template <class T>
class Copies {
  public:
    // Hides the node `original`, adds its copies to `parent`, and calls `fill` for each copy with
    // its index. `original` may be a child of `parent` too.
    template <class Fill>
    void Show(engine::SceneObject& original, engine::SceneObject& parent, std::size_t count,
              Fill fill) {
        original.SetActive(false);
        std::erase_if(copies_, [](const engine::Ref<T>& copy) { return !copy; });
        while (copies_.size() < count)
            copies_.push_back(engine::NodePart<T>(engine::Instantiate(original, &parent)));
        shown_ = count;
        for (std::size_t i = 0; i < copies_.size(); ++i) ObjectOf(*copies_[i]).SetActive(i < count);
        for (int i = 0; i < static_cast<int>(count); ++i) fill(*copies_[i], i);
    }

    int Count() const { return static_cast<int>(shown_); }
    T& operator[](int index) const { return *copies_.at(index); }

  private:
    static engine::SceneObject& ObjectOf(engine::SceneObject& object) { return object; }
    static engine::SceneObject& ObjectOf(engine::Component& part) { return part.Object(); }

    std::vector<engine::Ref<T>> copies_;
    std::size_t shown_ = 0;
};
