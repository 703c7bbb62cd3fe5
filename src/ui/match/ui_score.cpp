/*
 * Shows the score board for a while and lets the numbers change before the eyes of the player.
 * BoardCastScore stores the new score beside the one on display, and OnAnimatorPlayTiming starts
 * the animation of each side that differs. The action bound in OnCreated then runs OnChangeScore,
 * which takes over the new numbers. OnFrame counts the time and hides the board.
 */
#include "ui/match/ui_score.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match/actors/actor_info.h"

COMPONENT(UIScorePlayAni);
COMPONENT(UIScore);

void UIScore::OnCreated() {
    for (const auto& side : {player1ScoreAni, player2ScoreAni})
        side->Object().Get<UIScorePlayAni>()->BindAction([this] { OnChangeScore(); });
    Init();
    Hide();
}

void UIScore::Init() {
    homeCurScore_ = awayCurScore_ = 0;
    OnChangeScore();
}

void UIScore::InitPlayerInfo(bool isHome, const ActorInfo& player) {
    (isHome ? name1 : name2)->text = player.nickName;
    (isHome ? head1 : head2)->InitPlayer(player);
    (isHome ? title1 : title2)->InitById(player.titleId);
}

void UIScore::BoardCastScore(int homeFieldScore, int awayFieldScore, std::function<void()> onHide) {
    homeCurScore_ = homeFieldScore;
    awayCurScore_ = awayFieldScore;
    onHide_ = std::move(onHide);
    // These are still the old numbers. Going from 5:3 to 6:3, the board opens with 5:3, and the 6
    // appears only in OnChangeScore.
    WriteScores();
    Show();
}

void UIScore::Show() {
    Transform().SetLocalScale({1, 1, 1});
    isShow_ = true;
    curTime_ = 0;
    mainAni->Play("ui_Sorce");
}

void UIScore::Hide() {
    Transform().SetLocalScale({0, 0, 0});
    isShow_ = false;
    if (onHide_) onHide_();
}

void UIScore::OnAnimatorPlayTiming() {
    if (homeCurScore_ != homeScore_) player1ScoreAni->Play("playerScore");
    if (awayCurScore_ != awayScore_) player2ScoreAni->Play("playerScore");
}

void UIScore::OnChangeScore() {
    // Both sides are taken over together, so a second call changes nothing.
    homeScore_ = homeCurScore_;
    awayScore_ = awayCurScore_;
    WriteScores();
}

void UIScore::WriteScores() {
    player1Score->text = player1Score1->text = std::to_string(homeScore_);
    player2Score->text = player2Score1->text = std::to_string(awayScore_);
}

void UIScore::OnFrame() {
    if (!isShow_) return;
    if (curTime_ >= duringTime)
        Hide();
    else
        curTime_ += engine::Clock::DeltaTime();
}
