#include "guide/lessons/lv_guide.h"

#include "config/tables/plot_trigger.h"
#include "core/analytics_reports.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/timers/timer_system.h"
#include "data/guide/plot_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "match/battle_manager.h"
#include "match/match_guide.h"
#include "match/rally/game_logic.h"

// The event that starts the story of a level.
constexpr auto LevelStoryTrigger = Configs::ViceControl::ViceControlType12;

LvGuideBase::~LvGuideBase() {
    ClearHints();
    UIInGameTalk::Close();
}

void LvGuideBase::Init() {
    Logic().gameData.isServeLock = true;
    coachBanners_ = Turns::HoldCoachBanners();
}

void LvGuideBase::CallAfter(float seconds, std::function<void()> callback) const {
    App::Instance->timerSystem->GetTimer(GetLife(), std::move(callback), seconds);
}

RVGameLogic& LvGuideBase::Logic() {
    return *BattleManager::GetInstance().Logic();
}
int LvGuideBase::Score() {
    return Logic().statisticsMgr.homeCourtScore;
}
bool LvGuideBase::IsOpponentsShot() {
    const HitInfo& hit = Logic().badmintonLogic.lastHitInfo;
    return !hit.IsEmpty() && !Logic().actorMgr.IsHomeField(hit.hitActorID);
}
bool LvGuideBase::IsOpponentRight() {
    return Logic().actorMgr.GetAwayFieldActor()->props.position.x > Fix64::Zero;
}

void LvGuideBase::Say(const std::string& text) {
    UIInGameTalk::Show(text);
}

void LvGuideBase::ShowSwipe(SlideType type) {
    MatchHud::Current().ChangeSlideType(type, true);
    MatchHud::Current().FadeInServeTips(true);
}

void LvGuideBase::ShowSwipeAfter(float seconds, SlideType type) {
    laterHints_ = std::make_unique<engine::CancellationSource>();
    App::Instance->timerSystem->GetTimer(
        laterHints_->GetLife(), [type] { ShowSwipe(type); }, seconds);
}

void LvGuideBase::ShowServeAssist(bool isLeft, ServeAssistType type) {
    if (RVGameScene* const scene = RVGameScene::GetInstance()) scene->ShowServeAssist(isLeft, type);
}

void LvGuideBase::HideServeAssist() {
    if (RVGameScene* const scene = RVGameScene::GetInstance()) scene->HideServeAssist();
}

void LvGuideBase::ClearHints() {
    laterHints_.reset();
    turn_.End();
    UIGuideTips::Close();
    MatchHud::Current().FadeOutServeTips(true);
    HideServeAssist();
}

void LvGuideBase::ShowServe() {
    if (!Logic().gameData.isHomeCourtServe) return;
    MatchHud::Current().HideServeTips();  // ExplainServe() shows its own hints
    laterHints_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(ExplainServe(), "ExplainServe", laterHints_->GetLife());
}

engine::Task<> LvGuideBase::ExplainServe() {
    // The hint would wait until the opponent's speech bubble closes, but players serve earlier.
    co_await engine::WaitUntil([] { return UIInGameTalk::TimeToRead() <= 0; },
                               laterHints_->GetLife());
    UIInGameTalk::Close();
    turn_ = co_await Turns::Take(Turns::ServeHint, laterHints_->GetLife());
    engine::Log::Info("Guide", "[LvGuide] Ready");
    const bool isLeft = Logic().statisticsMgr.IsServeLeft(true);
    UIGuideTips::Show("向对侧上滑即可成功发球", GuidTipsPosType::Down);
    ShowSwipe(isLeft ? SlideType::ServeL : SlideType::ServeR);
    ShowServeAssist(isLeft, ServeAssistType::Normal);
    if (Score() == 0) ReportEvent(1, Shown);
}

void LvGuideBase::OnIgnoredSwipe() {
    // A swipe after the player's own shot, or after the rally, was not meant for a hint.
    if (Logic().curState != GameState::READY && !(Logic().IsPlaying() && IsOpponentsShot())) return;
    const std::int64_t player = Logic().actorMgr.GetHomeFieldActor()->id;
    MatchHud::Current().AddActorTip(ShowImgType::WrongDirection, player, 1);
    // Otherwise, the sign at the landing would say that the player has not swiped.
    if (MatchGuide::Current().IsInGuide_5())
        Logic().statisticsMgr.OnWrongSwipe(LostBy::MissedSmash);
}

void LvGuideBase::OnSingleFinish() {
    ClearHints();  // before Say(), because the speech bubble does not open while a hint is shown
    const bool isWon = Logic().badmintonLogic.lastFinishState.isHomeFieldWin;
    lostInARow_ = isWon ? 0 : lostInARow_ + 1;
    if (!isWon) Say("再来一次");
    if (!IsTeaching()) coachBanners_.End();
}

void LvGuideBase::ReportEvent(int step, Progress finish) const {
    const int id = level_ * 1000 + step;
    engine::Log::Info("Guide", "[ReportGuide] {}, {}", id, static_cast<int>(finish));
    AnalyticsReports::Current().ReportTovikEvent("guide_report",
                                                 {{"guide_subordinate_type", std::int64_t{0}},
                                                  {"guide_trigger_type", std::int64_t{finish}},
                                                  {"guide_report_id", std::int64_t{id}},
                                                  {"guide_group_id", std::int64_t{0}}});
}

bool LvGuideBase::StartStory(Configs::ViceControl trigger, int parameter) {
    const PlayerDatas& player = Datas();
    return player.battleLvData->curLvId == player.battleLvData->BestLv() &&
           player.plotData->TriggerPlot(trigger, parameter);
}
bool LvGuideBase::StartStory(std::function<void()> onEnd) {
    if (!StartStory(LevelStoryTrigger, 0)) return false;
    UIInGameTalk::Close();  // otherwise the story would wait until the speech bubble closes
    Logic().actorMgr.GetHomeFieldActor()->hitMgr.ClearWaitHit();
    onStoryEnd_ = std::move(onEnd);
    Listen(EventsDef::ON_STORY_FINISH, &LvGuideBase::OnStoryFinish);
    Listen(EventsDef::MESSAGE_VIEW_CLOSE, &LvGuideBase::OnViewClose);
    return true;
}
// The event can also be about the story that was told before the match, because the server answers
// late.
void LvGuideBase::OnStoryFinish(int story) {
    const Configs::PlotTrigger* const row = PlotTriggerManager::Get(story);
    if (row && row->ViceControl == LevelStoryTrigger) EndStory();
}
// When the panel of the story closes, the story is over. The event ON_STORY_FINISH comes later, or
// never if the server can't be reached.
void LvGuideBase::OnViewClose(int uid, std::string) {
    if (uid == UIStory::Uid) EndStory();
}
void LvGuideBase::EndStory() {
    if (const auto onEnd = std::exchange(onStoryEnd_, {})) onEnd();
}
