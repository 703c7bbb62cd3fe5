// A guide shows new players which button to press next. This component lists the buttons of a panel
// that guides can point at. The table GuideStep refers to the buttons by their keys. The component
// belongs on the root node of the panel's template:
//
//   GuideViewBinding buttons=[{key: btnLvUp, button: @content/btnLvUp}]
//
// Every panel with this component also offers the buttons of the bottom menu, even if its own list
// is empty.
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
        // True: `button` only marks an area, such as a row of a list, and is never clicked itself.
        // The player clicks the nodes in this area. Such a button may be inactive.
        bool isClickThrough = false;
    };

    std::string viewKey;
    std::vector<ButtonEntry> buttons;

    // Sets the button of a listed key, or null if there is none now. For buttons in rows that are
    // created at run time.
    void SetButton(std::string_view key, engine::Button* button);
    // Adds the buttons of another panel. Does nothing if they were added before.
    void AddChild(GuideViewBinding& binding);
    // Returns the first button with this key that the player can press, or null. The panel's own
    // buttons come first.
    const ButtonEntry* GetButtonEntry(std::string_view key) const;

    BOOST_DESCRIBE_CLASS(GuideViewBinding, (engine::Component), (viewKey, buttons), (), ())

  private:
    std::vector<engine::Ref<GuideViewBinding>> children_;
};
BOOST_DESCRIBE_STRUCT(GuideViewBinding::ButtonEntry, (), (key, button, isClickThrough))
