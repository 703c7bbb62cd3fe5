// Decides which open views are shown, and in which order.
#pragma once

#include <vector>

#include "ui/framework/ui_view.h"

class IUIViewsSorter {
  public:
    virtual ~IUIViewsSorter() = default;
    // `views` contains the open views in the order in which they were opened.
    virtual void Sort(std::vector<UIView*> views) = 0;
};

// Sorts views by m_Order. If several views have the same m_Group, other than 0, only the front one
// is visible. The others stay hidden until they are opened again.
class UIViewSorterDefault : public IUIViewsSorter {
  public:
    static constexpr float MAX_PLANCE_DISTANCE = 45;

    void Sort(std::vector<UIView*> views) override;
};
