// Introduces a coach who was just recruited.
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "engine/anim/animator.h"
#include "engine/tasks/clock.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachAnimationProperties : UIViewProperties {
    NODES(engine::Button, Bg);
    NODES(engine::Image, Card, zi, biao, ren, AttributeIConImg);
    NODES(engine::SceneObject, xin);
    NODES(engine::Text, NameText);
    NODES(engine::Animator, anim);
};

// Takes its input from the coach UI cache, so toShowCoachId and isShownCoachNew must be set before
// the panel opens. It is read once, on initialisation.
class UICoachAnimationPanel : public UIViewBehaviour<UICoachAnimation, UICoachAnimationProperties> {
  public:
    void Close() override {
        UIViewBehaviour::Close();
        // Sent after the base class has closed the panel, so that listeners run after that call.
        Dispatch(EventsDef::ON_COACH_RECRUIT_ANIM_CLOSE);
    }

  private:
    void Bind() override {
        BindingClick(Nodes().Bg, Sfx::Back, [this] {
            constexpr double Entrance = 1.5;
            // Ignores clicks during the entrance: one after 1.2 seconds does nothing, one after
            // 1.5 seconds or later closes the panel.
            if (engine::Clock::Time() - startTime_ >= Entrance) Close();
        });
    }
    void Internal_Initialize() override {
        App::Instance->audioManager->PlaySfx("sfx_general_get");
        startTime_ = engine::Clock::Time();
        // Despite its name, toShowCoachId is looked up as an item. The coach's id is in the item's
        // Value.
        const Configs::ItemConf* const item =
            ItemConfManager::Get(Datas().coachData->uicache.toShowCoachId);
        const Configs::Coach* const coach = item ? CoachManager::Get(item->Value) : nullptr;
        // If the item or the coach is unknown, the nodes stay unfilled. The start time is already
        // set, so a click can still close the panel.
        if (!coach) return;
        const UICoachAnimationProperties& nodes = Nodes();
        // Until the new sprite is loaded, the card would show the colour of the previous coach.
        nodes.Card->sprite = nullptr;
        UIMgr::SetSprite(*nodes.Card, CoachLooks::GetAnimCardSprite(coach->Quality));
        UIMgr::SetSprite(*nodes.biao, CoachLooks::GetCoachRareIcon(coach->Quality));
        UIMgr::SetSprite(*nodes.zi, CoachLooks::GetCoachRecruitRareIcon(coach->Quality));
        UIMgr::SetSprite(*nodes.ren, CoachLooks::GetBodyPath(coach->Id));
        UIMgr::SetSprite(*nodes.AttributeIConImg, CoachLooks::GetTypeIcon(coach->Type));
        nodes.xin->SetActive(Datas().coachData->uicache.isShownCoachNew);
        nodes.NameText->text = coach->Name;
        constexpr int Gold = 5;
        nodes.anim->resetWhenDisabled = true;
        // Quality selects between two animations: 5 has its own, and all others, higher ones
        // included, share the second.
        nodes.anim->Play(coach->Quality == Gold ? "tx_uicoachanimation_jin"
                                                : "tx_uicoachanimation_anim");
    }

    double startTime_ = 0;
};
PANEL(UICoachAnimationPanel);

}  // namespace
