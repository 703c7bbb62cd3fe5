// Items of any size, one after the other: down, or to the right in a list that scrolls that way.
#pragma once

#include "ui/framework/lists/item_sizes.h"
#include "ui/framework/lists/list_layout.h"

class UIFlexibleLayout : public ListLayout {
  public:
    float m_DefaultSize = 50;          // of an item that was never seen
    engine::Vector2 m_Border{40, 40};  // what counts as in view beyond the viewport
    engine::Vector2 m_Spacing{0, 5};   // between items, and where they stand across the way

    // Slides to the beginning.
    void GotoEnd();
    BOOST_DESCRIBE_CLASS(UIFlexibleLayout, (ListLayout), (m_DefaultSize, m_Border, m_Spacing), (),
                         ())

  protected:
    void Measure(int count) override;
    Range FindShown(int count) override;
    void Draw(Range shown) override;

    // Along the way.
    float Spacing() const { return m_Sv->vertical ? m_Spacing.y : m_Spacing.x; }
    float Start(int index) const {
        return static_cast<float>(sizes_.Sum(index)) + Spacing() * static_cast<float>(index);
    }

    ItemSizes sizes_;
};
