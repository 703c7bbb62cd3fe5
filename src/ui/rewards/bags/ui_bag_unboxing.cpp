// Shows the best items of a ball bag one after another, the rarest with a special animation.
#include <deque>

#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/performance_conf.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/ui_const.h"
#include "data/items_data.h"
#include "data/player_helper.h"
#include "engine/anim/animator.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/equip_picture.h"

namespace {

using Configs::EquipPart;
using Configs::SysItemType;

// States of uiAnimator. A Show state celebrates a rare item and can be skipped with a tap; an Idle
// state presents an item without that. CloseBtnClick() compares the current state with the Show
// names to tell the two apart.
struct BagUnBoxingAnimationNames {
    static constexpr const char *RacketShow = "tx_CongratulationsGold_racket_anim",
                                *ShoesShow = "tx_CongratulationsGold_shoes_anim",
                                *RacketIdle = "tx_ui_bag_ING_anim",
                                *ShoesIdle = "tx_ui_boxing_shoes_anim";
};
using Names = BagUnBoxingAnimationNames;

struct UiBagUnboxingProperties : UIViewProperties {
    NODES(engine::Animator, uiAnimator);
    NODES(engine::Text, rewardName, textDesc);
    // The `_b` images get Picture2Id and the `_p` images Picture1Id. Only the pair of the current
    // part is updated; the other keeps its sprites.
    NODES(engine::Image, background, rewardImage, racket_b, racket_p, shoes_b, shoes_p);
    NODES(engine::RawImage, rImgModel);
    NODES(engine::Button, closeBtn);
};

// Works through a queue: ShowReward() fills it, ShowNext() takes items from it, and each tap on
// the button either skips a celebration or moves on. When the queue is empty, the panel closes
// itself and tells the caller.
class UiBagUnboxingPanel : public UIViewBehaviour<UiBagUnboxing, UiBagUnboxingProperties> {
  public:
    // Needs an open panel as soon as there is an item to show. If no reward is notable, the panel
    // closes and `closed` is called before this method returns.
    void ShowReward(const std::vector<RewardItem>& rewards, std::function<void()> closed) {
        closeCallback_ = std::move(closed);
        // Close() leaves the queue as it is, so items may remain from a showing that was cut
        // short.
        showRewards_.clear();
        for (const RewardItem& reward : rewards)
            if (IsNotable(reward)) showRewards_.push_back(reward);
        ShowNext();
    }
    // Drops the callback without calling it. Only ShowNext(), which takes the callback out first,
    // reports the end to the caller.
    void Close() override {
        picture_.Release();
        closeCallback_ = nullptr;
        UIViewBehaviour::Close();
    }

  private:
    // After the last item, closes the panel and calls the caller's callback.
    void ShowNext() {
        // Skips items that can't be shown. If the first of two has no equipment row, it is removed
        // and the second appears at once, without a tap.
        while (!showRewards_.empty()) {
            const int item = showRewards_.front().rewardId;
            showRewards_.pop_front();
            if (ShowItem(ItemConfManager::Get(item))) return;
        }
        // Taken out before Close(), which would clear it. It is called last, so that it can start
        // a new showing that this Close() can't end.
        const auto closed = std::exchange(closeCallback_, nullptr);
        Close();
        if (closed) closed();
    }
    // Rarity 5 and above always counts, 3 and 4 only if the item is new, and lower ones never. A
    // new item of rarity 3 is shown, but a duplicate of rarity 4 is not.
    static bool IsNotable(const RewardItem& reward) {
        const Configs::ItemConf* const item = ItemConfManager::Get(reward.rewardId);
        return item &&
               (item->ItemType == SysItemType::Equip ||
                item->ItemType == SysItemType::EquipFragment) &&
               (reward.rare > 4 || (reward.rare > 2 && reward.isNew));
    }

    void Bind() override {
        BindingClick(Nodes().closeBtn, [this] { CloseBtnClick(); });
    }

    // Returns false before it touches the view if the item has no equipment row, so the previous
    // item stays intact while ShowNext() goes on.
    bool ShowItem(const Configs::ItemConf* item) {
        const Configs::Equip1* const equip = item ? Equip1Manager::Get(item->Value) : nullptr;
        if (!equip) return false;
        picture_.Show(*Nodes().rImgModel, *Nodes().rewardImage, *equip);
        Nodes().rewardName->text = item->Name;
        Nodes().textDesc->text = LanguageClientManager::GetInstance().GetText(equip->Description);
        UIMgr::SetSprite(*Nodes().background,
                         fmt::format("{}/ui_textures/UI_Instructor/Instructor_img_Get_{}.png",
                                     UIConst::TEXTURE_ROOT, item->Quality));
        // Every part other than a racket is presented as shoes.
        const bool isRacket = equip->Part == EquipPart::Racket;
        playIdleAniName_ = isRacket ? Names::RacketIdle : Names::ShoesIdle;
        const Configs::PerformanceConf* const show = ShowOf(item->Id);
        // The special animation needs both a row with its pictures and a quality above 4. An item
        // of quality 5 without a row gets the idle animation.
        if (show && item->Quality > 4) {
            // Set before the animation starts, or it would begin with the pictures of an earlier
            // item.
            SetPictures(*show, isRacket);
            Nodes().uiAnimator->Play(isRacket ? Names::RacketShow : Names::ShoesShow);
        } else {
            Nodes().uiAnimator->Play(playIdleAniName_);
        }
        return true;
    }
    // Returns the first row for the item, or null. `item` is the item's own ID, not the `Value`
    // that finds its equipment. The test of `found` keeps later rows from replacing the first.
    static const Configs::PerformanceConf* ShowOf(int item) {
        const Configs::PerformanceConf* found = nullptr;
        PerformanceConfManager::ForEach([&](const Configs::PerformanceConf* row) {
            if (!found && row->EquipmentId == item) found = row;
        });
        return found;
    }
    // Racket pictures are the same for all players, while those of shoes come from a folder for
    // the player's sex.
    void SetPictures(const Configs::PerformanceConf& show, bool isRacket) {
        const std::string folder =
            fmt::format("AssetRaw/Art/Effects/FX_tex/004_Ui/tx_boxing_tex/{}/",
                        isRacket                            ? "tx_ui_boxing_racket"
                        : PlayerHelper::IsPlayerFemaleSex() ? "tx_ui_boxing_shoes/female"
                                                            : "tx_ui_boxing_shoes/male");
        UIMgr::SetSprite(isRacket ? *Nodes().racket_b : *Nodes().shoes_b,
                         folder + show.Picture2Id + ".png");
        UIMgr::SetSprite(isRacket ? *Nodes().racket_p : *Nodes().shoes_p,
                         folder + show.Picture1Id + ".png");
    }

    // A tap during a celebration only switches to the idle animation. The next tap finds an Idle
    // state and moves on. Once the celebration has played to its end, at time 1, a single tap is
    // enough.
    void CloseBtnClick() {
        const engine::Animator& animator = *Nodes().uiAnimator;
        const bool isCelebrating = animator.CurrentState() == Names::RacketShow ||
                                   animator.CurrentState() == Names::ShoesShow;
        if (isCelebrating && animator.NormalizedTime() < 1)
            Nodes().uiAnimator->Play(playIdleAniName_);
        else
            ShowNext();
    }

    std::function<void()> closeCallback_;
    // The items still to come; the one on screen has already been removed.
    std::deque<RewardItem> showRewards_;
    const char* playIdleAniName_ = Names::RacketIdle;
    EquipPicture picture_;
};
PANEL(UiBagUnboxingPanel, ShowReward);

}  // namespace
