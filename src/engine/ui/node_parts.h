// What a node of the UI consists of besides its rectangle, at hand for those who walk over all
// nodes in every frame. Components enter themselves while they are live.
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

// What a node asks of the layout that places it, along one axis.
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

    LayoutSize wants[2];      // as last measured
    float pixelsPerUnit = 0;  // of the canvas; 0 before it has seen the node
};

}  // namespace engine
