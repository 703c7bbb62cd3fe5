// Lists a coach's skill at the current quality and all higher ones. The first line is the one in
// effect. Its template is the piece SkillLadder.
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

enum class LadderSteps { EveryQuality, EachSkillOnce };

class SkillLadder : public engine::BoundComponent {
  public:
    void Show(const Share::CoachData& coach, LadderSteps steps);
    void Fold(bool isFolded);  // true: one line; false: taller

  private:
    NODES(engine::Image, SkillIconImg);
    NODES(engine::Text, SkillNameText, SkillLvText);
    NODES(engine::SceneObject, PassiveObj, ActiveObj, LvParent, LvPrefab);
    NODES(engine::ScrollView, lvScroll);
    Copies<UICoachSkillLvItem> lines_;
};
