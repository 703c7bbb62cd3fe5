/*
 * Fills a row of items with the coaches who hold a slot, explains a skill in a bubble when an item
 * is tapped, and queues a banner when a coach's skill first acts. Init registers the handlers and
 * keeps the score board that banners wait for, so it has to run before the first skill event.
 * OnOpen then resets the row and the set of heard coaches. From OnSkillActive the path leads
 * through BeginBanners to PlayBanner, whose timers call ShowTalk and OnAnimPlayOnce until the
 * queue is empty. The flag isPlaying_ keeps a second such chain from starting meanwhile.
 */
#include "ui/match/ui_coach_skill_in_game.h"

#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_skill.h"
#include "config/tables/skill.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "core/events/tell.h"
#include "core/timers/timer_system.h"
#include "data/growth/coachs_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/match.h"

COMPONENT(UICoachSkillInGameItem);
COMPONENT(UICoachSkillInGame);

namespace {

// A coach whom the player's data does not contain counts as having 0 stars.
int StarOf(int coachId) {
    const auto& coaches = Datas().coachData->coachData;
    const auto found = coaches.find(coachId);
    return found == coaches.end() ? 0 : found->second.star();
}

// The skill depends on the stars: the row for this coach and star count names it. Without such a
// row the result is null, which OnClickItem takes as nothing to explain.
const Configs::Skill* SkillOf(int coachId) {
    const auto* grade = CoachAdvanceManager::GetByCoachIdQuality(coachId, StarOf(coachId));
    return grade ? SkillManager::Get(grade->UnlockSkillId) : nullptr;
}

}  // namespace

void UICoachSkillInGame::Init(UIScore& board) {
    board_ = &board;
    for (const auto& node : {animObj, talkObj}) node->SetActive(false);
    bubbleTrans->Object().SetActive(false);
    EventDispatcher& events = Events();
    events.Register(EventsDef::ON_SKILL_ACTIVE, this, &UICoachSkillInGame::OnSkillActive);
    events.Register(EventsDef::ON_CLICK_ANY, this, &UICoachSkillInGame::OnClickAny);
    // The handler keeps the index and not a coach, because OnOpen refills the list later while
    // these handlers are added once.
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i]->btn->onClick.Add(GetLife(), [this, i] { OnClickItem(i); });
}

void UICoachSkillInGame::OnOpen() {
    coachList_.clear();
    heard_.clear();
    // Empty slots hold the coach ID 0 and are left out, so the list has no gaps. Slots with 5, 0
    // and 7 give 5 and 7, which fill the first two items. An item's index is therefore not a slot
    // number.
    for (const auto& [id, slot] : Datas().coachData->slotData)
        if (slot.coachid() != 0) coachList_.push_back(slot.coachid());
    for (std::size_t i = 0; i < items.size(); ++i) {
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
    // The tip points at the one that was pressed.
    constexpr float FromLeft = 50;
    const auto* const parent = engine::Rectangle::Of(*bubbleTrans->Object().Parent());
    const engine::Vector2 place = parent->ScreenToLocal(items[index]->Transform().Position().XY());
    // The bubble goes 50 to the left and its tip 50 to the right, so the two shifts cancel out.
    // For an item at x = 200 the bubble is placed at 150, and the tip's 50 leads back to 200.
    bubbleTrans->anchoredPosition = place + engine::Vector2{-FromLeft, 0};
    bubblePartTrans->anchoredPosition.x = FromLeft;
}

void UICoachSkillInGame::OnClickAny() {
    bubbleTrans->Object().SetActive(false);
}

void UICoachSkillInGame::OnSkillActive(int skillId) {
    const Configs::CoachSkill* const skill = CoachSkillManager::GetBySkillId(skillId);
    if (!skill || BattleManager::GetInstance().gameType == GameType::SpecializeTraining) return;
    // The set holds coaches, not skills, so a second skill of the same coach brings no further
    // banner. The insertion comes after the checks above, so an ignored event does not use up his
    // turn.
    if (!heard_.insert(skill->CoachId).second) return;  // some act after each point that is won
    coachQueue_.push_back(skill->CoachId);
    // The exchange sets the flag and returns its old value. Only the first coach starts the chain;
    // those who follow just join the queue.
    if (!std::exchange(isPlaying_, true)) engine::Forget(BeginBanners(), "the coaches", GetLife());
}

// Many act at the start or after a point. What introduces the opponent and the match, how fast the
// smash was and the score board then lie over the banner.
engine::Task<> UICoachSkillInGame::BeginBanners() {
    // Whatever opens later in the same frame is then seen by isCovered too.
    co_await engine::NextFrame(GetLife());
    const auto isCovered = [this] {
        return UiBossShow::IsComing() || UiBossCome::IsComing() || UIIngamePopupTips::IsComing() ||
               UIKill::IsComing() || board_->IsShown();
    };
    // Only the first banner of a chain waits here. The next ones in the queue follow directly from
    // OnAnimPlayOnce.
    co_await engine::WaitUntil([=] { return !isCovered(); }, GetLife());
    animObj->SetActive(true);
    PlayBanner();
}

void UICoachSkillInGame::PlayBanner() {
    anim->SetTrigger("In");
    UIMgr::SetSprite(*coachIconImg, CoachLooks::GetCoachInGameIcon(coachQueue_.front()));
    TimerSystem& timers = *App::Instance->timerSystem;
    timers.GetTimer(
        GetLife(), [this] { ShowTalk(); }, 0.5f);
    // The talk appears after 0.5 seconds and goes after 2, which leaves 1.5 seconds to read it.
    // Both callbacks rely on the same coach being at the front, so he is removed only in the
    // second.
    timers.GetTimer(
        GetLife(), [this] { OnAnimPlayOnce(); }, 0.5f + 1.5f);
}

void UICoachSkillInGame::ShowTalk() {
    const Configs::Coach* const coach = CoachManager::Get(coachQueue_.front());
    talkObj->SetActive(coach);
    if (coach) talkText->text = coach->SkillTriggerTalk;
}

void UICoachSkillInGame::OnAnimPlayOnce() {
    talkObj->SetActive(false);
    coachQueue_.pop_front();
    if (!coachQueue_.empty()) return PlayBanner();
    anim->SetTrigger("Out");
    // The flag isPlaying_ stays set during this second, so a skill that acts now is only queued,
    // and AnimPlayEnd finds it there.
    App::Instance->timerSystem->GetTimer(
        GetLife(), [this] { AnimPlayEnd(); }, 1);
}

void UICoachSkillInGame::AnimPlayEnd() {
    animObj->SetActive(false);
    // One may have begun to act while the banner went.
    isPlaying_ = !coachQueue_.empty();
    if (isPlaying_) engine::Forget(BeginBanners(), "the coaches", GetLife());
}
