// Taps the buttons that lead a new player into the first match: the agreement, the login and the
// choice of a character. For tests and tools.
#pragma once

#include <string>
#include <vector>

class FirstLogin {
  public:
    // Returns the next button to tap. Empty if none is on the screen yet.
    std::string Next() const;
    // Taps the middle of a node. Returns false if there is no active node with this name.
    static bool Tap(const std::string& node);

    // The buttons in order of priority: the first active one is tapped.
    std::vector<std::string> buttons{"agreeButton",
                                     "UIAnnounceDetail(Clone)/content/cancle",
                                     "agreeAlertOkButton",
                                     "wechatLoginButton",
                                     "startBtn",
                                     "UISelectConfirm(Clone)/content/buttons/BtnConfirm",
                                     "UISelectSex(Clone)/content/BtnConfirm",
                                     "UIStory(Clone)/mask"};
};
