/*
 * Runs the coach icons and coach banners of the match HUD. Init() subscribes to the events once,
 * and OnOpen() fills the icons from the player's coach slots for each match. A skill event puts
 * its coach into coachQueue_, which a single ShowBanners() task works through. speaking_ exists
 * while that task runs, and destroying it cancels the task. spokenCoaches_ limits a coach to one
 * banner per match, except that DropWaitingBanners() lets the coaches it drops speak later.
 */
#include "ui/match/hud/ui_coach_skill_in_game.h"

#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/split.hpp>

#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_skill.h"
#include "config/tables/skill.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "data/growth/coachs_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/random.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UICoachSkillInGameItem);
COMPONENT(UICoachSkillInGame);

namespace {

// A coach that the player's data doesn't contain counts as having 0 stars.
int StarOf(int coachId) {
    const auto& coaches = Datas().coachData->coachData;
    const auto found = coaches.find(coachId);
    return found == coaches.end() ? 0 : found->second.star;
}

// The coach's stars select the grade, and the grade names the skill. The result is null if there
// is no row for that grade, so callers have to check it.
const Configs::Skill* SkillOf(int coachId) {
    const auto* grade = CoachAdvanceManager::GetByCoachIdQuality(coachId, StarOf(coachId));
    return grade ? SkillManager::Get(grade->UnlockSkillId) : nullptr;
}

std::string PickSentence(const Configs::Coach& coach) {
    std::vector<std::string> sentences;
    boost::split(sentences, coach.SkillTriggerTalk, boost::is_any_of("|"));
    // For "A|B|C" the split gives three sentences, and the index is 0, 1 or 2. An empty text still
    // gives one empty sentence, so there is an element to pick.
    return sentences[engine::Random::Range(0, static_cast<int>(sentences.size()))];
}

}  // namespace

void UICoachSkillInGame::Init() {
    for (const auto& node : {animObj, talkObj}) node->SetActive(false);
    bubbleTrans->Object().SetActive(false);
    EventDispatcher& events = Events();
    events.Register(EventsDef::ON_SKILL_ACTIVE, this, &UICoachSkillInGame::OnSkillActive);
    events.Register(EventsDef::ON_CLICK_ANY, this, &UICoachSkillInGame::OnClickAny);
    // What a coach says may be wrong after the next point, for example that the scores are equal.
    // The skills that this point activates come after this event.
    events.Register(EventsDef::ON_SINGLE_FINISH, this, &UICoachSkillInGame::DropWaitingBanners);
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i]->btn->onClick.Add(GetLife(), [this, i] { OnClickItem(i); });
}

void UICoachSkillInGame::OnOpen() {
    coachList_.clear();
    spokenCoaches_.clear();
    // Leaves out empty slots, so that the icons have no gaps. Slots with the coaches 7, 0 and 9
    // give the list 7, 9, and the item at index 1 then stands for coach 9.
    for (const auto& [id, slot] : Datas().coachData->slotData)
        if (slot.coachId != 0) coachList_.push_back(slot.coachId);
    for (std::size_t i = 0; i < items.size(); ++i) {
        // Items beyond the number of coaches are hidden. With two coaches, only the items 0 and 1
        // stay visible.
        const bool isTaken = i < coachList_.size();
        items[i]->Object().SetActive(isTaken);
        if (!isTaken) continue;
        UIMgr::SetSprite(*items[i]->iconImg, CoachLooks::GetCoachAvatarIcon(coachList_[i]));
        UIMgr::SetSprite(*items[i]->bgImg,
                         CoachLooks::GetCoachInGameQualityBg(StarOf(coachList_[i])));
        items[i]->maskImg->SetEnabled(false);
    }
}

void UICoachSkillInGame::OnClickItem(std::size_t index) {
    const Configs::Skill* const skill =
        index < coachList_.size() ? SkillOf(coachList_[index]) : nullptr;
    if (!skill) return;
    skillName->text = skill->Name;
    descText->text = skill->Desc;
    bubbleTrans->Object().SetActive(true);
    // Places the description a little to the left of the pressed icon, with its arrow at the icon.
    constexpr float ArrowOffset = 50;
    // The icon and the description can have different parents, so the icon's position is converted
    // into the space of the description's parent. For an icon at x = 300 the description is placed
    // at 250, and the offset of 50 moves its arrow back to the icon.
    const auto* const parent = engine::Rectangle::Of(*bubbleTrans->Object().Parent());
    const engine::Vector2 position =
        parent->ScreenToLocal(items[index]->Transform().Position().XY());
    bubbleTrans->anchoredPosition = position + engine::Vector2{-ArrowOffset, 0};
    bubblePartTrans->anchoredPosition.x = ArrowOffset;
}

void UICoachSkillInGame::OnClickAny() {
    bubbleTrans->Object().SetActive(false);
}

void UICoachSkillInGame::OnSkillActive(int skillId) {
    const Configs::CoachSkill* const skill = CoachSkillManager::GetBySkillId(skillId);
    // Skills that belong to no coach show no banner, and neither does any skill in specialized
    // training.
    if (!skill || BattleManager::GetInstance().gameType == GameType::SpecializeTraining) return;
    if (!spokenCoaches_.insert(skill->CoachId).second)
        return;  // this coach's banner was already shown in this match
    coachQueue_.push_back(skill->CoachId);
    // The running task takes new coaches from the queue by itself. A second task would use the
    // same banner at the same time.
    if (speaking_) return;
    // Must exist before ShowBanners() is called, because the task reads its life from speaking_.
    speaking_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(ShowBanners(), "the coaches", speaking_->GetLife());
}

// Shows the waiting banners one after another. Waits in real time, so that they also end while the
// game is paused, because other panels and hints wait for them.
engine::Task<> UICoachSkillInGame::ShowBanners() {
    const auto wait = [](int milliseconds) {
        return engine::Delay(milliseconds, engine::TimeKind::Unscaled);
    };
    while (!coachQueue_.empty()) {
        // Waits until this banner may be shown. The turn lasts until the end of this round of the
        // outer loop, so it also covers the "Out" animation.
        const Turns::Turn turn = co_await Turns::Take(Turns::CoachSkills, speaking_->GetLife());
        animObj->SetActive(true);
        // Shows the next coach in the same banner as long as Turns reports this kind as idle.
        // Otherwise the banner leaves, and the remaining coaches need a new turn.
        do {
            const int coach = coachQueue_.front();
            coachQueue_.pop_front();
            talkObj->SetActive(false);
            anim->SetTrigger("In");
            UIMgr::SetSprite(*coachIconImg, CoachLooks::GetCoachInGameIcon(coach));
            // The coach is visible for half a second before the speech bubble appears, which then
            // stays for 1.5 seconds, so each coach takes two seconds.
            co_await wait(500);
            const Configs::Coach* const row = CoachManager::Get(coach);
            // A coach without a row in the table gets a banner without a speech bubble.
            talkObj->SetActive(row);
            if (row) talkText->text = PickSentence(*row);
            co_await wait(1500);
        } while (!coachQueue_.empty() && Turns::IsIdle(Turns::CoachSkills));
        anim->SetTrigger("Out");
        co_await wait(300);
        animObj->SetActive(false);
    }
    // Lets the next skill start a new task.
    speaking_.reset();
}

void UICoachSkillInGame::DropWaitingBanners() {
    // Must run before the queue is cleared, because these coaches haven't spoken yet and would
    // otherwise stay silent for the rest of the match.
    for (const int coach : coachQueue_) spokenCoaches_.erase(coach);
    // If the banner is hidden, the task is still waiting for its turn and can be stopped
    // completely. If it is visible, only the queue is emptied, and the task ends after the current
    // coach.
    if (!animObj->ActiveSelf()) return OnClose();
    coachQueue_.clear();
}

void UICoachSkillInGame::OnClose() {
    speaking_.reset();
    coachQueue_.clear();
    for (const auto& node : {animObj, talkObj}) node->SetActive(false);
}
