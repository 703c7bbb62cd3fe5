// The page before a login with WeChat. The game also exists as a mini game inside WeChat. Players
// who have played it can open it once more from this page, which transfers their progress to this
// game.
#include "engine/scene/component_type.h"
#include "engine/ui/toggle.h"
#include "sdk/account/log.h"
#include "sdk/account/wechat_config.h"
#include "sdk/core/services.h"
#include "ui/account/forms.h"
#include "ui/account/login_controller.h"

using engine::Button;

namespace {

class SDKUIMiniGameSyncView : public SDKUILoginBase {
  public:
    void Show(const sdk::LoginUIPage& page) override {
        SDKUILoginBase::Show(page);
        currentConfig_ = FindConfig(page.Extra);
        if (!currentConfig_)
            sdk::AccountLog().Warning("未找到对应的小程序配置，无法打开小程序：{}", page.Extra);
        ShowSync(false);
    }

  private:
    void Init() override {
        OnClick(*tipsCancelButton, [this] { BackToLoginPage(false); });
        OnClick(*tipsCreateButton, [this] { BackToLoginPage(true); });
        OnClick(*tipsBindButton, [this] { ShowSync(true); });
        OnClick(*syncCancelButton, [this] { ShowSync(false); });
        OnClick(*syncConfirmButton, [this] {
            if (!currentConfig_) return;
            isSyncDataClicked_ = true;
            UpdateUI();
            UIHandler().TryOpenMiniGame(*currentConfig_);
        });
        OnClick(*syncFinnishButton, [this] { BackToLoginPage(true); });
    }

    static std::shared_ptr<const sdk::IMiniGameConfig> FindConfig(const std::string& optionName) {
        const auto* configuration = sdk::ModuleRegister::Find<sdk::IRegisterConfiguration>();
        for (const auto& extra : configuration->Base().ExtraConfigs) {
            auto config = std::dynamic_pointer_cast<const sdk::IMiniGameConfig>(extra);
            if (config && config->GetLoginOption().Name == optionName) return config;
        }
        return nullptr;
    }

    // If `isSync` is true, shows the steps that transfer the progress. Otherwise asks whether the
    // player has played the mini game.
    void ShowSync(bool isSync) {
        TipsPanel->SetActive(!isSync);
        SyncDataPanel->SetActive(isSync);
        isSyncDataClicked_ = false;
        UpdateUI();
    }

    void UpdateUI() {
        if (currentConfig_)
            tipsContentText->text = "您是否玩过" + currentConfig_->GameName() + "的小游戏版本";
        syncToggle->isOn = isSyncDataClicked_;
        SetUsable(*syncConfirmButton, !isSyncDataClicked_, "main");
        SetUsable(*syncFinnishButton, isSyncDataClicked_, "main");
    }

    void BackToLoginPage(bool startsLogin) {
        const auto config = currentConfig_;
        OpenPage(sdk::UILoginPageState::LoginSelectPage);
        if (startsLogin && config)
            UIHandler().LoginWithProviderOptions(config->GetLoginOption(), true);
    }

    NODES(engine::SceneObject, TipsPanel, SyncDataPanel);
    NODES(engine::Text, tipsContentText);
    NODES(engine::Toggle, syncToggle);
    NODES(Button, tipsCancelButton, tipsCreateButton, tipsBindButton, syncCancelButton,
          syncConfirmButton, syncFinnishButton);

    std::shared_ptr<const sdk::IMiniGameConfig> currentConfig_;
    bool isSyncDataClicked_ = false;
};
COMPONENT(SDKUIMiniGameSyncView);

}  // namespace
