// Shared by the result panels of all matches: the scene behind them, in which the player's
// character is happy or sad, and a board with both players and their points.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/text.h"
#include "ui/match/results/defeat_texts.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

enum class ResultMood {
    Full,
    Quiet,  // no sound, and a sad character doesn't turn away
    Plain,  // no trophy and no confetti behind a happy character
};

// Closes the match and shows the player's character, happy or sad.
void ShowResultScene(bool isWin, ResultMood mood = ResultMood::Full);

// Offers the first gift pack after a defeat. The player can turn these offers off for the rest of
// the day.
void OfferFirstGift();

// The box below the score that says why the player did not do better, and what helps. Its template
// is pieces/ResultReason.prefab.
class ResultReason : public engine::BoundComponent {
  public:
    // Hides the box if the texts name no mistake. The first line begins with this text.
    void Show(const DefeatTexts& texts, const char* beginning = "输在");

  private:
    NODES(engine::Text, TxtReason, TxtAdvice, TxtErrand);
};

// Shows victory or defeat, and the score against the last opponent. Its template is
// pieces/ResultBoard.prefab.
class ResultBoard : public engine::BoundComponent {
  public:
    // After a defeat, also shows these texts, if there are any.
    void Show(bool isWin, int homeScore, int awayScore, const DefeatTexts& texts = {});
    // Shows victory or defeat and the lesson's name, but no score and no opponent, because lessons
    // have neither.
    void ShowLesson(bool isWin, const std::string& lesson);

  private:
    void ShowPlayer(bool isWin);
    void ShowRival();

    NODES(engine::SceneObject, winObj, loseObj, scores, otherObj);
    NODES(ResultReason, reasonObj);
    NODES(engine::Text, TxtMeName, TxtMeScore, TxtOtherName, TxtOtherScore);
    NODES(engine::Text, TxtLesson);
    NODES(PlayerHeadItem, meHeadItem, otherHeadIcon);
    NODES(PlayerTitleItem, myTitleItem, otherTitleItem);
};
