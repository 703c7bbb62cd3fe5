// Introduces the opponent of a level, a tower floor or a challenge of the club's president: shows a
// title, then both players, while the match is loaded. Two panels share this view.
#include "config/tables/level_conf.h"
#include "config/tables/tower_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/match_events.h"
#include "data/match/actor_data.h"
#include "data/match/battle_helper.h"
#include "data/match/battle_lv_data.h"
#include "data/match/challenge_data.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "gameserver/share.pb.h"
#include "match/battle_manager.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/opponent/versus.h"
#include "ui/panels/match.h"

namespace {

using Action = std::function<void()>;

struct UIMatchGameLevelProperties : UIViewProperties {
    NODES(engine::SceneObject, mask1);
    NODES(engine::Text, GameTipText, TxtTips);
    NODES(Versus, WaitingPanel);
};

// Base of both panels. A derived class calls ShowTitle() when it is initialized and awaits
// ShowBoth() in its own RunIntroduction(), which adds what only that panel has to wait for.
// Members are reached through this->, because the base class depends on the template parameter.
template <class Declaration>
class OpponentPanel : public UIViewBehaviour<Declaration, UIMatchGameLevelProperties> {
  protected:
    void ShowTitle(const std::string& title) {
        UIMatchGameLevelProperties& nodes = this->Nodes();
        nodes.mask1->SetActive(true);
        nodes.WaitingPanel->Object().SetActive(false);
        nodes.GameTipText->text = title;
        BattleHelper::SetRandomBattleTips(*nodes.TxtTips);
    }
    // Hides the title and shows both players. Returns when they have been visible long enough.
    engine::Task<> ShowBoth(bool hasSounds) {
        const engine::Life life = this->WhileOpen();
        // Reads curFakeInfo while the title still covers the page, so the opponent has to be known
        // before the introduction starts.
        this->Nodes().WaitingPanel->SetPlayers(Datas().actorData->curFakeInfo);
        constexpr int TitleTime = 300;
        // Unscaled time keeps the length the same when the game clock is slowed or stopped. Every
        // wait here is also bound to the life of the open panel.
        co_await engine::Delay(TitleTime, engine::TimeKind::Unscaled, life);
        this->Nodes().mask1->SetActive(false);
        this->Nodes().WaitingPanel->Object().SetActive(true);
        this->Nodes().WaitingPanel->Show(Datas().actorData->curFakeInfo, life);
        if (hasSounds) App::Instance->audioManager->PlaySfx("fight_pop_01");
        // Seconds is 3.5, so Total is 3500: the second sound comes after 1000 ms and the last
        // delay takes the other 2500. With the 300 ms of the title, ShowBoth() takes about 3.8
        // seconds.
        constexpr int UntilSecondSound = 1000, Total = static_cast<int>(Versus::Seconds * 1000);
        co_await engine::Delay(UntilSecondSound, engine::TimeKind::Unscaled, life);
        if (hasSounds) App::Instance->audioManager->PlaySfx("fight_opening_01");
        co_await engine::Delay(Total - UntilSecondSound, engine::TimeKind::Unscaled, life);
    }
};

// Introduces the opponent of a level. Also waits until the map is loaded.
class UIMatchGameLevelPanel : public OpponentPanel<UIMatchGameLevel> {
  public:
    void StartFakeMatch(Action found, Action finished) {
        // Must be cleared before found() is called. If found() starts the loading and the event
        // arrives at once, clearing it later would erase the signal and RunIntroduction() would
        // wait without end.
        isMapLoaded_ = false;
        if (found) found();
        engine::Detach(RunIntroduction(std::move(finished)), "UIMatchGameLevel", WhileOpen());
    }

  private:
    void Internal_Initialize() override {
        const auto* level = LevelConfManager::Get(Datas().battleLvData->challengingLvId);
        // A level that is not in the table gets an empty title instead of failing.
        ShowTitle(level ? fmt::format("第{}关", level->LevelName) : "");
        Listen(EventsDef::ON_MAP_LOAD_FINISH, &UIMatchGameLevelPanel::OnMapLoaded);
    }
    void OnMapLoaded() { isMapLoaded_ = true; }

    // Waits in sequence: the page has its full time, then the map must be loaded, then the
    // timeline. A map that loads faster than the page is shown causes no extra wait, because the
    // flag is already set.
    engine::Task<> RunIntroduction(Action finished) {
        const engine::Life life = WhileOpen();
        co_await ShowBoth(true);
        co_await engine::WaitUntil([this] { return isMapLoaded_; }, life);
        // The callback holds its own copy of the source, so it doesn't refer to this coroutine's
        // locals and may still fire after the panel has closed.
        const engine::CompletionSource<> loaded;
        BattleManager::GetInstance().PreLoadTimeline([loaded] { loaded.SetResult(); });
        co_await loaded.Wait(life);
        // Runs while the panel still covers the screen. Close() comes last, so whatever finished()
        // sets up is not seen too early.
        if (finished) finished();
        // Hides the court until a boss enters. Otherwise, it would be visible for a moment.
        co_await engine::WaitUntil([] { return !Turns::IsWaiting(UiBossShow::Info().name); }, life);
        Close();
    }

    // Set by the map event and polled by RunIntroduction(). StartFakeMatch() resets it for each
    // match.
    bool isMapLoaded_ = false;
};
PANEL(UIMatchGameLevelPanel, StartFakeMatch);

// Unlike the level panel, this one plays no sounds and doesn't wait for the map: finished() is
// called as soon as both players have been shown.
class UIMatchGameLevel_TowerChallengePanel : public OpponentPanel<UIMatchGameLevel_TowerChallenge> {
  public:
    void SetTitle(const std::string& title) { Nodes().GameTipText->text = title; }
    void ShowInfo(const Share::RobotData& robot, Action found, Action finished) {
        // Comes first, because both found() and the introduction may read the opponent's data.
        Datas().actorData->GenRobotInfo(robot);
        if (found) found();
        engine::Detach(RunIntroduction(std::move(finished)), "TowerChallenge", WhileOpen());
    }

  private:
    void Internal_Initialize() override {
        const Configs::TowerConf* const floor = Datas().challengeData->CurFloorBean();
        // Without a current floor the title stays empty. SetTitle() can replace it afterwards.
        ShowTitle(floor ? floor->LayerName : "");
    }
    engine::Task<> RunIntroduction(Action finished) {
        co_await ShowBoth(false);
        if (finished) finished();
        Close();
    }
};
PANEL(UIMatchGameLevel_TowerChallengePanel, SetTitle, ShowInfo);

}  // namespace
