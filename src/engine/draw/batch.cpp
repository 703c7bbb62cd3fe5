/*
 * Collects triangles in shared vertex and index lists, split into runs with equal texture, clip
 * and stencil. Triangles() and both Append() functions copy vertices, shift the indexes to match,
 * and let RunFor() extend the last run or start another. The current clip and stencil apply to
 * what is added next. Hides() searches the runs for an opaque quad over an area.
 */
#include "engine/draw/batch.h"

namespace engine {
namespace {

// Appends indexes that count from this vertex.
void AddIndexes(std::vector<int>& all, std::span<const int> added, int firstVertex) {
    const std::size_t at = all.size();
    all.resize(at + added.size());
    for (std::size_t i = 0; i < added.size(); ++i) all[at + i] = firstVertex + added[i];
}

}  // namespace

void Batch::Clear() {
    vertices_.clear();
    indexes_.clear();
    runs_.clear();
    stencils_.clear();
    // A negative width means no clip, which Hides() relies on.
    clip_ = {0, 0, -1, -1};
    stencil_ = NoStencil;
}

// Transforms the stencil's two axes and measures them. With right (1, 0), placement.x (0, 2) and
// placement.y (-3, 0), the lengths are 2 and 3: half (10, 5) becomes (20, 15), radius 4 becomes 8,
// and right becomes (0, 1).
void Batch::Stencil::Place(const Placement& placement) {
    const Vector2 across{-right.y, right.x};
    const Vector2 newRight = placement.x * right.x + placement.y * right.y;
    const Vector2 newAcross = placement.x * across.x + placement.y * across.y;
    const float wider = Length(newRight), higher = Length(newAcross);
    center = placement * center;
    half = half * Vector2{wider, higher};
    radius *= std::min(wider, higher);
    if (wider > 0) right = newRight * (1 / wider);
}

int Batch::AddStencil(Stencil stencil) {
    stencil.outer = stencil_;
    stencils_.push_back(stencil);
    return stencil_ = static_cast<int>(stencils_.size()) - 1;
}

// Call this before adding the indexes, because a new run starts at the current end of the list.
// The reference is valid until another run is added.
Batch::Run& Batch::RunFor(const Texture* texture) {
    if (runs_.empty() || runs_.back().texture != texture || runs_.back().clip != clip_ ||
        runs_.back().stencil != stencil_)
        runs_.push_back({texture, clip_, stencil_, static_cast<int>(indexes_.size()), 0});
    return runs_.back();
}

void Batch::Triangles(const Texture* texture, std::span<const Vertex> vertices,
                      std::span<const int> indexes) {
    if (indexes.empty()) return;
    const int first = static_cast<int>(vertices_.size());
    vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
    RunFor(texture).indexCount += static_cast<int>(indexes.size());
    AddIndexes(indexes_, indexes, first);
}

void Batch::Quad(const Texture* texture, const Vertex (&corners)[4]) {
    static constexpr int Indexes[] = {0, 1, 2, 0, 2, 3};
    Triangles(texture, corners, Indexes);
}

void Batch::Append(const Batch& other, std::span<const Part> parts) {
    const int firstVertex = static_cast<int>(vertices_.size());
    vertices_.insert(vertices_.end(), other.vertices_.begin(), other.vertices_.end());
    for (const Part& part : parts) {
        if (part.indexCount == 0) continue;
        RunFor(part.texture).indexCount += part.indexCount;
        AddIndexes(indexes_, std::span(other.indexes_).subspan(part.firstIndex, part.indexCount),
                   firstVertex);
    }
}

void Batch::Append(const Batch& other, const Placement& placement) {
    const int firstVertex = static_cast<int>(vertices_.size());
    vertices_.insert(vertices_.end(), other.vertices_.begin(), other.vertices_.end());
    // Counting to 256 keeps full alpha exact: 255 * 256 >> 8 is 255. With alpha 0.5, fade is 128
    // and 200 becomes 100.
    const int fade = static_cast<int>(Clamp01(placement.alpha) * 256 + 0.5f);
    for (std::size_t i = firstVertex; i < vertices_.size(); ++i) {
        Vertex& vertex = vertices_[i];
        vertex.position = placement * vertex.position;
        vertex.color.a = static_cast<std::uint8_t>(vertex.color.a * fade >> 8);
    }
    const int outside = stencil_, firstStencil = static_cast<int>(stencils_.size());
    // Shifts the other batch's numbers by the stencils already here: with 3 present, 1 becomes 4.
    // What had no stencil gets this batch's current one.
    const auto inside = [&](int number) {
        return number == NoStencil ? outside : firstStencil + number;
    };
    for (Stencil stencil : other.stencils_) {
        stencil.Place(placement);
        stencil.outer = inside(stencil.outer);
        stencils_.push_back(stencil);
    }
    for (const Run& run : other.runs_) {
        // RunFor() reads stencil_, so it is switched for each run and restored after the loop.
        stencil_ = inside(run.stencil);
        RunFor(run.texture).indexCount += run.indexCount;
        AddIndexes(indexes_, std::span(other.indexes_).subspan(run.firstIndex, run.indexCount),
                   firstVertex);
    }
    stencil_ = outside;
}

// Recognizes only a single quad: two that cover half the area each give false.
bool Batch::Hides(Vector2 size) const {
    for (const Run& run : runs_) {
        if (run.texture || run.stencil != NoStencil || run.clip.width >= 0) continue;
        const int* const index = indexes_.data() + run.firstIndex;
        for (int i = 0; i + 5 < run.indexCount; i += 3) {
            // Two triangles form a quad if they share indexes in the pattern that Quad() writes.
            // Steps of 3 also find a quad that follows a single triangle.
            if (index[i + 3] != index[i] || index[i + 4] != index[i + 2]) continue;
            unsigned reached = 0;  // a bit for each corner of the area; 1: it is covered
            for (const int corner : {i, i + 1, i + 2, i + 5}) {
                const auto& [at, color, uv] = vertices_[index[corner]];
                // For a size of 100 by 50, the corners (0, 0), (0, 50), (100, 0) and (100, 50) set
                // bits 0, 1, 2 and 3.
                const bool isRight = at.x >= size.x, isHigh = at.y >= size.y;
                if (color.a == 255 && (isRight || at.x <= 0) && (isHigh || at.y <= 0))
                    reached |= 1u << (2 * isRight + isHigh);
            }
            if (reached == 0b1111) return true;
        }
    }
    return false;
}

}  // namespace engine
