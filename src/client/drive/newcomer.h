// A finger that goes the way of a new player: from the agreement over the login and the choice of a
// character into the first match. It taps whatever leads on, for tests and tools.
#pragma once

#include <string>
#include <vector>

class Newcomer {
  public:
    // What it would tap now; empty when there is nothing but to wait.
    std::string Next() const;
    // Taps it. False when it is not to be seen.
    static bool Tap(const std::string& node);

    // In this order; those that are there for whoever has done the others.
    std::vector<std::string> way{"agreeButton",
                                 "UIAnnounceDetail(Clone)/content/cancle",
                                 "agreeAlertOkButton",
                                 "wechatLoginButton",
                                 "startBtn",
                                 "UISelectConfirm(Clone)/content/buttons/BtnConfirm",
                                 "UISelectSex(Clone)/content/BtnConfirm",
                                 "UIStory(Clone)/mask"};
};
