// The nodes of all canvases in one list, and the work that each frame does on it: finding changes,
// updating layouts and drawing. Only for use within engine/ui.
#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"

namespace engine {

class CanvasManager {
  public:
    static CanvasManager& Get();

    CanvasManager();

    void Join(Canvas& canvas);
    void Leave(Canvas& canvas);
    // Makes the next update rebuild the list, because the tree has changed.
    void StructureChanged() { isStale_ = true; }

    void Update();
    void Draw(Batch& batch);
    void FindHits(Vector2 screen, std::vector<Hit>& hits);

  private:
    struct Node {
        Rectangle* rectangle;
        int parent;  // index in nodes_; -1 for a root canvas
        float alpha = 1;
        bool takesInput = true;
        std::uint32_t version = 0;  // version of the Transform for which box is valid
        Rect box{};                 // the node's bounding box on the screen
        Rect clip{};
        int stencil = Batch::NoStencil;  // the node's stencil in the current batch
        // The scale and the offset, in pixels, with which the node is drawn while it or a node
        // above it is pressed.
        float scale = 1;
        Vector2 shift;
    };
    // The range [first, last) of nodes_ that belongs to one canvas.
    struct Layer {
        const Canvas* canvas;
        int first, last;
    };

    void Build();
    void Add(SceneObject& object, int parent, const Canvas& canvas);
    void BeginLayer(const Canvas& canvas);
    bool OrderChanged();
    void FindChanges();
    void FindLookChanges(Rectangle& rectangle);
    static Batch::Placement PlacementOf(const Node& node);
    void AddPresses();
    void AddMasks(Batch& batch);
    void QueueLayout(Rectangle& rectangle);
    bool LayOut();
    bool NotifyResized();

    std::vector<Canvas*> canvases_;
    std::vector<Node> nodes_;
    std::vector<Layer> layers_;  // from back to front
    std::uint64_t order_ = 0;
    std::vector<Rectangle*> layouts_, resized_;
    bool isStale_ = true, isUpdating_ = false;
    CancellationSource life_;
};

}  // namespace engine
