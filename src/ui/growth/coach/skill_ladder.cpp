/*
 * Builds the list of skill levels from two tables: each quality of the coach leads to a
 * CoachAdvance row, whose UnlockSkillId leads to a CoachSkill row. Show collects these pairs from
 * the current quality upwards, has one line drawn for each, and takes the heading from the first
 * pair. Fold only changes heights and leaves the lines alone.
 */
#include "ui/growth/coach/skill_ladder.h"

#include "config/tables/coach_skill.h"
#include "config/tables/skill.h"
#include "engine/scene/color_text.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UICoachSkillLvItem);
COMPONENT(SkillLadder);

void UICoachSkillLvItem::Init(const Configs::CoachAdvance& star, const Configs::CoachSkill& skill,
                              bool unlocked) {
    // The result is dereferenced unchecked, so pass only texts that ParseColor can read.
    const auto color = [](const char* text) { return *engine::ParseColor(text); };
    stateImg->color = color(unlocked ? "#B5E865" : "#C8C8C8");
    lvText->text = fmt::format("{}级", skill.SkillLv);
    lvText->color = color(unlocked ? "#45A107" : "#8C8C8C");
    const Configs::Skill* const row = SkillManager::Get(skill.SkillId);
    descText->text = row ? row->Desc : "";
    unlockImg->Object().SetActive(unlocked);
    lockImg->Object().SetActive(!unlocked);
    if (unlocked) {
        unlockText->text = "生效中";
        unlockText->color = color("#45A107");
    } else {
        unlockText->text = CoachLooks::GetQualityName(star.Quality) + "解锁";
        unlockText->color = lockImg->color = CoachLooks::GetQualityNameColor(star.Quality);
    }
}

void SkillLadder::Show(const CoachData& coach, LadderSteps steps) {
    using Line = std::pair<const Configs::CoachAdvance*, const Configs::CoachSkill*>;
    // Each entry keeps the quality's row beside the skill's row, because a locked line names the
    // quality that unlocks it.
    std::vector<Line> list;
    constexpr int Qualities = 13;
    // Starts at the current quality, so a coach with 11 stars gets at most three lines: 11, 12 and
    // 13.
    for (int quality = std::max(1, coach.star); quality <= Qualities; ++quality) {
        const auto* const star = CoachAdvanceManager::GetByCoachIdQuality(coach.id, quality);
        const auto* const skill =
            star ? CoachSkillManager::GetBySkillId(star->UnlockSkillId) : nullptr;
        // Compares row addresses. With EachSkillOnce the first match stays, so a level is listed
        // under the lowest quality in the range that has it.
        const bool isListed = std::ranges::find(list, skill, &Line::second) != list.end();
        if (skill && !(isListed && steps == LadderSteps::EachSkillOnce))
            list.emplace_back(star, skill);
    }
    lines_.Show(*LvPrefab, *LvParent, list.size(), [&](UICoachSkillLvItem& line, int i) {
        const auto& [star, skill] = list[static_cast<std::size_t>(i)];
        line.Init(*star, *skill, i == 0);
    });
    lvScroll->SetVerticalPosition(1);
    const Configs::Skill* const first =
        list.empty() ? nullptr : SkillManager::Get(list.front().second->SkillId);
    // This return also protects the calls of front() and back() below, which need a list that is
    // not empty.
    if (!first) return;
    UIMgr::SetSprite(*SkillIconImg, CoachLooks::GetSkillIcon(first->Icon));
    SkillNameText->text = first->Name;
    // Shows the current and the highest listed level: a list with levels 2, 3 and 4 gives "2/4".
    SkillLvText->text =
        fmt::format("{}/{}", list.front().second->SkillLv, list.back().second->SkillLv);
    PassiveObj->SetActive(first->Type == 0);
    ActiveObj->SetActive(first->Type == 1);
}

void SkillLadder::Fold(bool isFolded) {
    engine::Rectangle::Of(lvScroll->Object())->SetHeight(isFolded ? 83.7f : 213.0f);
    engine::Rectangle::Of(Object())->SetHeight(isFolded ? 208.0f : 344.0f);
}
