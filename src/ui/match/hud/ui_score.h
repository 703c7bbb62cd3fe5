// The scoreboard that appears after a point, changes the score and disappears.
#pragma once

#include "engine/anim/animator.h"
#include "engine/tasks/task.h"
#include "engine/ui/text.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

// Receives an event from the animation of a player's score, at the moment when the number has to
// change.
class UIScorePlayAni : public engine::Component {
  public:
    void BindAction(std::function<void()> onPlay) { onPlay_ = std::move(onPlay); }
    void Play() {
        if (onPlay_) onPlay_();
    }

    BOOST_DESCRIBE_CLASS(UIScorePlayAni, (engine::Component), (Play), (), ())

  private:
    std::function<void()> onPlay_;
};

class UIScore : public engine::Component {
  public:
    // The scores of both players. The second text of each player is a copy that grows and fades out
    // when the score changes.
    engine::Ref<engine::Text> player1Score, player1Score1, player2Score, player2Score1;
    engine::Ref<engine::Text> name1, name2;
    engine::Ref<PlayerHeadItem> head1, head2;
    engine::Ref<PlayerTitleItem> title1, title2;
    engine::Ref<engine::Animator> player1ScoreAni, player2ScoreAni, mainAni;
    float duringTime = 1.8f;

    void Init();  // resets and hides the board
    void InitPlayerInfo(bool isHome, const ActorInfo& player);
    engine::Task<> BoardCastScore(int homeFieldScore, int awayFieldScore, engine::Life life);
    // Hides the board, and sets the score without showing how it changes.
    void Skip(int homeFieldScore, int awayFieldScore);

    void OnAnimatorPlayTiming();  // called by the animation when the board is in place
    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIScore, (engine::Component),
                         (player1Score, player1Score1, player2Score, player2Score1, name1, name2,
                          head1, head2, title1, title2, player1ScoreAni, player2ScoreAni, mainAni,
                          duringTime, OnAnimatorPlayTiming),
                         (), ())

  private:
    void Hide();
    void OnChangeScore();
    void WriteScores();

    int homeCurScore_ = 0, awayCurScore_ = 0;  // the current score
    int homeScore_ = 0, awayScore_ = 0;        // the score that is shown
};
