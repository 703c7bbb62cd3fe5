// The search for a duel's opponent: shows changing faces until the opponent is found.
#include "config/tables/rank_score.h"
#include "core/audio/audio_manager.h"
#include "core/timers/timer_system.h"
#include "data/match/actor_data.h"
#include "data/match/battle_helper.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "match/actors/actor_info.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/opponent/versus.h"
#include "ui/panels/match.h"

namespace {

using Action = std::function<void()>;

struct UIMatchGameProperties : UIViewProperties {
    NODES(engine::Button, btnCancel);
    NODES(engine::SceneObject, findingPanel, successText);
    NODES(engine::Text, selfScoreText, findingText, otherNameText, counterText, TxtTips);
    NODES(engine::Rectangle, findingIconTips);
    NODES(UIPlayerMatchItem, selfInfo);
    NODES(PlayerHeadItem, otherHead);
    NODES(Versus, WaitingPanel);
};

class UIMatchGamePanel : public UIViewBehaviour<UIMatchGame, UIMatchGameProperties> {
  public:
    // The opponent is already in curFakeInfo, so the search only takes time. RunSearch() sets the
    // pace, while the other two tasks animate the faces and the dots beside it. All three are
    // bound to the panel's life.
    void StartFakeMatch(Action found, Action finished) {
        // Must be set before ShowRandomFaces() starts, or its loop would end at once.
        // Internal_Initialize() clears it, so this method has to be called after the panel is
        // initialized.
        isSearching_ = true;
        // Also loads the opponent's avatar, so that it can appear together with the name.
        Nodes().WaitingPanel->SetPlayers(Datas().actorData->curFakeInfo);
        engine::Detach(RunSearch(std::move(found), std::move(finished)), "UIMatchGame",
                       WhileOpen());
        engine::Detach(ShowRandomFaces(), "the search", WhileOpen());
        engine::Detach(ShowDots(), "the search", WhileOpen());
    }

  private:
    void Bind() override {
        // Does not cancel the match: it only reveals the opponent early, and RunSearch() keeps its
        // timing.
        BindingClick(Nodes().btnCancel, Sfx::General, [this] { ShowOpponent(); });
    }
    // Undoes what RunSearch() did to the nodes, so that a panel opened again starts with the
    // search and not with the last result.
    void Internal_Initialize() override {
        UIMatchGameProperties& nodes = Nodes();
        isSearching_ = false;
        nodes.btnCancel->Object().SetActive(true);
        nodes.successText->SetActive(false);
        nodes.findingPanel->SetActive(true);
        nodes.WaitingPanel->Object().SetActive(false);
        nodes.otherNameText->text = "";
        nodes.findingText->Object().SetActive(true);
        nodes.findingIconTips->Object().SetActive(true);
        nodes.selfInfo->ShowSelf();
        nodes.selfScoreText->text = std::to_string(Datas().rankData->rankScore);
        App::Instance->audioManager->PlaySfx("fight_opening_01");
        BattleHelper::SetRandomBattleTips(*nodes.TxtTips);
        MoveSearchIcon();
    }

    // Moves the magnifying glass in circles.
    void MoveSearchIcon() {
        // Otherwise a tween left from an earlier opening would move the same icon.
        searchIconTween_.Kill();
        // A full turn in radians. The icon starts at (12, 0) and is at (0, 12) after a quarter
        // turn, or half a second.
        constexpr float Turn = 6.2831853f, Radius = 12, Seconds = 2;
        searchIconTween_ = engine::TweenNumber<float>(
            &Nodes().Object(), 0, Turn, Seconds,
            [icon = Nodes().findingIconTips.Get()](float angle) {
                icon->anchoredPosition = {Radius * std::cos(angle), Radius * std::sin(angle)};
            });
        // Linear easing keeps the speed even, and since a full turn ends where it began, the loop
        // restarts without a jump.
        searchIconTween_.Eased(engine::Ease::Linear).Looped();
    }

    engine::Task<> ShowRandomFaces() {
        const engine::Life life = WhileOpen();
        // The flag is checked after each delay, so once ShowOpponent() has cleared it, no further
        // random face replaces the real one.
        while (isSearching_) {
            Nodes().otherHead->InitByUrl(UserDatas::GenFakeAvatarUrl());
            co_await engine::Delay(200, engine::TimeKind::Unscaled, life);
        }
    }
    engine::Task<> ShowDots() {
        const engine::Life life = WhileOpen();
        // The search also goes on after the player has asked to see the opponent.
        for (std::size_t step = 0; Nodes().findingText->Object().ActiveSelf(); ++step) {
            Nodes().findingText->text = "搜索对手中" + std::string(step % 3 + 1, '.');
            co_await engine::Delay(500, engine::TimeKind::Unscaled, life);
        }
    }
    // Runs a second time if the player pressed the button before the search ended, which merely
    // sets the name and face again.
    void ShowOpponent() {
        const ActorInfo& rival = Datas().actorData->curFakeInfo;
        isSearching_ = false;
        Nodes().otherNameText->text = rival.nickName;
        Nodes().otherHead->InitByUrl(rival.headUrl);
    }

    // Takes the callbacks by value, because the task outlives the call that started it.
    engine::Task<> RunSearch(Action found, Action finished) {
        const engine::Life life = WhileOpen();
        // Unscaled time keeps the search and the countdown running at the same speed when the game
        // is slowed or paused.
        const auto wait = [&](float seconds) {
            return engine::Delay(static_cast<int>(seconds * 1000), engine::TimeKind::Unscaled,
                                 life);
        };
        const Configs::RankScore* const rank =
            RankData::GetRankScoreConf(Datas().rankData->rankScore);
        // A score without a row in the rank table gives no waiting time, so the opponent is found
        // at once.
        co_await wait(rank ? static_cast<float>(rank->MatchTime) : 0);
        // Either callback may be empty, and calling an empty std::function would throw.
        if (found) found();
        ShowOpponent();
        searchIconTween_.Kill();
        Nodes().findingIconTips->Object().SetActive(false);
        Nodes().findingText->Object().SetActive(false);
        Nodes().successText->SetActive(true);
        Nodes().btnCancel->Object().SetActive(false);
        co_await wait(1);

        Nodes().findingPanel->SetActive(false);
        Nodes().WaitingPanel->Object().SetActive(true);
        Nodes().WaitingPanel->Show(Datas().actorData->curFakeInfo, life);
        // Shows 3, 2 and 1 for a second each and 0 for the rest, so that the countdown lasts
        // Versus::Seconds in all: if that were 3.5, the 0 would stay for half a second.
        for (int left = 3; left >= 0; --left) {
            Nodes().counterText->text = std::to_string(left);
            co_await wait(left > 0 ? 1 : Versus::Seconds - 3);
        }
        // Called before Close(), while the panel still covers the screen and the life of this task
        // has not ended.
        if (finished) finished();
        Close();
    }

    bool isSearching_ = false;
    engine::Tween searchIconTween_;
};
PANEL(UIMatchGamePanel, StartFakeMatch);

}  // namespace
