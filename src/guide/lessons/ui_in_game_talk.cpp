// What the opponent says during a match: a bubble over him that goes by itself.
#include "engine/anim/tween_values.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/hud/hud_place.h"
#include "match_view/match_hud.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"

namespace {

struct UIInGameTalkProperties : UIViewProperties {
    NODES(engine::Rectangle, TalkTrans);
    NODES(engine::Image, TalkScaleTrans);
    NODES(engine::Text, TalkText);
};

class UIInGameTalkPanel : public UIViewBehaviour<UIInGameTalk, UIInGameTalkProperties> {
  public:
    void Show(const std::string& talkText) {
        engine::Log::Info("Guide", "头顶气泡显示: {}", talkText);
        talkText_ = talkText;
        Open();
    }
    void Close() override {
        showing_.Kill();
        IUIViewBehaviour::Close();
    }

  private:
    void Internal_Initialize() override {
        Nodes().TalkText->text = talkText_;
        SyncronizePos();
        Scale(0, 1);
        showing_.Kill();
        showing_ = engine::CallAfter(this, 3, [this] { DoClose(); });
        showing_.OnUpdate([this] { SyncronizePos(); });
    }
    engine::Tween Scale(float from, float to) const {
        const engine::Ref<engine::Image>& bubble = Nodes().TalkScaleTrans;
        engine::KillTweens(&bubble->Object());
        return engine::TweenScale(&bubble->Object(), to, 0.2f).From({from, from, 1});
    }
    void DoClose() {
        Scale(1, 0).OnComplete([this] { Close(); });
    }
    void SyncronizePos() const {
        const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
        const Actor* const opponent = logic ? logic->actorMgr.GetAwayFieldActor() : nullptr;
        if (opponent) PutOnHud(*Nodes().TalkTrans, engine::Vector3(opponent->props.position));
        Nodes().TalkTrans->Object().SetActive(!MatchHud::Current().IsPointShown());
    }

    std::string talkText_;
    engine::Tween showing_;
};
PANEL(UIInGameTalkPanel, Show);

}  // namespace
