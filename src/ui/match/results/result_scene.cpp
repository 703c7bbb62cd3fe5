/*
 * Prepares the scene behind a result and fills the board in front of it. ShowResultScene() leaves
 * the match and places the character, while ResultBoard shows both players and hands the defeat
 * texts to ResultReason, which hides itself if they name no mistake. Show() and ShowLesson() set
 * the same nodes in opposite ways, so one board can change from either to the other. The opponent
 * is read from curFakeInfo, which must still describe the last match.
 */
#include "ui/match/results/result_scene.h"

#include <algorithm>

#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/guide/plot_data.h"
#include "data/match/actor_data.h"
#include "data/player_datas.h"
#include "data/rewards/shop_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template_words.h"
#include "engine/tasks/log.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/panels/match.h"

COMPONENT(ResultReason);
COMPONENT(ResultBoard);

void ShowResultScene(bool isWin, ResultMood mood) {
    UIGameTips::Close();
    // Without a game scene there is no map to change, but the character still appears.
    if (RVGameScene* scene = RVGameScene::GetInstance()) {
        scene->GetMapLoader()->UnloadBattleScene();
        scene->GetMapLoader()->ChangeBattleLvResultScene(isWin, mood != ResultMood::Plain);
    }
    CharacterStage& stage = CharacterStage::Current();
    stage.EnterGame(false, false);
    stage.ShowCamera(ShowCameraLookatType::ResultLv);
    if (const auto& environment = App::Instance->sceneEnvironmentSystem)
        environment->ApplyEnvironmentForPage(SceneEnvironmentType::Main);
    stage.Play(isWin ? StageClip::Win : StageClip::Lose);
    // Everything below is left out for Quiet: the turn of a sad character and the sound. Plain
    // differs only in the map above.
    if (mood == ResultMood::Quiet) return;
    if (engine::SceneObject* const actor = stage.RotationActor(); actor && !isWin)
        actor->Transform().SetRotation(engine::Quaternion::FromEuler({0, 220, 0}));
    App::Instance->audioManager->PlaySfx(isWin ? "sfx_fight_win" : "sfx_fight_lose");
}

void OfferFirstGift() {
    // If the player has not yet seen the story about the gift, it comes next and makes this offer.
    const bool isStoryDue =
        std::ranges::count(Datas().plotData->triggerPlotIds, PlotData::FirstGiftStory) > 0;
    if (!isStoryDue) Datas().shopDatas->OfferFirstGift();
}

void ResultReason::Show(const DefeatTexts& texts, const char* beginning) {
    // Tests the first character, so an empty mistake hides the box. The texts below are set
    // anyway, but can't be seen.
    Object().SetActive(*texts.mistake);
    TxtReason->text = texts.Reason(beginning);
    // An errand stands in large letters if the player need not play differently.
    const bool hasOnlyErrand = texts.advice.empty();
    // With advice, the errand goes to the smaller line. Without it, the errand moves up and the
    // smaller line is emptied, so that it isn't shown twice.
    TxtAdvice->text = hasOnlyErrand ? texts.errand : texts.advice;
    TxtErrand->text = hasOnlyErrand ? "" : texts.errand;
    for (engine::Text* const text : {TxtAdvice.Get(), TxtErrand.Get()})
        text->Object().SetActive(!text->text.empty());
}

void ResultBoard::Show(bool isWin, int homeScore, int awayScore, const DefeatTexts& texts) {
    ShowPlayer(isWin);
    ShowRival();
    // Drops the texts after a victory, so callers may pass them without checking who has won.
    reasonObj->Show(isWin ? DefeatTexts() : texts);
    // This and the next line undo what ShowLesson() does.
    scores->SetActive(true);
    TxtLesson->Object().SetActive(false);
    // Counts a score up from 0. The text is changed only by the tween, which starts after a short
    // wait.
    const auto count = [](engine::Text* text, int score, bool isBetter) {
        constexpr float Seconds = 0.6f, Wait = 0.25f;
        text->color = *engine::FindColorWord(isBetter ? "white" : "nightText");
        engine::TweenNumber<int>(text, 0, score, Seconds,
                                 [text](int now) { text->text = std::to_string(now); })
            .From(0)
            .Delayed(Wait);
    };
    // The colours follow the outcome, not the numbers: after a victory, the player's score is
    // white and the opponent's is dimmed, whatever the points are.
    count(TxtMeScore.Get(), homeScore, isWin);
    count(TxtOtherScore.Get(), awayScore, !isWin);
}

void ResultBoard::ShowLesson(bool isWin, const std::string& lesson) {
    ShowPlayer(isWin);
    // Empty texts name no mistake, so this hides the box even after a defeat.
    reasonObj->Show({});
    scores->SetActive(false);
    otherObj->SetActive(false);
    TxtLesson->Object().SetActive(true);
    TxtLesson->text = lesson + (isWin ? "过关" : "");
}

void ResultBoard::ShowPlayer(bool isWin) {
    winObj->SetActive(isWin);
    loseObj->SetActive(!isWin);
    meHeadItem->InitSelf();
    myTitleItem->InitSelf();
    TxtMeName->text = Datas().userData->nickName;
}

void ResultBoard::ShowRival() {
    const ActorInfo& rival = Datas().actorData->curFakeInfo;
    otherObj->SetActive(true);
    TxtOtherName->text = rival.nickName;
    otherTitleItem->InitById(rival.titleId);
    // The name and title are already set here. Only the head keeps its former look if the opponent
    // has no id.
    if (rival.id == 0)
        return engine::Log::Error("Result", "the opponent of this result is unknown");
    otherHeadIcon->InitPlayer(rival);
}
