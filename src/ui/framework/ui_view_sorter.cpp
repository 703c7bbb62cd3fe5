/*
 * Lines up the open views from back to front, finds the last view of each group, then hides the
 * views behind it and spreads the canvases of the others.
 */
#include "ui/framework/ui_view_sorter.h"

#include <algorithm>
#include <map>

void UIViewSorterDefault::Sort(std::vector<UIView*> views) {
    // A stable sort keeps views with equal m_Order in opening order, so the one opened later lies
    // in front.
    std::stable_sort(views.begin(), views.end(),
                     [](const UIView* a, const UIView* b) { return a->m_Order < b->m_Order; });
    std::map<int, UIView*> foremost;
    for (UIView* view : views) foremost[view->m_Group] = view;

    int shown = 0;
    for (UIView* view : views) {
        if (view->m_Group != 0 && foremost[view->m_Group] != view) {
            view->Object().SetActive(false);
            continue;
        }
        if (engine::Canvas* canvas = view->m_Canvas.empty() ? nullptr : view->m_Canvas[0].Get()) {
            // The first three views that stay visible get orders 1, 4 and 7 and distances 44.95,
            // 44.85 and 44.75, so a later view is nearer.
            canvas->sortingOrder = 3 * shown + 1;
            canvas->planeDistance = MAX_PLANCE_DISTANCE - 0.05f * static_cast<float>(2 * shown + 1);
        }
        ++shown;
    }
}
