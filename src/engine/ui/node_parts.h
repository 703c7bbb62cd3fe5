// The components of a UI node besides its rectangle, listed so that the loops over all nodes in
// each frame need not search for them. Components add themselves while they are live.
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
    float pixelsPerUnit = 0;  // of the canvas; 0 until its next update
};

}  // namespace engine
