// The buttons of a panel at which guides may point, by the keys that the table GuideStep gives. It
// stands on the root of the panel's template:
//
//   GuideViewBinding buttons=[{key: btnLvUp, button: @content/btnLvUp}]
//
// The bottom menu's buttons are found from every panel whose root has one, even an empty one.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/button.h"

class GuideViewBinding : public engine::Component {
  public:
    struct ButtonEntry {
        std::string key;
        engine::Ref<engine::Button> button;
        // The button only marks a place, such as a row of a list: a click goes on to whatever lies
        // there. Found while the button sleeps, too.
        bool isClickThrough = false;
    };

    std::string viewKey;
    std::vector<ButtonEntry> buttons;

    // Once, however often it is added.
    void AddChild(GuideViewBinding& binding);
    // The first that can be pressed, its own before those of its children; null when there is none.
    const ButtonEntry* GetButtonEntry(std::string_view key) const;

    BOOST_DESCRIBE_CLASS(GuideViewBinding, (engine::Component), (viewKey, buttons), (), ())

  private:
    std::vector<engine::Ref<GuideViewBinding>> children_;
};
BOOST_DESCRIBE_STRUCT(GuideViewBinding::ButtonEntry, (), (key, button, isClickThrough))
