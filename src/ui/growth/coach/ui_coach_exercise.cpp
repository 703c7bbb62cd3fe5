// The tab for special training. Each coach teaches one kind of training, which improves the
// selected slot. The player's character performs the training on the stage.
#include "config/tables/attributes_1.h"
#include "config/tables/coach_train.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/item_conf.h"
#include "core/utils/input_utils.h"
#include "data/jump_module.h"
#include "data/user_datas.h"
#include "engine/anim/animator.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/actors/actor_part.h"
#include "ui/framework/character_stage.h"
#include "ui/growth/coach/coach_tab.h"
#include "ui/growth/upgrade_cost.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/disabled_reason.h"

namespace {

using Training = NextUpgrade<Configs::CoachTrainUpgrade>;

// The coach decides the kind of training, but the level belongs to the slot. Another coach in the
// same slot therefore changes the rows but not the level. At level 3, the pair holds the rows of
// levels 3 and 4.
Training NextTraining(const SlotCoach& coach) {
    const int training = coach.row->TrainId, level = coach.slot->trainingLv;
    return {CoachTrainUpgradeManager::GetByTrainIdTrainLv(training, level),
            CoachTrainUpgradeManager::GetByTrainIdTrainLv(training, level + 1)};
}

// Returns the path of the 3D model of the bow or the arrow, which depends on the character's sex.
std::string PropPath(const char* prop) {
    // A sexType of 0 selects the female models, and other values the male ones.
    const bool isMale = Datas().userData->sexType != 0;
    // Only the male bow has "male" in its file name. For a male character the results end in
    // male/chr_male_bow01.prefab and male/chr_female_arrow01.prefab; for a female one, both parts
    // say "female". The string_view makes this a comparison of the text, not of pointers.
    const bool isMaleBow = isMale && std::string_view(prop) == "bow";
    return fmt::format("AssetRaw/Prop/Bow/Character/{}/chr_{}_{}01.prefab",
                       isMale ? "male" : "female", isMaleBow ? "male" : "female", prop);
}

// The mark of one kind of training. Call Show() before ShowLevel(): Show(true) switches the value
// text on, and ShowLevel() may then hide it again.
class UICoachExerciseItem : public engine::BoundComponent {
  public:
    void Show(bool isActive) {
        valText->Object().SetActive(isActive);
        lvText->Object().SetActive(isActive);
        maskImg->SetActive(!isActive);
        selectImg->SetActive(isActive);
    }
    void ShowLevel(int level, const Training& upgrade) {
        lvText->text = upgrade.IsLast() ? "max级" : fmt::format("{}级", level);
        const bool hasValue = !upgrade.IsLast() && !upgrade.now->AttributeType.empty();
        valText->Object().SetActive(hasValue);
        if (!hasValue) return;
        // Attribute ids from 20 upwards are shown as percentages. A gain of 5 reads "+5" for
        // attribute 19 and "+5%" for attribute 20.
        constexpr int FirstInPercent = 20;
        const int attribute = upgrade.now->AttributeType[0];
        const Configs::Attributes1* const row = Attributes1Manager::Get(attribute);
        valText->text = fmt::format("{}+{}{}", row ? row->Des : "", upgrade.now->AttributeNum[0],
                                    attribute >= FirstInPercent ? "%" : "");
    }
    void PlayAnim() {
        anim->resetWhenDisabled = true;
        anim->Play("tx_uicoach_exercise_up");
    }

  private:
    NODES(engine::Text, valText, lvText);
    NODES(engine::SceneObject, maskImg, selectImg);
    NODES(engine::Animator, anim);
};
COMPONENT(UICoachExerciseItem);

struct UICoachExerciseProperties : UIViewProperties {
    NODES(engine::SceneObject, content, MaxObj);
    NODES(engine::Button, SkillUpBtn);
    NODES(engine::Image, SkillUpMaskImg);
    NODES(DisabledReason, disabledReason);
    NODES(UpgradeCost, cost);
    NODE_LIST(UICoachExerciseItem, exerciseItems);
    NODES(engine::CanvasGroup, canvasGroup);
};

// Show() draws what depends on the training itself, and ShowCosts() what depends on the player's
// coins and the coach's level. Both compute the upgrade anew from the selected slot, so neither
// relies on a result kept by the other.
class UICoachExercisePanel : public CoachTab<UICoachExercise, UICoachExerciseProperties> {
  public:
    UICoachExercisePanel() : CoachTab("2.4、特训") {}

  private:
    void Bind() override {
        BindingClick(Nodes().SkillUpBtn, Sfx::General, [this] { OnExerciseBtnClick(); });
    }

    void Show(const SlotCoach& selected) override {
        const UICoachExerciseProperties& nodes = Nodes();
        const Training upgrade = NextTraining(selected);
        StoreGains(upgrade);
        for (int i = 0; i < nodes.exerciseItems.Count(); ++i) {
            // Training ids start at 1 and list indexes at 0, so TrainId 3 belongs to
            // exerciseItems[2]. The other items are masked.
            const bool isOfCoach = i + 1 == selected.row->TrainId;
            nodes.exerciseItems[i].Show(isOfCoach);
            if (isOfCoach) nodes.exerciseItems[i].ShowLevel(selected.slot->trainingLv, upgrade);
        }
        nodes.SkillUpBtn->Object().SetActive(!upgrade.IsLast());
        nodes.cost->Object().SetActive(!upgrade.IsLast());
        nodes.MaxObj->SetActive(upgrade.IsLast());
    }
    void ShowCosts(const SlotCoach& selected) override {
        const Training upgrade = NextTraining(selected);
        if (upgrade.IsLast()) return;
        const std::string limit = MissingLevelText(selected, upgrade);
        // The mask covers the button if the coach's level is too low or coins are missing. Missing
        // material doesn't mask it; the click handler deals with that.
        Nodes().SkillUpMaskImg->SetEnabled(!limit.empty() || !upgrade.HasCoins());
        Nodes().disabledReason->Show(limit);
        Nodes().cost->Show(upgrade);
    }

    // Returns why the coach can't train yet, or an empty string.
    static std::string MissingLevelText(const SlotCoach& selected, const Training& upgrade) {
        // The needed level is inclusive: if 10 is needed, a slot at level 9 gets the text and one
        // at level 10 gets an empty string.
        const int needed = upgrade.now->CoachLv;
        return selected.slot->coachLv < needed ? fmt::format("需教练达到{}级", needed) : "";
    }

    void OnExerciseBtnClick() {
        const SlotCoach selected = Selected();
        if (!selected) return;
        const Training upgrade = NextTraining(selected);
        if (upgrade.IsLast()) return;
        // The obstacles are tested in a fixed order: coins, material, level. The player hears of
        // just the first one that applies, and the request is sent when none is left.
        if (!upgrade.HasCoins()) {
            JumpModule::ShowMore(ItemConfManager::coinID);
        } else if (!upgrade.HasMaterial()) {
            JumpModule::ShowMore(upgrade.now->MaterialId);
        } else if (const std::string limit = MissingLevelText(selected, upgrade); !limit.empty()) {
            UITips::Show(limit + "！");
        } else {
            Datas().coachData->CoachTrain(
                selected.slot->id,
                [this, life = GetLife(), opening = WhileOpen(), training = selected.row->TrainId] {
                    if (life.Ended()) return;
                    OnImproved();
                    if (!opening.Ended())
                        engine::Detach(PlayExerciseAnim(training), "UICoachExercise", opening);
                });
        }
    }

    // Hides the lobby's panels and blocks input while the character trains. The destructor shows
    // the panels again, even if the training is interrupted.
    class HiddenInterface {
      public:
        explicit HiddenInterface(engine::CanvasGroup& panel) : panel_(&panel) {
            SetVisible(false);
            CharacterStage::Current().RemovePart(ActorPart::Racket);
        }
        // Both props are removed whether or not this training attached them, so the cleanup
        // needn't know the training. InitWearEquip() then puts on the regular equipment, as the
        // constructor took the racket away.
        ~HiddenInterface() {
            SetVisible(true);
            CharacterStage& stage = CharacterStage::Current();
            stage.RemovePart(ActorPart::Bow);
            stage.RemovePart(ActorPart::Arrow);
            stage.InitWearEquip();
            stage.Play(StageClip::Idle);
        }
        // A copy would show the panels again in its own destructor, while the original still wants
        // them hidden.
        HiddenInterface(const HiddenInterface&) = delete;

      private:
        void SetVisible(bool visible) const {
            // The canvas group and the two panels can disappear during the wait, so their presence
            // is checked at each change of visibility.
            if (panel_) panel_->alpha = visible ? 1.0f : 0.0f;
            if (UIBottomMenu::IsOpen()) UIBottomMenu::SetVisible(visible);
            if (UICoach::IsOpen()) UICoach::SetVisible(visible);
        }
        engine::Ref<engine::CanvasGroup> panel_;
        // Input stays blocked as long as this member lives. Members are destroyed after the
        // destructor's body, so the panels are visible again before input returns.
        engine::Subscription block_ = InputUtils::Block();
    };

    engine::Task<> PlayExerciseAnim(int training) {
        constexpr int Archery = 5, Band = 6, Milliseconds = 3000;
        CharacterStage& stage = CharacterStage::Current();
        {
            // The block around this object ends right after the delay. The interface is thus back
            // before the camera returns to the coach and the item plays its animation, which would
            // otherwise run unseen.
            const HiddenInterface hidden(*Nodes().canvasGroup);
            stage.ShowCamera(ShowCameraLookatType::Result);
            stage.PlayTrain(training);
            engine::Log::Info("Coach", "[Coach] add trainId: {}", training);
            if (training == Archery) {
                stage.ChangePart(ActorPart::Bow, PropPath("bow"));
                stage.ChangePart(ActorPart::Arrow, PropPath("arrow"));
            }
            // The character pulls the elastic band in the same way as the bow, so the model of the
            // band is attached in the place of the bow.
            if (training == Band)
                stage.ChangePart(ActorPart::Bow, "AssetRaw/Prop/Band/band.prefab");
            // The object above lives across this wait of three seconds, which is what keeps the
            // interface hidden.
            co_await engine::Delay(Milliseconds);
        }
        stage.ShowCamera(ShowCameraLookatType::Coach);
        engine::Log::Info("Coach", "[Coach] remove trainId: {}", training);
        if (training <= Nodes().exerciseItems.Count())
            Nodes().exerciseItems[training - 1].PlayAnim();
        UICoach::PlayLvUpAnim();
    }
};
PANEL(UICoachExercisePanel);

}  // namespace
