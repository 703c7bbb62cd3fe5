// The HUD of a match: score, stamina, hints, signs over the players, and the button to leave.
// Passes the calls of MatchHud on to its widgets.
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "core/utils/pause_utils.h"
#include "engine/tasks/step.h"
#include "login/isdk.h"
#include "match/battle_manager.h"
#include "match/match_guide.h"
#include "match/player_facts.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/tip_view.h"
#include "match_view/hud/ui_hit_strength.h"
#include "match_view/hud/ui_single_finish_tips.h"
#include "match_view/hud/ui_smash_tips.h"
#include "match_view/play/swipe_handler.h"
#include "ui/framework/behaviours/fade_in_from_bottom.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/match/hud/ui_coach_skill_in_game.h"
#include "ui/match/hud/ui_game_specialty.h"
#include "ui/match/hud/ui_in_game.h"
#include "ui/match/hud/ui_score.h"
#include "ui/match/hud/ui_swip_com.h"
#include "ui/match/match_panels.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

using engine::Ref;

namespace {

struct UIGameTipsProperties : UIViewProperties {
    NODES(engine::CanvasGroup, content);
    NODES(engine::Button, btnExist);
    NODES(engine::SceneObject, serveTips);
    NODES(SwipeHandler, swipeHandler);
    NODES(UIInGame, uiInGame);
    NODES(UIScore, scoreShow);
    NODES(UIHitStrength, hitStrength);
    NODES(TipView, TextLayer);
    NODES(FadeInFromBottom, fadeCom);
    NODES(UISwipCom, handSwip);
    NODES(UISmashTips, smashTip);
    NODES(UISingleFinishTips, singleFinishTips);
    NODES(UIGameSpecialty, specialty);
    NODES(UICoachSkillInGame, coachSkill);
};

RVGameLogic* Logic() {
    return BattleManager::GetInstance().Logic();
}

bool IsDrill() {
    return BattleManager::GetInstance().gameType == GameType::SpecializeTraining;
}

bool IsSmash(SlideType type) {
    using enum SlideType;
    return type == Smash || type == SmashL || type == SmashR;
}

class UIGameTipsPanel : public MatchPanel<UIGameTips, UIGameTipsProperties, MatchHud> {
  public:
    UIGameTipsPanel() {
        engine::During(engine::Phase::Late).Add(GetLife(), [this] {
            if (IsInit()) Nodes().content->alpha = IsStoryComing() ? 0 : 1;
        });
    }

  private:
    void Internal_Initialize() override {
        // Hides the HUD while the match is loading, because the panel that introduces the opponent
        // is still visible.
        ShowContent(BattleManager::GetInstance().isInBattle);
        Nodes().serveTips->SetActive(isAutoFadeIn_);
        isAutoFadeIn_ ? ShowHand() : Nodes().fadeCom->Hide();
        isHandWanted_ = isAutoFadeIn_;
        Nodes().handSwip->SelectTip(readyShowType_);
        Nodes().smashTip->OpenCircle(false);
        Nodes().scoreShow->Init();
        Nodes().coachSkill->OnOpen();
        Nodes().specialty->SetOpenState();
        if (const RVGameLogic* const logic = Logic()) ShowMatch(*logic);
        // Drills and lessons have no score. After a lesson, the bar appears until the result opens.
        const bool hasScore = BattleManager::GetInstance().gameType == GameType::Normal;
        for (const auto& side : {Nodes().uiInGame->homeInGameUI, Nodes().uiInGame->awayInGameUI})
            side->scoreText->Object().SetActive(hasScore);
        Nodes().uiInGame->awayInGameUI->Object().SetActive(!IsDrill());
        ShowBar(true);
    }

    // Shows the players and the score that the match has reported before this view was created.
    void ShowMatch(const RVGameLogic& logic) {
        constexpr int Experienced = 200;
        Nodes().handSwip->Object().SetActive(PlayerFacts::Current().HighestRankScore() <
                                             Experienced);
        for (const auto& actor : logic.actorMgr.actorMap)
            ShowPlayer(actor->isHomeCourt, actor->actorInfo);
        Nodes().uiInGame->UpdateScore(logic.statisticsMgr.homeCourtScore,
                                      logic.statisticsMgr.awayCourtScore);
    }
    void ShowPlayer(bool isHome, const ActorInfo& player) {
        Nodes().uiInGame->SetPlayerInfo(isHome, player);
        Nodes().scoreShow->InitPlayerInfo(isHome, player);
    }

    void Bind() override {
        BindingClick(Nodes().btnExist, Sfx::General, [this] { OnClickExist(); });
        Nodes().coachSkill->Init();
        Nodes().specialty->OnRegister();
        ListenAlways(EventsDef::ON_CLICK_GUIDE_6, &UIGameTipsPanel::OnClickPos);
        ListenAlways(EventsDef::ON_GAME_STATE_READY, &UIGameTipsPanel::OnGameReady);
        ListenAlways(EventsDef::ON_BATTLE_END, &UIGameTipsPanel::OnBattleEnd);
    }

    // Returns whether a story is open or will open in a moment. If the HUD were visible until then,
    // it would flash between the loading screen or the scoreboard and the story.
    static bool IsStoryComing() {
        if (UIStory::IsOpen()) return true;
        const std::string_view story = UIStory::Info().name;
        // The story waits in this queue for a frame, and then for its turn.
        const auto& queue = App::Instance->uiQueueModule;
        const bool isWaiting =
            Turns::IsWaiting(story) ||
            (queue && !queue->IsQueueEmptyByUid(UIQueueDefine::IMMEDIATE_OPEN_VIEW));
        return isWaiting && Turns::IsFreeFor(story);
    }

    void Close() override {
        IUIViewBehaviour::Close();
        CloseBoard();
        HideServeTips();
        if (IsInit()) {
            Nodes().coachSkill->OnClose();
            // Removes the serve sign. It is still there if the player leaves before serving, and
            // would appear in the next match.
            Nodes().TextLayer->RemoveAll();
        }
        // Closes panels that may still wait to open. Otherwise they would open after the match.
        UiBossShow::Close();
        UiBossCome::Close();
        UIKill::Close();
        UIIngamePopupTips::Close();
        if (!question_.expired()) UIPopupTip::Close();  // the dialog that asks whether to leave
    }

    void OnClickPos(engine::Vector2 position) { Nodes().swipeHandler->CheckOnClickPanel(position); }
    void OnGameReady() {
        Nodes().singleFinishTips->Ready();
        isSwipeMeasured_ = false;  // a late swipe of the last rally may still wait for a hit
    }
    // Hides what belongs to the last rally. The panel stays open until the result appears.
    void OnBattleEnd() {
        UpdateStrength();
        Nodes().smashTip->OpenCircle(false);
        Nodes().singleFinishTips->Ready();
        FadeServeTips(false, true);
        // Banners that still wait would be closed by the result at once.
        UIKill::Close();
        Nodes().coachSkill->DropWaitingBanners();
    }

    void OnClickExist() {
        const auto question = std::make_shared<int>();
        question_ = question;
        UIPopupTip::ShowTips(
            "提示", "是否退出比赛？",
            [this, question, life = GetLife()] {
                if (!life.Ended()) GiveUp();
            },
            nullptr, true);
    }

    void GiveUp() {
        BattleManager& manager = BattleManager::GetInstance();
        if (!manager.isInBattle) return;  // the match ended while the dialog was open
        UIStory::Close();                 // also cancels a story that has not opened yet
        Logic()->GiveUp();
        if (manager.isInBattle) manager.OnGameFinish();
        Close();
    }

    // The functions from here to the end implement MatchHud. The match calls them.
    void Open(std::function<void()> opened) override { IUIViewBehaviour::Open(std::move(opened)); }
    void UpdateTime(float time) override {
        if (!IsInit()) return;
        UpdateHand();
        Nodes().handSwip->SetRhythm(Rhythm());
        UpdateStrength();
        Nodes().hitStrength->UpdateTime();
        Nodes().uiInGame->UpdateTime(time);
        Nodes().smashTip->UpdateTime(time);
    }

    void SetPlayerInfo(bool isHome, const ActorInfo& player) override {
        if (IsInit()) ShowPlayer(isHome, player);
    }
    void UpdateScore(int home, int away) override {
        if (IsInit()) Nodes().uiInGame->UpdateScore(home, away);
    }
    void BoardCastScore(int home, int away) override {
        if (!IsInit()) return;
        board_ = std::make_unique<Board>();
        board_->home = home;
        board_->away = away;
        engine::Detach(ShowBoard(), "the score board", board_->GetLife());
    }
    engine::Task<> ShowBoard() {
        const engine::Life life = board_->GetLife();
        const Turns::Turn turn = co_await Turns::Take(Turns::ScoreBoard, life);
        ShowBar(false);
        Nodes().uiInGame->UpdateScore(board_->home, board_->away);
        co_await Nodes().scoreShow->BoardCastScore(board_->home, board_->away, life);
        ShowBar(true);
    }
    void CloseBoard() {
        const auto board = std::exchange(board_, nullptr);
        if (!board || !IsInit()) return;
        Nodes().scoreShow->Skip(board->home, board->away);
        Nodes().uiInGame->UpdateScore(board->home, board->away);
        ShowBar(true);
    }
    // After a smash, the scoreboard appears late. The players can serve while it is shown.
    bool MustMatchWait() const override {
        return !Turns::IsIdle(UIInGameTalk::Info().name, Turns::ScoreBoard);
    }
    void ShowBar(bool isShow) {
        if (!View()) return;
        Nodes().uiInGame->Object().SetActive(isShow && !isInGuide_);
        Nodes().coachSkill->Object().SetActive(isShow);  // would shine through the scoreboard
        // New players can't leave the tutorial and the first level, so the button to leave is
        // hidden. All other matches can be left, also the lessons on tower floors.
        const bool isBeginner =
            Logic() && (MatchGuide::Current().IsInGuide_1() ||
                        (isInGuide_ && !BattleManager::GetInstance().Plan().lesson));
        Nodes().btnExist->Object().SetActive(isShow && !isBeginner);
    }
    void UpdateHpRate(bool isHome, float hp, float maxHp, bool isForce) override {
        if (IsInit()) Nodes().uiInGame->UpdateHpRate(isHome, hp, maxHp, isForce);
    }

    void OnGuideShow() override {
        isInGuide_ = true;
        ShowBar(true);
    }
    void OnGuideHide() override {
        isInGuide_ = false;
        ShowBar(true);
    }
    void ChangeSlideType(SlideType type, bool isForce) override {
        if (isInGuide_ && !isForce) return;
        readyShowType_ = type;
        if (IsInit()) Nodes().handSwip->SelectTip(type);
    }
    void FadeInServeTips(bool isForce) override { FadeServeTips(true, isForce); }
    void FadeOutServeTips(bool isForce) override { FadeServeTips(false, isForce); }
    // Shows or hides the animated hand that demonstrates a swipe. If the panel is not open yet,
    // this happens when it opens.
    void FadeServeTips(bool isIn, bool isForce) {
        if (isInGuide_ && !isForce) return;
        if (!IsInit()) {
            isAutoFadeIn_ = isIn;
            return;
        }
        UpdateHand();
        const bool wasWanted = std::exchange(isHandWanted_, isIn);
        if (hasSwiped_) return;
        // A ball launcher gets ready twice before its first shot. The hand must not blink then.
        if (isIn && wasWanted) return Nodes().handSwip->Restart();
        isIn ? ShowHand() : Nodes().fadeCom->FadeOut();
    }
    void ShowHand() {
        Nodes().handSwip->Restart();
        Nodes().fadeCom->FadeIn();
    }
    // Hides the hand as soon as the player has swiped, although the character hits the shuttle
    // later. Shows the hand again if the swipe fails.
    void UpdateHand() {
        const bool hasSwiped = HasSwiped();
        if (hasSwiped == std::exchange(hasSwiped_, hasSwiped)) return;
        isHandWanted_ && !hasSwiped ? ShowHand() : Nodes().fadeCom->Hide();
    }
    // Returns whether the player has swiped to hit the shuttle, or has just hit it.
    static bool HasSwiped() {
        const RVGameLogic* const logic = Logic();
        return IsShotPlanned() ||
               (logic && logic->IsPlaying() && logic->badmintonLogic.lastHitFromHomeField);
    }
    // Returns whether the player has swiped, but the character has not hit the shuttle yet. Before
    // the serve, a late swipe of the last rally still waits for a hit, but does not count.
    static bool IsShotPlanned() {
        const RVGameLogic* const logic = Logic();
        const Actor* const player = logic ? logic->actorMgr.GetHomeFieldActor() : nullptr;
        return player && ((logic->IsPlaying() && !player->hitMgr.waitToHit.IsEmpty()) ||
                          (!logic->hitInfo.IsEmpty() && logic->hitInfo.hitActorID == player->id));
    }
    // In drills and in the lesson on smashes, the hand swipes when the smash ring lights up, so
    // that players who copy it hit the shuttle. While the lesson has paused the match to wait for
    // the smash, the hand swipes again and again.
    HandRhythm Rhythm() const {
        const RVGameLogic* const logic = Logic();
        const Actor* const player = logic ? logic->actorMgr.GetHomeFieldActor() : nullptr;
        const bool isLesson = MatchGuide::Current().IsInGuide_5() && IsSmash(readyShowType_) &&
                              PauseUtils::PauseCount() == 0;
        if (!player || (!isLesson && !IsDrill())) return HandRhythm::Draw;
        return player->swipeTiming.HasRingBeenLit() ? HandRhythm::DrawOnce : HandRhythm::Wait;
    }
    void ShowServeTips() override {
        if (!IsInit()) return;
        serveHint_ = std::make_unique<engine::CancellationSource>();
        engine::Detach(ShowServeHint(), "the serve's hint", serveHint_->GetLife());
    }
    engine::Task<> ShowServeHint() {
        serveTurn_ = co_await Turns::Take(Turns::ServeHint, serveHint_->GetLife());
        Nodes().serveTips->SetActive(true);
    }
    void HideServeTips() override {
        serveHint_.reset();
        serveTurn_.End();
        if (IsInit()) Nodes().serveTips->SetActive(false);
    }

    void SyncStrength(float rate, ShotType, bool, bool isHome) override {
        const RVGameLogic* const logic = Logic();
        const Actor* const actor = logic ? logic->actorMgr.GetActor(isHome) : nullptr;
        if (!actor || !actor->IsOpponentHitting() ||
            !logic->badmintonLogic.BadmintonIsInField(isHome))
            return;
        Nodes().hitStrength->OnSwipe(isHome, rate);
        isSwipeMeasured_ = true;
    }
    // During a rally, shows the strength of the player's swipe until the hit, and otherwise that of
    // the last hit. The player can take a swipe back by returning to its start.
    void UpdateStrength() {
        const RVGameLogic& logic = *Logic();
        const bool isRally =
            logic.curState >= GameState::READY && logic.curState < GameState::SINGLE_FINISH;
        const HitInfo& lastHit = logic.badmintonLogic.lastHitInfo;
        isSwipeMeasured_ =
            isSwipeMeasured_ && isRally && (Nodes().swipeHandler->IsPressed() || IsShotPlanned());
        if (!isSwipeMeasured_) Nodes().hitStrength->OnHit(lastHit);
        const bool isHitMeasured = isRally && !lastHit.IsEmpty();
        Nodes().hitStrength->Object().SetActive(isSwipeMeasured_ || isHitMeasured);
    }

    void ShowGuideTips(const std::string& text) override {
        UIGuideTips::Show(text, GuidTipsPosType::Down);
    }
    void CloseGuideTips() override { UIGuideTips::Close(); }

    void OnHit(const HitInfo& info) override {
        if (!IsInit()) return;
        CloseBoard();
        const Actor* const player = Logic()->actorMgr.GetHomeFieldActor();
        const bool isPlayersHit = player && info.hitActorID == player->id;
        Nodes().smashTip->OpenCircle(!isPlayersHit);
        if (isPlayersHit && info.shotType == ShotType::Fly_Smash)
            Nodes().smashTip->DoFlySmashEffect();
    }

    void OnSingleEnd(const FinishState& finishState) override {
        if (!IsInit()) return;
        Nodes().smashTip->OpenCircle(false);
        Nodes().singleFinishTips->SingleFinishTips(finishState.endReason);
    }

    void Vibrate(ShakeType type) override {
        const ISDK& device = SDKManager::SDK();
        type == ShakeType::Short ? device.VibrateShort() : device.VibrateLong();
    }
    void HideAll() override { ShowContent(false); }
    void ShowAll() override { ShowContent(true); }
    void ShowContent(bool isShow) {
        if (View()) Nodes().content->Object().SetActive(isShow);
    }

    void AddActorHitTip(ShotType type, std::int64_t actorId, float duration) override {
        if (IsInit()) Nodes().TextLayer->AddActorHitTip(type, actorId, duration);
    }
    void AddActorTip(ShowImgType type, std::int64_t actorId, float duration) override {
        if (IsInit()) Nodes().TextLayer->AddActorTip(type, actorId, duration);
    }
    void AddBadmintonTip(ShowImgType type, float duration) override {
        if (IsInit()) Nodes().TextLayer->AddBadmintonTip(type, duration);
    }
    void ShowServeTip(const Actor& actor, bool isShow) override {
        if (!IsInit()) return;
        if (isShow)
            Nodes().TextLayer->AddActorTip(ShowImgType::ServeTips, actor.id, TipView::Endless);
        else
            Nodes().TextLayer->RemoveActorTip(ShowImgType::ServeTips, actor.id);
    }

    std::weak_ptr<int> question_;  // exists while a dialog asks whether to leave the match
    std::unique_ptr<engine::CancellationSource> serveHint_;  // cancels a shown or waiting hint
    // Cancels a shown or waiting scoreboard.
    struct Board : engine::CancellationSource {
        int home = 0, away = 0;  // the new score
    };
    std::unique_ptr<Board> board_;
    Turns::Turn serveTurn_;
    bool isAutoFadeIn_ = false, isInGuide_ = false;
    bool isHandWanted_ = false;     // the match asks for the hand that demonstrates a swipe
    bool hasSwiped_ = false;        // the result of HasSwiped() in the last frame
    bool isSwipeMeasured_ = false;  // the strength gauge shows the player's swipe, not a hit
    SlideType readyShowType_ = SlideType::None;
};
PANEL(UIGameTipsPanel);

}  // namespace
