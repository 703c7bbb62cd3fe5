// The players, the score and the stamina of both sides, at the top of a match.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/widgets/player_head_item.h"

// The name, avatar, score and stamina of one player.
class UIInGameItem : public engine::Component {
  public:
    engine::Ref<engine::Text> scoreText, nameText, progressText;
    engine::Ref<PlayerHeadItem> head;
    engine::Ref<engine::Slider> hpBar, hpBgBar;  // the stamina; hpBgBar follows hpBar slowly
    engine::Ref<engine::SceneObject> hpEff;      // visible while the stamina is below redRate
    // The colour of hpBar is red below redRate, orange below orangeRate, yellow below yellowRate,
    // and green above it. 1 is full stamina.
    float redRate = 0.2f, orangeRate = 0.4f, yellowRate = 0.6f;
    engine::Color red, green, yellow, orange;
    float lerpTime = 0.8f;  // the part of the distance that hpBgBar moves per second

    void UpdateScore(int score);
    void UpdateInfo(const ActorInfo& player);
    void UpdateHp(float curValue, float maxValue, bool isForce);
    void UpdateTime(float time);

    BOOST_DESCRIBE_CLASS(UIInGameItem, (engine::Component),
                         (scoreText, nameText, progressText, head, hpBar, hpBgBar, hpEff, redRate,
                          orangeRate, yellowRate, red, green, yellow, orange, lerpTime),
                         (), ())
};

class UIInGame : public engine::Component {
  public:
    engine::Ref<UIInGameItem> homeInGameUI, awayInGameUI;

    void UpdateScore(int homeScore, int awayScore);
    void SetPlayerInfo(bool isHome, const ActorInfo& player);
    void UpdateHpRate(bool isHomeCourt, float curValue, float maxValue, bool isForce);
    void UpdateTime(float time);

    BOOST_DESCRIBE_CLASS(UIInGame, (engine::Component), (homeInGameUI, awayInGameUI), (), ())
};
