// Lets rewards fly from the panel that showed them to the place where they belong: money to its
// counter, clothes and equipment to their tabs.
#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/timers/timer_system.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/draw/screen.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

namespace {

using engine::Vector3;

// Flights end at these points, and trophies also start from one. userData must be set before an
// icon is launched.
const UserDatas& CounterPositions() {
    return *Datas().userData;
}

struct UIRewardAnimateProperties : UIViewProperties {
    NODES(engine::SceneObject, Content, icon);
};

// Launch raises flying_, the end of each sequence lowers it, and the last icon to land closes the
// panel.
class UIRewardAnimatePanel : public UIViewBehaviour<UIRewardAnimate, UIRewardAnimateProperties> {
  public:
    void Fly(const std::vector<RewardItem>& rewards) {
        for (const RewardItem& reward : rewards) FlyOne(reward);
        // If no reward launched an icon, no sequence will end and close the panel, so it closes
        // here.
        if (flying_ == 0) Close();
    }
    void TrophyFly(int count) {
        constexpr int MaxIcons = 50;  // more icons would look the same
        LaunchMany(ItemConfManager::trophyID, std::min(count, MaxIcons),
                   CounterPositions().playBtnPos, CounterPositions().trophyPos, money_);
        if (flying_ == 0) Close();
    }
    void Close() override {
        // Read before the base class closes the panel, so that the event below goes out only for a
        // panel that was open.
        const bool wasOpen = State() == UIState::Open;
        UIViewBehaviour::Close();
        // The sequences belong to this panel and move its icons, so they stop before the icons are
        // destroyed.
        engine::KillTweens(this);
        for (const engine::Ref<engine::SceneObject>& icon : icons_)
            if (icon) icon->Destroy();
        icons_.clear();
        if (wasOpen) Dispatch(EventsDef::ON_REWARD_ANIMATION_CLOSE);
    }

  private:
    void Internal_Initialize() override { money_ = experience_ = fragments_ = flying_ = 0; }

    // Returns the delay of the next icon, in seconds, so that icons start one after another. Adds
    // the icon to `launched`, the number of icons of the same kind.
    static float NextDelay(int& launched, float between = 0.02f) {
        // Counts first, so the first icon waits 0.02 s and the twentieth 0.4 s.
        return between * static_cast<float>(++launched);
    }

    void FlyOne(const RewardItem& reward) {
        constexpr int MoneyIcons = 20, ExperienceIcons = 10;
        const engine::Vector2 screen = engine::Screen::Size();
        const Vector3 middle{screen.x / 2, screen.y / 2, 0};
        // Only the position is kept, so the flight doesn't need the cell later. A reward without a
        // node starts in the middle of the screen.
        const Vector3 cell = reward.trans ? reward.trans->Transform().Position() : middle;
        const auto launch = [&](int count, const Vector3& from, const Vector3& to, int& counter) {
            if (!UIBottomMenu::IsTopInfoHidden())
                LaunchMany(reward.rewardId, count, from, to, counter);
        };
        if (reward.rewardId == ItemConfManager::coinID)
            return launch(MoneyIcons, cell, CounterPositions().goldPos, money_);
        if (reward.rewardId == ItemConfManager::diamondID)
            return launch(MoneyIcons, cell, CounterPositions().diamondPos, money_);
        if (reward.rewardId == ItemConfManager::expID) {
            // Fires roughly when the first icon arrives: 0.02 s of delay, 0.3 s each to grow and
            // shrink, and 0.7 s of flight make 1.32 s. The timer starts even if hidden top info
            // keeps the icons from flying.
            App::Instance->timerSystem->GetTimer(
                GetLife(), [] { Dispatch(EventsDef::ON_EXPFLY_REACH); }, 1.3f);
            return launch(ExperienceIcons, middle, CounterPositions().expPos, experience_);
        }
        if (UIBottomMenu::AreTabsHidden()) return;
        // An unknown id counts as Props and flies to the equipment.
        const Configs::ItemConf* const item = ItemConfManager::Get(reward.rewardId);
        const auto type = item ? item->ItemType : Configs::SysItemType::Props;
        if (type == Configs::SysItemType::Appearance)
            Launch(reward.rewardId, cell, CounterPositions().skinPos, 0);
        else if (type == Configs::SysItemType::EquipFragment)
            Launch(reward.rewardId, middle, CounterPositions().equipPos,
                   NextDelay(fragments_, 0.1f));
        else
            Launch(reward.rewardId, cell, CounterPositions().equipPos, 0);
    }

    // Spreads the icons sideways, so that they don't fly in a single line.
    void LaunchMany(int itemId, int count, const Vector3& from, const Vector3& to, int& launched) {
        // The lanes are -2, 0, 2, -1, 1 and then repeat. On a screen 1000 wide the icons step
        // aside by -100, 0, 100, -50 and 50.
        const float lane = engine::Screen::Size().x * 0.05f;
        for (int i = 0; i < count; ++i)
            Launch(itemId, from, to, NextDelay(launched), lane * static_cast<float>(i * 2 % 5 - 2));
    }

    void Launch(int itemId, const Vector3& from, const Vector3& to, float delay, float aside = 0) {
        using engine::Ease;
        engine::SceneObject& icon = engine::Instantiate(*Nodes().icon, Nodes().Content.Get());
        icon.SetActive(true);
        const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
        ItemsData::SetIconSprite(*icon.Get<engine::Image>(), itemId,
                                 item ? static_cast<int>(item->ItemType) : 1);
        icon.Transform().SetPosition(from);
        // Keeps the icon invisible until its delay is over.
        icon.Transform().SetLocalScale({0, 0, 1});
        icons_.push_back(&icon);
        ++flying_;
        // After its delay an icon takes 1.6 s in four steps, because the move aside runs together
        // with the shrinking. The last of 20 coins ends after 2 s.
        engine::Sequence(this)
            .Interval(delay)
            .Append(TweenScale(&icon, 1.8f, 0.3f).Eased(Ease::InOutQuad))
            .Append(TweenScale(&icon, 1, 0.3f).Eased(Ease::InOutQuad))
            .Join(TweenPosition(&icon, from + Vector3(aside, 0, 0), 0.3f).Eased(Ease::InOutQuad))
            .Append(TweenPosition(&icon, to, 0.7f).Eased(Ease::InOutQuad))
            .Append(TweenScale(&icon, 0, 0.3f).Eased(Ease::OutQuad))
            .Call([this] {
                if (--flying_ == 0) Close();
            })
            .Unscaled();
    }

    // Landed icons stay here at scale zero until Close destroys them all.
    std::vector<engine::Ref<engine::SceneObject>> icons_;
    int flying_ = 0;
    // Coins, diamonds and trophies share money_, so diamonds that follow 20 coins start at 0.42 s.
    int money_ = 0, experience_ = 0, fragments_ = 0;  // icons launched so far
};
PANEL(UIRewardAnimatePanel, Fly, TrophyFly);

}  // namespace
