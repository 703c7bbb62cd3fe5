/*
 * Checks what images, masks and particles look like by drawing the screen and reading its pixels.
 * The fixture puts a red image of 40 x 40 pixels into the lower left corner. Look() turns that
 * area into a small text picture, one character for each square, which the tests compare after
 * changing fields. Other tests read single pixels, follow the lifetime of sprites through weak
 * pointers, or count how often the world is drawn.
 */
#include "engine/ui/image.h"

#include "engine/draw/camera.h"
#include "engine/draw/soft_shadow.h"
#include "engine/ui/mask.h"
#include "engine/ui/particle_image.h"
#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

class ImageTest : public UiTest {
  protected:
    ImageTest() { image.color = {1, 0, 0}; }

    // Returns a character for each square of 10 x 10 pixels: # if all of it is red, + for some red,
    // . for none.
    std::string Look(int columns = 4, int rows = 4) {
        // Rows count from the bottom of the canvas but are written from the top, each followed by
        // a space, so the text reads like the screen.
        const Texture& frame = Screen::Draw();
        std::string look;
        for (int row = rows; row-- > 0; look += ' ') {
            for (int column = 0; column < columns; ++column) {
                int red = 0;
                for (int i = 0; i < 100; ++i) {
                    // i runs through the 100 pixels of a square: i = 37 is 7 to the right and 3
                    // up. The frame stores its top line first, so y is counted back from its
                    // height.
                    const int x = column * 10 + i % 10, y = frame.height - 1 - row * 10 - i / 10;
                    // Looks only at the red channel, the lowest byte. White therefore counts as
                    // red, and a faint red of up to 127 does not.
                    red += (frame.pixels[y * frame.width + x] & 0xFF) > 127;
                }
                look += red == 100 ? '#' : red == 0 ? '.' : '+';
            }
        }
        return look;
    }

    Image& image = Add<Image>(canvas, {0, 0, 40, 40});
};

// An amount of 0.25 fills 10 of 40 pixels, which is one column. A radial fill turns around the
// centre, starting at the origin: from the top, a clockwise quarter covers the upper right, and
// its mirror image the upper left.
TEST_F(ImageTest, ShowsTheFilledPartForEachMethodAndOrigin) {
    image.type = ImageType::Filled;
    struct {
        FillMethod method;
        FillOrigin origin;
        bool clockwise;
        float amount;
        std::string_view look;
    } cases[] = {
        {FillMethod::Horizontal, FillOrigin::Left, true, 0.25f, "#... #... #... #... "},
        {FillMethod::Horizontal, FillOrigin::Right, true, 0.5f, "..## ..## ..## ..## "},
        {FillMethod::Vertical, FillOrigin::Top, true, 0.5f, "#### #### .... .... "},
        {FillMethod::Radial, FillOrigin::Top, true, 0.25f, "..## ..## .... .... "},
        {FillMethod::Radial, FillOrigin::Top, false, 0.25f, "##.. ##.. .... .... "},
        {FillMethod::Radial, FillOrigin::Left, true, 0.75f, "#### #### ..## ..## "},
        {FillMethod::Radial, FillOrigin::Bottom, true, 1, "#### #### #### #### "},
        {FillMethod::Radial, FillOrigin::Bottom, true, 0, ".... .... .... .... "},
    };
    for (const auto& [method, origin, clockwise, amount, look] : cases) {
        image.fillMethod = method;
        image.fillOrigin = origin;
        image.fillClockwise = clockwise;
        image.fillAmount = amount;
        EXPECT_EQ(Look(), look) << static_cast<int>(method) << static_cast<int>(origin);
    }
}

TEST_F(ImageTest, SlicedImageKeepsItsCorners) {
    // A black texture with four white corners, which Look() returns as #.
    auto texture = std::make_shared<Texture>(30, 30);
    for (int y = 0; y < 30; ++y)
        for (int x = 0; x < 30; ++x)
            texture->pixels[y * 30 + x] =
                (x < 10 || x >= 20) && (y < 10 || y >= 20) ? 0xFFFFFFFF : 0xFF000000;
    image.sprite = Sprite::Of(texture);
    // The borders keep the corners at 10 x 10 pixels, exactly one square each, and only the parts
    // between them stretch from 10 to 20.
    image.sprite->border = {10, 10, 10, 10};
    image.type = ImageType::Sliced;
    EXPECT_EQ(Look(), "#..# .... .... #..# ");
    // Now the whole texture grows from 30 to 40 pixels. A corner becomes about 13 pixels wide and
    // reaches into the neighbouring squares, which turn into +.
    image.type = ImageType::Simple;
    EXPECT_EQ(Look(), "#++# ++++ ++++ #++# ");

    texture->Unload();  // must not crash while the image is visible
    EXPECT_EQ(Look().find("#..#"), std::string::npos);
}

// Compares a few pixels of the image's surface, of its border and of the background.
TEST_F(ImageTest, DrawsRoundCornersBorderGradientShadowAndLip) {
    using Pixel = std::array<std::uint32_t, 3>;
    // Takes coordinates from the lower left corner and returns red, green and blue, which lie in
    // this order from the lowest byte up.
    const auto at = [](int x, int y) {
        const Texture& frame = Screen::Draw();
        const std::uint32_t pixel = frame.pixels[(frame.height - 1 - y) * frame.width + x];
        return Pixel{pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255};
    };
    Image& background = Add<Image>(canvas, {0, 0, 200, 200});
    // The first sibling is drawn first, so the white background lies behind the image.
    background.Object().SetSiblingIndex(0);
    background.cornerRadius = 20;  // must not replace the corners of the image
    Rectangle::Of(image.Object())->anchoredPosition = {50, 50};
    auto texture = std::make_shared<Texture>(4, 4);
    std::ranges::fill(texture->pixels, 0xFF00FF00);

    const Pixel red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, white{255, 255, 255};
    image.cornerRadius = 20;
    // Goes through the same checks for a plain colour and for a picture. The image covers 50 to
    // 90, and with a radius of 20 the point (53, 53) lies outside its round corner, about 24 from
    // the centre of the arc at (70, 70).
    for (const bool isPicture : {false, true}) {
        image.sprite = isPicture ? Sprite::Of(texture) : nullptr;
        image.color = isPicture ? Color() : Color(1, 0, 0);
        image.border = 0;
        const Pixel own = isPicture ? green : red;
        EXPECT_EQ(at(53, 53), white);
        EXPECT_EQ(at(51, 70), own);
        image.border = 5;
        image.borderColor = {0, 0, 1};
        EXPECT_EQ(at(53, 53), white);
        // A border of 5 covers 50 to 55, so 54 shows the border and 57 the surface.
        EXPECT_EQ(at(54, 70), blue);
        EXPECT_EQ(at(57, 70), own);
    }
    image.sprite = nullptr;
    image.border = 0;
    image.color = {1, 0, 0};
    image.lowerColor = {0, 0, 1};
    // The gradient runs from color at the top to lowerColor at the bottom, with an even mixture at
    // half height.
    EXPECT_GT(at(70, 88)[0], 240);
    EXPECT_NEAR(at(70, 70)[0], 128, 5);
    EXPECT_GT(at(70, 51)[2], 240);

    EXPECT_EQ(at(70, 46), white);
    image.shadow = Shadow::Card;
    // The shadow is darker close to the lower edge at 50 and fades out before 20.
    EXPECT_LT(at(70, 46)[0], at(70, 40)[0]);
    EXPECT_EQ(at(70, 20), white);
    // The lip lies below the image too and covers the shadow there.
    image.lip = {0, 1, 0};
    EXPECT_EQ(at(70, 46), green);
}

TEST_F(ImageTest, KeepsADrawnSpriteUntilTheNextFrame) {
    image.sprite = Sprite::Of(std::make_shared<Texture>(10, 10));
    // Does not keep the sprite alive, so expired() shows when the last real owner lets go. After
    // the image drops the sprite, that owner is the drawn frame, until the next one replaces it.
    const std::weak_ptr<Sprite> sprite = image.sprite;
    Screen::Draw();
    image.sprite = nullptr;
    EXPECT_FALSE(sprite.expired());
    Screen::Draw();
    EXPECT_TRUE(sprite.expired());
}

// Each size of the window needs other shadows.
TEST_F(ImageTest, ReleasesShadowsThatAreNoLongerDrawn) {
    image.shadow = Shadow::Card;
    Rectangle::Of(image.Object())->anchoredPosition = {50, 50};
    // Copies the pixels, because Draw() returns a reference to a frame that the next call may
    // change.
    const std::vector<std::uint32_t> frame = Screen::Draw().pixels;
    const std::weak_ptr<Sprite> unused = SoftShadow({20, 20}, 5, 5);
    // Requests enough other shadows to push out the unused one. The image must then look as
    // before, whether its own shadow was kept or made again.
    for (int radius = 1; radius <= 200; ++radius) SoftShadow({1, 1}, static_cast<float>(radius), 0);
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(Screen::Draw().pixels, frame);
}

TEST_F(ImageTest, RawImageIsInvisibleUntilItHasATexture) {
    RawImage& raw = Add<RawImage>(canvas, {0, 0, 40, 40});
    // The red image below shows through until the black texture covers it.
    EXPECT_EQ(Look(1, 1), "# ");
    raw.texture = std::make_shared<Texture>(1, 1);
    raw.texture->pixels = {0xFF000000};
    EXPECT_EQ(Look(1, 1), ". ");
}

TEST_F(ImageTest, ShowsTheSpriteThatWasRequestedLast) {
    const AssetRef<Sprite> first = Sprite::Of(std::make_shared<Texture>(1, 1)),
                           last = Sprite::Of(std::make_shared<Texture>(1, 1));
    const auto setFirst = image.AwaitSprite(), setLast = image.AwaitSprite();
    EXPECT_EQ(Look(1, 1), ". ");  // nothing is drawn while the sprite is loading
    // The sprites arrive in the reverse order of the requests. The late answer to the first
    // request must not replace the newer sprite.
    setLast(last);
    setFirst(first);
    EXPECT_EQ(image.sprite, last);
    image.Object().Destroy();
    Frame();
    // An answer may still arrive after the image is destroyed, so the callback must cope with
    // that.
    setLast(first);
}

TEST_F(ImageTest, DrawsTheHoleThatItsMaterialDescribes) {
    image.material = std::make_shared<Material>();
    // The hole reaches 10 to each side of the centre at 20 and 20 up and down. It removes columns
    // 10 to 30 over the full height.
    image.material->SetVector("_Center", {20, 20, 0, 0});
    image.material->SetFloat("_SliderX", 10);
    image.material->SetFloat("_SliderY", 20);
    EXPECT_EQ(Look(), "#..# #..# #..# #..# ");
    // A _Slider above 0 makes the hole a circle with this radius. It touches the edges of the
    // image, so the outer squares keep some red.
    image.material->SetFloat("_Slider", 20);
    EXPECT_EQ(Look(), "++++ +..+ +..+ ++++ ");
    // These are shares of the image's size: from 0.5 to 1 in width and up to 0.5 in height, which
    // removes the lower right quarter.
    image.material->SetFloat("_MinX", 0.5f);
    image.material->SetFloat("_MaxX", 1);
    image.material->SetFloat("_MaxY", 0.5f);
    image.material->SetFloat("_Slider", 0);
    EXPECT_EQ(Look(), "#### #### ##.. ##.. ");
}

TEST_F(ImageTest, ShowsParticlesUntilTheyExpire) {
    image.SetEnabled(false);
    auto& sparks = Add<ParticleImage>(canvas, {20, 0, 10, 10});
    EXPECT_EQ(Look(), ".... .... .... .... ");
    sparks.loop = false;
    // Without a rate, only the burst creates particles. They live for 2 seconds, so they are
    // visible after 1 and gone after 3.
    sparks.rateOverTime = sparks.spread = 0;
    sparks.burst = 5;
    sparks.startSpeed = 30;
    sparks.startLifetime = 2;
    sparks.startSize = sparks.endSize = 20;
    sparks.Play();
    Run(1);
    EXPECT_NE(Look(), ".... .... .... .... ");
    Run(2);
    EXPECT_EQ(Look(), ".... .... .... .... ");
    EXPECT_FALSE(sparks.IsPlaying());
}

TEST_F(ImageTest, AppliesGroupAlphaAndMasks) {
    CanvasGroup& group = canvas.AddComponent<CanvasGroup>();
    EXPECT_EQ(Look(), "#### #### #### #### ");
    // A quarter of full red is about 64, below the limit of 127 that Look() uses.
    group.alpha = 0.25f;
    EXPECT_EQ(Look(), ".... .... .... .... ");
    group.alpha = 1;
    // Hides the image but keeps its object as the parent. The child reaches from -10 to 90, so the
    // mask of 40 pixels must cut off its right part.
    image.SetEnabled(false);
    Image& below = Add<Image>(image.Object(), {-10, 10, 100, 10});
    below.color = {1, 0, 0};
    EXPECT_EQ(Look(6, 3), "...... ###### ...... ");
    Mask& mask = image.Object().AddComponent<Mask>();
    EXPECT_EQ(Look(6, 3), "...... ####.. ...... ");
    below.Rectangle().sizeDelta.y = 40;
    below.Rectangle().anchoredPosition.y = 0;
    EXPECT_EQ(Look(), "#### #### #### #### ");
    mask.cornerRadius = 4;
    EXPECT_EQ(Look(), "+##+ #### #### +##+ ");
    mask.cornerRadius = 0;
    // The black image hides nothing of its red child but now shapes the mask: its corner radius of
    // 20 makes a circle of the 40 x 40 square.
    image.SetEnabled(true);
    image.color = {0, 0, 0};
    image.cornerRadius = 20;
    EXPECT_EQ(Look(), "++++ +##+ +##+ ++++ ");
}

// Drawing the 3D world takes most of a frame. If an opaque page covers the screen, the world is not
// drawn.
TEST_F(ImageTest, SkipsTheWorldIfAnOpaquePageCoversIt) {
    // Counts its draws, which shows whether the world was drawn at all.
    struct World : Drawable {
        void Draw(WorldPainter&) override { ++draws; }
        int draws = 0;
    };
    SceneObject::Create("Camera").AddComponent<Camera>();
    World& world = SceneObject::Create("World").AddComponent<World>();
    Image& page = Add<Image>(canvas, {0, 0, 750, 1334});
    struct {
        float alpha, cornerRadius, height;
        // The world must be drawn as soon as anything of it could show: through a page that is
        // slightly transparent, behind its round corners or in the 34 pixels that a lower page
        // leaves free.
        bool isSeen;
    } cases[] = {
        {1, 0, 1334, false}, {0.9f, 0, 1334, true}, {1, 40, 1334, true}, {1, 0, 1300, true}};
    for (const auto& [alpha, cornerRadius, height, isSeen] : cases) {
        page.color.a = alpha;
        page.cornerRadius = cornerRadius;
        page.Rectangle().sizeDelta.y = height;
        world.draws = 0;
        Screen::Draw();
        EXPECT_EQ(world.draws > 0, isSeen) << alpha << ' ' << cornerRadius << ' ' << height;
    }
}

}  // namespace
}  // namespace engine
