// A list with items of different sizes. They are placed from top to bottom, or from left to right
// if the list scrolls sideways.
#pragma once

#include "ui/framework/lists/item_sizes.h"
#include "ui/framework/lists/list_layout.h"

class UIFlexibleLayout : public ListLayout {
  public:
    float m_DefaultSize = 50;  // assumed size of items that have not been visible yet
    // Items that are this close to the visible area already have cells.
    engine::Vector2 m_Border{40, 40};
    // In the scroll direction, the gap between two items. On the other axis, the distance by which
    // all items are moved.
    engine::Vector2 m_Spacing{0, 5};

    // Scrolls to the beginning of the list, despite its name.
    void GotoEnd();
    BOOST_DESCRIBE_CLASS(UIFlexibleLayout, (ListLayout), (m_DefaultSize, m_Border, m_Spacing), (),
                         ())

  protected:
    void Measure(int count) override;
    Range FindShown(int count) override;
    void Draw(Range shown) override;

    // Return the gap between items, and the position at which an item starts, both in the scroll
    // direction.
    float Spacing() const { return m_Sv->vertical ? m_Spacing.y : m_Spacing.x; }
    float Start(int index) const {
        return static_cast<float>(sizes_.Sum(index)) + Spacing() * static_cast<float>(index);
    }

    ItemSizes sizes_;
};
