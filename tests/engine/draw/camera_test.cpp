/*
 * Places simple shapes in front of a camera, draws the screen and reads the colours of single
 * pixels to check projection, shapes, drawing order, clipping and textures. The fixture supplies a
 * small black screen and a camera at the origin that looks along the z axis; most tests then
 * compare a string with one letter per pixel. The later tests look at the reuse and release of
 * textures and at virtual cameras, which move the real camera while time passes.
 */
#include "engine/draw/camera.h"

#include "engine/draw/screen.h"
#include "engine/draw/shapes.h"
#include "engine/draw/virtual_camera.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

struct CameraTest : EngineTest {
    CameraTest() {
        // The middle of the screen is the pixel (120, 200). With a field of view of 90 degrees,
        // half the height, 200 pixels, shows ten metres at a distance of ten metres, so a metre is
        // 20 pixels.
        Screen::SetSize(240, 400);
        camera.clearFlags = ClearFlags::Color;
        camera.background = {0, 0, 0};
    }

    static void ExpectNear(Vector3 value, Vector3 expected) {
        EXPECT_LT(Length(value - expected), 1e-3f) << value.x << ", " << value.y << ", " << value.z;
    }
    static BoxShape& Box(Vector3 place, Color color, std::string name = "Box") {
        auto& box = SceneObject::Create(std::move(name)).AddComponent<BoxShape>();
        box.Transform().SetPosition(place);
        box.color = color;
        return box;
    }
    // Creates a red cloth, ten metres from the camera, that is wrapped around four bones.
    static SkinnedShape& SquareCloth() {
        SceneObject& person = SceneObject::Create("Person");
        auto& cloth = person.AddComponent<SkinnedShape>();
        // The order is top left, top right, bottom left, bottom right; the tests choose bones by
        // these indices. With a radius of 1 around each bone, the cloth reaches from -4 to 4 in
        // both directions.
        for (const Vector2 place : {Vector2{-3, 3}, {3, 3}, {-3, -3}, {3, -3}}) {
            cloth.bones.emplace_back(&SceneObject::Create("Bone", &person));
            cloth.bones.back()->Transform().SetLocalPosition(place);
        }
        cloth.wraps = {{{0, 1, 2, 3}, {1, 1, 1, 1}, {1, 0, 0}}};
        person.Transform().SetPosition({0, 0, 10});
        return cloth;
    }
    // Returns the strongest colour of a pixel: 'R', 'G' or 'B', or a space for black. The exact
    // colour depends on the light.
    static char ColorAt(const Texture& picture, int x, int y) {
        // The rows are stored from top to bottom, while y counts from the bottom as in screen
        // coordinates. Red is in the lowest byte, so 0xFF00FF00 is green and 0xFFFF0000 is blue.
        const std::uint32_t pixel = picture.pixels[(picture.height - 1 - y) * picture.width + x];
        const std::uint32_t red = pixel & 255, green = pixel >> 8 & 255, blue = pixel >> 16 & 255;
        if (red + green + blue == 0) return ' ';
        // If parts are equally strong, the later letter wins, so grey gives 'B'.
        return red > green && red > blue ? 'R' : green > blue ? 'G' : 'B';
    }
    // Draws a new frame for each call, so changes to the scene are visible at once.
    char ColorInTheMiddle() { return ColorAt(Screen::Draw(), 120, 200); }

    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
};

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

}  // namespace

TEST_F(CameraTest, ConvertsBetweenWorldAndScreen) {
    camera.fieldOfView = 90;
    ExpectNear(camera.WorldToScreen({0, 0, 10}), {120, 200, 10});
    // Five metres to the right are 100 pixels, so x is 120 + 100, and ten metres up is the upper
    // edge. The third value is the distance along the view direction; it is negative behind the
    // camera.
    ExpectNear(camera.WorldToScreen({5, 10, 10}), {220, 400, 10});
    ExpectNear(camera.WorldToViewport({-6, 10, 10}), {0, 1, 10});
    EXPECT_LT(camera.WorldToScreen({0, 0, -4}).z, 0);

    camera.Transform().SetPosition({3, 4, -12});
    camera.Transform().SetEuler({20, -35, 5});
    // A moved camera that is turned around all axes shows whether the two conversions are exact
    // opposites.
    const Vector3 point{-1, 2, 3}, screen = camera.WorldToScreen(point);
    ExpectNear(camera.ScreenToWorld(screen), point);
    const Ray ray = camera.ScreenRay(screen.XY());
    // The direction of the ray has length 1, so the distance to the point can be used directly.
    ExpectNear(ray.At(Length(point - ray.origin)), point);
}

TEST_F(CameraTest, KeepsTheVisibleWidthOnSlimScreens) {
    camera.fieldOfView = 90;
    Screen::SetSize(540, 960);
    // On this screen, half the width is 10 * 540 / 960 = 5.625 metres at a distance of ten metres.
    ExpectNear(camera.WorldToViewport({5.625f, 10, 10}), {1, 1, 10});
    Screen::SetSize(540, 1280);
    // The width stays the same, so the taller screen shows more above and below: half the height
    // is now 13.33 metres, and a height of 10 is at 0.5 + 0.5 * 10 / 13.33 = 0.875.
    ExpectNear(camera.WorldToViewport({5.625f, 10, 10}), {1, 0.875f, 10});
}

TEST_F(CameraTest, ScreenRayHitsTheGroundAtTheProjectedPoint) {
    camera.Transform().SetPosition({0, 5, -10});
    camera.Transform().SetEuler({30, 0, 0});
    const Vector3 point{1.5f, 0, 2};
    const Ray ray = camera.ScreenRay(camera.WorldToScreen(point).XY());
    // The default plane is the ground at height 0. There is no result if the ray points away from
    // it or runs parallel to it.
    const auto distance = Plane().Hit(ray);
    ASSERT_TRUE(distance);
    ExpectNear(ray.At(*distance), point);
    EXPECT_FALSE(Plane().Hit({{0, 5, 0}, {0, 1, 0}})) << "behind";
    EXPECT_FALSE(Plane().Hit({{0, 5, 0}, {1, 0, 0}})) << "alongside";
}

TEST_F(CameraTest, DrawsAWrapAsTheConvexHullOfItsBones) {
    camera.fieldOfView = 90;  // degrees; ten metres away, a metre is 20 pixels wide
    auto& cloth = SceneObject::Create("Cloth").AddComponent<SkinnedShape>();
    // The bones form a triangle. The second bone lies on one of its edges, and the last two bones
    // lie inside it.
    for (const Vector2 place : {Vector2{-3, -2}, {0, -2}, {3, -2}, {0, 4}, {0, 0}, {0, -1}}) {
        cloth.bones.emplace_back(&SceneObject::Create("Bone"));
        cloth.bones.back()->Transform().SetPosition({place.x, place.y, 10});
    }
    // The fifth bone has the largest radius but still lies within the outline of the others, so it
    // must not change the shape.
    cloth.wraps = {{{0, 1, 2, 3, 4, 5}, {0.5f, 0.5f, 0.5f, 0.5f, 1, 0.1f}, Red}};
    const Texture& seen = Screen::Draw();
    const auto at = [&](float x, float y) {
        return ColorAt(seen, 120 + static_cast<int>(20 * x), 200 + static_cast<int>(20 * y));
    };
    // The outline lies 0.5 metres outside the triangle. The first four points are 0.3 metres from
    // a corner or an edge, and their counterparts below are 0.7 away. At height 1, the slanted
    // side ends at about 2.06, between 1.7 and 2.4.
    for (const Vector2 in : {Vector2{-3.3f, -2}, {3.3f, -2}, {0, 4.3f}, {0, -2.3f}, {1.7f, 1}})
        EXPECT_EQ(at(in.x, in.y), 'R') << in.x << ", " << in.y;
    for (const Vector2 out : {Vector2{-3.7f, -2}, {3.7f, -2}, {0, 4.7f}, {0, -2.7f}, {2.4f, 1}})
        EXPECT_EQ(at(out.x, out.y), ' ') << out.x << ", " << out.y;

    // The fifth bone would still cover the middle by itself, so a black pixel shows that the whole
    // wrap is left out.
    cloth.bones[3]->Destroy();
    engine::Step(0.01);
    EXPECT_EQ(ColorInTheMiddle(), ' ') << "one bone is missing";
}

TEST_F(CameraTest, DrawsAWrapNarrowerAtItsWaist) {
    camera.fieldOfView = 90;
    SkinnedShape& cloth = SquareCloth();
    cloth.bones.emplace_back(&SceneObject::Create("Waist", &cloth.Object()));
    cloth.bones.back()->Transform().SetPosition({0, 0, 10});
    cloth.wraps[0].bones.push_back(4);
    cloth.wraps[0].radii.push_back(1);
    const auto seen = [&] {
        const Texture& picture = Screen::Draw();
        std::string colors;
        // The points are the middle, two places beside the waist and two opposite corners.
        for (const Vector2 place : {Vector2{0, 0}, {2.5f, 0}, {-2.5f, 0}, {3.5f, 3}, {-3.5f, -3}})
            colors += ColorAt(picture, 120 + static_cast<int>(20 * place.x),
                              200 + static_cast<int>(20 * place.y));
        return colors;
    };
    EXPECT_EQ(seen(), "RRRRR") << "without a waist";
    // The wrap now consists of two hulls that meet at the waist bone. The points at 2.5 are about
    // 1.8 metres from the slanted sides between the bones, more than the radius of 1, so the
    // background shows there.
    cloth.wraps[0].waist = {{0, 1, 4}, {4, 2, 3}};
    EXPECT_EQ(seen(), "R  RR");
    // Both sides share one texture, so setting its pixels once colours them both.
    cloth.wraps[0].front = cloth.wraps[0].back = std::make_shared<Texture>(1, 1);
    cloth.wraps[0].front->pixels = {0xFF00FF00};
    EXPECT_EQ(seen(), "G  GG") << "a print";
    // There are only five bones, so index 5 refers to none, and the cloth disappears completely.
    cloth.wraps[0].waist.below.push_back(5);
    EXPECT_EQ(seen(), "     ") << "a bone is missing";
}

TEST_F(CameraTest, ShowsTheFrontTextureOfAWrapOnlyFromTheFront) {
    camera.fieldOfView = 90;
    SkinnedShape& cloth = SquareCloth();
    cloth.wraps[0].front = std::make_shared<Texture>(2, 2);
    // The left column is green and the right one blue, so the test can also notice a mirrored
    // print.
    cloth.wraps[0].front->pixels = {0xFF00FF00, 0xFFFF0000, 0xFF00FF00, 0xFFFF0000};
    const auto seen = [&](float turn) {
        // Without a turn, the camera looks at the back of the cloth, because both face along the z
        // axis.
        cloth.Transform().SetEuler({0, turn, 0});
        const Texture& picture = Screen::Draw();
        return std::string{ColorAt(picture, 110, 200), ColorAt(picture, 130, 200)};
    };
    EXPECT_EQ(seen(180), "GB") << "from the front";
    EXPECT_EQ(seen(0), "RR") << "from behind";
    // The front has only just come into view. The radius of the bones still gives the cloth some
    // width, which the colour at the edge of the print fills.
    EXPECT_EQ(seen(91), "GG") << "from the side its edge runs on";

    // Without a print on this side, the colour of the wrap alone decides what is visible. The
    // front print below still shows, although this colour stays clear.
    cloth.wraps[0].color.a = 0;
    EXPECT_EQ(seen(0), "  ") << "a clear cloth";
    cloth.color = Blue;
    cloth.wraps[0].front->pixels.assign(4, 0xFFFFFFFF);
    EXPECT_EQ(seen(180), "BB") << "a white print in the shape's colour";
}

TEST_F(CameraTest, ShowsStrandsOnlyOnTheSideThatFacesTheCamera) {
    camera.fieldOfView = 90;
    SceneObject& head = SceneObject::Create("Head");
    auto& hair = head.AddComponent<SkinnedShape>();
    hair.bones = {Ref<SceneObject>(&head)};
    // A limb that starts and ends at the same bone is a ball, here with a radius of 3.
    hair.limbs = {{0, 0, 3, 3, Red}};
    hair.under = 1;  // below the strands
    auto& strands = SceneObject::Create("Strands", &head).AddComponent<SkinnedShape>();
    strands.bones = hair.bones;
    // The strand runs from top to bottom close to the surface of the ball, on the side of negative
    // z, which faces the camera when the head is not turned.
    strands.strands = {{0, {0, 2, -2.2f}, {0, 0, -3}, {0, -2, -2.2f}, 1, Green}};
    head.Transform().SetPosition({0, 0, 10});
    const std::pair<float, char> cases[] = {{0, 'G'}, {180, 'R'}};
    for (const auto& [turn, color] : cases) {
        head.Transform().SetEuler({0, turn, 0});
        EXPECT_EQ(ColorInTheMiddle(), color) << turn;
    }
    head.Transform().SetEuler({0, 90, 0});
    const Texture& side = Screen::Draw();
    // From the side, the strand would lie at the edge of the ball, so the whole row is searched
    // and not just the middle.
    for (int x = 0; x < side.width; ++x) EXPECT_NE(ColorAt(side, x, 200), 'G') << x;
}

TEST_F(CameraTest, CoversABallWithADomeFromAllDirections) {
    // At a distance of 30 metres, half the height shows 30 * tan(15 degrees), about 8 metres. A
    // metre is therefore about 25 pixels, the factor used for the points below.
    camera.fieldOfView = 30;
    SceneObject& head = SceneObject::Create("Head");
    auto& skin = head.AddComponent<SkinnedShape>();
    skin.bones = {Ref<SceneObject>(&head)};
    skin.limbs = {{0, 0, 3, 3, Red}};
    auto& hat = SceneObject::Create("Hat", &head).AddComponent<SkinnedShape>();
    hat.bones = skin.bones;
    hat.domes = {{.radius = 3.2f, .color = Green}};
    // A negative value brings the hat in front of the skin, which is at the same place.
    hat.under = -0.1f;
    head.Transform().SetPosition({0, 0, 30});
    struct Case {
        // The dome begins at the height given by edge. With width 0 it reaches to its top,
        // otherwise it is a band of that height: -0.5 and 1 cover the heights from -0.5 to 0.5. A
        // tilt of -90 shows it from above and 90 from below.
        float edge, width, tilt;
        std::string_view seen;  // at the top, at the bottom, in the middle and on the right
        // How far the middle of the dome is above that of the head. From below, the head then hides
        // the lower end of the dome.
        float height;
    };
    // From below, a dome with edge -2.2 has an opening with a radius of sqrt(3.2^2 - 2.2^2), about
    // 2.3. The head shows through in the middle, while the points at 2.7 are still green.
    constexpr Case cases[] = {
        {1, 0, 0, "GRRR", 0},         {1, 0, 180, "RGRR", 0},    {1, 0, -90, "GGGG", 0},
        {1, 0, 90, "RRRR", 0},        {-2.2f, 0, 0, "GRGG", 0},  {-2.2f, 0, 180, "RGGG", 0},
        {-2.2f, 0, -90, "GGGG", 0},   {-2.2f, 0, 90, "GGRG", 0}, {-0.5f, 1, 0, "RRGG", 0},
        {1, 1.2f, -90, "GGRG", 0},    {1, 1.2f, 90, "RRRR", 0},  {2.3f, 2, 0, "GRRR", 0},
        {-2.2f, 0, 90, "GRRG", 0.2f},
    };
    for (const auto& [edge, width, tilt, expected, height] : cases) {
        hat.domes[0].middle.y = height;
        hat.domes[0].edge = edge;
        hat.domes[0].width = width;
        head.Transform().SetEuler({tilt, 0, 0});
        const Texture& picture = Screen::Draw();
        std::string seen;
        for (const Vector2 place : {Vector2{0, 2.7f}, {0, -2.7f}, {0, 0}, {2.7f, 0}})
            seen += ColorAt(picture, 120 + static_cast<int>(25 * place.x),
                            200 + static_cast<int>(25 * place.y));
        EXPECT_EQ(seen, expected) << "edge " << edge << ", width " << width << ", tilt " << tilt;
    }
}

TEST_F(CameraTest, DrawsOnlyOnePartOfAWrap) {
    camera.fieldOfView = 90;
    SkinnedShape& cloth = SquareCloth();
    // The corners are fractions of the size of the wrap, measured from its lower left. This part
    // is the middle half of the width and the lowest quarter of the height; -9 lies far below, so
    // the part reaches the lower edge.
    cloth.wraps[0].part = {{0.25f, -9}, {0.75f, -9}, {0.75f, 0.25f}, {0.25f, 0.25f}};
    const auto seen = [&](float turn) {
        cloth.Transform().SetEuler({0, turn, 0});
        const Texture& picture = Screen::Draw();
        std::string colors;
        for (const Vector2 place : {Vector2{0, -3.5f}, {0, -1}, {0, 3.5f}, {-3, -3.5f}})
            colors += ColorAt(picture, 120 + static_cast<int>(20 * place.x),
                              200 + static_cast<int>(20 * place.y));
        return colors;
    };
    EXPECT_EQ(seen(0), "R   ") << "from behind";
    EXPECT_EQ(seen(180), "R   ") << "from the front";
    // The part is now only on the back, so it disappears when the cloth shows its front.
    cloth.wraps[0].isPartBehind = true;
    EXPECT_EQ(seen(0), "R   ") << "from behind";
    EXPECT_EQ(seen(180), "    ") << "from the front";

    // Two bones do not enclose an area, so nothing is drawn.
    cloth.wraps[0].bones = {0, 1};
    cloth.wraps[0].radii = {1, 1};
    EXPECT_EQ(seen(0), "    ") << "too few bones";
}

TEST_F(CameraTest, SortsByOrderThenByDistance) {
    Box({0, 0, 5}, Red);
    Box({0, 0, 9}, Green).size = {3, 3, 1};
    EXPECT_EQ(ColorInTheMiddle(), 'R');
    BoxShape& blue = Box({0, 0, 3}, Blue);
    EXPECT_EQ(ColorInTheMiddle(), 'B');
    // The value is added to the distance: 3 + 2.5 is more than 5, so the blue box goes behind the
    // red one.
    blue.under = 2.5f;
    EXPECT_EQ(ColorInTheMiddle(), 'R');
    blue.under = 0;
    // This shift depends on the direction of view. It applies fully from behind, must be less than
    // 2 metres at 75 degrees for blue to stay in front, and is gone from the front.
    blue.underFromBehind = 2.5f;
    EXPECT_EQ(ColorInTheMiddle(), 'R') << "from behind";
    blue.Transform().SetEuler({0, 75, 0});
    EXPECT_EQ(ColorInTheMiddle(), 'B') << "almost from the side";
    blue.Transform().SetEuler({0, 180, 0});
    EXPECT_EQ(ColorInTheMiddle(), 'B') << "from the front";
    // A higher sorting order wins over any distance, even though this box is the farthest.
    Box({0, 0, 20}, Green).sortingOrder = 1;
    EXPECT_EQ(ColorInTheMiddle(), 'G');
}

TEST_F(CameraTest, SortsAWrapByAllItsBonesUnlessSomeAreChosen) {
    SkinnedShape& cloth = SquareCloth();
    // One near bone is not enough: the average depth of the four is (2 + 3 * 10) / 4 = 8, behind
    // the box at 5.
    cloth.bones[0]->Transform().SetPosition({0, 0, 2});
    Box({0, 0, 5}, Green);
    EXPECT_EQ(ColorInTheMiddle(), 'G');
    // An index may be repeated to give its bone more weight. The average is now (2 + 2 + 10) / 3,
    // about 4.7, in front of the box; with each bone only once it would be 6.
    cloth.sortedBy = {0, 0, 1};
    EXPECT_EQ(ColorInTheMiddle(), 'R');
}

TEST_F(CameraTest, DrawsOnlyActiveObjectsInFrontOfItAndOnItsLayers) {
    BoxShape& box = Box({0, 0, -5}, Red);
    EXPECT_EQ(ColorInTheMiddle(), ' ');
    box.Transform().SetPosition({0, 0, 5});
    EXPECT_EQ(ColorInTheMiddle(), 'R');
    // Until now the list was empty and the box was drawn. As soon as the list has entries, other
    // layers are left out.
    camera.layers = {"Default"};
    box.layer = "Audience";
    EXPECT_EQ(ColorInTheMiddle(), ' ');
    camera.layers.push_back("Audience");
    EXPECT_EQ(ColorInTheMiddle(), 'R');
    box.Object().SetActive(false);
    EXPECT_EQ(ColorInTheMiddle(), ' ');
}

// The floor begins behind the camera, so only the part in front of the camera may be drawn.
TEST_F(CameraTest, ClipsPolygonsAtTheNearPlane) {
    auto& floor = SceneObject::Create("Floor").AddComponent<PolygonShape>();
    floor.corners = {{-50, -1, -50}, {50, -1, -50}, {50, -1, 500}, {-50, -1, 500}};
    floor.color = Green;
    const Texture& frame = Screen::Draw();
    // The horizon is at half the height, 200. Corners behind the camera would be projected to the
    // wrong side of it, so the floor must fill the rows below and leave those above black.
    EXPECT_EQ(ColorAt(frame, 100, 0), 'G');
    EXPECT_EQ(ColorAt(frame, 100, 190), 'G');
    EXPECT_EQ(ColorAt(frame, 100, 210), ' ');
}

TEST_F(CameraTest, DrawsToPooledRenderTextures) {
    Box({0, 0, 5}, Red);
    auto& second = SceneObject::Create("Second").AddComponent<Camera>();
    second.targetTexture = RenderTexture::GetTemporary(50, 20);
    second.background = Blue;
    second.clearFlags = ClearFlags::Color;
    // A second camera does not replace the first one as the main camera.
    EXPECT_EQ(Camera::Main(), &camera);
    // The camera uses the size of its texture and not that of the screen, so the middle is (25,
    // 10).
    ExpectNear(second.WorldToScreen({0, 0, 5}), {25, 10, 5});
    Screen::Draw();
    EXPECT_EQ(ColorAt(*second.targetTexture, 25, 10), 'R');
    EXPECT_EQ(ColorAt(*second.targetTexture, 2, 10), 'B');

    // Drawing to a texture that was unloaded has to work as well.
    second.targetTexture->Unload();
    Screen::Draw();
    second.targetTexture = RenderTexture::GetTemporary(50, 20);
    const AssetRef<RenderTexture> lent = std::exchange(second.targetTexture, nullptr);
    EXPECT_NE(RenderTexture::GetTemporary(50, 20), lent);
    RenderTexture::ReleaseTemporary(lent);
    // Releasing a texture twice must not put it into the pool twice, or two users would get the
    // same one. The last two checks show this: only the first request receives it.
    RenderTexture::ReleaseTemporary(lent);
    // The same number of pixels is not enough; width and height must both match.
    EXPECT_NE(RenderTexture::GetTemporary(20, 50), lent);
    EXPECT_EQ(RenderTexture::GetTemporary(50, 20), lent);
    EXPECT_NE(RenderTexture::GetTemporary(50, 20), lent);
}

TEST_F(CameraTest, KeepsOnlyTheLastReturnedRenderTexture) {
    AssetRef<RenderTexture> first = RenderTexture::GetTemporary(50, 20);
    const std::weak_ptr<RenderTexture> unused = first;
    AssetRef<RenderTexture> last = RenderTexture::GetTemporary(20, 50);
    const RenderTexture* const reused = last.get();
    // The references are moved into the pool, so that the test itself does not keep the textures
    // alive. The pool has room for one, and the second texture pushes out the first.
    RenderTexture::ReleaseTemporary(std::move(first));
    RenderTexture::ReleaseTemporary(std::move(last));
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(RenderTexture::GetTemporary(20, 50).get(), reused);
}

TEST_F(CameraTest, ScaledTexturesShowTheLatestPixels) {
    Texture texture(1, 1);
    struct {
        // The second case changes only the colour, so a copy that is found by size alone would be
        // out of date. The third changes the size as well.
        int size;
        std::uint32_t color;
    } cases[] = {{32, 0xFF0000FF}, {32, 0xFF00FF00}, {16, 0xFFFF0000}};
    for (const auto& [size, color] : cases) {
        texture.width = texture.height = size;
        texture.pixels.assign(size * size, color);
        // Tells the stored copies that the pixels have changed.
        ++texture.version;
        // Such a small copy is made from a halved texture, which is made from another one.
        const auto side = static_cast<float>(size);
        EXPECT_EQ(texture.Stretched({{}, {side, side}, 2, 2})->pixels[3], color) << size;
    }
}

TEST_F(CameraTest, ReleasesScaledTexturesThatAreNoLongerDrawn) {
    const Texture icon(8, 8), zoomed(8, 8), scrolled(8, 8);
    // Returns a weak reference, so only the texture's own store can keep the copy alive.
    const auto scale = [](const Texture& texture, int size) -> std::weak_ptr<const Texture> {
        return texture.Stretched({{}, {8, 8}, size, size});
    };
    const auto shown = scale(icon, 4), firstStep = scale(zoomed, 1500);
    // While an image scrolls, its height changes by a pixel now and then.
    const auto low = scale(scrolled, 1500), high = scale(scrolled, 1501);
    // The icon keeps its size and the scrolled image alternates between two sizes, so their copies
    // are used again within two frames. The zoomed image has a new size in each frame, and its
    // first copy is not used any more.
    for (int frame = 1; frame < 4; ++frame) {
        Screen::Draw();
        scale(icon, 4);
        scale(zoomed, 1500 + frame);
        scale(scrolled, 1500 + frame % 2);
    }
    EXPECT_FALSE(shown.expired());
    EXPECT_FALSE(low.expired());
    EXPECT_FALSE(high.expired());
    EXPECT_TRUE(firstStep.expired());
    // A size whose copy was released is simply made again on request.
    EXPECT_EQ(scale(zoomed, 1500).lock()->width, 1500);
}

TEST_F(CameraTest, ReleasesTheScaledTexturesOfAClosedPage) {
    const Texture icon(8, 8);
    const std::weak_ptr<const Texture> copy = icon.Stretched({{}, {8, 8}, 4, 4});
    // Calls the cleanup directly, as if frames passed in which nothing uses the texture. The copy
    // survives 100 of them but not 2100.
    for (int frame = 0; frame < 100; ++frame) Texture::ReleaseUnusedCopies();
    EXPECT_FALSE(copy.expired()) << "the player may open the page again soon";
    for (int frame = 0; frame < 2000; ++frame) Texture::ReleaseUnusedCopies();
    EXPECT_TRUE(copy.expired());
}

TEST_F(CameraTest, BrainBlendsToTheCameraWithTheHighestPriority) {
    auto& brain = camera.Object().AddComponent<CameraBrain>();
    const auto add = [](const char* name, float x, int priority) -> VirtualCamera& {
        auto& made = SceneObject::Create(name).AddComponent<VirtualCamera>();
        made.Transform().SetPosition({x, 0, 0});
        made.priority = priority;
        // The field of view depends on the position, so the checks can see that both are blended:
        // halfway between 40 and 50 it is 45.
        made.fieldOfView = 40 + x;
        return made;
    };
    add("Main", 0, 5);
    VirtualCamera& smash = add("Smash", 10, 1);
    // Changing from any camera to "Smash" takes one second at a constant speed.
    brain.rules = {{std::string(CameraBrain::AnyCamera), "Smash", BlendStyle::Linear, 1}};
    Run(0.1);
    ExpectNear(camera.Transform().Position(), {});
    EXPECT_FLOAT_EQ(camera.fieldOfView, 40);

    // The priority alone starts the change. After half of the second, the camera is halfway
    // between 0 and 10.
    smash.priority = 100;
    Run(0.5);
    ExpectNear(camera.Transform().Position(), {5, 0, 0});
    EXPECT_NEAR(camera.fieldOfView, 45, 0.01);
    Run(1);
    ExpectNear(camera.Transform().Position(), {10, 0, 0});

    // The rules contain no transition back to the main camera, so the view changes at once.
    smash.Object().Destroy();
    Run(0.05);
    ExpectNear(camera.Transform().Position(), {});
}

TEST_F(CameraTest, VirtualCameraFollowsAimsAndShakes) {
    camera.Object().AddComponent<CameraBrain>();
    SceneObject& player = SceneObject::Create("Player");
    player.Transform().SetPosition({4, 0, 0});
    auto& object = SceneObject::Create("Close");
    auto& close = object.AddComponent<VirtualCamera>();
    close.follow = close.lookAt = &player;
    object.AddComponent<CameraFollow>().offset = {0, 3, -4};
    object.AddComponent<CameraAim>();
    // Gives the camera time to settle. It then stands at the player's position plus the offset,
    // and the direction back to the player is (0, -3, 4) / 5.
    Run(3);
    ExpectNear(camera.Transform().Position(), {4, 3, -4});
    ExpectNear(camera.Transform().Forward(), {0, -0.6f, 0.8f});

    auto& noise = object.AddComponent<CameraNoise>();
    noise.amplitude = 1;
    Run(0.1);
    EXPECT_GT(Length(camera.Transform().Position() - Vector3(4, 3, -4)), 1e-3f);
    // Without the shaking, the camera returns to the exact place, so the noise must not add up in
    // its position.
    noise.amplitude = 0;
    Run(0.1);
    ExpectNear(camera.Transform().Position(), {4, 3, -4});
}
