// Shows what the built-in server would send to the player's phone, such as login codes. Also tells
// the player if their progress can't be saved or loaded.
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "ui/account/messages.h"

class PhoneMessages : public engine::Owner {
  public:
    PhoneMessages();

    // All three can be called from any thread.
    void SendCode(const std::string& code);
    void SendCannotKeep();
    // The saved progress is damaged, and the player starts again. `file` is the damaged file, which
    // is kept.
    void SendLost(const std::string& file);

  private:
    void Send(const std::string& message);
    void Later(std::function<void()> show);
    void Show();

    std::mutex mutex_;
    std::vector<std::function<void()>> waiting_;
    SdkView<SDKUIToast> view_{"AssetRaw/Prefabs/ui/common/phone_message", "PhoneMessage"};
};
