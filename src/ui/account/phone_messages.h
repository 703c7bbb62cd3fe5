// What the player's phone would get. This machine has none: the codes that the built-in server
// sends are shown on the screen. So is its trouble with keeping what the player gets.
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
    // He begins anew, for his account was damaged; it lies in that file.
    void SendLost(const std::string& file);

  private:
    void Send(const std::string& message);
    void Later(std::function<void()> show);
    void Show();

    std::mutex mutex_;
    std::vector<std::function<void()>> waiting_;
    SdkView<SDKUIToast> view_{"AssetRaw/Prefabs/ui/common/phone_message", "PhoneMessage"};
};
