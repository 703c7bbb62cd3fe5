/*
 * Checks how a guide finds a button by its key: a binding searches its own entries first and then
 * those of the bindings added to it, skipping buttons that can't be used. The tests fill the
 * entries directly and compare addresses, so buttons with the same key can be told apart.
 */
#include "ui/framework/guide_view_binding.h"

#include "support/engine_test.h"

using engine::Button;

namespace {

class GuideViewBindingTest : public EngineTest {
  protected:
    static Button& Add(GuideViewBinding& binding, const char* key, bool isActive = true,
                       bool isClickThrough = false) {
        auto& button = engine::SceneObject::Create("button").AddComponent<Button>();
        button.Object().SetActive(isActive);
        binding.buttons.push_back({key, &button, isClickThrough});
        return button;
    }
    static Button* Find(const GuideViewBinding& binding, const char* key) {
        const auto* const entry = binding.GetButtonEntry(key);
        return entry ? entry->button.Get() : nullptr;
    }

    GuideViewBinding& panel = engine::SceneObject::Create("a").AddComponent<GuideViewBinding>();
    GuideViewBinding& menu = engine::SceneObject::Create("b").AddComponent<GuideViewBinding>();
};

TEST_F(GuideViewBindingTest, FindsTheFirstUsableButtonOfThePanelThenOfTheMenu) {
    // The menu is added twice, which must not change the results.
    panel.AddChild(menu);
    panel.AddChild(menu);
    Add(panel, "buy", false);
    Button& buy = Add(panel, "buy");
    Button& inMenu = Add(menu, "buy");
    Button& home = Add(menu, "home");
    Button& row = Add(panel, "row", false, true);
    // The button is active, so only its empty key can keep it from being found.
    Add(menu, "", true);
    EXPECT_EQ(Find(panel, "buy"), &buy);
    EXPECT_EQ(Find(panel, "home"), &home);
    // This button is hidden, but guides may use it because it lets clicks through.
    EXPECT_EQ(Find(panel, "row"), &row);
    EXPECT_EQ(Find(panel, ""), nullptr);
    EXPECT_EQ(Find(panel, "sell"), nullptr);
    buy.SetEnabled(false);
    EXPECT_EQ(Find(panel, "buy"), &inMenu);
    // The panel is not told about this, yet it must stop finding the menu's buttons.
    menu.Object().Destroy();
    Run(0.1);
    EXPECT_EQ(Find(panel, "home"), nullptr);
}

}  // namespace
