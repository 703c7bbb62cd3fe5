// The rewards for signing in on seven days: a card for each day, and above them the next great
// reward.
#include "config/tables/item_conf.h"
#include "config/tables/seven_sign_conf.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/reward_events.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/ad_data.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

namespace {

// Draws the sign-in state held by the activity data: total is the number of days reached, and
// receive has one bit for each claimed day. Refresh fills the cards from the config tables and
// then selects a day; SelectIndex sets the cards and buttons to match, whether a tap or an update
// led there. Opening the panel draws the data at hand first, then calls OpenSign, and the update
// event draws again. A tapped day is kept in chosen_, but it survives an update only while the
// item tip is open.
const Configs::ItemConf* AwardOf(const Configs::SevenSignConf* day) {
    return day ? ItemConfManager::Get(day->AwardId) : nullptr;
}

class UISignInItem : public engine::BoundComponent {
  public:
    void Init(int day, std::function<void()> onClick) {
        // Init runs again on each refresh, so the old handler must go or one tap would be handled
        // several times.
        btn->onClick.RemoveAll();
        btn->onClick.Add(GetLife(), std::move(onClick));
        const Configs::SevenSignConf* const row = SevenSignConfManager::Get(day);
        const Configs::ItemConf* const item = AwardOf(row);
        // AwardOf returns null for a missing row too, so past this check both row and item can be
        // used. The click handler is already set by then.
        if (!item) return;
        UIMgr::SetSprite(*bgImg, ItemsData::GetItemRareBgIcon(item->Quality));
        ItemsData::SetIconSprite(*iconImg, *item);
        countText->text = fmt::format("x{}", row->AwardCount);
        dayText->text = fmt::format("第{}天", row->Day);
    }
    // A day that can be claimed now shows selectObj in place of its day text. The selection mark
    // is independent of this, so a locked or claimed day can carry it.
    void SetState(bool isTaken, bool isLocked, bool isSelected) {
        dayText->Object().SetActive(isTaken || isLocked);
        completeObj->SetActive(isTaken);
        selectObj->SetActive(!isTaken && !isLocked);
        chosenObj->SetActive(isSelected);
    }

  private:
    NODES(engine::Image, bgImg, iconImg);
    NODES(engine::Text, countText, dayText);
    NODES(engine::SceneObject, completeObj, selectObj, chosenObj);
    NODES(engine::Button, btn);
};
COMPONENT(UISignInItem);

struct uisigninProperties : UIViewProperties {
    NODES(engine::Rectangle, mask, content, Day2Preview, Day7Preview, Day7PreviewMen,
          Day7PreviewWomen);
    NODES(engine::Button, CloseBtn, ReceiveBtn, ReceivedBtn, AgainBtn);
    NODES(engine::Image, ToReceiveObj);
    NODES(engine::Text, ToReceiveText);
    NODE_LIST(UISignInItem, items);
};

class uisigninPanel : public LobbyWindow<uisignin, uisigninProperties> {
  public:
    // The player has seen the panel, so it need not open automatically any more.
    void Close() override {
        // Tested before the base class runs, since closing changes the state.
        if (State() == UIState::Open) Data().toOpenSign = false;
        LobbyWindow::Close();
    }

  private:
    static ActivityData& Data() { return *Datas().activityData; }
    // Without data the total is 0, which makes every card locked unless it is claimed.
    static int Total() { return Data().data ? Data().data->total : 0; }
    static bool IsTaken(int day) {
        // Day 1 is bit 0. Day 0 counts as not claimed, which avoids a negative shift and ends the
        // search in NextDay.
        return day > 0 && Data().data && (Data().data->receive & (1 << (day - 1))) != 0;
    }
    static bool IsLuxury(int day) {
        const Configs::SevenSignConf* const row = SevenSignConfManager::Get(day);
        return row && row->Luxury;
    }

    void Bind() override {
        BindingClick(Nodes().ReceiveBtn, [] { Data().Sign({}); });
        BindingClick(Nodes().ReceivedBtn, [] { UITips::Show("暂无可领取奖励"); });
        BindingClick(Nodes().AgainBtn, [] {
            Datas().adData->WatchAd(AdType::Repeated,
                                    [](const std::string& token) { Data().SignAgain(token, {}); });
        });
        BindingClick(Nodes().CloseBtn, Sfx::Back, [this] {
            // Closing comes first, so toOpenSign is already false when the event goes out.
            Close();
            Dispatch(EventsDef::MAIN_OPEN_LOOP);
        });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_SIGN_IN_STATE_UPDATE, &uisigninPanel::Refresh);
        Listen(EventsDef::ON_GENERAL_ITEM_POPUP_CLOSE, &uisigninPanel::SetDefaultSelect);
        // A day tapped during an earlier opening must not stay selected.
        chosen_ = 0;
        Refresh();
        Data().OpenSign({});
        Datas().adData->CreateAd(AdType::Repeated);
    }

    void Refresh() {
        for (int i = 0; i < Nodes().items.Count(); ++i)
            Nodes().items[i].Init(i + 1, [this, i] { OnItemClick(i + 1); });
        // While a card describes the reward of a day, this day stays selected.
        chosen_ > 0 && UiGeneralItemTips::IsOpen() ? SelectIndex(chosen_) : SetDefaultSelect();
    }
    // Selects the day whose reward the server gives next. Also shows the next great reward.
    void SetDefaultSelect() {
        // Finds the first great reward not yet claimed. If none is left, day 2 is used, because
        // SelectLuxury has previews for days 2 and 7 only.
        int luxury = 0;
        for (int day = 1; day <= Nodes().items.Count(); ++day)
            if (luxury == 0 && IsLuxury(day) && !IsTaken(day)) luxury = day;
        SelectIndex(NextDay());
        SelectLuxury(luxury == 0 ? 2 : luxury);
    }
    // Returns the day of today's reward, even if the server has sent an invalid number.
    int Today() const { return std::clamp(Total(), 1, Nodes().items.Count()); }
    // Returns the latest day whose reward can be claimed. If there is none, returns today.
    int NextDay() const {
        // Walks back over claimed days: if today is 5 and days 5 and 4 are claimed, the result is
        // 3. If all are claimed, it stops at 0 and today is returned.
        int day = Today();
        while (IsTaken(day)) --day;
        return day == 0 ? Today() : day;
    }
    void SelectIndex(int day) {
        const int total = Total();
        for (int i = 0; i < Nodes().items.Count(); ++i)
            Nodes().items[i].SetState(IsTaken(i + 1), i + 1 > total, i + 1 == day);
        const bool isOpen = !IsTaken(day);
        Nodes().ReceiveBtn->Object().SetActive(isOpen && day <= total);
        Nodes().ReceivedBtn->Object().SetActive(!isOpen);
        Nodes().ToReceiveObj->Object().SetActive(day > total);
        // With a total of 3, day 5 gives 2 days to wait. For a day already reached the number is 0
        // or less, but then ToReceiveObj is hidden.
        Nodes().ToReceiveText->text = fmt::format("{}天后可领取", day - total);
        // Today's reward can be doubled before a missed day is claimed.
        const bool isDue = !isOpen || (day <= total && IsTaken(Today()));
        // isDue must be tested first: it is true only if some day is claimed, which implies that
        // the data exists. Without data, the right side would dereference null.
        Nodes().AgainBtn->Object().SetActive(isDue && !Data().data->isGetDouble);
    }
    void SelectLuxury(int day) {
        const bool isFemale = PlayerHelper::IsPlayerFemaleSex();
        Nodes().Day2Preview->Object().SetActive(day == 2);
        Nodes().Day7Preview->Object().SetActive(day == 7);
        Nodes().Day7PreviewWomen->Object().SetActive(isFemale);
        Nodes().Day7PreviewMen->Object().SetActive(!isFemale);
    }
    void OnItemClick(int day) {
        // Stored so that an update arriving while the tip is open selects this day again.
        chosen_ = day;
        SelectIndex(day);
        // An ordinary day leaves the preview of the great reward unchanged.
        if (IsLuxury(day)) SelectLuxury(day);
        if (const Configs::ItemConf* item = AwardOf(SevenSignConfManager::Get(day)))
            UiGeneralItemTips::OpenTips(item->Id, &Nodes().items[day - 1].Object());
    }

    int chosen_ = 0;  // the day that was tapped, from 1; 0: none
};
PANEL(uisigninPanel);

}  // namespace
