// Rewards for players who come from other platforms. Each has a panel, which closes when the reward
// has been claimed.
#include "core/events/reward_events.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/user_datas.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/rewards.h"

namespace {

// One class template serves every panel here: its arguments name the view, the claim method on the
// activity data and the event that answers the claim. A tap on BtnReceive only starts the claim
// and leaves the panel open; the event closes it later. The Douyin panel adds a switch between
// BtnReceive and BtnJump, driven by a flag in the user data.
struct PlatformRewardProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnReceive, BtnJump, BtnClose);
};

template <class Declaration, const Event<>& Claimed, void (ActivityData::*Claim)()>
class PlatformReward : public UIViewBehaviour<Declaration, PlatformRewardProperties> {
  public:
    PlatformReward() { this->ListenAlways(Claimed, &PlatformReward::OnClaimed); }

  protected:
    void Bind() override {
        auto& nodes = this->Nodes();
        this->CloseOnClick(nodes.BtnBg, nodes.BtnClose);
        // Claim is a template argument, so the lambda captures nothing, and the activity data is
        // looked up at the time of the tap.
        this->BindingClick(nodes.BtnReceive, Sfx::General,
                           [] { (*Datas().activityData.*Claim)(); });
    }

  private:
    void OnClaimed() {
        // The constructor registers this listener, not the opening of the panel, so the event may
        // find the panel closed already.
        if (this->State() != UIState::Close) this->Close();
    }
};

using uiBilibiliAwardedPanel =
    PlatformReward<uiBilibiliAwarded, EventsDef::ON_GET_BILIBILI_ENTRY_REWARD,
                   &ActivityData::GetBilibiliEntryReward>;
PANEL(uiBilibiliAwardedPanel);

using uiBilibiliAddDesktopPanel =
    PlatformReward<uiBilibiliAddDesktop, EventsDef::ON_GET_BILIBILI_DESKTOP_REWARD,
                   &ActivityData::GetBilibiliDesktopReward>;
PANEL(uiBilibiliAddDesktopPanel);

// For this reward, the platform decides when it can be claimed.
class uiDouyinAwardedPanel : public PlatformReward<uiDouyinAwarded, EventsDef::ON_GET_TIKTOK_REWARD,
                                                   &ActivityData::GetTiktokReward> {
    void Internal_Initialize() override {
        Listen(EventsDef::ON_CAN_GET_TIKTOK_REWARD, &uiDouyinAwardedPanel::RefreshUI);
        // The flag may have been set before the panel opened, so the buttons can't wait for the
        // event.
        RefreshUI();
    }
    void RefreshUI() {
        const bool isDue = Datas().userData->isCanGetReward;
        Nodes().BtnReceive->Object().SetActive(isDue);
        Nodes().BtnJump->Object().SetActive(!isDue);
    }
};
PANEL(uiDouyinAwardedPanel);

}  // namespace
