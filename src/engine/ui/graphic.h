// What a node looks like. A class of graphics describes its fields and draws itself; it is drawn
// anew when one of them changes:
//
//   class Star : public Graphic {
//     public:
//       int points = 5;
//       void Draw(Batch& mesh) override;   // in the node's own units, around its pivot
//       std::uint64_t Look() const override { return Fingerprint::Of(*this); }
//       BOOST_DESCRIBE_CLASS(Star, (Graphic), (points), (), ())
//   };
#pragma once

#include "engine/draw/batch.h"
#include "engine/ui/fingerprint.h"
#include "engine/ui/rectangle.h"

namespace engine {

// A node may have one graphic.
class Graphic : public Component {
  public:
    Color color;
    bool raycastTarget = true;  // stops fingers; else they reach what lies behind

    engine::Rectangle& Rectangle() const;

    // On top of the colour, for those who make it react: buttons darken it while they are pressed.
    void SetTint(Color tint) { tint_ = tint; }
    // The node and those below it are drawn smaller, around its middle, and lower, in units.
    // Fingers find them where they were.
    struct Press {
        float scale = 1, sink = 0;
        friend bool operator==(Press, Press) = default;
    };
    void SetPress(Press press) { press_ = press; }
    // How far it sinks under a finger; 0: not at all.
    virtual float PressDepth() const { return 0; }

    virtual void Draw(Batch&) {}
    // Changes when it has to be drawn anew.
    virtual std::uint64_t Look() const { return Fingerprint::Of(*this); }
    // As large as it wants to be: for layouts.
    virtual float PreferredWidth() { return 0; }
    virtual float PreferredHeight() { return 0; }

    // Whoever overrides these calls them too.
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(Graphic, (Component), (color, raycastTarget), (), ())

  protected:
    engine::Color Tint() const { return tint_; }
    engine::Color Tinted() const { return color * tint_; }
    float Sink() const { return press_.sink; }

    bool onWholePixels_ = false;  // for letters, which blur elsewhere

  private:
    friend class CanvasWork;

    engine::Color tint_, drawnTint_;
    Press press_;
    float drawnSink_ = 0;
    Batch mesh_;
    std::uint64_t look_ = 0;
    bool isDrawn_ = false;
};

// Takes fingers and shows nothing.
class HitTarget : public Graphic {
  public:
    BOOST_DESCRIBE_CLASS(HitTarget, (Graphic), (), (), ())
};

// A component that derives from this too says where its node and those below it take fingers.
class HitFilter {
  public:
    virtual ~HitFilter() = default;
    virtual bool TakesHit(Vector2 screen) = 0;
};

}  // namespace engine
