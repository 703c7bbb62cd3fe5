// The result of a level, with its rewards.
#include "core/app.h"
#include "core/events/lobby_events.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/user_datas.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/results/result_rewards.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"

namespace {

struct UIResultScoreLvProperties : UIViewProperties {
    NODES(ResultBoard, board);
    NODES(ResultRewards, rewardObj);
    NODES(engine::Button, confirmBtn, doubleBtn);
};

class UIResultScoreLvPanel : public UIViewBehaviour<UIResultScoreLv, UIResultScoreLvProperties> {
    void Bind() override {
        BindingClick(Nodes().confirmBtn, Sfx::General, [this] { OnConfirmBtnClick(); });
        BindingClick(Nodes().doubleBtn, Sfx::General, [this] { OnDoubleBtnClick(); });
    }

    void Internal_Initialize() override {
        const BattleLvData& levels = *Datas().battleLvData;
        const ResultInfo result = levels.resultInfo;
        mayHaveUnlocks_ = result.isHomeWin;
        Listen(EventsDef::ON_CLOSE_UNLOCK_FUNCTION_UI, &UIResultScoreLvPanel::Leave);
        ShowResultScene(result.isHomeWin);
        // Players who leave the match early read no mistake here.
        const bool hasLeft = result.lostMostBy == LostBy::Nothing;
        Nodes().board->Show(result.isHomeWin, result.homeScore, result.awayScore,
                            hasLeft ? DefeatTexts() : DefeatTextsInLevel());
        Nodes().rewardObj->Show(result.isHomeWin ? levels.curEndLvRsp.reward
                                                 : std::vector<RewardItem>());
        closeBlock_ = true;
        Nodes().rewardObj->ShowEquip(Uid(), WhileOpen(), [this] { closeBlock_ = false; });
        Nodes().doubleBtn->Object().SetActive(
            result.isHomeWin && !levels.curEndLvRsp.reward.empty() &&
            Datas().userData->IsOpenFunction(Configs::FunctionMark::DoublePrice));
        Datas().adData->CreateAd(AdType::Repeated);
    }

    void OnDoubleBtnClick() {
        const auto paid = [this, life = WhileOpen()](const std::string& token) {
            Datas().battleResultDatas->ReqDoubleReward(token);
            if (!life.Ended()) Nodes().doubleBtn->Object().SetActive(false);
        };
        Datas().adData->WatchAd(AdType::Repeated, paid);
    }

    // The first click shows what the victory has unlocked, if anything. The next one leaves the
    // panel.
    void OnConfirmBtnClick() {
        if (closeBlock_ ||
            (std::exchange(mayHaveUnlocks_, false) && UIFuncUnlock::ShowNewFeatures()))
            return;
        Leave();
    }

    // Opens the level map. CloseResult makes the map show the opponent's comment and, after a
    // victory, the next level.
    void Leave() {
        Close();
        Datas().battleLvData->CloseResult = true;
        const auto end = [] { Datas().battleLvData->CloseResult = false; };
        // The offer belongs to the page on which it is made, so the map must be open.
        const auto opened = [end] {
            end();
            if (!Datas().battleLvData->resultInfo.isHomeWin) OfferFirstGift();
        };
        BackToLobby([opened, end, fly = Nodes().rewardObj->FlightToLobby()] {
            UISelectLv::Open(opened, end);
            fly();
        });
    }

    bool closeBlock_ = false;  // the player can't leave until new equipment is shown
    bool mayHaveUnlocks_ = false;
};
PANEL(UIResultScoreLvPanel);

struct UIResultScoreSpecialtyProperties : UIViewProperties {
    NODES(ResultBoard, board);
    NODES(engine::Button, confirmBtn);
};

// The result of a level that was played as a drill, which always counts as won.
class UIResultScoreSpecialtyPanel
    : public UIViewBehaviour<UIResultScoreSpecialty, UIResultScoreSpecialtyProperties> {
    void Bind() override {
        BindingClick(Nodes().confirmBtn, Sfx::General, [this] {
            Close();
            BackToLobby(
                [] { UISelectLv::Open([] { SpecialtyHelper::Instance().OpenUISpecialty(); }); });
        });
    }
    void Internal_Initialize() override {
        const ResultInfo& result = Datas().battleLvData->resultInfo;
        ShowResultScene(true);
        Nodes().board->Show(true, result.homeScore, result.awayScore);
    }
};
PANEL(UIResultScoreSpecialtyPanel);

}  // namespace
