// The banners over a match: start, match point and deuce.
#include "config/tables/tutorial_level.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "core/timers/timer_system.h"
#include "engine/tasks/clock.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "ui/framework/behaviours/ui_play_animation.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

using engine::Ref;

namespace {

struct UIIngamePopupTipsProperties : UIViewProperties {
    NODES(UIPlayAnimation, Replay, go, MatchPoint, Playoff);
    NODES(engine::Text, textWin, TxtMatch, TxtMatchInfo, name, score);
    NODES(engine::Image, ImageMyLeft, ImageOtherLeft);
    NODES(PlayerHeadItem, headItem);
    NODES(PlayerTitleItem, titleItem);
};

constexpr engine::Color MyColor{0x1D / 255.0f, 0x7E / 255.0f, 0xE2 / 255.0f};
constexpr engine::Color OpponentColor{0xE7 / 255.0f, 0x47 / 255.0f, 0x55 / 255.0f};

class UIIngamePopupTipsPanel
    : public MatchPanel<UIIngamePopupTips, UIIngamePopupTipsProperties, MatchBanners> {
  public:
    // The player can serve while a banner still waits, for example for the scoreboard. The banner
    // then stays closed, because it would stop the shuttle.
    UIIngamePopupTipsPanel() {
        ListenAlways(EventsDef::ON_BATTLE_SERVE, &UIIngamePopupTipsPanel::OnServe);
    }

  private:
    void GameStart() override {
        Open([this] { ShowStart(); }, EndStart);
    }
    void ShowMatchPoint(bool isHome) override {
        Open([this, isHome] { ShowWhoseMatchPoint(isHome); });
    }
    void ShowPlayOff() override {
        Open([this] { SetShown(Nodes().Playoff, true); });
    }

    void Bind() override {
        Nodes().Replay->BindFinish([this] { SetShown(Nodes().go, true); });
        for (const auto* const banner : {&Nodes().go, &Nodes().MatchPoint, &Nodes().Playoff})
            (*banner)->BindFinish([this] { Close(); });
    }
    void Internal_Initialize() override {
        for (const auto* const banner :
             {&Nodes().Replay, &Nodes().go, &Nodes().MatchPoint, &Nodes().Playoff})
            SetShown(*banner, false);
        openedAt_ = engine::Clock::UnscaledTime();
        Listen(EventsDef::ON_CLICK_ANY, &UIIngamePopupTipsPanel::Skip);
    }
    void OnServe() {
        StopWaiting();
        if (State() == UIState::Open) Close();
    }
    // A tap closes the banner, so that the player can serve at once. A tap right after the banner
    // has appeared was meant for the court.
    void Skip() {
        constexpr double ReactionTime = 0.3;  // seconds
        if (engine::Clock::UnscaledTime() - openedAt_ >= ReactionTime) Close();
    }
    void Close() override {
        IUIViewBehaviour::Close();
        if (std::exchange(isStart_, false)) EndStart();
    }

    // Shows or hides a banner. Restarts its animation if it is already visible.
    static void SetShown(const Ref<UIPlayAnimation>& banner, bool isShown) {
        banner->Object().SetActive(false);
        banner->Object().SetActive(isShown);
    }

    void ShowStart() {
        isStart_ = true;
        SetShown(Nodes().Replay, true);
        const BattleManager& manager = BattleManager::GetInstance();
        // Lessons have no score.
        if (const Configs::TutorialLevel* const lesson = manager.Plan().lesson)
            Nodes().textWin->text = fmt::format("用{}得{}分", lesson->LevelName, lesson->Frequency);
        else if (manager.Logic())
            Nodes().textWin->text =
                fmt::format("赢得{}分获胜", manager.Logic()->statisticsMgr.scoreMax);
        const auto playSound = [] { App::Instance->audioManager->PlaySfx("fight_pop_01"); };
        playSound();
        App::Instance->timerSystem->GetTimer(WhileOpen(), playSound, 1);
    }

    static void EndStart() {
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        if (logic && logic->curState == GameState::READY && logic->gameData.isHomeCourtServe) {
            MatchHud::Current().FadeInServeTips(false);
            MatchHud::Current().ShowServeTips();
        }
        Dispatch(EventsDef::ON_INGAME_TIPS_POPUP);
    }

    void ShowWhoseMatchPoint(bool isHome) {
        SetShown(Nodes().MatchPoint, true);
        const BattleManager& manager = BattleManager::GetInstance();
        const ActorInfo& player = isHome ? manager.myInfo : manager.rivalInfo;
        Nodes().ImageMyLeft->Object().SetActive(isHome);
        Nodes().ImageOtherLeft->Object().SetActive(!isHome);
        Nodes().TxtMatch->color = Nodes().TxtMatchInfo->color = isHome ? MyColor : OpponentColor;
        Nodes().name->text = player.nickName;
        Nodes().score->text = fmt::format("奖杯 {}", player.score);
        // Trophies only matter in ranked matches. Other opponents have a negative score.
        Nodes().score->Object().SetActive(manager.rivalInfo.score >= 0);
        Nodes().titleItem->InitById(player.titleId);
        isHome ? Nodes().headItem->InitSelf() : Nodes().headItem->InitPlayer(player);
    }

    double openedAt_ = 0;   // in real time
    bool isStart_ = false;  // the start banner is open; the serve hint follows
};
PANEL(UIIngamePopupTipsPanel);

}  // namespace
