// The visible part of a node. A subclass describes its fields and draws itself. It is drawn again
// when one of the fields changes:
//
//   class Star : public Graphic {
//     public:
//       int points = 5;
//       void Draw(Batch& mesh) override;   // in units, with the pivot as origin
//       std::uint64_t Hash() const override;  // returns Fingerprint::Of(*this)
//       BOOST_DESCRIBE_CLASS(Star, (Graphic), (points), (), ())
//   };
#pragma once

#include "engine/draw/batch.h"
#include "engine/ui/rectangle.h"

namespace engine {

// A node can have only one graphic.
class Graphic : public Component {
  public:
    Color color;
    bool raycastTarget = true;  // false: touches reach the nodes behind

    engine::Rectangle& Rectangle() const;

    // Sets a colour that is multiplied with the graphic's own. Widgets use it to show their state,
    // for example to darken a pressed button.
    void SetTint(Color tint) { tint_ = tint; }
    // How the node and those below it are drawn while pressed: scaled around the node's centre and
    // moved down by `sink` units. The area that can be touched stays the same.
    struct Press {
        float scale = 1, sink = 0;
        friend bool operator==(Press, Press) = default;
    };
    void SetPress(Press press) { press_ = press; }
    // Returns how far the graphic moves down when pressed, in units.
    virtual float PressDepth() const { return 0; }

    virtual void Draw(Batch&) {}
    // Returns a value that changes whenever the graphic has to be drawn again.
    virtual std::uint64_t Hash() const;
    // Return the size that the graphic needs, in units. Layouts use it.
    virtual float PreferredWidth() { return 0; }
    virtual float PreferredHeight() { return 0; }

    // Overrides of these hooks must call the base method.
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Graphic, (Component), (color, raycastTarget), (), ())

  protected:
    engine::Color Tint() const { return tint_; }
    engine::Color Tinted() const { return color * tint_; }
    float Sink() const { return press_.sink; }

    bool onWholePixels_ = false;  // true for text, which would be blurred otherwise
    // How much its node and those above enlarge the graphic, rounded up to quarters. Always 1
    // unless onWholePixels_ is true. The graphic is drawn again when this changes.
    float zoom_ = 1;

  private:
    friend class CanvasManager;

    engine::Color tint_, drawnTint_;
    Press press_;
    float drawnSink_ = 0;
    Batch mesh_;
    std::uint32_t fontVersion_ = 0;  // of the default font when mesh_ was drawn
    std::uint64_t hash_ = 0;
    bool isDrawn_ = false;
};

// An invisible graphic that receives touches.
class HitTarget : public Graphic {
  public:
    BOOST_DESCRIBE_CLASS(HitTarget, (Graphic), (), (), ())
};

// An interface for components that limit where their node and the nodes below it can be touched.
class HitFilter {
  public:
    virtual ~HitFilter() = default;
    virtual bool TakesHit(Vector2 screen) = 0;
};

}  // namespace engine
