// Repeats a level that the player has won, several times at once and without playing. Each time
// costs the level's stamina and gives its reward.
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/wait.h"
#include "ui/framework/controls/long_press_button.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/widgets/award_cells.h"

namespace {

struct UIQuickBattleProperties : UIViewProperties {
    NODES(engine::Text, titleText, consumeText, quickBattleText);
    NODES(engine::SceneObject, rewardItemParent, rewardItemPrefab);
    NODES(engine::Button, closeBtn, quickBattleBtn);
    NODES(LongPressButton, addTrigger, reduceTrigger);
};

class UIQuickBattlePanel : public LobbyWindow<UIQuickBattle, UIQuickBattleProperties> {
    void Bind() override {
        BindingClick(
            Nodes().closeBtn, [this] { Close(); }, Sfx::Back);
        BindingClick(
            Nodes().quickBattleBtn, [this] { Fight(); }, Sfx::General);
        for (const int by : {1, -1}) {
            LongPressButton& button = by > 0 ? *Nodes().addTrigger : *Nodes().reduceTrigger;
            button.onLongPress = [this, by] { Hold(by); };
            button.onLongPressRelease = [this] { Hold(0); };
        }
    }
    // Uses the level that is selected on the map, or the last won level if that one isn't won yet.
    void Internal_Initialize() override {
        const BattleLvData& levels = *Datas().battleLvData;
        level_ = LevelConfManager::Get(std::min(UISelectLv::CurSelectedId(), levels.BestLv() - 1));
        if (!level_) return Close();
        Nodes().titleText->text = level_->LevelName;
        RefreshMult();
        engine::Forget(Step(), "UIQuickBattle", WhileOpen());
    }

    void RefreshMult() {
        Nodes().consumeText->text = std::to_string(level_->Consumption * curMult_);
        Nodes().quickBattleText->text = fmt::format("快速比赛x{}", curMult_);
        std::vector<CommonAwardItem> awards = Awards(level_->ClearAwardId, level_->ClearAwardCount);
        for (CommonAwardItem& award : awards) award.count *= curMult_;
        rewards_.Show(*Nodes().rewardItemPrefab, *Nodes().rewardItemParent, awards);
    }

    void Hold(int by) {
        held_ = by;
        steps_ = 0;
    }
    // The longer the button is held, the faster the number changes.
    engine::Task<> Step() {
        const engine::Life life = WhileOpen();
        for (;; co_await engine::NextFrame(life)) {
            if (held_ == 0 || engine::Clock::Time() < nextStep_) continue;
            ++steps_;
            const float slow = std::clamp((7 - static_cast<float>(steps_)) / 6, 0.0f, 1.0f);
            nextStep_ = engine::Clock::Time() + 0.1f + 0.4f * slow;
            if (!Change(held_)) steps_ = 0;
        }
    }
    bool Change(int by) {
        const std::int64_t stamina = Datas().itemDatas->GetStaminaCount();
        const std::int64_t most = level_->Consumption ? stamina / level_->Consumption : 0;
        const int wanted = curMult_ + by;
        curMult_ =
            std::max(by > 0 ? static_cast<int>(std::min<std::int64_t>(wanted, most)) : wanted, 1);
        if (by > 0 && most < wanted) UITips::Show("体力不足");
        RefreshMult();
        return curMult_ == wanted;
    }

    void Fight() {
        PlayerDatas& datas = Datas();
        if (datas.itemDatas->GetStaminaCount() < std::int64_t{level_->Consumption} * curMult_)
            JumpModule::ShowMore(ItemConfManager::staminaID);
        else
            datas.battleLvData->SweepLv(curMult_, level_->LevelId, nullptr);
    }

    const Configs::LevelConf* level_ = nullptr;
    int curMult_ = 1;
    int held_ = 0;   // 1: increase, -1: decrease, 0: released
    int steps_ = 0;  // since the button was pressed
    double nextStep_ = 0;
    AwardCells rewards_;
};
PANEL(UIQuickBattlePanel);

}  // namespace
