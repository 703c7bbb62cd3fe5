// Lists the levels of a coach's skill: first the one in effect, then those that higher qualities
// unlock. Its template is pieces/SkillLadder.prefab.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/growth/coach/slot_coach.h"

namespace Configs {
struct CoachSkill;
}

class UICoachSkillLvItem : public engine::BoundComponent {
  public:
    void Init(const Configs::CoachAdvance& star, const Configs::CoachSkill& skill, bool unlocked);

  private:
    NODES(engine::Image, stateImg, unlockImg, lockImg);
    NODES(engine::Text, lvText, descText, unlockText);
};

// Selects the lines of the list. EveryQuality: one line for each quality of the coach.
// EachSkillOnce: one line for each level of the skill, even if several qualities have the same
// level.
enum class LadderSteps { EveryQuality, EachSkillOnce };

class SkillLadder : public engine::BoundComponent {
  public:
    void Show(const CoachData& coach, LadderSteps steps);
    // Changes the height of the list to one line if folded, otherwise to several lines.
    void Fold(bool isFolded);

  private:
    NODES(engine::Image, SkillIconImg);
    NODES(engine::Text, SkillNameText, SkillLvText);
    NODES(engine::SceneObject, PassiveObj, ActiveObj, LvParent, LvPrefab);
    NODES(engine::ScrollView, lvScroll);
    Copies<UICoachSkillLvItem> lines_;
};
