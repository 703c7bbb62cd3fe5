// Lets a new player choose a female or male character. The choice is final. Then the first match
// begins.
#include "core/audio/audio_manager.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/ui/image.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/lobby/stage/enter_lobby.h"
#include "ui/lobby/stage/ui_rt_panel.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

enum Sex { SexFemale = 0, SexMale = 1, ChooseAgain = 4 };

struct UISelectSexProperties : UIViewProperties {
    NODES(engine::Button, BtnMaskGirl, BtnBoyBody, BtnMaskBoyBody, BtnGirlBody, BtnGirl, BtnBoy,
          BtnConfirm);
    NODES(engine::Image, ImgBtnGirlBg, ImgBtnBoyBg);
    engine::Color girlColor{1, 0.4627451f, 0.5098039f}, boyColor{0, 0.7529412f, 1};
    BOOST_DESCRIBE_CLASS(UISelectSexProperties, (engine::Component), (girlColor, boyColor), (), ())
};

class UISelectSexPanel : public UIViewBehaviour<UISelectSex, UISelectSexProperties> {
  private:
    void Bind() override;
    void Internal_Initialize() override;
    void Select(Sex sex);
    void Confirm() const;
    void StartGame();
    engine::Task<> ShowLobby();
    engine::Task<> EnterFirstLevel();
    void OnGameStart() { Close(); }

    Sex curSelectSexType_ = SexFemale;
};
PANEL(UISelectSexPanel);

void UISelectSexPanel::Bind() {
    const UISelectSexProperties& nodes = Nodes();
    for (const auto* button : {&nodes.BtnGirl, &nodes.BtnGirlBody, &nodes.BtnMaskGirl})
        BindingClick(*button, "sfx_tab_btn", [this] { Select(SexFemale); });
    for (const auto* button : {&nodes.BtnBoy, &nodes.BtnBoyBody, &nodes.BtnMaskBoyBody})
        BindingClick(*button, "sfx_tab_btn", [this] { Select(SexMale); });
    BindingClick(nodes.BtnConfirm, Sfx::General, [this] { Confirm(); });
}

void UISelectSexPanel::Internal_Initialize() {
    Listen(EventsDef::PLAYER_SEX_UPDATE, &UISelectSexPanel::StartGame);
    Listen(EventsDef::ON_GAME_START, &UISelectSexPanel::OnGameStart);
    UILoading::Close();
    UIUtils::ReportEnterEvent("选择性别");
    Select(SexFemale);
}

void UISelectSexPanel::Select(Sex sex) {
    const UISelectSexProperties& nodes = Nodes();
    const bool isGirl = sex == SexFemale;
    curSelectSexType_ = sex;
    nodes.BtnGirlBody->Object().SetActive(isGirl);
    nodes.ImgBtnGirlBg->Object().SetActive(isGirl);
    nodes.BtnMaskGirl->Object().SetActive(!isGirl);
    nodes.BtnBoyBody->Object().SetActive(!isGirl);
    nodes.ImgBtnBoyBg->Object().SetActive(!isGirl);
    nodes.BtnMaskBoyBody->Object().SetActive(isGirl);
    const engine::Color white{1, 1, 1};
    nodes.BtnGirl->Object().Get<engine::Image>()->color = isGirl ? nodes.girlColor : white;
    nodes.BtnBoy->Object().Get<engine::Image>()->color = isGirl ? white : nodes.boyColor;
}

void UISelectSexPanel::Confirm() const {
    if (PlayerHelper::IsPlayerSelectedSex()) return;  // the lobby is already loading
    const std::string text =
        fmt::format("是否确认选择<color=#F87878>{}角色</color>进入游戏？\n(后续无法再更改)",
                    curSelectSexType_ == SexMale ? "男性" : "女性");
    UISelectConfirm::Open([text, sex = curSelectSexType_] {
        UserDatas& user = *Datas().userData;
        UISelectConfirm::ShowConfirmView(
            "选择确认", text,
            user.sexType == ChooseAgain ? "装扮数据已重置，购买装扮消耗资源已返还" : "",
            [sex] { Datas().userData->ReqSelectSex(sex); });
    });
}

void UISelectSexPanel::StartGame() {
    // The player may have opened the question again before the server's response arrived.
    UISelectConfirm::Close();
    // Loads the default scene again, because it depends on the character that the player has
    // chosen.
    if (RVGameScene* const scene = RVGameScene::GetInstance())
        scene->GetMapLoader()->ChangeDefaultScene();
    UIRTPanel::Create([self = engine::Ref(this)] {
        if (!self) return;  // the player has logged out
        engine::Detach(self->ShowLobby(), "the lobby", self->GetLife());
    });
}

engine::Task<> UISelectSexPanel::ShowLobby() {
    const engine::Task<> dressed = WaitUntilDressed();
    co_await dressed;
    UIBottomMenu::Open([self = engine::Ref(this)] {
        if (self) engine::Detach(self->EnterFirstLevel(), "the first level", self->GetLife());
    });
}

// Enters the first level. If a story is due on the home page, only closes this panel, because the
// story leads to the first level too. If the level can't be entered, the player stays in the lobby.
engine::Task<> UISelectSexPanel::EnterFirstLevel() {
    int story = 0;
    if (Datas().plotData->TryGetTriggerPlotIdByInterfaceId(Configs::Interface::InterfaceId1, story))
        co_return Close();
    const engine::Task<bool> entered = BattleHelper::EnterLevel(1);
    if (!co_await entered) Close();
}

}  // namespace
