/*
 * Shows a new score as a change from the old one. BoardCastScore() stores the new numbers but
 * opens the board with the old ones, and animation events do the rest. The first calls
 * OnAnimatorPlayTiming(), which animates the sides whose stored and shown scores differ. The event
 * of such a side then leads to OnChangeScore(), which makes the stored score the shown one.
 */
#include "ui/match/hud/ui_score.h"

#include "engine/scene/component_type.h"
#include "engine/tasks/wait.h"
#include "match/actors/actor_info.h"

COMPONENT(UIScorePlayAni);
COMPONENT(UIScore);

void UIScore::OnCreated() {
    for (const auto& side : {player1ScoreAni, player2ScoreAni})
        side->Object().Get<UIScorePlayAni>()->BindAction([this] { OnChangeScore(); });
    Init();
}

void UIScore::Init() {
    Skip(0, 0);
}

void UIScore::Skip(int homeFieldScore, int awayFieldScore) {
    homeCurScore_ = homeFieldScore;
    awayCurScore_ = awayFieldScore;
    OnChangeScore();
    Hide();
}

void UIScore::InitPlayerInfo(bool isHome, const ActorInfo& player) {
    (isHome ? name1 : name2)->text = player.nickName;
    (isHome ? head1 : head2)->InitPlayer(player);
    (isHome ? title1 : title2)->InitById(player.titleId);
}

engine::Task<> UIScore::BoardCastScore(int homeFieldScore, int awayFieldScore, engine::Life life) {
    homeCurScore_ = homeFieldScore;
    awayCurScore_ = awayFieldScore;
    // Still writes the old score, because homeScore_ and awayScore_ have not changed yet: from 3:2
    // to 4:2, the board opens with 3:2.
    WriteScores();
    Transform().SetLocalScale({1, 1, 1});
    mainAni->Play("ui_Sorce");
    co_await engine::Delay(static_cast<int>(duringTime * 1000), engine::TimeKind::Scaled, life);
    Hide();
}

void UIScore::Hide() {
    // A scale of zero hides the board but leaves its object active.
    Transform().SetLocalScale({0, 0, 0});
}

void UIScore::OnAnimatorPlayTiming() {
    if (homeCurScore_ != homeScore_) player1ScoreAni->Play("playerScore");
    if (awayCurScore_ != awayScore_) player2ScoreAni->Play("playerScore");
}

void UIScore::OnChangeScore() {
    homeScore_ = homeCurScore_;
    awayScore_ = awayCurScore_;
    WriteScores();
}

void UIScore::WriteScores() {
    player1Score->text = player1Score1->text = std::to_string(homeScore_);
    player2Score->text = player2Score1->text = std::to_string(awayScore_);
}
