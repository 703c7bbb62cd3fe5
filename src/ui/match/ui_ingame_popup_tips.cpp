// The banners over a match: its start, match points and deuce.
#include "config/tables/tutorial_level.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/match_events.h"
#include "core/events/tell.h"
#include "core/timers/timer_system.h"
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

// Each channel is a byte divided by 255, so 0x1D, which is 29, becomes about 0.114.
constexpr engine::Color MyColor{0x1D / 255.0f, 0x7E / 255.0f, 0xE2 / 255.0f};
constexpr engine::Color OpponentColor{0xE7 / 255.0f, 0x47 / 255.0f, 0x55 / 255.0f};

class UIIngamePopupTipsPanel
    : public MatchPanel<UIIngamePopupTips, UIIngamePopupTipsProperties, MatchBanners> {
    enum class IngamePopupTips { GameStart, ShowMatchPoint, ShowPlayOff };

    void GameStart() override { Show(IngamePopupTips::GameStart); }
    void ShowMatchPoint(bool isHome) override {
        // Has to be set before Show, because opening the panel leads to ShowWhoseMatchPoint, which
        // reads it.
        isShowMyInfo_ = isHome;
        Show(IngamePopupTips::ShowMatchPoint);
    }
    void ShowPlayOff() override { Show(IngamePopupTips::ShowPlayOff); }

    void Show(IngamePopupTips type) {
        // Stored first, because both ways below decide by it what to do.
        ingameTipType_ = type;
        // A panel that has failed before is not opened again. The failure path is taken directly,
        // so that a start still comes to its end.
        if (State() == UIState::Failed)
            Internal_InitializeFailed();
        else
            Open();
    }

    void Internal_InitializeFailed() override {
        // Other code waits only for the end of the start, namely for the serve tips and the event.
        // A match point or deuce banner that cannot be shown is simply left out.
        if (ingameTipType_ == IngamePopupTips::GameStart) EndStart();
    }

    void Internal_Initialize() override {
        const auto close = [this] { Close(); };
        // The start has two animations in a row: the end of Replay starts go, and the end of go
        // closes the panel and calls EndStart. The other two banners only close it.
        Nodes().Replay->BindFinish([this] { Play(Nodes().go, true); });
        Nodes().go->BindFinish([this] {
            Close();
            EndStart();
        });
        Nodes().MatchPoint->BindFinish(close);
        Nodes().Playoff->BindFinish(close);

        // All four are reset, so that nothing from an earlier banner stays visible. For a start,
        // ShowStart turns Replay on afterwards, while go waits for the end of Replay.
        Play(Nodes().go, false);
        Play(Nodes().Replay, false);
        Play(Nodes().MatchPoint, ingameTipType_ == IngamePopupTips::ShowMatchPoint);
        Play(Nodes().Playoff, ingameTipType_ == IngamePopupTips::ShowPlayOff);
        if (ingameTipType_ == IngamePopupTips::GameStart)
            ShowStart();
        if (ingameTipType_ == IngamePopupTips::ShowMatchPoint) ShowWhoseMatchPoint();
    }

    // From its beginning, even when it is there already.
    static void Play(const Ref<UIPlayAnimation>& banner, bool isShown) {
        banner->Object().SetActive(false);
        banner->Object().SetActive(isShown);
    }

    void ShowStart() {
        Play(Nodes().Replay, true);
        const BattleManager& manager = BattleManager::GetInstance();
        // A lesson asks for a number of repetitions, so a Frequency of 3 gives "完成3次" and the name
        // of the lesson. In other matches a scoreMax of 11 gives "赢得11分获胜". With neither a lesson
        // nor the logic, the text stays as it is.
        if (const Configs::TutorialLevel* const lesson = manager.Plan().lesson)  // without points
            Nodes().textWin->text = fmt::format("完成{}次{}", lesson->Frequency, lesson->LevelName);
        else if (manager.Logic())
            Nodes().textWin->text =
                fmt::format("赢得{}分获胜", manager.Logic()->statisticsMgr.scoreMax);
        const auto playSound = [] { App::Instance->audioManager->PlaySfx("fight_pop_01"); };
        playSound();
        // The same sound is played twice, at once and again a second later. The lambda captures
        // nothing, so it can be copied into the timer.
        App::Instance->timerSystem->GetTimer(GetLife(), playSound, 1);
    }

    static void EndStart() {
        // The player may have served meanwhile.
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        // The tips make sense only while the serve is still due and belongs to the player's side,
        // which is the home side.
        if (logic && logic->curState == GameState::READY && logic->gameData.isHomeCourtServe) {
            MatchHud::Current().FadeInServeTips(false);
            MatchHud::Current().ShowServeTips();
        }
        // Sent in any case, even without the logic or when the rally is already running, so that
        // listeners learn that the start is over.
        Tell(EventsDef::ON_INGAME_TIPS_POPUP);
    }

    void ShowWhoseMatchPoint() {
        const BattleManager& manager = BattleManager::GetInstance();
        // One reference picks the player, so the name, score and title below cannot come from
        // different sides.
        const ActorInfo& player = isShowMyInfo_ ? manager.myInfo : manager.rivalInfo;
        Nodes().ImageMyLeft->Object().SetActive(isShowMyInfo_);
        Nodes().ImageOtherLeft->Object().SetActive(!isShowMyInfo_);
        Nodes().TxtMatch->color = Nodes().TxtMatchInfo->color =
            isShowMyInfo_ ? MyColor : OpponentColor;
        Nodes().name->text = player.nickName;
        Nodes().score->text = std::to_string(player.score);
        Nodes().titleItem->InitById(player.titleId);
        // The player's own head needs no address. An opponent without one leaves the picture
        // unchanged.
        if (isShowMyInfo_)
            Nodes().headItem->InitSelf();
        else if (!player.headUrl.empty())
            Nodes().headItem->InitByUrl(player.headUrl);
    }

    // Says which banner is due. It outlives the call to Show because Internal_Initialize reads it
    // when the panel opens.
    IngamePopupTips ingameTipType_ = IngamePopupTips::GameStart;
    bool isShowMyInfo_ = false;
};
PANEL(UIIngamePopupTipsPanel);

}  // namespace
