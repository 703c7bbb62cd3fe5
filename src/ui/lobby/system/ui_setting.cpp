// Settings for volume, vibration and swipe sensitivity, and links to the legal documents.
#include "config/config_mgr.h"
#include "core/audio/sound_helper.h"
#include "core/settings/build_settings.h"
#include "engine/ui/slider.h"
#include "login/login_helper.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"

namespace {

struct UISettingProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnClose, BtnShake, BtnUser, BtnPrivacy, BtnChildrenPrivacy,
          BtnBeiAn);
    NODES(engine::Slider, SliderSound, SliderBgm, SliderSensitivity);
    NODES(engine::SceneObject, NodeShakeOpen, NodeShakeClose);
};

class UISettingPanel : public LobbyWindow<UISetting, UISettingProperties> {
    void Bind() override {
        UISettingProperties& nodes = Nodes();
        CloseOnClick(nodes.BtnBg, nodes.BtnClose);
        // The sliders pass on each change at once, so there is nothing to save when the panel
        // closes.
        nodes.SliderSound->onChanged.Add(GetLife(), SoundHelper::SetSoundVolume);
        nodes.SliderBgm->onChanged.Add(GetLife(), SoundHelper::SetBgmVolume);
        nodes.SliderSensitivity->onChanged.Add(
            GetLife(), [](float value) { ConfigMgr::GetInstance().SetSwipSensitivity(value); });
        // Both calls use the old isShake_, which changes only inside ShowShake(). If it is false,
        // the setting and the display both become true. Calling ShowShake() first would make the
        // second call store the old value again.
        BindingClick(nodes.BtnShake, Sfx::General, [this] {
            SoundHelper::SetShakeStatus(!isShake_);
            ShowShake(!isShake_);
        });
        // The table holds pointers to the nodes, so `nodes` must be a reference to the panel's own
        // properties and not a copy.
        const std::pair<const engine::Node<engine::Button>*, void (*)()> pages[] = {
            {&nodes.BtnPrivacy, LoginHelper::OpenPrivacyPolicyUrl},
            {&nodes.BtnUser, LoginHelper::OpenTermsOfUseUrl},
            {&nodes.BtnChildrenPrivacy, LoginHelper::OpenChildProtocolUrl},
            {&nodes.BtnBeiAn, LoginHelper::OpenBeiAn}};
        for (const auto& [button, open] : pages) BindingClick(*button, Sfx::General, open);
    }
    // Reads the stored settings again at each opening, so the sliders and isShake_ match them
    // before the player changes anything.
    void Internal_Initialize() override {
        Nodes().SliderSound->value = SoundHelper::GetSoundVolume();
        Nodes().SliderBgm->value = SoundHelper::GetBgmVolume();
        Nodes().SliderSensitivity->value = ConfigMgr::GetInstance().GetSwipSensitivity();
        ShowShake(SoundHelper::GetShakeStatus());
        Nodes().BtnBeiAn->Object().SetActive(!BuildSettings::Current().filingPage.empty());
    }
    // Changes only the display and isShake_, so Internal_Initialize() can use it without writing
    // the setting back.
    void ShowShake(bool isOn) {
        isShake_ = isOn;
        Nodes().NodeShakeOpen->SetActive(isOn);
        Nodes().NodeShakeClose->SetActive(!isOn);
    }

    bool isShake_ = false;
};
PANEL(UISettingPanel);

}  // namespace
