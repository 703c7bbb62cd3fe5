// The speech bubble above the opponent during a match. It closes by itself.
#include "core/events/match_events.h"
#include "engine/anim/tween_values.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"
#include "ui/panels/match.h"
#include "ui/widgets/reading_time.h"

namespace {

struct UIInGameTalkProperties : UIViewProperties {
    NODES(engine::Rectangle, TalkTrans);
    NODES(engine::Image, TalkScaleTrans);
    NODES(engine::Text, TalkText);
    NODES(engine::Rectangle, TalkTail);
};

class UIInGameTalkPanel : public UIViewBehaviour<UIInGameTalk, UIInGameTalkProperties> {
  public:
    void Show(const std::string& talkText) {
        engine::Log::Info("Guide", "头顶气泡显示: {}", talkText);
        const float wait = TimeToRead();
        if (wait <= 0) return Replace(talkText);
        next_.Kill();
        next_ = engine::CallAfter(this, wait, [this, talkText] { Replace(talkText); });
    }
    float TimeToRead() const {
        if (State() != UIState::Open) return 0;
        constexpr double Shortest = 0.9;
        const double needed =
            std::clamp(ReadingTime(Nodes().TalkText->text), Shortest, double{MaxSeconds});
        return static_cast<float>(
            std::max(openedAt_ + needed - engine::Clock::UnscaledTime(), 0.0));
    }
    void Close() override {
        showing_.Kill();
        next_.Kill();
        IUIViewBehaviour::Close();
    }

  private:
    void Internal_Initialize() override {
        Listen(EventsDef::ON_SINGLE_FINISH, &UIInGameTalkPanel::OnPointOver);
    }
    // `talkText` is a copy, because Close() destroys the timer that owns the original text.
    void Replace(std::string talkText) {
        UIInGameTalk::Close();              // closes the previous bubble
        if (UIGuideTips::IsOpen()) return;  // a tip is more important than the bubble
        Open([this, talkText] { Begin(talkText); });
    }
    void Begin(const std::string& talkText) {
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        if (logic && logic->curState == GameState::ALL_FINISH) return Close();  // the match is over
        Nodes().TalkText->text = talkText;
        ChooseSide();
        SyncronizePos();
        Scale(0, 1);
        openedAt_ = engine::Clock::UnscaledTime();
        CloseAfter(MaxSeconds);
    }
    void CloseAfter(float seconds) {
        showing_.Kill();
        showing_ = engine::CallAfter(this, seconds, [this] { DoClose(); });
        showing_.OnUpdate([this] {
            SyncronizePos();
            // The match is paused while the banner of the match point waits for this bubble.
            if (TimeToRead() <= 0 && Turns::IsWaiting(UIIngamePopupTips::Info().name)) DoClose();
        });
    }
    void OnPointOver() { CloseAfter(TimeToRead()); }
    engine::Tween Scale(float from, float to) const {
        const engine::Ref<engine::Image>& bubble = Nodes().TalkScaleTrans;
        engine::KillTweens(&bubble->Object());
        return engine::TweenScale(&bubble->Object(), to, 0.2f).From({from, from, 1});
    }
    void DoClose() {
        showing_.Kill();
        Scale(1, 0).OnComplete([this] { Close(); });
    }
    // Chooses the side of the opponent from which the shuttle does not come.
    void ChooseSide() {
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        if (!logic) return;
        const Fix64 opponent = logic->actorMgr.GetAwayFieldActor()->props.position.x;
        side_ = logic->badmintonLogic.curPosition.x > opponent ? -1 : 1;
    }
    void SyncronizePos() const {
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        const Actor* const opponent = logic ? logic->actorMgr.GetAwayFieldActor() : nullptr;
        if (!opponent) return;
        engine::Rectangle& head = *Nodes().TalkTrans;
        engine::Rectangle& bubble = Nodes().TalkScaleTrans->Rectangle();
        PutOnHud(head, engine::Vector3(opponent->props.position));
        // The bubble keeps this distance from the middle of the head, where most shots pass.
        constexpr float Aside = 55;
        constexpr float ToTail = Aside + 34, ToEdge = 24;  // from the head; from the screen's edge
        const float screen = engine::Rectangle::Of(*head.Object().Parent())->Width();
        const float room = std::max((screen - bubble.Width()) / 2 - ToEdge, 0.0f);
        const float x = head.anchoredPosition.x;
        bubble.anchoredPosition.x =
            std::clamp(x + side_ * (Aside + bubble.Width() / 2), -room, room) - x;
        Nodes().TalkTail->anchoredPosition.x = side_ * ToTail - bubble.anchoredPosition.x;
    }

    static constexpr float MaxSeconds = 3;

    engine::Tween showing_;
    engine::Tween next_;  // waits until the player has read the bubble, then shows the next one
    double openedAt_ = 0;
    float side_ = 1;  // 1: right of the opponent's head, -1: left
};
PANEL(UIInGameTalkPanel, Show, TimeToRead);

}  // namespace
