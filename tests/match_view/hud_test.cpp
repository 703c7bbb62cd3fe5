/*
 * Feeds one UIStrength component with pairs of strength and shot type, and reads the two bars and
 * four tips of its gauge back as a single line of text.
 */
#include "match_view/hud/ui_strength.h"
#include "support/engine_test.h"

using engine::Image;
using engine::SceneObject;

namespace {

using HudTest = EngineTest;

TEST_F(HudTest, GaugeShowsTheStrengthAndTypeOfAShot) {
    SceneObject& gauge = SceneObject::Create("Gauge");
    for (const char* name : {"layer", "maxTip", "normalTip", "dropTip", "smashTip"})
        SceneObject::Create(name, &gauge).AddComponent<engine::Rectangle>();
    Image* bars[2];
    for (int i = 0; i < 2; ++i) {
        bars[i] =
            &SceneObject::Create(i == 0 ? "progress1" : "progress2", &gauge).AddComponent<Image>();
        // The expected smash and serve values agree with a split by height: 0.4 of 30 + 90 is 48,
        // which fills the first bar and leaves 18 of 90, or 0.20, for the second.
        bars[i]->Object().GetOrAdd<engine::Rectangle>().sizeDelta = {20, i == 0 ? 30.0f : 90.0f};
    }
    auto& strength = gauge.AddComponent<UIStrength>();
    const auto shown = [&] {
        std::string tips;
        for (const char* name : {"maxTip", "normalTip", "dropTip", "smashTip"})
            if (gauge.Find(name)->ActiveSelf()) tips += name;
        return fmt::format("{:.2f} {:.2f} {}", bars[0]->fillAmount, bars[1]->fillAmount, tips);
    };
    EXPECT_EQ(shown(), "0.00 0.00 ");
    using enum ShotType;
    const std::tuple<float, ShotType, const char*> cases[] = {
        {0.4f, Drop_Far, "1.00 0.40 normalTip"},
        {1.2f, Drop_Far, "1.00 1.00 maxTip"},
        {0.4f, Drop_Near, "0.40 0.00 dropTip"},
        {1.2f, Drop_Near, "1.00 0.00 dropTip"},
        {0.1f, Stand_Smash, "0.40 0.00 smashTip"},
        {0.4f, Stand_Smash, "1.00 0.20 smashTip"},
        {0.4f, Serve, "1.00 0.20 "}};
    // The cases share one gauge, so a tip left over from an earlier shot would appear in the text.
    for (const auto& [rate, shot, expected] : cases) {
        strength.UpdateValue(rate, shot);
        EXPECT_EQ(shown(), expected);
    }
}

}  // namespace
