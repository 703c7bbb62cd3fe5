// Shows the details of a coach before the player puts the coach into a slot: the skills, the
// attributes that the coach would add in this slot, and the stars.
#include "config/tables/attributes_1.h"
#include "config/tables/coach_collect.h"
#include "config/tables/coach_skill.h"
#include "config/tables/coach_train.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/item_conf.h"
#include "config/tables/skill.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/jump_module.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/coach/coach_stars.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/growth/upgrade_cost.h"
#include "ui/panels/growth.h"
#include "ui/widgets/disabled_reason.h"
#include "ui/widgets/tabs.h"

namespace {

struct UICoachDetailProperties : UIViewProperties {
    NODES(engine::Image, TypeImg, BodyImg, QualityIconImg, QualityNameIconImg);
    NODES(engine::Text, NameText, StaminaValText, EnduranceValText, StrengthValText);
    NODES(Tabs, tabs);
    NODES(engine::SceneObject, ActiveObj, StarUpObj);
    NODES(engine::Button, CloseBtn, ActiveBtn, StarUpBtn);
    NODES(engine::Text, ActiveBtnText);
    NODES(DisabledReason, disabledReason);
    // Nodes of the first tab, which describes the coach's skill, training and keepsake.
    NODES(engine::Text, SkillLvText, SkillDescText, SkillNameText);
    NODES(engine::SceneObject, SkillActiveObj, SkillPassiveObj);
    NODES(engine::Image, SkillIconImg, ExerciseIconImg, CollectIRewardIconImg);
    NODES(engine::Text, ExerciseLvText, ExerciseNameText, ExerciseValText, ExerciseDescText);
    NODES(engine::Text, ColloectRewardNameText, CollectValText, CollectDescText,
          CollectConditionText);
    // Nodes of the second tab, on which the player raises the coach's quality.
    NODES(CoachStars, stars);
    NODES(UpgradeCost, cost);
    NODES(engine::SceneObject, StarUpMaxObj);
};

// The coach comes from uicache.showDetailCoachId and the slot from uicache.changeSlot, so both
// have to be set before the panel opens. They are looked up again at each use, not kept in the
// panel.
class UICoachDetailPanel : public LobbyWindow<UICoachDetail, UICoachDetailProperties> {
    void Bind() override {
        const UICoachDetailProperties& nodes = Nodes();
        CloseOnClick(nodes.CloseBtn);
        BindingClick(nodes.ActiveBtn, Sfx::General, [this] { OnActiveBtnClick(); });
        BindingClick(nodes.StarUpBtn, Sfx::General, [this] { OnStarUpBtnClick(); });
        nodes.tabs->onChosen.Add(GetLife(), [this](int tab) {
            App::Instance->audioManager->PlaySfx("sfx_tab_btn");
            SetTabIndex(tab);
        });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UICoachDetailPanel::Refresh);
        Nodes().tabs->Choose(0);
        // This call makes the first tab visible and fills it, without relying on Choose() to
        // report the choice through onChosen.
        SetTabIndex(0);
    }

    void SetTabIndex(int tab) {
        Nodes().ActiveObj->SetActive(tab == 0);
        Nodes().StarUpObj->SetActive(tab == 1);
        Refresh();
    }

    // Returns null if the player doesn't have the coach. The pointer leads into the map in
    // coachData, so use it at once and don't keep it.
    static const CoachData* Shown() {
        const auto& coaches = Datas().coachData->coachData;
        const auto found = coaches.find(Datas().coachData->uicache.showDetailCoachId);
        return found == coaches.end() ? nullptr : &found->second;
    }
    // Returns the slot into which the player wants to put the coach. Another coach may still be
    // there.
    static CoachSlotData TargetSlot() {
        // An unknown slot id gives a default CoachSlotData, so callers don't need a null check.
        // The result is a copy, and changes to it don't reach the player's data.
        const auto& slots = Datas().coachData->slotData;
        const auto found = slots.find(Datas().coachData->uicache.changeSlot);
        return found == slots.end() ? CoachSlotData() : found->second;
    }

    // Fills the nodes of both tabs, whichever is visible. It runs on a tab change, when item
    // counts are synchronized and after a star is gained. Without a known coach, the nodes keep
    // what they showed before.
    void Refresh() {
        const CoachData* const coach = Shown();
        const Configs::Coach* const row = coach ? CoachManager::Get(coach->id) : nullptr;
        if (!row) return;
        const UICoachDetailProperties& nodes = Nodes();
        nodes.NameText->text = row->Name;
        UIMgr::SetSprite(*nodes.TypeImg, CoachLooks::GetTypeIcon(row->Type));
        UIMgr::SetSprite(*nodes.QualityIconImg, CoachLooks::GetCoachRareIcon(coach->star));
        UIMgr::SetSprite(*nodes.QualityNameIconImg, CoachLooks::GetRareNameImg(coach->star));
        UIMgr::SetSprite(*nodes.BodyImg, CoachLooks::GetBodyPath(row->Id));

        const CoachSlotData slot = TargetSlot();
        CoachAttributeCollection sum;
        // The coach is previewed at the level of the slot, not at a level of their own. A slot at
        // level 0 counts as level 1, while one at level 7 stays at 7. The training level is passed
        // on unchanged.
        AddAttributes(sum, row->Id, std::max(1, slot.coachLv), slot.trainingLv);
        nodes.StrengthValText->text = std::to_string(sum.GetVal(Power));
        nodes.EnduranceValText->text = std::to_string(sum.GetVal(Endurance));
        nodes.StaminaValText->text = std::to_string(sum.GetVal(Stamina));

        // A coachId of 0 means that the slot is empty, so the button offers to field the coach
        // instead of replacing another one.
        nodes.ActiveBtnText->text = slot.coachId != 0 ? "替换" : "上场";
        nodes.disabledReason->Show(Datas().coachData->CanUse(coach->id, slot.id) ? "" : "已上场");
        ShowSkill(*coach);
        ShowTraining(*row, slot.trainingLv);
        ShowKeepsake(row->Id);

        // The button and the cost give way to the notice for the highest star as soon as there is
        // no next star. The cost is filled only after that check, because it needs a next stage to
        // describe.
        const NextUpgrade star = NextStar(*coach);
        nodes.stars->Show(*coach);
        nodes.StarUpBtn->Object().SetActive(!star.IsLast());
        nodes.cost->Object().SetActive(!star.IsLast());
        nodes.StarUpMaxObj->SetActive(star.IsLast());
        if (!star.IsLast()) nodes.cost->Show(star);
    }

    // Follows a chain of tables: the row of the current star names a skill id, which leads to the
    // coach skill with its level and then to the skill with its name and text. If a link is
    // missing, the nodes stay as they are.
    void ShowSkill(const CoachData& coach) {
        const UICoachDetailProperties& nodes = Nodes();
        const auto* const star = NextStar(coach).now;
        const Configs::CoachSkill* const coachSkill =
            star ? CoachSkillManager::GetBySkillId(star->UnlockSkillId) : nullptr;
        const Configs::Skill* const skill =
            coachSkill ? SkillManager::Get(coachSkill->SkillId) : nullptr;
        if (!skill) return;
        nodes.SkillLvText->text = fmt::format("{}级", coachSkill->SkillLv);
        nodes.SkillNameText->text = skill->Name;
        nodes.SkillDescText->text = skill->Desc;
        // Type 1 lights the active mark and type 0 the passive one. Another type would light
        // neither.
        nodes.SkillActiveObj->SetActive(skill->Type == 1);
        nodes.SkillPassiveObj->SetActive(skill->Type == 0);
        UIMgr::SetSprite(*nodes.SkillIconImg, CoachLooks::GetSkillIcon(skill->Icon));
    }

    void ShowTraining(const Configs::Coach& coach, int level) {
        const UICoachDetailProperties& nodes = Nodes();
        const Configs::CoachTrain* const training = CoachTrainManager::Get(coach.TrainId);
        if (!training) return;
        UIMgr::SetSprite(*nodes.ExerciseIconImg, CoachLooks::GetTrainIcon(training->TrainIcon));
        nodes.ExerciseLvText->text = fmt::format("{}级", level);
        nodes.ExerciseNameText->text = training->TrainName;
        nodes.ExerciseDescText->text = training->TrainDesc;
        // The value shown is what the next level brings: for a slot at training level 4, the row
        // of level 5 is read. At the highest level there is no such row, and the value is hidden.
        const auto* const next =
            CoachTrainUpgradeManager::GetByTrainIdTrainLv(coach.TrainId, level + 1);
        const bool hasGain = next && !next->AttributeType.empty() && !next->AttributeNum.empty();
        nodes.ExerciseValText->Object().SetActive(hasGain);
        if (!hasGain) return;
        // Only the first attribute of the row is shown. Index 0 is valid in both lists because
        // hasGain has checked that neither is empty.
        const auto* const attribute = Attributes1Manager::Get(next->AttributeType[0]);
        nodes.ExerciseValText->text =
            fmt::format("{}+{}", attribute ? attribute->Des : "", next->AttributeNum[0]);
    }

    // Joins two tables: the name, the effect and the quality that unlocks the keepsake come from
    // its own row, the icon and the description from its item. Both rows must exist, or nothing is
    // changed.
    void ShowKeepsake(int coachId) {
        const UICoachDetailProperties& nodes = Nodes();
        const Configs::CoachCollect* const keepsake = CoachCollectManager::GetByCoachId(coachId);
        const Configs::ItemConf* const item =
            keepsake ? ItemsData::FindItem(Configs::SysItemType::CoachCollect, keepsake->Id)
                     : nullptr;
        if (!item) return;
        ItemsData::SetIconSprite(*nodes.CollectIRewardIconImg, *item);
        nodes.ColloectRewardNameText->text = keepsake->Name;
        nodes.CollectValText->text = keepsake->AttributeDesc;
        nodes.CollectDescText->text = item->ItemDesc;
        nodes.CollectConditionText->text =
            fmt::format("升至{}获取", CoachLooks::GetQualityName(keepsake->UnlockQuality));
    }

    void OnActiveBtnClick() {
        const CoachUICache& cache = Datas().coachData->uicache;
        // A coach who can't be used in this slot ends the click here, without a request and with
        // the window still open.
        if (!Datas().coachData->CanUse(cache.showDetailCoachId, cache.changeSlot)) return;
        // The callback takes the slot by value, because the cache may point to another slot by the
        // time it runs. It doesn't capture the panel, which is closed just below.
        Datas().coachData->UseCoach(
            cache.showDetailCoachId, cache.changeSlot,
            [slot = cache.changeSlot] { Datas().coachData->uicache.selectedSlot = slot; });
        Close();
        UICoachSelect::Close();
    }

    void OnStarUpBtnClick() {
        const CoachData* const coach = Shown();
        // A missing coach is turned into an empty upgrade. IsLast() has to be true for it, because
        // the code after the check dereferences coach.
        const NextUpgrade upgrade = coach ? NextStar(*coach) : NextUpgrade<Configs::CoachAdvance>{};
        if (upgrade.IsLast()) return;
        // Stored ahead of the request, so the id is in place when the callback opens
        // UICoachStarUpSucceed.
        Datas().coachData->uicache.starUpCoachId = coach->id;
        // Coins are checked before the material. A player who lacks both is sent to the coins
        // first and learns of the material on a later click.
        if (!upgrade.HasCoins()) {
            JumpModule::ShowMore(ItemConfManager::coinID);
        } else if (!upgrade.HasMaterial()) {
            JumpModule::ShowMore(upgrade.now->MaterialId);
        } else {
            // The window may have been closed before the callback runs. Only Refresh() depends on
            // this opening; the event and the success panel follow in either case.
            Datas().coachData->CoachStarUp(coach->id, [this, life = WhileOpen()] {
                if (!life.Ended()) Refresh();
                Dispatch(EventsDef::ON_COACH_TAB_VAL_CHANGE);
                UICoachStarUpSucceed::Open();
            });
        }
    }
};
PANEL(UICoachDetailPanel);

}  // namespace
