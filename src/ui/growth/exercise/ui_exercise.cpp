// The exercise page, where the player pays gold to make the character stronger, level by level.
#include "config/tables/attributes_1.h"
#include "config/tables/consumable.h"
#include "config/tables/exercise.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/player_events.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/anim/animator.h"
#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/next_upgrade.h"
#include "ui/growth/rising_number.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/disabled_reason.h"

namespace {

// Returns a text such as "9999" or "12千".
std::string GoldText(std::int64_t gold) {
    // The division rounds down, so 12999 becomes "12千" and the text never promises more gold than
    // there is.
    constexpr int Long = 10000, Thousand = 1000;
    return gold < Long ? std::to_string(gold) : fmt::format("{}千", gold / Thousand);
}

struct UIExerciseProperties : UIViewProperties {
    NODES(engine::Rectangle, curValueTrans);
    NODES(engine::SceneObject, nextValueTrans, exerciseRedPoint, exerciseBtnDisabledObj, cost,
          descObj, consumeRedPoint);
    NODES(engine::Text, curLvText, curStrengthText, curHealthText, curStaminaText, nextLvText,
          nextStrengthText, nextHealthText, nextStaminaText, exerciseText, descStrengthText,
          descHealthText, descStaminaText);
    NODES(engine::Button, exerciseBtn, descBtn, descCloseBtn, consumeBtn, backBtn);
    NODES(DisabledReason, disabledReason);
    NODES(engine::Image, cosumeIcon);
    NODES(engine::Animator, upgradeAnim);
    NODES(engine::Rectangle, upgradeStrengthValObj, upgradeHealthValObj, upgradeStaminaValObj);
    NODES(engine::Text, upgradeStrengthValText, upgradeHealthValText, upgradeStaminaValText);
};

// Refresh redraws the whole page from the level in the player's data, so events and a finished
// upgrade all end there. A click runs Exercise, which checks the level and the gold, sends the
// request and, on the answer, calls Refresh and then PlayUpgradeAnim. The page keeps no copy of
// the level: each method asks Level() again.
class UIExercisePanel : public TabPage<Tab::Role, UIExercise, UIExerciseProperties> {
    void Bind() override;
    void Internal_Initialize() override;
    void Leave() override {
        Dispatch(EventsDef::ON_CLOSE_EXERCISE_UI);
        Close();
    }

    void Refresh();
    void RefreshDrink();
    // The part doesn't matter, because RefreshDrink reads the drink in use itself.
    void OnWear(Configs::EquipPart) { RefreshDrink(); }
    void Exercise();
    void PlayUpgradeAnim();
    static void ShowGain(engine::Rectangle& gain, const engine::Text& from);

    // Gives 0 until the data has arrived. Callers look the level up in the table and stop if there
    // is no row.
    static int Level() {
        const auto& data = Datas().exericeData->data;
        return data ? data->lv : 0;
    }

    RisingNumber strength_, health_, stamina_;
};
PANEL(UIExercisePanel);

void UIExercisePanel::Bind() {
    const UIExerciseProperties& nodes = Nodes();
    BindingClick(nodes.exerciseBtn, Sfx::General, [this] { Exercise(); });
    BindingClick(nodes.descBtn, Sfx::General, [this] { Nodes().descObj->SetActive(true); });
    BindingClick(nodes.descCloseBtn, Sfx::Back, [this] { Nodes().descObj->SetActive(false); });
    BindingClick(nodes.consumeBtn, Sfx::General, [] { uiconsumables::Open(); });
    BindingClick(nodes.backBtn, Sfx::Back, [this] { Leave(); });
    // The names of the nodes and of the table are shifted: the health texts show Stamina, and the
    // stamina texts show Endurance. Refresh and PlayUpgradeAnim follow the same mapping.
    const auto explain = [](engine::Text& text, Configs::Attribute attribute) {
        const auto* const row = Attributes1Manager::Get(static_cast<int>(attribute));
        text.text = row ? row->Desc : "";
    };
    using enum Configs::Attribute;
    explain(*nodes.descStrengthText, AttributePower);
    explain(*nodes.descHealthText, AttributeStamina);
    explain(*nodes.descStaminaText, AttributeEndurance);
}

void UIExercisePanel::Internal_Initialize() {
    UIUtils::ReportEnterEvent("锻炼");
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UIExercisePanel::Refresh);
    Listen(EventsDef::ON_JUMP_GOTO, &UIExercisePanel::Leave);
    Listen(EventsDef::ON_TRY_SELECT_TAB, &UIExercisePanel::Leave);
    Listen(EventsDef::ON_EQUIP_WEAR, &UIExercisePanel::OnWear);
    Listen(EventsDef::ON_CONSUME_RP_CHECK, &UIExercisePanel::RefreshDrink);
    const UIExerciseProperties& nodes = Nodes();
    // The explanation may still be open from the last visit.
    nodes.descObj->SetActive(false);
    // Another page may have turned the character or put an item into its hand. This is undone here.
    CharacterStage& stage = CharacterStage::Current();
    stage.ShowCamera(ShowCameraLookatType::Exercise);
    stage.ResetRotation();
    stage.InitWearEquip();
    stage.Play(StageClip::Idle);
    // Hides the way to the drink page until the account has unlocked that function.
    nodes.consumeBtn->Object().SetActive(
        Datas().userData->IsOpenFunction(Configs::FunctionMark::Consumables));
    // The burst and the three gain texts appear only after an exercise, so the page starts without
    // them.
    nodes.upgradeAnim->Object().SetActive(false);
    for (const auto* gain :
         {&nodes.upgradeStrengthValObj, &nodes.upgradeHealthValObj, &nodes.upgradeStaminaValObj})
        (*gain)->Object().SetActive(false);
    // Must come before Refresh, which hands these numbers their first values of this visit.
    for (RisingNumber* number : {&strength_, &health_, &stamina_}) number->Reset();
    Refresh();
    // Sent last, so that listeners find the page already filled.
    Dispatch(EventsDef::ON_OPEN_EXERCISE_UI);
}

// Called when the page opens, and when the player selects another drink on the drink page, which
// opens in front of this page.
void UIExercisePanel::RefreshDrink() {
    const int drink = Datas().equipsData->GetCurEquipId(Configs::EquipPart::Juice);
    // Without a row for the drink in use, the icon stays as it is. The red point below is updated
    // in either case.
    if (const Configs::Consumable* const row = ConsumableManager::Get(drink))
        UIMgr::SetSprite(*Nodes().cosumeIcon, ConsumableData::GetIcon(row->Resource));
    Nodes().consumeRedPoint->SetActive(Datas().consumableData->NeedRedPoint(RPLevel::Menu, 0));
}

void UIExercisePanel::Refresh() {
    RefreshDrink();
    const UIExerciseProperties& nodes = Nodes();
    const Configs::Exercise* const now = ExerciseManager::Get(Level());
    if (!now) return;  // the server has not sent the level yet
    // Levels are consecutive ids in the table, so at the highest level there is no next row and
    // next is null. The rest of the method uses this to switch between the two layouts.
    const Configs::Exercise* const next = ExerciseManager::Get(now->Id + 1);
    const auto levelText = [](const char* words, int level) {
        return fmt::format("{}：<color=#18900f>{}级</color>", words, level);
    };
    nodes.curLvText->text = levelText("当前等级", now->Id);
    strength_.Show(*nodes.curStrengthText, now->Power, "+");
    health_.Show(*nodes.curHealthText, now->Stamina, "+");
    stamina_.Show(*nodes.curStaminaText, now->Endurance, "+");
    if (next) {
        nodes.nextLvText->text = levelText("下一等级", next->Id);
        nodes.nextStrengthText->text = fmt::format("+{}", next->Power);
        nodes.nextHealthText->text = fmt::format("+{}", next->Stamina);
        nodes.nextStaminaText->text = fmt::format("+{}", next->Endurance);
        const std::int64_t gold = Datas().itemDatas->GetGoldCount();
        // The comparison takes the exact amounts, not the shortened texts: 12100 gold against a
        // price of 12900 reads 12千 on both sides, but isn't enough.
        nodes.exerciseText->text =
            CostText(GoldText(gold), GoldText(now->CoinNum), gold >= now->CoinNum, "#ff616f");
    }
    constexpr float Left = -173;
    // The current values move left to make room for the next ones. At the highest level they stand
    // alone at 0.
    nodes.curValueTrans->anchoredPosition.x = next ? Left : 0;
    nodes.nextValueTrans->SetActive(next);
    nodes.cost->SetActive(next);
    nodes.exerciseBtn->Object().SetActive(next);
    nodes.exerciseBtnDisabledObj->SetActive(!next);
    // The next exercise level needs an account level above the current exercise level. Exercise
    // checks the same rule, so change both together.
    nodes.disabledReason->Show(
        MissingLevelText([&](const Configs::RoleLv& account) { return account.Id > now->Id; }));
    nodes.exerciseRedPoint->SetActive(Datas().exericeData->GetRedPoint());
}

void UIExercisePanel::Exercise() {
    // Both events go out before the checks, so listeners also hear of clicks that lead to no
    // upgrade.
    Dispatch(EventsDef::ON_CLICK_EXERCISE_BTN);
    Dispatch(EventsDef::ON_CLICK_EXERCISE_BTN_2);
    const Configs::Exercise* const now = ExerciseManager::Get(Level());
    // The exercise level can't pass the account level: at exercise level 10, account level 10
    // stops here and 11 goes on.
    if (!now || !ExerciseManager::Get(now->Id + 1) || now->Id >= Datas().userData->accountLevel)
        return UITips::Show("锻炼等级无法超过角色等级！");
    // The price stands in the row of the current level, not in that of the level to be reached.
    // Refresh shows the same number.
    if (!PlayerHas(ItemConfManager::coinID, now->CoinNum)) {
        JumpModule::ShowMore(ItemConfManager::coinID);
        return;
    }
    // The answer may come after the page has closed, when its nodes must not be touched, so life
    // is checked first. PlayUpgradeAnim takes Level() as the level just reached, so the player's
    // data must already hold it when this runs.
    Datas().exericeData->UpgradeLv([this, life = WhileOpen()] {
        if (life.Ended()) return;
        Refresh();
        PlayUpgradeAnim();
    });
}

void UIExercisePanel::PlayUpgradeAnim() {
    const UIExerciseProperties& nodes = Nodes();
    engine::Animator& burst = *nodes.upgradeAnim;
    burst.Object().SetActive(true);
    burst.Play("Play");
    constexpr float Seconds = 0.7f;
    // Drops the hiding that is still due from an earlier exercise. Otherwise, a second one 0.5
    // seconds after the first would lose its burst after 0.2 seconds. It must stand before
    // CallAfter, or it would drop the new hiding too.
    engine::KillTweens(&burst);
    CallAfter(&burst, Seconds, [&burst] { burst.Object().SetActive(false); });

    // The gain is the difference between two rows: Power 100 before and 105 now gives "力量+5". If
    // either row is missing, only the burst plays.
    const Configs::Exercise* const before = ExerciseManager::Get(Level() - 1);
    const Configs::Exercise* const now = ExerciseManager::Get(Level());
    if (!before || !now) return;
    nodes.upgradeStrengthValText->text = fmt::format("力量+{}", now->Power - before->Power);
    nodes.upgradeHealthValText->text = fmt::format("体力+{}", now->Stamina - before->Stamina);
    nodes.upgradeStaminaValText->text = fmt::format("耐力+{}", now->Endurance - before->Endurance);
    ShowGain(*nodes.upgradeStrengthValObj, *nodes.nextStrengthText);
    ShowGain(*nodes.upgradeHealthValObj, *nodes.nextHealthText);
    ShowGain(*nodes.upgradeStaminaValObj, *nodes.nextStaminaText);
}

// After an exercise, shows how much an attribute has risen, such as "力量+5". The text appears
// beside the value and moves upwards.
void UIExercisePanel::ShowGain(engine::Rectangle& gain, const engine::Text& from) {
    constexpr float Beside = 80, Height = 40, RiseSeconds = 0.4f, ShownSeconds = 0.9f;
    // Ends an earlier run before the position is set, so that its movement can't shift the text
    // again. Its last step hides the text, which is why SetActive(true) has to follow.
    engine::CompleteTweens(&gain);
    // Starting from the value's own position each time keeps repeated gains from drifting upwards.
    gain.Transform().SetPosition(from.Transform().Position());
    gain.anchoredPosition.x -= Beside;
    gain.Object().SetActive(true);
    // The text rises by 40 in 0.4 seconds, rests there for 0.5 seconds and disappears at 0.9.
    engine::Sequence(&gain)
        .Append(TweenAnchoredPosition(
            engine::Ref(&gain), gain.anchoredPosition + engine::Vector2{0, Height}, RiseSeconds))
        .Insert(ShownSeconds, [&gain] { gain.Object().SetActive(false); });
}

}  // namespace
