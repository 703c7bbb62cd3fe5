// All that the canvases of this run show, in one list from back to front, and what has to be done
// with it in each frame.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"

namespace engine {

class CanvasWork {
  public:
    static CanvasWork& Get();

    CanvasWork();

    void Join(Canvas& canvas);
    void Leave(Canvas& canvas);
    // Something came, went or has another place in the tree.
    void StructureChanged() { isStale_ = true; }

    void Update();
    void Draw(Batch& batch);
    void FindHits(Vector2 screen, std::vector<Hit>& hits);

  private:
    struct Node {
        Rectangle* rectangle;
        int parent;  // in the list; -1 for a canvas
        float alpha = 1;
        bool takesInput = true;
        std::uint32_t version = 0;  // of the Transform for which the box holds
        Rect box{};                 // around the node on the screen
        Rect clip{};
        int stencil = Batch::NoStencil;  // in the batch that is drawn
        // By how much it is drawn smaller and elsewhere while a finger presses it or one above.
        float scale = 1;
        Vector2 shift;
    };
    // Neighbours in the list that belong to one canvas.
    struct Layer {
        const Canvas* canvas;
        int first, last;
    };

    void Build();
    void Add(SceneObject& object, int parent, const Canvas& canvas);
    void BeginLayer(const Canvas& canvas);
    bool OrderChanged();
    void Notice();
    void NoticeLook(Rectangle& rectangle);
    static Batch::Placement PlacementOf(const Node& node);
    void AddPresses();
    void AddMasks(Batch& batch);
    void MarkLayout(Rectangle& rectangle);
    bool LayOut();
    bool TellResized();

    std::vector<Canvas*> canvases_;
    std::vector<Node> nodes_;
    std::vector<Layer> layers_;
    std::uint64_t order_ = 0;
    std::vector<Rectangle*> layouts_, resized_;
    bool isStale_ = true, isUpdating_ = false;
    CancellationSource life_;
};

}  // namespace engine
