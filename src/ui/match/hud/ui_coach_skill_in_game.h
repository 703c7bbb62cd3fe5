// Shows the icons of the player's coaches during a match. A tap on an icon describes the coach's
// skill. When a skill takes effect for the first time in a match, a banner shows the coach with a
// speech bubble.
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
    engine::Ref<engine::SceneObject> animObj, talkObj;  // the banner and its speech bubble
    engine::Ref<engine::Animator> anim;                 // has the triggers "In" and "Out"
    engine::Ref<engine::Image> coachIconImg;
    engine::Ref<engine::Text> talkText;
    engine::Ref<engine::Rectangle> bubbleTrans, bubblePartTrans;  // the description and its arrow
    engine::Ref<engine::Text> skillName, descText;

    void Init();                // call once
    void OnOpen();              // call for each match
    void OnClose();             // stops all banners
    void DropWaitingBanners();  // only the visible one stays; the other coaches can speak later

    BOOST_DESCRIBE_CLASS(UICoachSkillInGame, (engine::Component),
                         (items, animObj, talkObj, anim, coachIconImg, talkText, bubbleTrans,
                          bubblePartTrans, skillName, descText),
                         (), ())

  private:
    void OnClickItem(std::size_t index);
    void OnClickAny();
    void OnSkillActive(int skillId);
    engine::Task<> ShowBanners();

    std::vector<int> coachList_;
    std::set<int> spokenCoaches_;  // ids of the coaches whose banner was shown in this match
    std::deque<int> coachQueue_;   // ids of the coaches whose banners are waiting
    std::unique_ptr<engine::CancellationSource> speaking_;
};
