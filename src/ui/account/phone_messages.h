// What the player's phone would get. This machine has none: the codes that the built-in server
// sends are shown on the screen. So is its trouble when it cannot keep what the player gets.
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "ui/account/messages.h"

class PhoneMessages : public engine::Owner {
  public:
    PhoneMessages();

    // These may be called from any thread.
    void SendCode(const std::string& code);
    void SendCannotKeep();

  private:
    void Send(std::string message);
    void Show();

    std::mutex mutex_;
    std::vector<std::string> messages_;  // that were not shown yet
    SdkView<SDKUIToast> view_{"AssetRaw/Prefabs/ui/common/phone_message", "PhoneMessage"};
};
