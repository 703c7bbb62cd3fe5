/*
 * Keeps a row of tabs in step with the index `chosen`. A click goes through Press(), which ignores
 * the current tab, lets Choose() restyle the row and then calls the listeners. Code that calls
 * Choose() directly changes only the look and the index.
 */
#include "ui/widgets/tabs.h"

#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

COMPONENT(Tabs);

void Tabs::OnCreated() {
    // The index counts all children, so a child without a button still takes up a number.
    for (int i = 0; i < Object().ChildCount(); ++i)
        if (auto* const button = Object().Child(i).Get<engine::Button>())
            button->onClick.Add(GetLife(), [this, i] { Press(i); });
    // Applies the initial selection. Choose() must therefore not return early when the tab is
    // already chosen.
    Choose(chosen);
}

void Tabs::Press(int tab) {
    if (tab == chosen) return;
    Choose(tab);
    // Called last, so that listeners already find the new value in `chosen`.
    onChosen.Call(tab);
}

void Tabs::Choose(int tab) {
    chosen = tab;
    for (int i = 0; i < Object().ChildCount(); ++i) {
        const bool isChosen = i == chosen;
        Object().Child(i).Visit([&](engine::SceneObject& node) {
            if (node.Name() == "chosen") {
                node.SetActive(isChosen);
            } else if (node.Name() == "words" || node.Name() == "sign") {
                if (auto* const shown = node.Get<engine::Graphic>())
                    shown->color = isChosen ? chosenColor : color;
                if (auto* const words = node.Get<engine::Text>())
                    words->fontStyle =
                        isChosen ? engine::FontStyle::Bold : engine::FontStyle::Normal;
            }
            return true;
        });
    }
}
