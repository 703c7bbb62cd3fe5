/*
 * Fills a popup with the levels of one coach skill and scrolls it to the last unlocked one. A
 * click event brings the skill's number and a position, while the coach comes from curCoachDescID,
 * which must be set before the event is sent. The handler finds the skill id that the coach's star
 * gives, gathers the distinct ids from the upstar table, and passes each to a line with the star
 * that unlocks it.
 */
#include "ui/growth/coach/ui_coach_skill_item_list_panel.h"

#include "config/tables/coach_upstar.h"
#include "config/tables/skill.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "engine/scene/component_type.h"
#include "ui/growth/coach/slot_coach.h"

COMPONENT(UICoachSkillItemDescItem);
COMPONENT(UICoachSkillItemListPanel);

// Each coach has four skills. Returns the id of the skill with this number (1 to 4), or 0 for other
// numbers.
static int SkillOf(const Configs::CoachUpstar* star, int index) {
    if (!star || index < 1 || index > 4) return 0;
    return std::array{star->SkillId1, star->SkillId2, star->SkillId3, star->SkillId4}.at(
        static_cast<std::size_t>(index - 1));
}

void UICoachSkillItemDescItem::Show(bool isUnlocked, int skillID, int star) {
    const Configs::Skill* const skill = SkillManager::Get(skillID);
    if (!skill) return;
    skillName->text = fmt::format("{} (Lv.{})", skill->Name, skill->Lv);
    skillDesc->text = skill->Desc;
    skillLocked->text = isUnlocked ? "已解锁" : fmt::format("{}星解锁", star);
    skillLocked->Object().SetActive(!isUnlocked);
    skillName->color = skillDesc->color = isUnlocked ? unlockedCol : lockedCol;
}

void UICoachSkillItemListPanel::OnRegister() {
    skillLine->SetActive(false);
    closeBtn1->onClick.Add(GetLife(), [this] { Object().SetActive(false); });
    Events().Register(EventsDef::ON_COACH_SKILL_DESC_CLICK, this,
                      &UICoachSkillItemListPanel::ClickSkillDesc);
}

void UICoachSkillItemListPanel::ClickSkillDesc(int skillIndex, engine::Vector3 position) {
    Object().SetActive(true);
    arrowTrans->Transform().SetPosition(position);
    const CoachsData& coaches = *Datas().coachData;
    const int coach = coaches.curCoachDescID;
    const auto owned = coaches.allMap.find(coach);
    const int star = owned == coaches.allMap.end() ? 0 : owned->second.star,
              inEffect = SkillOf(CoachUpstarManager::GetByStarCoachId(star, coach), skillIndex);

    std::vector<std::pair<int, int>> levels;  // skill ids and the stars that unlock them
    CoachUpstarManager::ForEach([&](const Configs::CoachUpstar* row) {
        const int skill = row->CoachId == coach ? SkillOf(row, skillIndex) : 0;
        // Compares with the last entry alone, so a coach's rows must come in star order: ids 11,
        // 11, 12 at stars 1, 2, 3 give (11, 1) and (12, 3).
        if (skill != 0 && (levels.empty() || levels.back().first != skill))
            levels.emplace_back(skill, row->Star);
    });
    int unlocked = -1;  // index of the last unlocked line
    lines_.Show(*skillLine, listParent->Object(), levels.size(),
                [&](UICoachSkillItemDescItem& line, int i) {
                    const auto [skill, atStar] = levels[static_cast<std::size_t>(i)];
                    // Relies on ids that rise with the level. If no id is in effect, inEffect is 0
                    // and lines with positive ids stay locked.
                    if (inEffect >= skill) ++unlocked;
                    line.Show(inEffect >= skill, skill, atStar);
                });
    // With a line height of 100 and a distance of 20, index 2 gives 220 and index 0 gives 0.
    listParent->anchoredPosition =
        unlocked < 0 ? engine::Vector2()
                     : engine::Vector2(listParent->anchoredPosition.x,
                                       rectTransHeight * static_cast<float>(unlocked) +
                                           (unlocked > 0 ? topDisctance : 0));
}
