// Layouts: rows, columns and grids that place their children, and nodes that fit what they hold.
// What a child wants to be comes from its LayoutElement, its own layout, its text or its picture.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/ui/fingerprint.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"

namespace engine {

// Lays out this node and what is below it now, instead of at the end of the frame.
void RebuildLayout(Rectangle& rectangle);

class LayoutPart : public Component {
  public:
    virtual std::uint64_t Look() const = 0;

    BOOST_DESCRIBE_CLASS(LayoutPart, (Component), (), (), ())
};

// What a node asks of the layout above it. Below 0: what it wants by itself.
class LayoutElement : public LayoutPart {
  public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;  // its share of what is left

    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(LayoutElement, (LayoutPart),
                         (ignoreLayout, minWidth, minHeight, preferredWidth, preferredHeight,
                          flexibleWidth, flexibleHeight),
                         (), ())
};

enum class Fit { None, Min, Preferred };

// Makes its own node as large as what it holds.
class ContentFit : public LayoutPart {
  public:
    Fit horizontal = Fit::None, vertical = Fit::None;

    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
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
    // Axis 0 is the horizontal one, which is settled first.
    virtual LayoutSize Measure(const Children& children, int axis) = 0;
    virtual void Arrange(const Children& children, int axis) = 0;

    float PaddingAlong(int axis) const;
    // From the left or top edge to where the content begins.
    float Start(int axis, float contentSize) const;
    float SizeAlong(int axis) const;
    static const LayoutSize& Wants(const Rectangle& child, int axis) {
        return child.Parts().wants[axis];
    }
    static float SizeOf(const Rectangle& child, int axis);
    // Puts a child that far from the left or top edge; a size below 0 leaves it as large as it is.
    void PlaceChild(Rectangle& child, int axis, float start, float size) const;
};

class LineLayout : public LayoutGroup {
  public:
    float spacing = 0;
    // Whether children get the size that they want, or keep their own.
    bool controlWidth = false, controlHeight = false;
    // Whether all of them share what is left, not only those that ask for it.
    bool expandWidth = false, expandHeight = false;

    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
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

// Cells of one size, row by row.
class GridLayout : public LayoutGroup {
  public:
    Vector2 cellSize{100, 100}, spacing;
    int columns = 0;  // 0: as many as fit

    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
    BOOST_DESCRIBE_CLASS(GridLayout, (LayoutGroup), (cellSize, spacing, columns), (), ())

  protected:
    LayoutSize Measure(const Children& children, int axis) override;
    void Arrange(const Children& children, int axis) override;

  private:
    int Columns(int children) const;
};

}  // namespace engine
