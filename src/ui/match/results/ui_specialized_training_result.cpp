// The result of a drill: the hits, the stars and the rewards.
#include <algorithm>

#include "config/tables/specialized_training_conf.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "data/growth/errand.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/log.h"
#include "engine/ui/slider.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/hud/ui_game_specialty.h"
#include "ui/match/results/defeat_texts.h"
#include "ui/match/results/result_rewards.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/match.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::SpecializedTrainingConf;

// Presents the outcome of a drill: the mood of the scene, a win or lose block, the reason for the
// misses, the number of hits, the rewards and the stars. The panel takes the drill's id and the
// hits from SpecialtyHelper, finds the drill in the table and passes its goals and rewards on to
// ShowReason, ShowRewards and ShowStars. Bar, number and stars run as separate animations that are
// matched only through BarSeconds and Stars, so a change to either shifts them all. Closing the
// panel leads to the lobby, where the drill page opens and the reward flies in.
constexpr int Stars = 3;
constexpr float BarSeconds = 1.2f;  // time in which the empty bar is filled

class UISpecializedTrainingStar : public engine::BoundComponent {
  public:
    // An earned star appears when the progress bar has reached it.
    void Show(int index, int goal, bool isEarned) {
        goalText->text = std::to_string(goal);
        litImg->Object().SetActive(isEarned);
        // Stops a sequence left from an earlier call. This comes before the early return, so that
        // a star that is no longer earned isn't animated either.
        engine::KillTweens(litImg.Get());
        if (!isEarned) return;
        constexpr float ShrinkSeconds = 0.3f;
        // The image is active already but has no size, which hides it until its turn comes.
        litImg->Transform().SetLocalScale({0, 0, 1});
        // Star 0 waits 1.2 * 1 / 3 = 0.4 seconds, star 1 waits 0.8 and star 2 waits 1.2. The star
        // then jumps to 2.4 times its size, plays its own sound (sfx_star_1 for index 0) and
        // shrinks to normal size.
        engine::Sequence(litImg.Get())
            .Interval(BarSeconds * static_cast<float>(index + 1) / Stars)
            .Call([this, index] {
                litImg->Transform().SetLocalScale({2.4f, 2.4f, 1});
                App::Instance->audioManager->PlaySfx(fmt::format("sfx_star_{}", index + 1));
            })
            .Append(TweenScale(litImg.Get(), 1, ShrinkSeconds).Eased(engine::Ease::OutBack));
    }

  private:
    NODES(engine::Image, litImg);
    NODES(engine::Text, goalText);
};
COMPONENT(UISpecializedTrainingStar);

class UISpecializedTrainingResultItem : public engine::BoundComponent {
  public:
    void Show(const CommonAwardItem& reward, int goal, bool isReached) {
        ShowAward(*cell, reward, !isReached);  // dims rewards that were not earned
        cell->SetCompleteState(isReached);
        descText->text = fmt::format("完成{}球", goal);
    }

  private:
    NODES(UICommonAwardItem, cell);
    NODES(engine::Text, descText);
};
COMPONENT(UISpecializedTrainingResultItem);

struct UISpecializedTrainingResultProperties : UIViewProperties {
    NODES(engine::Button, CloseBtn);
    NODES(engine::Slider, ProgressImg);
    NODES(engine::Text, LvText, HitNumText, rewardText);
    NODES(engine::SceneObject, winObj, loseObj);
    NODES(ResultReason, reasonObj);
    NODE_LIST(UISpecializedTrainingStar, stars);
    // The first items show the basic reward of the drill, the others the rewards for its stars.
    NODE_LIST(UISpecializedTrainingResultItem, rewardItems);
};

class UISpecializedTrainingResultPanel
    : public UIViewBehaviour<UISpecializedTrainingResult, UISpecializedTrainingResultProperties> {
    void Bind() override {
        BindingClick(Nodes().CloseBtn, Sfx::General, [this] {
            Close();
            // Captures nothing from the panel, which is closed by now. The reward is read from the
            // helper when the lobby is reached.
            BackToLobby([] {
                SpecialtyHelper::Instance().OpenUISpecialty();
                FlyToLobby(SpecialtyHelper::Instance().reward);
            });
        });
    }

    void Internal_Initialize() override {
        const int drillId = SpecialtyHelper::Instance().spacialtyId;
        const int hits = SpecialtyHelper::Instance().hitNum;
        const SpecializedTrainingConf* const drill = SpecializedTrainingConfManager::Get(drillId);
        // An unknown drill counts as not earned, so the scene still appears in its plain mood
        // before the function gives up below.
        const bool hasEarned = drill && HasEarned(*drill, hits);
        ShowResultScene(true, hasEarned ? ResultMood::Full : ResultMood::Plain);
        if (!drill)
            return engine::Log::Error("Result", "the table SpecializedTrainingConf has no drill {}",
                                      drillId);
        Nodes().winObj->SetActive(hasEarned);
        Nodes().loseObj->SetActive(!hasEarned);
        ShowReason(*drill, hasEarned ? LostBy::Nothing : SpecialtyHelper::Instance().missedMostBy);
        const bool isSmash = drill->TrainType == Configs::Train::SmashTrain;
        Nodes().LvText->text = fmt::format("难度{}", drill->Difficulty);
        // The tween of the number is registered under the panel's nodes. Stopping it first keeps
        // two counts from writing to the same text.
        engine::KillTweens(&Nodes());
        // The count takes the full BarSeconds for any number of hits, unlike the bar, whose time
        // shrinks with its progress.
        engine::TweenNumber<int>(&Nodes(), 0, hits, BarSeconds,
                                 [text = Nodes().HitNumText.Get(), isSmash](int now) {
                                     text->text = fmt::format(
                                         "{}{}", isSmash ? "扣杀球数：" : "精准击球数：", now);
                                 })
            .From(0);
        ShowRewards(*drill, hits);
        ShowStars(drill->StarCondition, hits);
    }

    // Returns whether the player has earned a reward or a star.
    static bool HasEarned(const SpecializedTrainingConf& drill, int hits) {
        const std::vector<int>& goals = drill.StarCondition;
        // The first star goal stands for all of them, so the goals must be listed in ascending
        // order. With a guarantee of 10 and goals 8, 12 and 15, 8 hits are enough.
        return hits >= drill.GuaranteeNumber || (!goals.empty() && hits >= goals.front());
    }

    // Shows why most shuttles have not counted, and what helps.
    void ShowReason(const SpecializedTrainingConf& drill, LostBy reason) {
        const bool isExhausted = reason == LostBy::Exhausted;
        // The errand's text is fetched only if the player was exhausted; other reasons pass an
        // empty one.
        DefeatTexts texts =
            DefeatTextsFor(reason, isExhausted ? Errand::TextForNextMatch(true) : "");
        // Replaces all the texts, whereas the case of late hits below changes just the advice and
        // keeps the rest.
        if (reason == LostBy::Aside)
            texts = {
                "没进亮区", "",
                drill.TrainType == Configs::Train::SmashTrain ? "顺着箭头往下划" : "对准亮区划",
                ""};
        // The target may be anywhere, and too far away for quick swipes.
        if (reason == LostBy::Late) texts.advice = "光圈快合拢就划";
        Nodes().reasonObj->Show(texts, "差在");
    }

    void ShowRewards(const SpecializedTrainingConf& drill, int hits) {
        Nodes().rewardText->text = fmt::format("训练奖励 · {}", UIGameSpecialty::WhatCounts(drill));
        std::vector<CommonAwardItem> rewards =
            Awards(drill.BasicRewardId, drill.BasicRewardQuantity);
        // Builds goals that run parallel to the rewards: every basic reward needs the guaranteed
        // hits, and each star reward needs the goal of its star. Two basic rewards with a
        // guarantee of 5 and star goals of 8, 12 and 15 give 5, 5, 8, 12, 15.
        std::vector<int> goals(rewards.size(), drill.GuaranteeNumber);
        std::ranges::copy(drill.StarCondition, std::back_inserter(goals));
        std::ranges::copy(Awards(drill.StarRewardId, drill.StarRewardQuantity),
                          std::back_inserter(rewards));
        // The table may list more goals than rewards or the reverse. The shorter length keeps both
        // indexes in range.
        const std::size_t count = std::min(rewards.size(), goals.size());
        // Walks over the cells that the panel has, not over the rewards: spare cells are hidden,
        // and rewards beyond the last cell aren't shown.
        for (std::size_t i = 0; i < Nodes().rewardItems.Parts().size(); ++i) {
            UISpecializedTrainingResultItem& item = *Nodes().rewardItems.Parts()[i];
            item.Object().SetActive(i < count);
            if (i < count) item.Show(rewards[i], goals[i], hits >= goals[i]);
        }
    }

    void ShowStars(const std::vector<int>& goals, int hits) {
        for (int i = 0; i < Nodes().stars.Count(); ++i) {
            // A drill may define fewer goals than the panel has stars. The check also guards the
            // access to goals below.
            const bool hasStar = i < std::ssize(goals);
            Nodes().stars[i].Object().SetActive(hasStar);
            if (hasStar) Nodes().stars[i].Show(i, goals[i], hits >= goals[i]);
        }
        const float progress = UIGameSpecialty::Progress(hits, goals);
        engine::Slider* const bar = Nodes().ProgressImg.Get();
        // The time grows with the progress, so the bar moves at the same speed for any result: a
        // progress of 0.5 takes 0.6 seconds. The linear easing matters too, since the stars light
        // up at evenly spaced times.
        TweenProperty(bar, &engine::Slider::Value, &engine::Slider::SetValue, progress,
                      BarSeconds * progress)
            .From(0)
            .Eased(engine::Ease::Linear);
    }
};
PANEL(UISpecializedTrainingResultPanel);

}  // namespace
