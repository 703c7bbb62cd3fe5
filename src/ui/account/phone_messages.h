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
    void ShowCode(const std::string& code);
    void ShowSavingFailed();
    // The saved progress is damaged, and the player starts again. `file` is the damaged file, which
    // is kept.
    void ShowDamagedSave(const std::string& file);

  private:
    void ShowToast(const std::string& message);
    void Post(std::function<void()> show);
    void ShowPosted();

    std::mutex mutex_;
    std::vector<std::function<void()>> posted_;
    SdkView<SDKUIToast> view_{"AssetRaw/Prefabs/ui/common/phone_message", "PhoneMessage"};
};
