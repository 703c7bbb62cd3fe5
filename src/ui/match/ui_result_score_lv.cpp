// How a story level ended.
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/scene/template_words.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/match_panels.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/widgets/player_head_item.h"

namespace {

struct UIResultScoreLvProperties : UIViewProperties {
    NODES(engine::Text, TxtMeName, TxtMeScore, TxtOtherName, TxtOtherScore);
    NODES(engine::SceneObject, winObj, loseObj);
    NODES(engine::Button, confirmBtn);
    NODES(PlayerHeadItem, meHeadIcon, otherHeadIcon);
};

class UIResultScoreLvPanel : public UIViewBehaviour<UIResultScoreLv, UIResultScoreLvProperties> {
    void Bind() override {
        // The button is the way out in this class: it leads to Leave, which closes the panel and
        // goes back to the lobby.
        BindingClick(
            Nodes().confirmBtn, [this] { Leave(); }, Sfx::General);
    }
    // There the opponent has a last word, and the next one comes into sight.
    void Leave() {
        Close();
        // Set before the way back begins, so that it already holds when the lobby comes up.
        Levels().CloseResult = true;
        const auto end = [] { Levels().CloseResult = false; };
        // The level selection gets the same function for both of its callbacks, and either one
        // clears the flag. That function captures nothing, so it does not depend on this panel,
        // which has been closed by then.
        BackToLobby([end] { UISelectLv::Open(end, end); });
    }
    static BattleLvData& Levels() { return *PlayerDatas::GetInstance().battleLvData; }

    void Internal_Initialize() override {
        MatchHud::Current().Close();

        const BattleManager& manager = BattleManager::GetInstance();
        // The HUD is closed by now, but the texts, colours and pictures stay as the prefab has
        // them.
        if (!manager.Logic()) return;  // nothing was played since the start
        const RVGameStatistics& result = manager.Logic()->statisticsMgr;
        // The player is the home side, so isHomeWin means his victory, and homeCourtScore belongs
        // beside the name from myInfo.
        App::Instance->audioManager->PlaySfx(result.isHomeWin ? "sfx_fight_win" : "sfx_fight_lose");
        Nodes().winObj->SetActive(result.isHomeWin);
        Nodes().loseObj->SetActive(!result.isHomeWin);
        Nodes().TxtMeName->text = manager.myInfo.nickName;
        Nodes().TxtMeScore->text = std::to_string(result.homeCourtScore);
        Nodes().TxtOtherName->text = manager.rivalInfo.nickName;
        Nodes().TxtOtherScore->text = std::to_string(result.awayCourtScore);
        // Both words have to be known to the colour table, because the results are dereferenced
        // without a check.
        const engine::Color bright = *engine::FindColorWord("white"),
                            dull = *engine::FindColorWord("nightNote");
        // The winner's score is the bright one. At 11 to 7 for the player, the 11 is white and the
        // 7 is dull; after a defeat it is the other way round.
        Nodes().TxtMeScore->color = result.isHomeWin ? bright : dull;
        Nodes().TxtOtherScore->color = result.isHomeWin ? dull : bright;
        Nodes().meHeadIcon->Init(manager.myInfo.avatarData);
        // With an empty address the opponent's picture stays as it is.
        if (const std::string& head = manager.rivalInfo.headUrl; !head.empty())
            Nodes().otherHeadIcon->InitByUrl(head);
    }
};
PANEL(UIResultScoreLvPanel);

}  // namespace
