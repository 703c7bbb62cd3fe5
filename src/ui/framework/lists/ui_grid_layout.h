// Cells of one size, as many in a line as fit.
//
//   grid.m_Call = &cells;   // see grid_collection.h
//   grid.Restart();         // whenever the data changed
#pragma once

#include "engine/ui/layout.h"
#include "ui/framework/lists/list_layout.h"

enum class HorizontalAlignment { Left, Center, Right };
enum class VerticalAlignment { Top, Middle, Bottom };

// Lines run down in a grid that scrolls vertically; else they are columns that run to the right.
class UIGridLayout : public ListLayout, public engine::ScrollHandler {
  public:
    engine::Vector2 m_Size{100, 100};  // of a cell
    float m_CellSpacingX = 0, m_CellSpacingY = 0;
    HorizontalAlignment horizontalAlignment = HorizontalAlignment::Left;  // of a line
    VerticalAlignment verticalAlignment = VerticalAlignment::Top;         // of a column
    engine::Padding padding;

    // From the beginning, with new data.
    void Restart();
    // Draws what is shown again: one cell, or all for an index below 0.
    void Repaint(int index, bool repaint);
    void Hide(int index);
    void SetFrozen(bool setFrozen) { isFrozen_ = setFrozen; }
    // Brings the line of that item to the beginning of the view and keeps it there until somebody
    // touches the grid, if it takes no time. Below 0 it takes as long as the last time.
    void Goto(int index, float duration = -1);

    void OnLateFrame() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnScroll(const engine::PointerEvent&) override { slideTime_ = -1; }
    BOOST_DESCRIBE_CLASS(UIGridLayout, (ListLayout),
                         (m_Size, m_CellSpacingX, m_CellSpacingY, horizontalAlignment,
                          verticalAlignment, padding),
                         (), ())

  protected:
    void LayOut() override;
    void Measure(int count) override;
    Range FindShown(int count) override;
    void Draw(Range shown) override;
    std::string MissingCell(int index) const override;
    void Slide() override;

  private:
    // From one cell to the next, in both ways.
    engine::Vector2 Pitch() const {
        return {std::max(m_Size.x + m_CellSpacingX, 1.0f),
                std::max(m_Size.y + m_CellSpacingY, 1.0f)};
    }
    // How far a line of that many cells is moved across.
    engine::Vector2 Aligned(int count);
    template <class Function>
    void EachShown(int index, Function&& function);

    int lineNum_ = 1;  // cells in a line
    bool isFrozen_ = false;
};
BOOST_DESCRIBE_ENUM(HorizontalAlignment, Left, Center, Right)
BOOST_DESCRIBE_ENUM(VerticalAlignment, Top, Middle, Bottom)
