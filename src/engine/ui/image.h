// Images: a sprite, or a plain surface if there is none. A sprite whose texture is missing is drawn
// as a box with its name. Sprites and surfaces can have round corners, a border, a shadow and a
// colour gradient. With `lip`, they look like a raised button:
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
// Named for what casts the shadow: a card on a page, an element above the 3D stage, or a window.
enum class Shadow { None, Card, Floating, Window };

class Image : public Graphic {
  public:
    AssetRef<Sprite> sprite;
    AssetRef<Sprite> overrideSprite;  // shown instead of sprite while it is set
    ImageType type = ImageType::Simple;
    bool preserveAspect = false;
    float cornerRadius = 0;        // half the height gives round ends
    Color lowerColor{0, 0, 0, 0};  // the gradient's colour at the bottom; transparent: no gradient
    float border = 0;              // in units, inside the image's edge; 0: no border
    Color borderColor;
    engine::Shadow shadow = engine::Shadow::None;
    Color lip{0, 0, 0, 0};  // the side of a raised button, seen below it; transparent: flat
    // For ImageType::Filled: the part that is shown, 0 to 1, and where it begins.
    float fillAmount = 1;
    FillMethod fillMethod = FillMethod::Horizontal;
    FillOrigin fillOrigin = FillOrigin::Left;
    bool fillClockwise = true;
    AssetRef<Material> material;  // its colour tints the image; it can define a hole (hole.h)

    const AssetRef<Sprite>& ActiveSprite() const {
        return overrideSprite ? overrideSprite : sprite;
    }
    // Returns the sprite's pixels per unit of the node.
    float PixelsPerUnit() const;
    // Returns the area that is drawn: the node's rectangle, or a part of it to preserve the aspect.
    Rect DrawnRect() const;
    // Returns the part of a sliced image that is shown, 0 to 1 from the left.
    virtual float SlicedPart() const { return 1; }

    // Returns a callback that sets the sprite once it is loaded. Until then, an image without a
    // sprite is invisible. The callback does nothing if the image has been destroyed or
    // AwaitSprite() has been called again.
    //   AssetsManager::Load(&image, path, image.AwaitSprite());
    std::function<void(const AssetRef<Sprite>&)> AwaitSprite();

    float PressDepth() const override;
    void Draw(Batch& mesh) override;
    std::uint64_t Hash() const override;
    float PreferredWidth() override { return NativeSize().x; }
    float PreferredHeight() override { return NativeSize().y; }
    BOOST_DESCRIBE_CLASS(Image, (Graphic),
                         (sprite, overrideSprite, type, preserveAspect, cornerRadius, lowerColor,
                          border, borderColor, shadow, lip, fillAmount, fillMethod, fillOrigin,
                          fillClockwise, material),
                         (), ())

  private:
    // Returns the colour by which all colours of the image are multiplied.
    Color Shade() const;
    void DrawBehind(Batch& mesh, const Rect& rect, bool isOpaque);
    // Returns the size of the sprite in units. For a sliced sprite, which can stretch, this is the
    // minimum size.
    Vector2 NativeSize() const;

    // The sprite that was last drawn. Hash() finds out by the address whether the sprite has
    // changed. This reference keeps the old sprite in memory, so that no new sprite can get the
    // same address.
    AssetRef<Sprite> drawn_;
    AssetRef<Sprite> drawnShadow_;
    int awaited_ = 0;  // number of AwaitSprite() calls; only the last callback is valid
    bool isAwaiting_ = false;
};
BOOST_DESCRIBE_ENUM(ImageType, Simple, Sliced, Filled)
BOOST_DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial)
BOOST_DESCRIBE_ENUM(FillOrigin, Left, Bottom, Right, Top)
BOOST_DESCRIBE_ENUM(Shadow, None, Card, Floating, Window)

// An image that shows a texture, such as a camera's output. Draws nothing until it has one.
class RawImage : public Graphic {
  public:
    AssetRef<Texture> texture;
    Vector2 uvMin, uvMax{1, 1};  // the part of the texture that is shown, 0 to 1
    float cornerRadius = 0;

    void Draw(Batch& mesh) override;
    std::uint64_t Hash() const override;
    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (texture, uvMin, uvMax, cornerRadius), (), ())
};

}  // namespace engine
