// Lists all levels of one of a coach's four skills, beside the node that the player has pressed.
// The event ON_COACH_SKILL_DESC_CLICK opens it, but no page sends this event yet.
#pragma once

#include "engine/scene/math.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"
#include "ui/framework/lists/copies.h"

class UICoachSkillItemDescItem : public engine::BoundComponent, public IWidget {
  public:
    engine::Color unlockedCol, lockedCol;

    void Show(bool isUnlocked, int skillID, int star);
    BOOST_DESCRIBE_CLASS(UICoachSkillItemDescItem, (engine::Component, IWidget),
                         (unlockedCol, lockedCol), (), ())

  private:
    NODES(engine::Text, skillName, skillDesc, skillLocked);
};

class UICoachSkillItemListPanel : public engine::BoundComponent, public IWidget {
  public:
    float rectTransHeight = 0;  // height of a line
    // The list scrolls to the last unlocked line. This distance is added, except for the first
    // line.
    float topDisctance = 0;

    void OnRegister();
    void ClickSkillDesc(int skillIndex, engine::Vector3 position);
    BOOST_DESCRIBE_CLASS(UICoachSkillItemListPanel, (engine::Component, IWidget),
                         (rectTransHeight, topDisctance), (), ())

  private:
    NODES(engine::SceneObject, arrowTrans, skillLine);
    NODES(engine::Rectangle, listParent);
    NODES(engine::Button, closeBtn1);
    Copies<UICoachSkillItemDescItem> lines_;
};
