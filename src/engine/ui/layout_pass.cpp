/*
 * Runs the layouts of a branch of nodes. RebuildLayout() goes down to the first node with a layout
 * or a fit and starts a pass there. Measure() stores the requested sizes in NodeParts from the
 * bottom up, and Arrange() uses them to resize and place nodes from the top down.
 */
#include "engine/ui/layout_pass.h"

#include "engine/ui/graphic.h"

namespace engine {

bool IsIgnored(const Rectangle& rectangle) {
    const LayoutElement* const element = rectangle.Parts().element;
    return element && element->ignoreLayout;
}

void RebuildLayout(Rectangle& rectangle) {
    rectangle.Refresh();
    if (rectangle.Parts().layout || rectangle.Parts().fit) return LayoutPass::Run(rectangle);
    for (auto& child : rectangle.Object().Children())
        if (Rectangle* below = Rectangle::Of(*child)) RebuildLayout(*below);
}

void LayoutPass::Run(Rectangle& root) {
    for (int axis : {0, 1}) {
        Measure(root, axis);
        Arrange(root, axis);
    }
}

// Measure() and Arrange() both take their children from here, so that inactive and ignored nodes
// neither add to the size nor get a place.
std::vector<Rectangle*> LayoutPass::Children(const Rectangle& rectangle) {
    std::vector<Rectangle*> children;
    for (auto& child : rectangle.Object().Children()) {
        Rectangle* place = child->ActiveSelf() ? Rectangle::Of(*child) : nullptr;
        if (place && !IsIgnored(*place)) children.push_back(place);
    }
    return children;
}

void LayoutPass::Measure(Rectangle& rectangle, int axis) {
    LayoutSize& requested = rectangle.Parts().requested[axis];
    requested = {};
    if (LayoutGroup* layout = rectangle.Parts().layout) {
        const std::vector<Rectangle*> children = Children(rectangle);
        // The children come first because the layout reads their stored requests.
        for (Rectangle* child : children) Measure(*child, axis);
        requested = layout->Measure(children, axis);
    }
    if (Graphic* graphic = rectangle.Parts().graphic)
        requested.preferred = std::max(requested.preferred, axis == 0 ? graphic->PreferredWidth()
                                                                      : graphic->PreferredHeight());
    // Values from 0 replace what was measured, even with less: a text that prefers 120 requests 80
    // if preferredWidth is 80.
    if (const LayoutElement* element = rectangle.Parts().element) {
        const auto set = [](float& value, float own) {
            if (own >= 0) value = own;
        };
        set(requested.min, axis == 0 ? element->minWidth : element->minHeight);
        set(requested.preferred, axis == 0 ? element->preferredWidth : element->preferredHeight);
        set(requested.flexible, axis == 0 ? element->flexibleWidth : element->flexibleHeight);
    }
    // A minimum of 100 would raise those 80 to 100. LineLayout relies on this order when it grows
    // children from minimum to preferred size.
    requested.preferred = std::max(requested.preferred, requested.min);
}

void LayoutPass::Arrange(Rectangle& rectangle, int axis) {
    // The node is resized before its children are arranged, because its layout divides the node's
    // own size among them.
    if (const ContentFit* content = rectangle.Parts().fit) {
        const Fit fit = axis == 0 ? content->horizontal : content->vertical;
        const LayoutSize& requested = rectangle.Parts().requested[axis];
        const float size = fit == Fit::Min ? requested.min : requested.preferred;
        if (fit != Fit::None) axis == 0 ? rectangle.SetWidth(size) : rectangle.SetHeight(size);
    }
    rectangle.isLayoutDue_ = false;
    if (!rectangle.Parts().layout) return;
    const std::vector<Rectangle*> children = Children(rectangle);
    rectangle.Parts().layout->Arrange(children, axis);
    for (Rectangle* child : children) {
        // The child needs its new rectangle before the pass goes deeper, since its own layout
        // reads its size from there.
        child->Place(rectangle.rect_);
        Arrange(*child, axis);
    }
}

}  // namespace engine
