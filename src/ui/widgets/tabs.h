// Tabs of which one is chosen. Each child is a tab: a button with a node "chosen", which shows
// while it is the one, and words and a sign, which take the colour of that. The pieces Segments and
// SubTabs have one.
//
//   Nodes().tabs->onChosen.Add(GetLife(), [this](int tab) { ShowPage(tab); });
#pragma once

#include "engine/ui/listeners.h"

class Tabs : public engine::Component {
  public:
    int chosen = 0;
    engine::Color chosenColor, color;  // of words and signs
    engine::Listeners<int> onChosen{*this};

    void Choose(int tab);  // tells nobody
    // As a finger does it: tells the listeners if that changes it.
    void Press(int tab);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(Tabs, (engine::Component), (chosen, chosenColor, color), (), ())
};
