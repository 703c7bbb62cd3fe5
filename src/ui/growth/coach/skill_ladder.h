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

// EveryQuality: a line for each quality. EachSkillOnce: only for qualities that unlock a new level
// of the skill.
enum class LadderSteps { EveryQuality, EachSkillOnce };

class SkillLadder : public engine::BoundComponent {
  public:
    void Show(const Share::CoachData& coach, LadderSteps steps);
    void Fold(bool isFolded);  // changes the height: one line if folded, several if not

  private:
    NODES(engine::Image, SkillIconImg);
    NODES(engine::Text, SkillNameText, SkillLvText);
    NODES(engine::SceneObject, PassiveObj, ActiveObj, LvParent, LvPrefab);
    NODES(engine::ScrollView, lvScroll);
    Copies<UICoachSkillLvItem> lines_;
};
