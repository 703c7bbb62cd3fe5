// How a story level ended.
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"

using engine::Ref;

namespace {

struct UIResultScoreLvProperties : UIViewProperties {
    Ref<engine::Text> TxtMeName, TxtMeScore, TxtOtherName, TxtOtherScore;
    Ref<engine::SceneObject> winObj, loseObj;
    Ref<engine::Button> confirmBtn;
    Ref<engine::Image> otherHeadIcon;
    BOOST_DESCRIBE_CLASS(UIResultScoreLvProperties, (UIViewProperties),
                         (TxtMeName, TxtMeScore, TxtOtherName, TxtOtherScore, winObj, loseObj,
                          confirmBtn, otherHeadIcon),
                         (), ())
};
COMPONENT(UIResultScoreLvProperties);

class UIResultScoreLv : public UIViewBehaviour<UIResultScoreLv, UIResultScoreLvProperties> {
    void Internal_Initialize() override {
        if (!IsInit()) BindingClick(Nodes().confirmBtn, [this] { OnConfirmBtnClick(); });
        MatchHud::Current().Close();

        const BattleManager& manager = BattleManager::GetInstance();
        const RVGameStatistics& result = manager.Logic()->statisticsMgr;
        App::Instance->audioManager->PlaySfx(result.isHomeWin ? "sfx_fight_win" : "sfx_fight_lose");
        Nodes().winObj->SetActive(result.isHomeWin);
        Nodes().loseObj->SetActive(!result.isHomeWin);
        Nodes().TxtMeName->text = manager.myInfo.nickName;
        Nodes().TxtMeScore->text = std::to_string(result.homeCourtScore);
        Nodes().TxtOtherName->text = manager.rivalInfo.nickName;
        Nodes().TxtOtherScore->text = std::to_string(result.awayCourtScore);
        const std::string& head = manager.rivalInfo.headUrl;
        Nodes().otherHeadIcon->Object().SetActive(!head.empty());
        if (!head.empty()) UIMgr::SetSprite(*Nodes().otherHeadIcon, head);
    }

    void OnConfirmBtnClick() {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        Close();
    }
};
PANEL(UIResultScoreLv, 1747215162, "Prefabs/ui/uiselectlv/uiresultscorelv",
      "deps/deps_uiresultscorelv");

}  // namespace

IUIViewBehaviour& match_panels::LevelResult() {
    return UIResultScoreLv::Instance();
}
