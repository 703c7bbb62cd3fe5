// A row of tabs, one of which is selected. Each child node is a tab: a button with a node "chosen",
// which is visible while the tab is selected, and nodes "words" and "sign", which change their
// colour. The templates pieces/Segments.prefab and pieces/SubTabs.prefab contain such a row.
//
//   Nodes().tabs->onChosen.Add(GetLife(), [this](int tab) { ShowPage(tab); });
#pragma once

#include "engine/ui/listeners.h"

class Tabs : public engine::Component {
  public:
    int chosen = 0;
    // Colours of the nodes "words" and "sign", for the selected tab and for the others.
    engine::Color chosenColor, color;
    engine::Listeners<int> onChosen{*this};

    void Choose(int tab);  // selects a tab without calling the listeners
    // Selects a tab as if the player had tapped it. Calls the listeners if the selection changes.
    void Press(int tab);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(Tabs, (engine::Component), (chosen, chosenColor, color), (), ())
};
