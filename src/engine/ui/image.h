// Pictures: a sprite, or a plain surface without one. A sprite whose picture is missing is drawn as
// a box with its name. Surfaces and pictures alike may have round corners, a border, a shadow and
// a second colour below:
//
//   Image color=#FFFFFF cornerRadius=28 shadow=Card
//   Image color=#3BA697 lowerColor=#2F8F83 cornerRadius=50 lip=#1F6E65
//   Image sprite=ui/head/1.png cornerRadius=48 border=6 borderColor=#FFCB5C
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/material.h"
#include "engine/ui/graphic.h"

namespace engine {

enum class ImageType { Simple, Sliced, Filled };
enum class FillMethod { Horizontal, Vertical, Radial };
enum class FillOrigin { Left, Bottom, Right, Top };
// How high it lies: on a page, over the stage, or as a window of its own.
enum class Shadow { None, Card, Floating, Window };

class Image : public Graphic {
  public:
    AssetRef<Sprite> sprite;
    AssetRef<Sprite> overrideSprite;  // shown instead, as long as it is set
    ImageType type = ImageType::Simple;
    bool preserveAspect = false;
    float cornerRadius = 0;        // half the height makes round ends
    Color lowerColor{0, 0, 0, 0};  // the colour runs to this one below; transparent: it stays
    float border = 0;              // lies inside of the edge
    Color borderColor;
    engine::Shadow shadow = engine::Shadow::None;
    Color lip{0, 0, 0, 0};  // the side of a raised button, below it; transparent: it lies flat
    // Of a filled one: how much of it is there, and where that begins.
    float fillAmount = 1;
    FillMethod fillMethod = FillMethod::Horizontal;
    FillOrigin fillOrigin = FillOrigin::Left;
    bool fillClockwise = true;
    AssetRef<Material> material;  // its colour tints the picture; it may cut a hole (hole.h)

    const AssetRef<Sprite>& ActiveSprite() const {
        return overrideSprite ? overrideSprite : sprite;
    }
    // Pixels of the sprite for each unit of the node.
    float PixelsPerUnit() const;
    // What the picture covers: the node's rectangle, smaller where the aspect is preserved.
    Rect DrawnRect() const;
    // How much of a sliced picture is there, from the left.
    virtual float SlicedPart() const { return 1; }

    // For a sprite that comes later, once: the function sets it, unless the image has ended or
    // another was awaited since. An image that has none yet is not seen until then.
    //   AssetsManager::Load(&image, path, image.AwaitSprite());
    std::function<void(const AssetRef<Sprite>&)> AwaitSprite();

    float PressDepth() const override;
    void Draw(Batch& mesh) override;
    std::uint64_t Look() const override;
    float PreferredWidth() override { return NativeSize().x; }
    float PreferredHeight() override { return NativeSize().y; }
    BOOST_DESCRIBE_CLASS(Image, (Graphic),
                         (sprite, overrideSprite, type, preserveAspect, cornerRadius, lowerColor,
                          border, borderColor, shadow, lip, fillAmount, fillMethod, fillOrigin,
                          fillClockwise, material),
                         (), ())

  private:
    // What all colours are multiplied with.
    Color Shade() const;
    void DrawBehind(Batch& mesh, const Rect& place, bool isOpaque);
    // Of the picture; of a sliced one, which stretches, the least.
    Vector2 NativeSize() const;

    // Kept until it is drawn anew: else a new sprite could take its place in memory and look like
    // the old one.
    AssetRef<Sprite> drawn_;
    int awaited_ = 0;  // sprites so far; only the last one counts
    bool isAwaiting_ = false;
};
BOOST_DESCRIBE_ENUM(ImageType, Simple, Sliced, Filled)
BOOST_DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial)
BOOST_DESCRIBE_ENUM(FillOrigin, Left, Bottom, Right, Top)
BOOST_DESCRIBE_ENUM(Shadow, None, Card, Floating, Window)

// A whole texture, such as what a camera draws. Without one it is a plain surface.
class RawImage : public Graphic {
  public:
    AssetRef<Texture> texture;
    Vector2 uvMin, uvMax{1, 1};  // the part of it that is shown
    float cornerRadius = 0;

    void Draw(Batch& mesh) override;
    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (texture, uvMin, uvMax, cornerRadius), (), ())
};

}  // namespace engine
