// Layouts: rows, columns and grids that place their children, and nodes that adapt to the size of
// their content. A child requests a size through its LayoutElement, layout, text or image.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"

namespace engine {

// Updates the layouts of this node and all nodes below it now instead of at the end of the frame.
void RebuildLayout(Rectangle& rectangle);

class LayoutPart : public Component {
  public:
    // Returns a value that changes whenever the layout has to be updated.
    virtual std::uint64_t Hash() const = 0;

    BOOST_DESCRIBE_CLASS(LayoutPart, (Component), (), (), ())
};

// The size that a node requests from its parent's layout, in units. For values below 0, the node's
// own layout, text or image decides.
class LayoutElement : public LayoutPart {
  public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;  // shares of the remaining space

    std::uint64_t Hash() const override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(LayoutElement, (LayoutPart),
                         (ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight,
                          flexibleWidth, flexibleHeight),
                         (), ())
};

enum class Fit { None, Min, Preferred };

// Resizes its own node to fit the content.
class ContentFit : public LayoutPart {
  public:
    Fit horizontal = Fit::None, vertical = Fit::None;

    std::uint64_t Hash() const override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(ContentFit, (LayoutPart), (horizontal, vertical), (), ())
};
BOOST_DESCRIBE_ENUM(Fit, None, Min, Preferred)

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
};
BOOST_DESCRIBE_STRUCT(Padding, (), (left, right, top, bottom))

class LayoutGroup : public LayoutPart {
  public:
    Padding padding;
    TextAlignment childAlignment = TextAlignment::UpperLeft;

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(LayoutGroup, (LayoutPart), (padding, childAlignment), (), ())

  protected:
    friend class LayoutPass;

    using Children = std::vector<Rectangle*>;
    // Measure() returns the size that the node needs for these children, and Arrange() places them.
    // Axis 0 is horizontal and axis 1 vertical. All widths are final before the heights are
    // measured.
    virtual LayoutSize Measure(const Children& children, int axis) = 0;
    virtual void Arrange(const Children& children, int axis) = 0;

    float PaddingAlong(int axis) const;
    // Returns the distance from the left or top edge to the content.
    float Start(int axis, float contentSize) const;
    float SizeAlong(int axis) const;
    static const LayoutSize& Requested(const Rectangle& child, int axis) {
        return child.Parts().requested[axis];
    }
    static float SizeOf(const Rectangle& child, int axis);
    // Places a child at this distance from the left or top edge. If `size` is below 0, the child
    // keeps its own.
    void PlaceChild(Rectangle& child, int axis, float start, float size) const;
};

class LineLayout : public LayoutGroup {
  public:
    float spacing = 0;
    // Whether the layout resizes the children as they request. If not, they keep their size.
    bool controlWidth = false, controlHeight = false;
    // Whether all children share the remaining space, not only those that request a share.
    bool expandWidth = false, expandHeight = false;

    std::uint64_t Hash() const override;
    BOOST_DESCRIBE_CLASS(LineLayout, (LayoutGroup),
                         (spacing, controlWidth, controlHeight, expandWidth, expandHeight), (), ())

  protected:
    explicit LineLayout(int axis) : axis_(axis) {}
    LayoutSize Measure(const Children& children, int axis) override;
    void Arrange(const Children& children, int axis) override;

  private:
    LayoutSize ChildSize(const Rectangle& child, int axis) const;
    LayoutSize ChildShare(const Rectangle& child, int axis) const;

    int axis_;
};

class HorizontalLayout : public LineLayout {
  public:
    HorizontalLayout() : LineLayout(0) {}
    BOOST_DESCRIBE_CLASS(HorizontalLayout, (LineLayout), (), (), ())
};

class VerticalLayout : public LineLayout {
  public:
    VerticalLayout() : LineLayout(1) {}
    BOOST_DESCRIBE_CLASS(VerticalLayout, (LineLayout), (), (), ())
};

// A grid of cells of the same size, filled row by row.
class GridLayout : public LayoutGroup {
  public:
    Vector2 cellSize{100, 100}, spacing;
    int columns = 0;  // 0: as many as fit
    // Uses fewer columns if the last row would be shorter than necessary: 3 + 3 cells, not 5 + 1.
    // If the last row still has fewer cells, it is aligned by itself, for example centred.
    bool hasEvenRows = false;

    std::uint64_t Hash() const override;
    BOOST_DESCRIBE_CLASS(GridLayout, (LayoutGroup), (cellSize, spacing, columns, hasEvenRows), (),
                         ())

  protected:
    LayoutSize Measure(const Children& children, int axis) override;
    void Arrange(const Children& children, int axis) override;

  private:
    int MostColumns(int children) const;
    int Columns(int children) const;
};

}  // namespace engine
