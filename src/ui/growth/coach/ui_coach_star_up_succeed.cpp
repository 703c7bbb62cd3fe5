// Shows a coach's new star, with the new skill and attributes.
#include "config/tables/coach_skill.h"
#include "config/tables/skill.h"
#include "core/audio/audio_manager.h"
#include "engine/anim/animator.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/coach_stars.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachStarUpSucceedProperties : UIViewProperties {
    NODES(engine::Button, MaskBtn);
    NODES(engine::Image, BgImg, TypeImg, BodyImg, SkillIconImg, PrevLockImg);
    NODES(engine::Text, NameText, CurSkillLvText, SkillNameText, SkillDescText, PrevUnlockText,
          AttrPowerText, AttrEnduranceText, AttrStaminaText, AddPowerText, AddEnduranceText,
          AddStaminaText);
    NODES(CoachQualityBadge, PrevQuality, Quality);
    NODES(engine::Animator, anim);
};

class UICoachStarUpSucceedPanel
    : public UIViewBehaviour<UICoachStarUpSucceed, UICoachStarUpSucceedProperties> {
    void Bind() override {
        BindingClick(Nodes().MaskBtn, [this] { OnMaskClick(); });
    }
    void Internal_Initialize() override {
        const auto& coaches = Datas().coachData->coachData;
        const auto coach = coaches.find(Datas().coachData->uicache.starUpCoachId);
        // Show() treats coach.star as the star just gained, so the coach data must already be
        // updated when this panel opens.
        if (coach != coaches.end()) Show(coach->second);
        Nodes().anim->resetWhenDisabled = true;
        Nodes().anim->Play("anim");
        // Restarts the time and the flag on each opening, so that a tap can again skip the
        // animation.
        startTime_ = engine::Clock::Time();
        isFinished_ = false;
    }

    void Show(const CoachData& coach) {
        const UICoachStarUpSucceedProperties& nodes = Nodes();
        const Configs::Coach* const row = CoachManager::Get(coach.id);
        if (!row) return;
        const int star = coach.star;
        // Two stars share one background: stars 1 and 2 give 1, stars 3 and 4 give 2, and so on by
        // integer division.
        UIMgr::SetSprite(*nodes.BgImg, CoachLooks::GetRareGetBgIcon((star + 1) / 2));
        UIMgr::SetSprite(*nodes.BodyImg, CoachLooks::GetBodyPath(coach.id));
        UIMgr::SetSprite(*nodes.TypeImg, CoachLooks::GetTypeIcon(row->Type));
        nodes.NameText->text = row->Name;
        nodes.PrevQuality->Show(star - 1);
        nodes.Quality->Show(star);
        nodes.PrevUnlockText->text = CoachLooks::GetQualityName(star) + "解锁";
        nodes.PrevUnlockText->color = nodes.PrevLockImg->color =
            CoachLooks::GetQualityNameColor(star);

        // Shows the attributes without the new star, and beside them how much the star adds.
        const auto& slots = Datas().coachData->slotData;
        const auto slot = slots.find(Datas().coachData->uicache.selectedSlot);
        // The attributes depend on the slot as well as the coach. Without an entry for the
        // selected slot they are worked out for level 1 and no training, and a stored level below
        // 1 also counts as 1.
        const int level = slot == slots.end() ? 1 : std::max(1, slot->second.coachLv);
        const int trainingLevel = slot == slots.end() ? 0 : slot->second.trainingLv;
        engine::Log::Info("Coach", "[coach] slot lv: {}", level);
        // Looks back at the step just made, from star - 1 to star, whereas the upgrade page looks
        // ahead to the next one.
        const NextUpgrade upgrade{CoachAdvanceManager::GetByCoachIdQuality(coach.id, star - 1),
                                  CoachAdvanceManager::GetByCoachIdQuality(coach.id, star)};
        CoachAttributeCollection sum;
        AddAttributes(sum, coach.id, level, trainingLevel);
        const auto show = [&](engine::Text& total, engine::Text& gain, int attribute) {
            // The sum already contains the new star, so its gain is taken off again. A sum of 120
            // with a gain of 20 shows "100" and "+20"; the gain text is hidden when nothing was
            // added.
            total.text = std::to_string(sum.GetVal(attribute) - upgrade.Gain(attribute));
            gain.text = fmt::format("+{}", upgrade.Gain(attribute));
            gain.Object().SetActive(upgrade.Gain(attribute) > 0);
        };
        show(*nodes.AttrPowerText, *nodes.AddPowerText, Power);
        show(*nodes.AttrEnduranceText, *nodes.AddEnduranceText, Endurance);
        show(*nodes.AttrStaminaText, *nodes.AddStaminaText, Stamina);

        // The skill takes two lookups: UnlockSkillId finds the coach skill row, which holds the
        // level, and that row's SkillId finds the name, icon and description. If either is
        // missing, the return below leaves the skill nodes untouched.
        const auto* const coachSkill =
            upgrade.next ? CoachSkillManager::GetBySkillId(upgrade.next->UnlockSkillId) : nullptr;
        const Configs::Skill* const skill =
            coachSkill ? SkillManager::Get(coachSkill->SkillId) : nullptr;
        if (!skill) return;
        nodes.CurSkillLvText->text = fmt::format("{}级", coachSkill->SkillLv);
        UIMgr::SetSprite(*nodes.SkillIconImg, CoachLooks::GetSkillIcon(skill->Icon));
        nodes.SkillNameText->text = skill->Name;
        nodes.SkillDescText->text = skill->Desc;
    }

    // The first tap ends the opening animation, the next one closes the panel.
    void OnMaskClick() {
        constexpr double Entrance = 3;
        // A tap after 1 second jumps to the end of the animation and sets the flag, so another tap
        // at 1.5 seconds closes the panel. Once 3 seconds have passed, even the first tap closes
        // it.
        if (!isFinished_ && engine::Clock::Time() - startTime_ < Entrance) {
            isFinished_ = true;
            return Nodes().anim->Play("anim", 1);
        }
        App::Instance->audioManager->PlaySfx(Sfx::Back);
        Close();
    }

    double startTime_ = 0;
    bool isFinished_ = false;
};
PANEL(UICoachStarUpSucceedPanel);

}  // namespace
