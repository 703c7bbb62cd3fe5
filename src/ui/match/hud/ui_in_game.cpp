/*
 * Writes match values into the widgets of the two players. UIInGame picks the home or away item,
 * and UIInGameItem does the drawing. UpdateHp moves the front bar at once, and UpdateTime, called
 * repeatedly with the elapsed time, lets the back bar catch up.
 */
#include "ui/match/hud/ui_in_game.h"

#include "engine/scene/component_type.h"
#include "match/actors/actor_info.h"

COMPONENT(UIInGameItem);
COMPONENT(UIInGame);

void UIInGameItem::UpdateScore(int score) {
    scoreText->text = std::to_string(score);
}

void UIInGameItem::UpdateInfo(const ActorInfo& player) {
    nameText->text = player.nickName;
    head->InitPlayer(player);
}

void UIInGameItem::UpdateHp(float curValue, float maxValue, bool isForce) {
    // A maximum of 0 gives an empty bar instead of a division by zero.
    const float rate = maxValue == 0 ? 0 : curValue / maxValue;
    hpBar->value = rate;
    if (isForce) hpBgBar->value = rate;
    progressText->text = fmt::format("{:.0f} / {:.0f} ", curValue, maxValue);
    hpEff->SetActive(rate < redRate);
    // The first match wins, so the limits must ascend. With the defaults, 30 of 100 gives 0.3: not
    // red, but orange.
    hpBar->fill->Object().Get<engine::Image>()->color = rate < redRate      ? red
                                                        : rate < orangeRate ? orange
                                                        : rate < yellowRate ? yellow
                                                                            : green;
}

void UIInGameItem::UpdateTime(float time) {
    // At lerpTime 0.8, a step of 0.1 seconds covers 8% of the gap, for example from 1 to 0.96 if
    // hpBar is at 0.5. The clamp stops a long step from overshooting.
    hpBgBar->value = engine::Lerp(hpBgBar->value, hpBar->value, engine::Clamp01(lerpTime * time));
}

void UIInGame::UpdateScore(int homeScore, int awayScore) {
    homeInGameUI->UpdateScore(homeScore);
    awayInGameUI->UpdateScore(awayScore);
}

void UIInGame::SetPlayerInfo(bool isHome, const ActorInfo& player) {
    (isHome ? homeInGameUI : awayInGameUI)->UpdateInfo(player);
}

void UIInGame::UpdateHpRate(bool isHomeCourt, float curValue, float maxValue, bool isForce) {
    (isHomeCourt ? homeInGameUI : awayInGameUI)->UpdateHp(curValue, maxValue, isForce);
}

void UIInGame::UpdateTime(float time) {
    homeInGameUI->UpdateTime(time);
    awayInGameUI->UpdateTime(time);
}
