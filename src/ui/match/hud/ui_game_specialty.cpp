/*
 * Draws the state of a drill, read anew from the running match logic at each update. SetOpenState
 * copies the star requirements and draws once. After that, OnFrame polls the time left, while
 * RefreshScore waits for the score event and returns early if no requirements have been copied or
 * no drill runs.
 */
#include "ui/match/hud/ui_game_specialty.h"

#include "config/tables/specialized_training_conf.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/scene/component_type.h"
#include "match/battle_manager.h"
#include "match/modes/specialized_training_logic.h"

COMPONENT(UIGameSpecialty);

namespace {

// Null if the match has no logic or another kind, so callers check the result.
const RVSpecializedTrainingLogic* Drill() {
    return dynamic_cast<const RVSpecializedTrainingLogic*>(BattleManager::GetInstance().Logic());
}

}  // namespace

void UIGameSpecialty::OnRegister() {
    Events().Register(EventsDef::ON_SPECIALTY_SCORE_CHANGE, this, &UIGameSpecialty::RefreshScore);
}

void UIGameSpecialty::SetOpenState() {
    Object().SetActive(BattleManager::GetInstance().gameType == GameType::SpecializeTraining);
    Show();
}

void UIGameSpecialty::Show() {
    const RVSpecializedTrainingLogic* const drill = Drill();
    if (!drill) return;
    scoresList_ = drill->conf.StarCondition;
    // Gives one entry per text. A missing requirement becomes 0, which counts as reached from the
    // start.
    scoresList_.resize(3);
    for (std::size_t i = 0; i < 3; ++i)
        enabledTextArray.at(i)->text = disabledTextArray.at(i)->text =
            std::to_string(scoresList_[i]);
    RefreshScore();
}

void UIGameSpecialty::OnFrame() {
    if (const RVSpecializedTrainingLogic* const drill = Drill())
        countDownText->text = fmt::format("倒计时：{}", static_cast<int>(drill->LeftTime()));
}

void UIGameSpecialty::RefreshScore() {
    const RVSpecializedTrainingLogic* const drill = Drill();
    if (scoresList_.empty() || !drill) return;
    const int hits = drill->hitNum;
    progressImg->fillAmount = Progress(hits, scoresList_);
    for (std::size_t i = 0; i < scoresList_.size(); ++i) {
        enabledTextArray.at(i)->Object().SetActive(hits >= scoresList_[i]);
        disabledTextArray.at(i)->Object().SetActive(hits < scoresList_[i]);
    }
    const bool isSmash = drill->conf.TrainType == Configs::Train::SmashTrain;
    hitCountText->text = fmt::format("{}：{}", isSmash ? "扣杀计数" : "精准击球计数", hits);
}

float UIGameSpecialty::Progress(int hits, const std::vector<int>& stars) {
    float done = 0;
    int lower = 0;
    for (const int upper : stars) {
        // With stars 5, 10, 20 and 12 hits, two parts are full and the third is 2 / 10 full: 2.2 /
        // 3, about 0.73. From 0 hits up, hits >= lower holds here, so the divisor is positive.
        if (hits < upper)
            return (done + engine::Clamp01(static_cast<float>(hits - lower) /
                                           static_cast<float>(upper - lower))) /
                   static_cast<float>(stars.size());
        ++done;
        lower = upper;
    }
    return 1;
}

const char* UIGameSpecialty::WhatCounts(const Configs::SpecializedTrainingConf& drill) {
    return drill.TrainType == Configs::Train::SmashTrain ? "扣进亮区算1球" : "打进亮区算1球";
}
