// Which of the open views are shown, and which stands in front of which.
#pragma once

#include <vector>

#include "ui/framework/ui_view.h"

class IUIViewsSorter {
  public:
    virtual ~IUIViewsSorter() = default;
    // The views in the order in which they were opened; each has a canvas.
    virtual void Sort(std::vector<UIView*> views) = 0;
};

// By order, and of each group only the foremost. It never shows a view again that it has hidden:
// that happens when the view is opened.
class UIViewSorterDefault : public IUIViewsSorter {
  public:
    static constexpr float MAX_PLANCE_DISTANCE = 45;

    void Sort(std::vector<UIView*> views) override;
};
