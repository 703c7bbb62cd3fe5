// Decides which open views are shown, and in which order.
#pragma once

#include <vector>

#include "ui/framework/ui_view.h"

class IUIViewsSorter {
  public:
    virtual ~IUIViewsSorter() = default;
    // Takes the views in the order in which they were opened.
    virtual void Sort(std::vector<UIView*> views) = 0;
};

// Sorts views by m_Order. Of each group, hides all views but the front one. Hidden views stay
// hidden until they are opened again.
class UIViewSorterDefault : public IUIViewsSorter {
  public:
    static constexpr float MAX_PLANCE_DISTANCE = 45;

    void Sort(std::vector<UIView*> views) override;
};
