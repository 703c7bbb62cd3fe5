// What all results of matches share: the character in his joy or grief behind them, both players
// with their points, and the way back.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

// Quiet ones have no sound, and the loser does not turn away.
enum class ResultMood { Full, Quiet };

// Leaves the match and shows the character as he feels now.
void ShowResultScene(bool isWin, ResultMood mood = ResultMood::Full);

// After a lost match the player may hear of the first gift pack: once a day, if he wants it.
void OfferFirstGift();

// The piece ResultBoard: won or lost, and how high, against the opponent of the last match.
class ResultBoard : public engine::BoundComponent {
  public:
    void Show(bool isWin, int homeScore, int awayScore);
    // Lessons have neither points nor an opponent.
    void ShowLesson(bool isWin);

  private:
    void ShowMe(bool isWin);
    void ShowRival();

    NODES(engine::SceneObject, winObj, loseObj, scores, otherObj);
    NODES(engine::Text, TxtMeName, TxtMeScore, TxtOtherName, TxtOtherScore);
    NODES(PlayerHeadItem, meHeadItem, otherHeadIcon);
    NODES(PlayerTitleItem, myTitleItem, otherTitleItem);
};
