// The player's coaches over a match: a tap on one tells what he does, and when his skill acts for
// the first time, he says so on a banner. Several wait for one another.
#pragma once

#include <deque>
#include <set>

#include "engine/anim/animator.h"
#include "engine/tasks/task.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Configs {
struct Skill;
}

class UICoachSkillInGameItem : public engine::Component {
  public:
    engine::Ref<engine::Button> btn;
    engine::Ref<engine::Image> iconImg, bgImg, maskImg;

    BOOST_DESCRIBE_CLASS(UICoachSkillInGameItem, (engine::Component),
                         (btn, iconImg, bgImg, maskImg), (), ())
};

class UICoachSkillInGame : public engine::Component {
  public:
    std::vector<engine::Ref<UICoachSkillInGameItem>> items;
    engine::Ref<engine::SceneObject> animObj, talkObj;  // the banner and the bubble in it
    engine::Ref<engine::Animator> anim;                 // "In" and "Out"
    engine::Ref<engine::Image> coachIconImg;
    engine::Ref<engine::Text> talkText;
    engine::Ref<engine::Rectangle> bubbleTrans, bubblePartTrans;  // the explanation, and its tip
    engine::Ref<engine::Text> skillName, descText;

    void Init();     // once
    void OnOpen();   // for each match
    void OnClose();  // nobody speaks any more

    BOOST_DESCRIBE_CLASS(UICoachSkillInGame, (engine::Component),
                         (items, animObj, talkObj, anim, coachIconImg, talkText, bubbleTrans,
                          bubblePartTrans, skillName, descText),
                         (), ())

  private:
    void OnClickItem(std::size_t index);
    void OnClickAny();
    void OnSkillActive(int skillId);
    engine::Task<> Speak();

    std::vector<int> coachList_;
    std::set<int> heard_;         // coaches who have spoken in this match
    std::deque<int> coachQueue_;  // whose banners are due; the first one is shown
    std::unique_ptr<engine::CancellationSource> speaking_;
};
