// A grid of cells of equal size, with as many in each line as fit.
//
//   grid.m_Call = &cells;   // see grid_collection.h
//   grid.Restart();         // after each change of the data
#pragma once

#include "engine/ui/layout.h"
#include "ui/framework/lists/list_layout.h"

enum class HorizontalAlignment { Left, Center, Right };
enum class VerticalAlignment { Top, Middle, Bottom };

// A line is a row if the grid scrolls vertically, and a column if it scrolls horizontally.
class UIGridLayout : public ListLayout, public engine::ScrollHandler {
  public:
    engine::Vector2 m_Size{100, 100};  // size of a cell
    float m_CellSpacingX = 0, m_CellSpacingY = 0;
    // Alignment of the cells in a line: horizontal if lines are rows, vertical if they are columns.
    HorizontalAlignment horizontalAlignment = HorizontalAlignment::Left;
    VerticalAlignment verticalAlignment = VerticalAlignment::Top;
    engine::Padding padding;

    // Requests all cells again and scrolls to the beginning.
    void Restart();
    // Requests the visible cell of an item from the source again. If the index is negative,
    // requests all visible cells. `repaint` is passed to OnDrawCellAtIndex().
    void Repaint(int index, bool repaint);
    void Hide(int index);
    void SetFrozen(bool setFrozen) { isFrozen_ = setFrozen; }
    // Scrolls to the line that contains an item. `duration` is in seconds.
    // 0: jumps to the line, and stays there until the player touches the grid.
    // Negative: uses the duration of the previous call.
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
    // Returns the distance between neighbouring cells on both axes.
    engine::Vector2 Pitch() const {
        return {std::max(m_Size.x + m_CellSpacingX, 1.0f),
                std::max(m_Size.y + m_CellSpacingY, 1.0f)};
    }
    // Returns the offset that aligns the cells within their lines.
    engine::Vector2 AlignmentOffset(int count);
    template <class Function>
    void EachShown(int index, Function&& function);

    int lineNum_ = 1;  // cells in a line
    bool isFrozen_ = false;
};
BOOST_DESCRIBE_ENUM(HorizontalAlignment, Left, Center, Right)
BOOST_DESCRIBE_ENUM(VerticalAlignment, Top, Middle, Bottom)
