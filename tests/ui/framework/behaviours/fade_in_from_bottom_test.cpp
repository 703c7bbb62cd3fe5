/*
 * Checks how a panel slides up and fades in, comparing its y position and alpha as one string at
 * chosen times. The fixture sets the resting position on an inactive node and then activates it,
 * so each test begins with the fade newly enabled. Run lets time pass between the checks.
 */
#include "ui/framework/behaviours/fade_in_from_bottom.h"

#include "engine/tasks/clock.h"
#include "support/engine_test.h"

namespace {

class FadeTest : public EngineTest {
  protected:
    FadeTest() {
        rectangle.anchoredPosition = {10, 20};
        object.SetActive(true);
    }
    static engine::SceneObject& CreateInactive() {
        engine::SceneObject& object = engine::SceneObject::Create("Panel");
        object.SetActive(false);
        return object;
    }
    // Returns the y position and the alpha, such as "20 1".
    std::string PositionAndAlpha() const {
        return fmt::format("{:.0f} {:.2g}", rectangle.anchoredPosition.y, group.alpha);
    }

    // The initializers run in this order, so the node must come before the components added to it.
    engine::SceneObject& object = CreateInactive();
    engine::Rectangle& rectangle = object.AddComponent<engine::Rectangle>();
    engine::CanvasGroup& group = object.AddComponent<engine::CanvasGroup>();
    FadeInFromBottom& fade = object.AddComponent<FadeInFromBottom>();
};

TEST_F(FadeTest, FadesAfterTheDelayEvenWhileGameTimeIsPaused) {
    engine::Clock::SetTimeScale(0);
    fade.Hide();
    EXPECT_EQ(PositionAndAlpha(), "-100 0");
    fade.FadeIn();
    Run(0.08);
    EXPECT_EQ(PositionAndAlpha(), "-100 0");
    Run(0.2);
    EXPECT_EQ(PositionAndAlpha(), "20 1");

    fade.FadeOut();
    Run(0.08);
    fade.FadeOut();  // ignored, because the node is already fading out
    EXPECT_EQ(PositionAndAlpha(), "20 1");
    Run(0.2);
    EXPECT_EQ(PositionAndAlpha(), "-100 0");

    // An opaque fade moves the panel but keeps alpha at 1, even at the bottom.
    fade.isOpaque = true;
    fade.FadeIn();
    EXPECT_EQ(PositionAndAlpha(), "-100 1");
    Run(0.3);
    EXPECT_EQ(PositionAndAlpha(), "20 1");
}

TEST_F(FadeTest, StopsWhenDisabledAndRestartsWhenEnabled) {
    // Activation has already started the fade, and 0.17 seconds lies between the start and the end
    // seen in the other test.
    Run(0.17);
    const std::string halfway = PositionAndAlpha();
    EXPECT_NE(halfway, "-100 0");
    object.SetActive(false);
    Run(0.3);
    EXPECT_EQ(PositionAndAlpha(), halfway);
    object.SetActive(true);
    EXPECT_EQ(PositionAndAlpha(), "-100 0");
    Run(0.3);
    EXPECT_EQ(PositionAndAlpha(), "20 1");
}

}  // namespace
