// What all coaches in their slots give together, and the skills that they bring to a match.
#include "config/tables/coach_advance.h"
#include "config/tables/skill.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/growth.h"

namespace {

using Configs::Attribute;

class UICoachAttributeSkillItem : public engine::BoundComponent {
  public:
    void Init(const Configs::Skill& skill) {
        UIMgr::SetSprite(*iconImg, CoachLooks::GetSkillIcon(skill.Icon));
        nameText->text = skill.Name;
        descText->text = skill.Desc;
    }

  private:
    NODES(engine::Image, iconImg);
    NODES(engine::Text, nameText, descText);
};
COMPONENT(UICoachAttributeSkillItem);

struct UICoachAttributeProperties : UIViewProperties {
    NODES(engine::Text, AddPowerText, AddEnduranceText, AddTechText, AddStaminaText,
          AddReactionText);
    NODES(engine::Button, BtnBg, CloseBtn);
    NODES(engine::SceneObject, SkillParent, SkillPrefab, noSkills);
};

class UICoachAttributePanel : public UIViewBehaviour<UICoachAttribute, UICoachAttributeProperties> {
    void Bind() override {
        for (const auto* button : {&Nodes().BtnBg, &Nodes().CloseBtn})
            BindingClick(
                *button, [this] { Close(); }, Sfx::Back);
    }
    void Internal_Initialize() override {
        const UICoachAttributeProperties& nodes = Nodes();
        const CoachAttributeCollection sum = AttributesOfAll();
        const auto valueOf = [&](Attribute type) { return sum.GetVal(static_cast<int>(type)); };
        nodes.AddPowerText->text = std::to_string(valueOf(Attribute::AttributePower));
        nodes.AddEnduranceText->text = std::to_string(valueOf(Attribute::AttributeEndurance));
        nodes.AddTechText->text = std::to_string(valueOf(Attribute::AttributeHighBall));
        nodes.AddStaminaText->text = std::to_string(valueOf(Attribute::AttributeStamina));
        nodes.AddReactionText->text =
            fmt::format("{}%", 100 + valueOf(Attribute::AttributeReactionRatio));

        std::vector<const Configs::Skill*> skills;
        for (const auto& [id, slot] : Coaches().slotData) {
            const auto coach = Coaches().coachData.find(slot.coachid());
            if (coach == Coaches().coachData.end()) continue;
            const auto* const star =
                CoachAdvanceManager::GetByCoachIdQuality(coach->first, coach->second.star());
            if (const auto* skill = star ? SkillManager::Get(star->UnlockSkillId) : nullptr)
                skills.push_back(skill);
        }
        skills_.Show(*nodes.SkillPrefab, *nodes.SkillParent, skills.size(),
                     [&](UICoachAttributeSkillItem& item, int i) {
                         item.Init(*skills[static_cast<std::size_t>(i)]);
                     });
        nodes.noSkills->SetActive(skills.empty());
    }

    Copies<UICoachAttributeSkillItem> skills_;
};
PANEL(UICoachAttributePanel);

}  // namespace
