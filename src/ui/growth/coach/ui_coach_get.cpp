// Shows a new coach who was not recruited, but bought or chosen at the start.
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "data/rewards/reward_item.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/growth/coach/ui_coach_item.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachGetProperties : UIViewProperties {
    NODES(engine::Image, rareBg);
    NODES(UICoachItem, coachItem);
    NODES(engine::Button, closeMaskBtn);
};

class UICoachGetPanel : public UIViewBehaviour<UICoachGet, UICoachGetProperties> {
  public:
    void Show(const std::vector<RewardItem>& rewards) {
        App::Instance->audioManager->PlaySfx("sfx_general_get");
        // A wrong count is only logged. Of three rewards, the first is shown; an empty list gives
        // no item and ends at the check below.
        if (rewards.size() != 1) engine::Log::Error("Coach", "获取教练数量非 1，此版本不支持");
        const Configs::ItemConf* const item =
            rewards.empty() ? nullptr : ItemConfManager::Get(rewards.front().rewardId);
        const Configs::Coach* const coach = item ? CoachManager::Get(item->Value) : nullptr;
        // Nodes() needs a loaded view, so its presence is checked before the first use.
        if (!coach || !View()) return;
        Nodes().coachItem->Show(coach->Id, false);
        UIMgr::SetSprite(*Nodes().rareBg, CoachLooks::GetRareGetBgIcon(coach->Quality));
    }
    // The event is sent after the base class has closed the panel, so listeners are told when the
    // closing has already been carried out.
    void Close() override {
        UIViewBehaviour::Close();
        Dispatch(EventsDef::ON_CLOSE_GET_COACH_UI);
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().closeMaskBtn);
        // Registered here and not in Show(), because repeated calls of Show() would add the click
        // handler again.
        Nodes().coachItem->OnRegister();
    }
};
PANEL(UICoachGetPanel, Show);

}  // namespace
