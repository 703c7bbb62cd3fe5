// The components of a UI node besides its Rectangle. They are listed here because all nodes are
// visited in each frame, and searching for their components would take too long. Components add
// themselves while they are enabled.
#pragma once

namespace engine {

class Canvas;
class CanvasGroup;
class ContentFit;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;
class Widget;

// The size that a node requests from its parent's layout, along one axis.
struct LayoutSize {
    float min = 0, preferred = 0, flexible = 0;
};

struct NodeParts {
    Canvas* canvas = nullptr;
    CanvasGroup* group = nullptr;
    Graphic* graphic = nullptr;
    Widget* widget = nullptr;
    Mask* mask = nullptr;
    LayoutGroup* layout = nullptr;
    ContentFit* fit = nullptr;
    LayoutElement* element = nullptr;

    LayoutSize requested[2];  // width and height, as last measured
    float pixelsPerUnit = 0;  // screen pixels per unit of the canvas; 0: not known yet
};

}  // namespace engine
