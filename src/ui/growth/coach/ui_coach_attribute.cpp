// Lists how much all coaches in slots add to each attribute, and the skills that they use in
// matches.
#include "config/tables/coach_advance.h"
#include "config/tables/skill.h"
#include "data/growth/attribute_helper.h"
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

// A line for an attribute that coaches only raise by training.
class UICoachAttributeTrained : public engine::BoundComponent {
  public:
    void Show(Attribute type, int value) {
        UIMgr::SetSprite(*sign, AttributeHelper::GetAttributeIconPath(type));
        words->text = AttributeHelper::GetAttributeName(type);
        sum->text = AttributeHelper::GetAttributeValueStr(type, value);
    }

  private:
    NODES(engine::Image, sign);
    NODES(engine::Text, words, sum);
};
COMPONENT(UICoachAttributeTrained);

// Shows a skill by icon, name and description. It has no level or state, unlike the lines of
// SkillLadder.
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
    NODES(engine::Text, AddPowerText, AddEnduranceText, AddStaminaText);
    NODES(engine::Button, BtnBg, CloseBtn);
    NODES(engine::SceneObject, sums, trained, SkillParent, SkillPrefab, noSkills);
};

// Works out both lists once, on initialisation, from the slots as they are at that moment. The
// attributes come from AttributesOfAll, while the skills are collected here from each coach's star
// row.
class UICoachAttributePanel : public UIViewBehaviour<UICoachAttribute, UICoachAttributeProperties> {
    void Bind() override { CloseOnClick(Nodes().BtnBg, Nodes().CloseBtn); }
    void Internal_Initialize() override {
        const UICoachAttributeProperties& nodes = Nodes();
        // A map of its own, because the loop below removes entries from it.
        std::map<int, int> sums = AttributesOfAll().col;
        // Every coach adds power, endurance and stamina, so these three are always shown. Other
        // attributes get a line only if the training of a coach adds them.
        for (const auto& [text, type] : {std::pair(&nodes.AddPowerText, Attribute::AttributePower),
                                         {&nodes.AddEnduranceText, Attribute::AttributeEndurance},
                                         {&nodes.AddStaminaText, Attribute::AttributeStamina}}) {
            (*text)->text = std::to_string(sums[static_cast<int>(type)]);
            // Leaves only the attributes that need a line of their own. If the sums hold 120
            // power, 80 endurance and 5 of another attribute, the texts show 120, 80 and 0, since
            // [] creates a missing entry as 0, and one entry remains.
            sums.erase(static_cast<int>(type));
        }
        trained_.Show(*nodes.trained, *nodes.sums, sums.size(),
                      [&](UICoachAttributeTrained& sum, int i) {
                          // A map has no index, so this walks to entry i; the lines thus follow
                          // the ascending numbers of the attributes. The lambda refers to the
                          // local map and must not be called after this method has returned.
                          const auto& [type, value] = *std::next(sums.begin(), i);
                          sum.Show(static_cast<Attribute>(type), value);
                      });

        // Holds pointers to config rows. Nothing removes duplicates, so two coaches with the same
        // skill give two lines.
        std::vector<const Configs::Skill*> skills;
        for (const auto& [id, slot] : Datas().coachData->slotData) {
            const auto coach = Datas().coachData->coachData.find(slot.coachId);
            // Skips a slot whose coach is not among the owned ones.
            if (coach == Datas().coachData->coachData.end()) continue;
            // The star selects the row and the row names the skill, so a coach's skill changes
            // with the star. If either look-up fails, the coach gets no line.
            const auto* const star =
                CoachAdvanceManager::GetByCoachIdQuality(coach->first, coach->second.star);
            if (const auto* skill = star ? SkillManager::Get(star->UnlockSkillId) : nullptr)
                skills.push_back(skill);
        }
        skills_.Show(*nodes.SkillPrefab, *nodes.SkillParent, skills.size(),
                     [&](UICoachAttributeSkillItem& item, int i) {
                         item.Init(*skills[static_cast<std::size_t>(i)]);
                     });
        // Depends on the skills found, not on the number of coaches: it also appears if coaches
        // are in slots but none has a skill row.
        nodes.noSkills->SetActive(skills.empty());
    }

    Copies<UICoachAttributeTrained> trained_;
    Copies<UICoachAttributeSkillItem> skills_;
};
PANEL(UICoachAttributePanel);

}  // namespace
