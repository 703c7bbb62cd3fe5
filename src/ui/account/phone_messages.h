// Shows messages of the built-in server. A real server would send the verification codes to the
// player's phone; the built-in one shows them on the screen. Also shows a message if the player's
// progress can't be saved or loaded.
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "ui/account/messages.h"

class PhoneMessages : public engine::Owner {
  public:
    PhoneMessages();

    // The built-in server calls these functions on its own thread.
    void ShowCode(const std::string& code);
    void CloseCodes();
    void ShowSavingFailed();
    // Tells the player that the saved progress is damaged, so that the game starts from the
    // beginning. `file` is the path of the damaged file, which is not deleted.
    void ShowDamagedSave(const std::string& file);

  private:
    void ShowToast(const std::string& message, float seconds,
                   std::function<void(SDKUIToast& toast)> onShown = nullptr);
    // Runs `show` on the main thread, in the next frame.
    void Post(std::function<void()> show);
    void ShowPosted();

    std::mutex mutex_;
    std::vector<std::function<void()>> posted_;
    engine::Signal<> codesClosed_;
    SdkView<SDKUIToast> view_{"AssetRaw/Prefabs/ui/common/phone_message", "PhoneMessage"};
};
