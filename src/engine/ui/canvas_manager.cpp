/*
 * Keeps the nodes of the enabled canvases in one flat list and updates, draws and hit-tests from
 * it. Each round of Update() rebuilds the list if needed, passes placement, alpha, input and clips
 * down the tree, and runs queued layouts or reports resized nodes, until nothing is left to do or
 * the rounds run out. Draw() updates once more, adds presses and masks, and goes through the
 * layers from back to front. FindHits() goes through them the other way, using the boxes and clips
 * of the last update.
 */
#include "engine/ui/canvas_manager.h"

#include "engine/draw/font.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/scene/scene_manager.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/ui/fingerprint.h"
#include "engine/ui/image.h"
#include "engine/ui/layout_pass.h"
#include "engine/ui/mask.h"
#include "engine/ui/whole_pixel.h"
#include "engine/ui/widget.h"

namespace engine {
namespace {

// Stands for no clipping. Draw() compares clips with exactly this value.
constexpr Rect Everywhere{-1e9f, -1e9f, 2e9f, 2e9f};

// Rectangles that don't touch give a size of 0, not a negative one. Draw() skips nodes by this.
Rect Overlap(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
            std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

// Adds the absolute shares of both axes, so that the box also encloses a rotated rectangle: 100 x
// 20 turned by 90 degrees gives a box 20 wide and 100 high.
Rect BoxAround(const Affine& toWorld, const Rect& rect) {
    const Vector3 center = toWorld * Vector3(rect.Center());
    const Vector2 half{
        (std::abs(toWorld.x.x) * rect.width + std::abs(toWorld.y.x) * rect.height) / 2,
        (std::abs(toWorld.x.y) * rect.width + std::abs(toWorld.y.y) * rect.height) / 2};
    return {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
}

// Returns the value of Graphic::zoom_ for a node of this scale. It has few steps, so that animated
// text is not drawn again in each frame. Animations that slightly overshoot don't change it.
float ZoomFor(float scale) {
    constexpr float Overshoot = 1.15f, Step = 0.25f;
    // For example, 1.1 gives 1, 1.3 gives 1.5, and scales above 4 give 4.
    return scale <= Overshoot ? 1 : std::ceil(std::min(scale, 4.0f) / Step) * Step;
}

// Asks a component that limits touches whether a touch at this position counts. If the component
// throws an exception, the touch counts.
bool AcceptsHit(const Component& component, HitFilter& filter, Vector2 screen) {
    bool accepts = true;
    CallAndLogErrors("UI", component.Type().name, [&] { accepts = filter.TakesHit(screen); });
    return accepts;
}

// A filter also limits the nodes below it, so the search climbs to the top of the tree. The first
// refusal ends it.
bool FiltersAllow(const SceneObject& object, Vector2 screen) {
    for (const SceneObject* above = &object; above; above = above->Parent())
        for (auto& component : above->Components())
            if (component->IsLive())
                if (auto* filter = dynamic_cast<HitFilter*>(component.get()))
                    if (!AcceptsHit(*component, *filter, screen)) return false;
    return true;
}

}  // namespace

CanvasManager& CanvasManager::Get() {
    return Engine::Part<CanvasManager>();
}

CanvasManager::CanvasManager() {
    // Functions for the same phase run in the order in which they were added. SceneManager adds its
    // own when it is created, so the components' OnLateFrame() runs before this Update().
    SceneManager::Get();
    During(Phase::Late).Add(life_.GetLife(), [this] { Update(); });
    Screen::Overlay().Add(life_.GetLife(), [this](Batch& batch) { Draw(batch); });
}

void CanvasManager::Join(Canvas& canvas) {
    canvases_.push_back(&canvas);
    isStale_ = true;
}

void CanvasManager::Leave(Canvas& canvas) {
    std::erase(canvases_, &canvas);
    isStale_ = true;
}

// nodes_ and layers_ hold plain pointers into the tree, so both are made anew instead of being
// patched.
void CanvasManager::Build() {
    isStale_ = false;
    nodes_.clear();
    layers_.clear();
    for (Canvas* canvas : canvases_) {
        // Add() reaches an inner canvas through the tree of its root.
        if (&canvas->Root() != canvas) continue;
        BeginLayer(*canvas);
        Add(canvas->Object(), -1, *canvas);
    }
    // BeginLayer() ends only the layer before the new one, so the last layer is ended here.
    if (!layers_.empty()) layers_.back().last = static_cast<int>(nodes_.size());
    // The sort must be stable: for equal keys, the canvas that was enabled last stays in front,
    // and the parts of a canvas that an inner one splits keep their order.
    std::ranges::stable_sort(layers_, [](const Layer& a, const Layer& b) {
        const auto key = [](const Canvas& canvas) {
            const Canvas& root = canvas.Root();
            // false sorts before true, so canvases with a camera end up behind overlays. The
            // distance is negated to put the nearest canvas last, which is in front. An inner
            // canvas takes its mode and distance from its root, but has its own sortingOrder.
            return std::tuple(root.renderMode == RenderMode::Overlay, canvas.sortingOrder,
                              -root.planeDistance);
        };
        return key(*a.canvas) < key(*b.canvas);
    });
    for (const Node& node : nodes_)
        if (node.rectangle->Parts().layout || node.rectangle->Parts().fit)
            QueueLayout(*node.rectangle);
}

void CanvasManager::BeginLayer(const Canvas& canvas) {
    const int first = static_cast<int>(nodes_.size());
    if (!layers_.empty()) layers_.back().last = first;
    layers_.push_back({&canvas, first, first});
}

// Adds a node before its children, so a parent has a smaller index than its children.
// FindChanges(), AddPresses() and AddMasks() rely on this to read the parent's results in a single
// pass.
void CanvasManager::Add(SceneObject& object, int parent, const Canvas& canvas) {
    if (!object.ActiveInHierarchy()) return;
    const Canvas* own = &canvas;
    // An object without a rectangle gets no node. Its children are attached to the nearest node
    // above.
    if (Rectangle* rectangle = Rectangle::Of(object)) {
        if (rectangle->Parts().canvas && rectangle->Parts().canvas->overrideSorting)
            own = rectangle->Parts().canvas;
        // For a root canvas, own equals canvas even with overrideSorting, so it doesn't begin a
        // second layer.
        if (own != &canvas) BeginLayer(*own);
        nodes_.push_back({rectangle, parent});
        parent = static_cast<int>(nodes_.size()) - 1;
    }
    for (auto& child : object.Children()) Add(*child, parent, *own);
    // The nodes that follow belong to the outer canvas again. If the inner canvas has the nodes 3
    // to 5, the layers are [0, 3), [3, 6) and one that begins at 6.
    if (own != &canvas) BeginLayer(canvas);
}

bool CanvasManager::OrderChanged() {
    Fingerprint print;
    for (const Canvas* canvas : canvases_) {
        print.Add(canvas->renderMode);
        print.Add(canvas->sortingOrder);
        print.Add(canvas->planeDistance);
        print.Add(canvas->overrideSorting);
    }
    return std::exchange(order_, print.Value()) != order_;
}

void CanvasManager::Update() {
    // Layouts and listeners that run during an update can get here again. Such a nested call
    // returns at once, so that it doesn't change the lists that are being iterated.
    if (std::exchange(isUpdating_, true)) return;
    for (Canvas* canvas : canvases_)
        if (&canvas->Root() == canvas) canvas->FitScreen();
    // Layouts and OnRectangleResized() can cause further changes. The limit prevents an endless
    // loop.
    constexpr int MaxRounds = 8;
    for (int round = 0; round < MaxRounds; ++round) {
        // OrderChanged() comes first, so that it stores the new order_ even if the list is stale
        // anyway.
        if (OrderChanged() || isStale_) Build();
        FindChanges();
        // If a layout ran, NotifyResized() is not reached and resized_ keeps its entries.
        // Components thus hear of a new size only in a round that had no layouts to run.
        if (!LayOut() && !NotifyResized() && !isStale_) break;
    }
    for (Rectangle* rectangle : std::exchange(layouts_, {})) rectangle->isLayoutQueued_ = false;
    // Entries are left here if the last round still ran a layout. They are not carried over to the
    // next frame.
    resized_.clear();
    isUpdating_ = false;
}

void CanvasManager::FindChanges() {
    float pixelsPerUnit = 1;
    for (Node& node : nodes_) {
        Rectangle& rectangle = *node.rectangle;
        const Node* above = node.parent >= 0 ? &nodes_[node.parent] : nullptr;
        // Show() runs before the look is compared below, so that what it changes on this node
        // counts in the same round.
        if (rectangle.Parts().widget)
            CallAndLogErrors("UI", rectangle.Parts().widget->Type().name,
                             [&] { rectangle.Parts().widget->Show(); });
        const bool isMoved = rectangle.Place(above ? above->rectangle->rect_ : Rect());
        if (std::exchange(rectangle.wasResized_, false)) {
            resized_.push_back(&rectangle);
            if (rectangle.Parts().graphic) rectangle.Parts().graphic->isDrawn_ = false;
        }
        if (std::exchange(rectangle.isLayoutDue_, false)) QueueLayout(rectangle);
        // FitScreen() has set the scale of a root to its pixels per unit. The value holds for all
        // nodes up to the next root.
        if (!above) pixelsPerUnit = rectangle.Transform().LocalScale().x;
        if (rectangle.Parts().pixelsPerUnit != pixelsPerUnit) {
            rectangle.Parts().pixelsPerUnit = pixelsPerUnit;
            // Makes FindLookChanges() find a difference, which draws the graphic again and queues
            // its layout.
            if (rectangle.Parts().graphic) rectangle.Parts().graphic->hash_ = 0;
        }
        CallAndLogErrors("UI", rectangle.Object().Name(), [&] { FindLookChanges(rectangle); });

        node.alpha = above ? above->alpha : 1;
        node.takesInput = !above || above->takesInput;
        // Groups add up: two nested ones with alpha 0.5 give 0.25, and a group cannot turn input
        // on again below one that has turned it off.
        if (const CanvasGroup* group = rectangle.Parts().group) {
            node.alpha *= Clamp01(group->alpha);
            node.takesInput = node.takesInput && group->blocksInput;
        }
        const std::uint32_t version = rectangle.Transform().Version();
        if (isMoved || version != node.version) {
            node.version = version;
            node.box = BoxAround(rectangle.Transform().PlacedToWorld(), rectangle.rect_);
        }
        node.clip = above ? above->clip : Everywhere;
        // Nested masks clip to their common area. For a rotated mask this is the upright box
        // around it.
        if (rectangle.Parts().mask) node.clip = Overlap(node.clip, node.box);
    }
}

void CanvasManager::FindLookChanges(Rectangle& rectangle) {
    if (Graphic* graphic = rectangle.Parts().graphic) {
        const std::uint64_t hash = graphic->Hash();
        if (hash != graphic->hash_ || graphic->tint_ != graphic->drawnTint_ ||
            graphic->press_.sink != graphic->drawnSink_) {
            // A new tint or sink only needs another drawing. A new hash can also mean another
            // preferred size, so the layouts are updated too.
            if (hash != graphic->hash_) QueueLayout(rectangle);
            graphic->hash_ = hash;
            graphic->drawnTint_ = graphic->tint_;
            graphic->drawnSink_ = graphic->press_.sink;
            graphic->isDrawn_ = false;
        }
    }
    if (!rectangle.Parts().layout && !rectangle.Parts().fit && !rectangle.Parts().element) return;
    Fingerprint print;
    // A missing part counts as 0, so that each part keeps its place in the hash.
    for (const LayoutPart* part : {static_cast<LayoutPart*>(rectangle.Parts().layout),
                                   static_cast<LayoutPart*>(rectangle.Parts().fit),
                                   static_cast<LayoutPart*>(rectangle.Parts().element)})
        print.Add(part ? part->Hash() : 0);
    if (std::exchange(rectangle.layoutLook_, print.Value()) == rectangle.layoutLook_) return;
    QueueLayout(rectangle);
    // The parent's layout may have started to ignore this node.
    if (Rectangle* const above = rectangle.ParentRectangle(); above && IsIgnored(rectangle))
        QueueLayout(*above);
}

// Queues an update of all layouts that depend on this node. Only the topmost layout is stored,
// because its update includes those below it, except in nodes that their parent's layout ignores.
void CanvasManager::QueueLayout(Rectangle& rectangle) {
    Rectangle* top = rectangle.Parts().layout || rectangle.Parts().fit ? &rectangle : nullptr;
    // Climbs as long as the parent has a layout that includes the node. A text in a row in a
    // column queues only the column. A fit on the parent alone does not continue the climb, and
    // without any layout or fit nothing is queued.
    for (Rectangle* node = &rectangle; !IsIgnored(*node); node = top) {
        Rectangle* const above = node->ParentRectangle();
        if (!above || !above->Parts().layout) break;
        top = above;
    }
    if (top && !std::exchange(top->isLayoutQueued_, true)) layouts_.push_back(top);
}

// Returns whether layouts ran, so that Update() adds a round in which the nodes are placed with
// their new sizes.
bool CanvasManager::LayOut() {
    if (layouts_.empty()) return false;
    for (Rectangle* rectangle : layouts_) {
        rectangle->isLayoutQueued_ = false;
        // An earlier layout in the queue may have resized the parents of this rectangle.
        rectangle->Refresh();
        CallAndLogErrors("UI", rectangle->Object().Name(), [&] { LayoutPass::Run(*rectangle); });
    }
    layouts_.clear();
    return true;
}

bool CanvasManager::NotifyResized() {
    if (resized_.empty()) return false;
    for (const Rectangle* rectangle : std::exchange(resized_, {})) {
        // Copied, because OnRectangleResized() may add components, which would invalidate a loop
        // over the node's own list.
        std::vector<Component*> components;
        for (auto& component : rectangle->Object().Components())
            components.push_back(component.get());
        for (Component* component : components)
            if (component->IsLive())
                CallAndLogErrors("UI", component->Type().name,
                                 [&] { component->OnRectangleResized(); });
    }
    return true;
}

// Combines the presses of a node and those above it into one scale and shift in screen pixels. The
// boxes stay as they are, so a pressed node keeps its full touch area.
void CanvasManager::AddPresses() {
    for (Node& node : nodes_) {
        const Node* above = node.parent >= 0 ? &nodes_[node.parent] : nullptr;
        node.scale = above ? above->scale : 1;
        node.shift = above ? above->shift : Vector2();
        const Graphic* graphic = node.rectangle->Parts().graphic;
        if (!graphic || graphic->press_ == Graphic::Press()) continue;
        const float scale = graphic->press_.scale;
        // The first part keeps the center in place: with scale 0.9 and the center at 200, the
        // shift is 20, and 200 * 0.9 + 20 is 200 again. The sink then moves the node down its own
        // y axis.
        const Vector2 own =
            node.box.Center() * (1 - scale) -
            node.rectangle->Transform().PlacedToWorld().y.XY() * graphic->press_.sink;
        // The node's own press applies first and the inherited one after it, so the own shift is
        // scaled too. node.scale must still be the inherited scale here.
        node.shift = own * node.scale + node.shift;
        node.scale *= scale;
    }
}

void CanvasManager::AddMasks(Batch& batch) {
    for (Node& node : nodes_) {
        // Stencils belong to one batch, so they are assigned anew at each drawing.
        node.stencil = node.parent >= 0 ? nodes_[node.parent].stencil : Batch::NoStencil;
        const Mask* mask = node.rectangle->Parts().mask;
        if (!mask) continue;
        const auto* image = dynamic_cast<const Image*>(node.rectangle->Parts().graphic);
        const float radius = mask->cornerRadius > 0 ? mask->cornerRadius
                             : image                ? image->cornerRadius
                                                    : 0;
        // A mask with square corners needs no stencil and clips only by the rectangle from
        // FindChanges().
        if (radius <= 0) continue;
        const Rect& rect = node.rectangle->PlacedRect();
        Batch::Stencil stencil{rect.Center(), {rect.width / 2, rect.height / 2}, radius};
        stencil.Place(PlacementOf(node));
        batch.SetStencil(node.stencil);
        node.stencil = batch.AddStencil(stencil);
    }
}

Batch::Placement CanvasManager::PlacementOf(const Node& node) {
    const Affine& toWorld = node.rectangle->Transform().PlacedToWorld();
    return {toWorld.x.XY() * node.scale, toWorld.y.XY() * node.scale,
            toWorld.move.XY() * node.scale + node.shift, node.alpha};
}

void CanvasManager::Draw(Batch& batch) {
    Update();
    // AddMasks() places its stencils with PlacementOf(), which needs the scale and shift from
    // AddPresses().
    AddPresses();
    AddMasks(batch);
    const std::uint32_t fontVersion = Font::Default()->version;
    const Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    for (const Layer& layer : layers_) {
        for (int i = layer.first; i < layer.last; ++i) {
            const Node& node = nodes_[i];
            Graphic* graphic = node.rectangle->Parts().graphic;
            if (!graphic || node.alpha <= 0) continue;
            const Rect clip = Overlap(node.clip, screen);
            // A graphic that can't be seen keeps isDrawn_ as it is, so a pending change is drawn
            // once it is visible.
            if (clip.width <= 0 || clip.height <= 0) continue;
            Batch::Placement place = PlacementOf(node);
            if (graphic->onWholePixels_) {
                place.move = {WholePixel(place.move.x), WholePixel(place.move.y)};
                // Compares the node's pixels per unit with those of its canvas: 3 on a canvas with
                // 2 gives a zoom of 1.5.
                const float zoom = ZoomFor(Length(place.x) / node.rectangle->PixelsPerUnit());
                if (std::exchange(graphic->zoom_, zoom) != zoom) graphic->isDrawn_ = false;
            }
            if (std::exchange(graphic->fontVersion_, fontVersion) != fontVersion)
                graphic->isDrawn_ = false;
            // isDrawn_ is set before the call, so a graphic that throws an exception is not tried
            // again until something changes.
            if (!std::exchange(graphic->isDrawn_, true)) {
                graphic->mesh_.Clear();
                CallAndLogErrors("UI", graphic->Type().name,
                                 [&] { graphic->Draw(graphic->mesh_); });
            }
            batch.SetClip(node.clip == Everywhere ? Rect{0, 0, -1, -1} : node.clip);
            // A mask clips only the nodes below it. The image on its own node already has the same
            // corners.
            batch.SetStencil(!node.rectangle->Parts().mask ? node.stencil
                             : node.parent >= 0            ? nodes_[node.parent].stencil
                                                           : Batch::NoStencil);
            batch.Append(graphic->mesh_, place);
        }
    }
    batch.SetClip({0, 0, -1, -1});
    batch.SetStencil(Batch::NoStencil);
}

void CanvasManager::FindHits(Vector2 screen, std::vector<Hit>& hits) {
    hits.clear();
    if (isStale_) Update();
    for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer) {
        // The range excludes last, so i is lowered after the comparison and before its use. The
        // nodes in front come first in hits.
        for (int i = layer->last; i-- > layer->first;) {
            const Node& node = nodes_[i];
            if (!node.box.Contains(screen) || !node.takesInput || !node.clip.Contains(screen))
                continue;
            Graphic* graphic = node.rectangle->Parts().graphic;
            if (!graphic || !graphic->raycastTarget) continue;
            // The box is only a quick check. A rotated node fills just a part of it, so the
            // rectangle itself decides.
            if (node.rectangle->Contains(screen)) hits.push_back({&graphic->Object(), graphic});
        }
    }
    // The filters are called last, because they may search for hits themselves, which can change
    // the lists above.
    std::erase_if(hits, [&](const Hit& hit) { return !FiltersAllow(*hit.object, screen); });
}

}  // namespace engine
