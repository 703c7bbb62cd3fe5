// Pictures: a sprite, or a plain surface without one. A sprite whose picture is missing is drawn as
// a box with its name.
#pragma once

#include <boost/describe/enum.hpp>

#include "engine/draw/material.h"
#include "engine/ui/graphic.h"

namespace engine {

enum class ImageType { Simple, Sliced, Filled };
enum class FillMethod { Horizontal, Vertical, Radial };
enum class FillOrigin { Left, Bottom, Right, Top };

class Image : public Graphic {
  public:
    AssetRef<Sprite> sprite;
    AssetRef<Sprite> overrideSprite;  // shown instead, as long as it is set
    ImageType type = ImageType::Simple;
    bool preserveAspect = false;
    float cornerRadius = 0;  // of a plain surface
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
    // Makes the node as large as its picture.
    void SetNativeSize();

    void Draw(Batch& mesh) override;
    std::uint64_t Look() const override;
    float PreferredWidth() override { return NativeSize().x; }
    float PreferredHeight() override { return NativeSize().y; }
    BOOST_DESCRIBE_CLASS(Image, (Graphic),
                         (sprite, overrideSprite, type, preserveAspect, cornerRadius, fillAmount,
                          fillMethod, fillOrigin, fillClockwise, material),
                         (), ())

  private:
    // Of the picture; of a sliced one, which stretches, the least.
    Vector2 NativeSize() const;

    // Kept until it is drawn anew: else a new sprite could take its place in memory and look like
    // the old one.
    AssetRef<Sprite> drawn_;
};
BOOST_DESCRIBE_ENUM(ImageType, Simple, Sliced, Filled)
BOOST_DESCRIBE_ENUM(FillMethod, Horizontal, Vertical, Radial)
BOOST_DESCRIBE_ENUM(FillOrigin, Left, Bottom, Right, Top)

// A whole texture, such as what a camera draws. Without one it is a plain surface.
class RawImage : public Graphic {
  public:
    AssetRef<Texture> texture;
    Vector2 uvMin, uvMax{1, 1};  // the part of it that is shown

    void Draw(Batch& mesh) override;
    std::uint64_t Look() const override { return Fingerprint::Of(*this); }
    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (texture, uvMin, uvMax), (), ())
};

}  // namespace engine
