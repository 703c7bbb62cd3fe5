// Fixture for lists. The view has 400 x 500 units. The cells record which functions the list calls.
#pragma once

#include <map>

#include "engine/ui/ui_fixture.h"
#include "ui/framework/lists/list_layout.h"

// Acts as the source of a list and creates a cell when the list first asks for its index. The map
// holds the cells that were requested and not hidden yet, so its keys show what is in use. In the
// log, "0r 1 -2 " means that cell 0 was requested with repaint, cell 1 without it, and cell 2 was
// hidden.
class Cells : public ListLayout::ICallback {
  public:
    int OnSourceCount() override { return count; }
    engine::Rectangle* OnDrawCellAtIndex(bool repaint, int index) override {
        callLog += fmt::format("{}{} ", index, repaint ? "r" : "");
        if (index == missing) return nullptr;
        engine::Ref<engine::Rectangle>& cell = cells[index];
        if (!cell) {
            cell = &engine::SceneObject::Create("Cell").AddComponent<engine::Rectangle>();
            cell->sizeDelta = size;
        }
        return cell.Get();
    }
    void OnHideCellAtIndex(int index) override {
        callLog += fmt::format("-{} ", index);
        if (cells[index]) cells[index]->Object().Destroy();
        cells.erase(index);
    }
    float GetCellHeightAtIndex(int index) override {
        // The heights repeat: with {80, 120, 30, 60}, item 5 gets 120. Without heights, each item
        // is as high as a new cell.
        return heights.empty() ? size.y : heights[index % heights.size()];
    }
    std::string TakeCallLog() { return std::exchange(callLog, {}); }

    // No index is -1, so by default no cell is missing.
    int count = 0, missing = -1;
    engine::Vector2 size{100, 50};
    std::vector<float> heights;
    std::map<int, engine::Ref<engine::Rectangle>> cells;
    std::string callLog;
};

template <class List>
class ListTest : public engine::UiTest {
  protected:
    ListTest() {
        scroll.content = &Add<engine::Rectangle>(scroll.Object(), {}, "Content");
        list.Bind(&cells);
    }

    // Returns the upper left corner of each cell, relative to the view, such as "0: 0,0 1: 110,0 ".
    std::string Positions() {
        const engine::Rect view = engine::Rectangle::Of(scroll.Object())->ScreenRect();
        std::string places;
        for (const auto& [index, cell] : cells.cells) {
            const engine::Rect place = cell->ScreenRect();
            // Screen coordinates grow upwards, so the vertical part is subtracted the other way
            // round to count down from the top of the view.
            places += fmt::format("{}: {:.0f},{:.0f} ", index, place.x - view.x,
                                  view.Top() - place.Top());
        }
        return places;
    }
    // The map is sorted by index. It must not be empty here.
    int First() { return cells.cells.begin()->first; }
    int Last() { return cells.cells.rbegin()->first; }

    engine::ScrollView& scroll = Add<engine::ScrollView>(canvas, {100, 200, 400, 500}, "List");
    Cells cells;
    List& list = scroll.Object().template AddComponent<List>();
};
