/*
 * Measures rows, columns and grids and places their children. For axis 0 and then axis 1,
 * LayoutPass calls Measure(), which returns the size that the children need, and Arrange(), which
 * divides the size that the node really has and writes it to the children through PlaceChild().
 * The order matters: a grid derives its number of rows from its width, so the width must be final
 * before axis 1 is measured.
 */
#include "engine/ui/layout.h"

#include "engine/scene/component_type.h"
#include "engine/ui/fingerprint.h"

namespace engine {
namespace {

float& Along(Vector2& v, int axis) {
    return axis == 0 ? v.x : v.y;
}

}  // namespace

std::uint64_t LayoutElement::Hash() const {
    return Fingerprint::Of(*this);
}
std::uint64_t ContentFit::Hash() const {
    return Fingerprint::Of(*this);
}
std::uint64_t LineLayout::Hash() const {
    return Fingerprint::Of(*this);
}
std::uint64_t GridLayout::Hash() const {
    return Fingerprint::Of(*this);
}

void LayoutElement::OnEnabled() {
    JoinNode(*this, &NodeParts::element);
}
void LayoutElement::OnDisabled() {
    LeaveNode(*this, &NodeParts::element);
}
void ContentFit::OnEnabled() {
    JoinNode(*this, &NodeParts::fit);
}
void ContentFit::OnDisabled() {
    LeaveNode(*this, &NodeParts::fit);
}
// All layouts share one slot in NodeParts, so a node has one row, column or grid at work at a
// time.
void LayoutGroup::OnEnabled() {
    JoinNode(*this, &NodeParts::layout);
}
void LayoutGroup::OnDisabled() {
    LeaveNode(*this, &NodeParts::layout);
}

float LayoutGroup::PaddingAlong(int axis) const {
    return axis == 0 ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::SizeAlong(int axis) const {
    return SizeOf(*Rectangle::Of(Object()), axis);
}

float LayoutGroup::SizeOf(const Rectangle& child, int axis) {
    return axis == 0 ? child.PlacedRect().width : child.PlacedRect().height;
}

// The alignment is read as one of nine cells, row by row. Its column or row gives the share of the
// spare space, 0, 0.5 or 1, that goes before the content. If the node is 200 wide with 10 of
// padding on both sides, centred content of 100 leaves 80 and starts at 10 + 40 = 50.
float LayoutGroup::Start(int axis, float contentSize) const {
    const int cell = static_cast<int>(childAlignment);
    const float share = static_cast<float>(axis == 0 ? cell % 3 : cell / 3) / 2;
    const float left = SizeAlong(axis) - PaddingAlong(axis) - contentSize;
    return (axis == 0 ? padding.left : padding.top) + left * share;
}

// Both anchors go to the left edge or, as y points up, to the top edge. The position is that of
// the pivot: start 10, size 40 and pivot 0.5 give 30 on axis 0 and -30 on axis 1.
void LayoutGroup::PlaceChild(Rectangle& child, int axis, float start, float size) const {
    const float edge = axis == 0 ? 0.0f : 1.0f;
    Along(child.anchorMin, axis) = Along(child.anchorMax, axis) = edge;
    if (size < 0) size = SizeOf(child, axis);
    Along(child.sizeDelta, axis) = size;
    const float pivot = Along(child.pivot, axis);
    Along(child.anchoredPosition, axis) =
        axis == 0 ? start + size * pivot : -start - size * (1 - pivot);
}

LayoutSize LineLayout::ChildSize(const Rectangle& child, int axis) const {
    if (axis == 0 ? controlWidth : controlHeight) return Requested(child, axis);
    const float own = SizeOf(child, axis);
    return {own, own, 0};
}

// Only Arrange() uses this. Measure() uses ChildSize(), so expanding spreads the children within
// the node but does not make the node itself request a flexible size.
LayoutSize LineLayout::ChildShare(const Rectangle& child, int axis) const {
    LayoutSize size = ChildSize(child, axis);
    if (axis == 0 ? expandWidth : expandHeight) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

LayoutSize LineLayout::Measure(const Children& children, int axis) {
    LayoutSize total;
    for (const Rectangle* child : children) {
        const LayoutSize size = ChildSize(*child, axis);
        if (axis == axis_) {
            total.min += size.min;
            total.preferred += size.preferred;
            total.flexible += size.flexible;
        } else {
            total.min = std::max(total.min, size.min);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    float more = PaddingAlong(axis);
    // Without the check for no children, size() - 1 would wrap around to a huge number.
    if (axis == axis_ && !children.empty())
        more += spacing * static_cast<float>(children.size() - 1);
    return {total.min + more, total.preferred + more, total.flexible};
}

void LineLayout::Arrange(const Children& children, int axis) {
    const bool controls = axis == 0 ? controlWidth : controlHeight;
    const float room = SizeAlong(axis) - PaddingAlong(axis);
    if (axis != axis_) {
        for (Rectangle* child : children) {
            const LayoutSize requested = ChildShare(*child, axis);
            // With room 100, minimum 20 and preferred 60, a child gets 60, or 100 if it is
            // flexible. With room 10 it still gets 20 and sticks out. The inner max keeps the
            // upper bound from falling below the lower one, as std::clamp requires.
            const float size = std::clamp(
                room, requested.min,
                std::max(requested.min, requested.flexible > 0 ? room : requested.preferred));
            const float shown = controls ? size : SizeOf(*child, axis);
            PlaceChild(*child, axis, Start(axis, shown), controls ? size : -1);
        }
        return;
    }
    // Each child gets its minimum size. The remaining space first brings the children closer to
    // their preferred sizes. What is left after that goes to the children with a flexible size.
    LayoutSize total;
    for (const Rectangle* child : children) {
        const LayoutSize size = ChildShare(*child, axis);
        total.min += size.min;
        total.preferred += size.preferred;
        total.flexible += size.flexible;
    }
    const float free =
        room - (children.empty() ? 0 : spacing * static_cast<float>(children.size() - 1));
    // Two children with minimum 20 and preferred 60, spaced by 10 in a room of 90, have 80 free:
    // part is (80 - 40) / (120 - 40) = 0.5, and both get 40.
    const float part = total.preferred > total.min
                           ? Clamp01((free - total.min) / (total.preferred - total.min))
                           : 1;
    const float surplus = std::max(0.0f, free - total.preferred);
    const float perShare = total.flexible > 0 ? surplus / total.flexible : 0;
    // Flexible children fill the room, so the alignment has no effect then. Otherwise, room - free
    // adds the spacing back to the content.
    float at = Start(
        axis, total.flexible > 0 ? room : Lerp(total.min, total.preferred, part) + room - free);
    for (Rectangle* child : children) {
        const LayoutSize requested = ChildShare(*child, axis);
        const float size =
            Lerp(requested.min, requested.preferred, part) + requested.flexible * perShare;
        // A child that keeps its own size is centred in the space that the layout gives it.
        const float own = controls ? size : SizeOf(*child, axis);
        PlaceChild(*child, axis, at + (size - own) / 2, controls ? size : -1);
        at += size + spacing;
    }
}

int GridLayout::MostColumns(int children) const {
    if (columns > 0) return columns;
    // A row has one gap less than cells, so one gap is added to the room. The 0.01 keeps rounding
    // from losing a column that just fits: room 320, cells of 100 and gaps of 10 give 330.01 /
    // 110, so 3 columns.
    const float room = SizeAlong(0) - PaddingAlong(0) + spacing.x + 0.01f;
    const int fit = static_cast<int>(room / std::max(cellSize.x + spacing.x, 1.0f));
    return std::clamp(fit, 1, std::max(children, 1));
}

// Six children in at most 5 columns need 2 rows, and for 2 rows (6 + 2 - 1) / 2 = 3 columns are
// enough. Without children, rows would be 0 and the division would fail.
int GridLayout::Columns(int children) const {
    const int most = MostColumns(children);
    if (!hasEvenRows || children == 0) return most;
    const int rows = (children + most - 1) / most;
    return (children + rows - 1) / rows;
}

LayoutSize GridLayout::Measure(const Children& children, int axis) {
    const int count = static_cast<int>(children.size());
    const int across = Columns(count);
    const auto size = [&](int cells) {
        const float c = static_cast<float>(cells);
        return PaddingAlong(axis) + c * Along(cellSize, axis) +
               std::max(0.0f, c - 1) * Along(spacing, axis);
    };
    if (axis == 1) {
        const float height = size((count + across - 1) / across);
        return {height, height, 0};
    }
    // Without a fixed number of columns, the grid can shrink to one column but prefers all cells
    // in one row.
    return {size(columns > 0 ? std::min(columns, count) : std::min(count, 1)),
            size(columns > 0 ? std::min(columns, count) : count), 0};
}

void GridLayout::Arrange(const Children& children, int axis) {
    const int count = static_cast<int>(children.size());
    const int across = Columns(count);
    const int lines = axis == 0 ? std::min(across, count) : (count + across - 1) / across;
    const float step = Along(cellSize, axis) + Along(spacing, axis);
    const int lastRow = (count - 1) / across;
    for (int i = 0; i < count; ++i) {
        // Seven children in 4 columns leave 3 for the last row, which is then aligned as a line of
        // 3 cells.
        const bool isLastRow = hasEvenRows && axis == 0 && i / across == lastRow;
        const int inLine = isLastRow ? count - lastRow * across : lines;
        const float start = Start(axis, static_cast<float>(inLine) * step - Along(spacing, axis));
        const int place = axis == 0 ? i % across : i / across;
        PlaceChild(*children[i], axis, start + static_cast<float>(place) * step,
                   Along(cellSize, axis));
    }
}

COMPONENT(LayoutElement);
COMPONENT(ContentFit);
COMPONENT(HorizontalLayout);
COMPONENT(VerticalLayout);
COMPONENT(GridLayout);

}  // namespace engine
