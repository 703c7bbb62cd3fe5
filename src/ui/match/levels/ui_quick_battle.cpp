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
#include "ui/widgets/double_click_filter.h"

namespace {

struct UIQuickBattleProperties : UIViewProperties {
    NODES(engine::Text, titleText, consumeText, quickBattleText);
    NODES(engine::SceneObject, rewardItemParent, rewardItemPrefab);
    NODES(engine::Button, closeBtn, quickBattleBtn);
    NODES(LongPressButton, addTrigger, reduceTrigger);
};

class UIQuickBattlePanel : public LobbyWindow<UIQuickBattle, UIQuickBattleProperties> {
    void Bind() override {
        CloseOnClick(Nodes().closeBtn);
        BindingClick(Nodes().quickBattleBtn, Sfx::General, [this] { Fight(); });
        for (const int direction : {1, -1}) {
            LongPressButton& button = direction > 0 ? *Nodes().addTrigger : *Nodes().reduceTrigger;
            button.onLongPress = [this, direction] { SetHeldDirection(direction); };
            button.onLongPressRelease = [this] { SetHeldDirection(0); };
        }
    }
    // Uses the level that is selected on the map, or the last won level if the selected one isn't
    // won yet.
    void Internal_Initialize() override {
        const BattleLvData& levels = *Datas().battleLvData;
        level_ = LevelConfManager::Get(std::min(UISelectLv::CurSelectedId(), levels.BestLv() - 1));
        if (!level_) return Close();
        Nodes().titleText->text = level_->LevelName;
        SetHeldDirection(0);
        RefreshMult();
        engine::Detach(RepeatWhileHeld(), "UIQuickBattle", WhileOpen());
    }

    void RefreshMult() {
        Nodes().consumeText->text = std::to_string(level_->Consumption * curMult_);
        Nodes().quickBattleText->text = fmt::format("快速比赛x{}", curMult_);
        std::vector<CommonAwardItem> awards = Awards(level_->ClearAwardId, level_->ClearAwardCount);
        for (CommonAwardItem& award : awards) award.count *= curMult_;
        rewards_.Show(*Nodes().rewardItemPrefab, *Nodes().rewardItemParent, awards);
    }

    // Each press changes the number at once, so that quick taps all count.
    void SetHeldDirection(int direction) {
        heldDirection_ = direction;
        steps_ = 0;
        if (direction != 0) Step();
    }
    void Step() {
        ++steps_;
        const float slowness = std::clamp((7 - static_cast<float>(steps_)) / 6, 0.0f, 1.0f);
        nextStep_ = engine::Clock::Time() + 0.1f + 0.4f * slowness;
        if (!ChangeCount(heldDirection_)) steps_ = 0;
    }
    // Changes the number while a button is held, faster and faster.
    engine::Task<> RepeatWhileHeld() {
        const engine::Life life = WhileOpen();
        for (;; co_await engine::NextFrame(life))
            if (heldDirection_ != 0 && engine::Clock::Time() >= nextStep_) Step();
    }
    bool ChangeCount(int direction) {
        const std::int64_t stamina = Datas().itemDatas->GetStaminaCount();
        const std::int64_t affordable = level_->Consumption ? stamina / level_->Consumption : 0;
        const int requested = curMult_ + direction;
        // The player may have spent stamina since choosing the current number, so a click on minus
        // can also lead to a much lower one.
        curMult_ = static_cast<int>(
            std::clamp<std::int64_t>(requested, 1, std::max<std::int64_t>(affordable, 1)));
        if (direction > 0 && affordable < requested) UITips::Show("体力不足");
        RefreshMult();
        return curMult_ == requested;
    }

    void Fight() {
        if (!clicks_.Accept()) return;
        PlayerDatas& datas = Datas();
        if (datas.itemDatas->GetStaminaCount() < std::int64_t{level_->Consumption} * curMult_)
            JumpModule::ShowMore(ItemConfManager::staminaID);
        else
            datas.battleLvData->SweepLv(curMult_, level_->LevelId, nullptr);
    }

    const Configs::LevelConf* level_ = nullptr;
    int curMult_ = 1;
    int heldDirection_ = 0;  // 1: increase, -1: decrease, 0: released
    int steps_ = 0;          // changes since the button was pressed
    double nextStep_ = 0;
    AwardCells rewards_;
    DoubleClickFilter clicks_;
};
PANEL(UIQuickBattlePanel);

}  // namespace
