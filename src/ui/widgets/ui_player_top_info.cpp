/*
 * Copies the player's data into the bar at the top of the lobby and keeps it current through
 * events. Register() connects buttons and events, and each event leads to a method that refreshes
 * one part. Refresh() fills everything after the user info has arrived. The fields preLevel_ and
 * preExp_ remember what is displayed, so that gained experience can be animated from there. Only
 * the stamina countdown is updated on each frame.
 */
#include "ui/widgets/ui_player_top_info.h"

#include "config/tables/badminton_consumption.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "core/events/player_events.h"
#include "core/events/red_dot_events.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/unit_helper.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/clock.h"
#include "match/actors/actor_info.h"
#include "ui/panels/lobby.h"

COMPONENT(UIPlayerTopInfo);

namespace {

constexpr int DefaultTitle = 1;
constexpr int Stamina = 1;  // id of the stamina in the table BadmintonConsumption
constexpr Tab ShopTab{0};

const UserDatas& User() {
    return *Datas().userData;
}
// Returns the total experience at which a level starts, or 0 for a level without a table row.
std::int64_t ExpOfLevel(int level) {
    const Configs::RoleLv* const row = RoleLvManager::Get(level);
    return row ? row->Exp : 0;
}

}  // namespace

void UIPlayerTopInfo::OnCreated() {
    ShowVouchers(false);
    RefreshAll();
}

// Register() and UnRegister() both use this list, so an event added here is also removed again. It
// is a template because the handlers have different parameters.
template <class Function>
void UIPlayerTopInfo::EachListener(Function&& function) {
    function(EventsDef::ON_SYNC_ITEM_COUNT, &UIPlayerTopInfo::RefreshResources);
    function(EventsDef::ON_EXP_REFRESH, &UIPlayerTopInfo::RefreshExp);
    function(EventsDef::ON_EXPFLY_REACH, &UIPlayerTopInfo::RefreshExpAnim);
    function(EventsDef::POWER_UPDATE, &UIPlayerTopInfo::RefreshPower);
    function(EventsDef::UPDATE_NICK_NAME, &UIPlayerTopInfo::RefreshAll);
    function(EventsDef::ON_TAB_OPEN, &UIPlayerTopInfo::ShowResourcesOf);
    function(EventsDef::ON_UISPECIALTY_OPEN_STATE_CHANGE, &UIPlayerTopInfo::ShowVouchers);
    function(EventsDef::PLAYER_AVATAR_WEAR, &UIPlayerTopInfo::WearAvatar);
    function(EventsDef::ON_TITLE_CHANGE, &UIPlayerTopInfo::WearTitle);
}

// The click listeners last as long as this component, and UnRegister() doesn't remove them. A
// second call would make each click act twice.
void UIPlayerTopInfo::Register() {
    btnHead->onClick.Add(GetLife(), [this] { OnClickHead(); });
    const std::pair<engine::SceneObject*, int> resources[] = {
        {&coin->Object(), ItemConfManager::coinID},
        {&diamond->Object(), ItemConfManager::diamondID},
        {&stamina->Object(), ItemConfManager::staminaID},
        {exchangeCoinObj.Get(), ItemConfManager::voucherID},
        {shopCoin.Get(), ItemConfManager::coinID},
        {shopDiamond.Get(), ItemConfManager::diamondID},
        {racket.Get(), ItemConfManager::racketBuyCoin},
        {dress.Get(), ItemConfManager::dressBuyCoin}};
    // Each of these nodes needs a button of its own. The function captures only the item id, since
    // the array ends with this method.
    for (const auto& [node, item] : resources)
        node->Get<engine::Button>()->onClick.Add(GetLife(), [item] {
            App::Instance->audioManager->PlaySfx("sfx_general_btn");
            JumpModule::ShowMore(item);
        });
    EventDispatcher& events = Events();
    EachListener([&](auto event, auto method) { events.Register(event, this, method); });
    redPHeadItem->ShowStateOf(RedPointConst::playerInfo);
}

void UIPlayerTopInfo::UnRegister() {
    EventDispatcher& events = Events();
    EachListener([&](auto event, auto method) { events.Unregister(event, this, method); });
}

void UIPlayerTopInfo::RefreshAll() {
    // The answer may come after this component is gone, so the callback holds a reference that it
    // can check instead of a bare `this`.
    User().GetUserInfo([self = engine::Ref(this)](const PlayerInfo& player) {
        if (self) self->Refresh(player.nickName, player.avatarUrl);
    });
}

// RefreshExp() has to follow titleItem->InitSelf(), because both set the visibility of the title
// and the last one wins.
void UIPlayerTopInfo::Refresh(const std::string& nickName, const std::string&) {
    Dispatch(EventsDef::ON_REDPOINT_GET, RedPointConst::playerInfo);
    avatarItem->InitSelf();
    titleItem->InitSelf();
    playerName->text = nickName;
    pid->text = std::to_string(User().pid);
    RefreshResources();
    RefreshExp();
    RefreshPower();
}

// Coins and diamonds each have two texts, one in the main group and one in the shop group. Both
// are filled even while hidden, so switching tabs needs no refresh.
void UIPlayerTopInfo::RefreshResources() {
    const ItemsData& bag = *Datas().itemDatas;
    const std::pair<const engine::Node<engine::Text>*, int> counts[] = {
        {&coinCount, ItemConfManager::coinID},
        {&diamondCount, ItemConfManager::diamondID},
        {&shopCoinCount, ItemConfManager::coinID},
        {&shopDiamondCount, ItemConfManager::diamondID},
        {&racketCount, ItemConfManager::racketBuyCoin},
        {&dressCount, ItemConfManager::dressBuyCoin},
        {&exchangeCoinCount, ItemConfManager::voucherID}};
    for (const auto& [text, item] : counts)
        (*text)->text = UnitHelper::ShortCount(bag.GetItemCount(item));
    const auto* const stamina = BadmintonConsumptionManager::Get(Stamina);
    staminaCount->text = fmt::format("{}/{}", UnitHelper::ShortCount(bag.GetStaminaCount()),
                                     stamina ? stamina->UpperLimit : 0);
}

// Jumps to the current values without animation. The running tween is stopped first, or it would
// overwrite the bar with older numbers on its next step.
void UIPlayerTopInfo::RefreshExp() {
    expAnim_.Kill();
    preExp_ = User().accountexp;
    ShowLevel(User().accountLevel);
    SetLevelProgress(preLevel_, preExp_);
    // The title is hidden until its function is open, and also while the player has only the
    // default one.
    titleItem->Object().SetActive(User().IsOpenFunction(Configs::FunctionMark::Title) &&
                                  PlayerHelper::GetSelfTitleId() != DefaultTitle);
}

void UIPlayerTopInfo::WearTitle(int) {
    titleItem->InitSelf();
    // Needed after InitSelf(), which doesn't know whether the function is open.
    RefreshExp();
}

void UIPlayerTopInfo::RefreshPower() {
    power->text = std::to_string(User().powerCount);
}

void UIPlayerTopInfo::ShowLevel(int level) {
    preLevel_ = level;
    levelText->text = fmt::format("{}级", level);
}

// Experience is a running total, so the start of the level is subtracted. If level 2 starts at 100
// and level 3 at 300, then 250 at level 2 gives "150/200" and false, while 300 gives "200/200" and
// true.
bool UIPlayerTopInfo::SetLevelProgress(int curLevel, std::int64_t curExp) {
    const std::int64_t base = ExpOfLevel(curLevel), value = curExp - base;
    constexpr std::int64_t NoNextLevel = 999'999;
    const bool hasNext = RoleLvManager::Get(curLevel + 1);
    const std::int64_t max = hasNext ? ExpOfLevel(curLevel + 1) - base : NoNextLevel;
    levelProcessText->text = fmt::format("{}/{}", value, max);
    levelProgress->maxValue = static_cast<float>(max);
    levelProgress->value = static_cast<float>(value);
    // The last level never reports a full bar. This also ends the loop in RefreshExpAnim().
    return value >= max && hasNext;
}

// Animates from the experience last recorded in preExp_ to the new total. Each step raises the
// level for as long as the bar is full, so one gain can pass several levels. At 300 in the example
// of SetLevelProgress(), level 2 is full, level 3 is shown and its bar starts at 0.
void UIPlayerTopInfo::RefreshExpAnim() {
    // Stores the target at once, so the next gain continues from it even if this animation is cut
    // short.
    const std::int64_t from = std::exchange(preExp_, User().accountexp);
    expAnim_.Kill();
    expAnim_ = engine::TweenNumber<double>(
        this, static_cast<double>(from), static_cast<double>(preExp_), 0.5f, [this](double exp) {
            while (SetLevelProgress(preLevel_, std::llround(exp))) ShowLevel(preLevel_ + 1);
        });
    expAnim_.Eased(engine::Ease::InOutQuad);
}

// Exactly one of the two groups is active. PositionOf() checks shopGO to find where rewards should
// fly.
void UIPlayerTopInfo::ShowResourcesOf(Tab tab) {
    shopGO->SetActive(tab == ShopTab);
    mainGO->SetActive(tab != ShopTab);
    // This tab shows either the recruitment of coaches or the store. Recruitment tickets cost gold
    // or diamonds, so these two currencies are shown first. When the store opens, it calls
    // ShowMoney() with its own currencies.
    if (tab == ShopTab) ShowMoney({ItemConfManager::coinID, ItemConfManager::diamondID});
}

// Currencies missing from the set are hidden, so an empty set hides all four. Vouchers and stamina
// aren't affected.
void UIPlayerTopInfo::ShowMoney(const std::set<int>& items) {
    shopCoin->SetActive(items.contains(ItemConfManager::coinID));
    shopDiamond->SetActive(items.contains(ItemConfManager::diamondID));
    racket->SetActive(items.contains(ItemConfManager::racketBuyCoin));
    dress->SetActive(items.contains(ItemConfManager::dressBuyCoin));
}

// While the vouchers are shown, there is no space for the plus signs beside large amounts.
void UIPlayerTopInfo::ShowVouchers(bool isShown) {
    exchangeCoinObj->SetActive(isShown);
    for (const engine::Button* const money : {&*coin, &*diamond})
        if (engine::SceneObject* const plus = money->Object().Find("more"))
            plus->SetActive(!isShown);
}

// Updates the time until the player gets the next stamina point.
void UIPlayerTopInfo::OnFrame() {
    const std::int64_t start = Datas().itemDatas->startRecoverStaminaTime;
    // The time is hidden while the vouchers are shown, because they need the same space.
    staminaTimeText->Object().SetActive(start > 0 && !exchangeCoinObj->ActiveSelf());
    const auto* const stamina = BadmintonConsumptionManager::Get(Stamina);
    if (start <= 0 || !stamina) return;
    // Stays at 0 if the recovery time has passed but no new start has been set yet. With a start
    // of 1000, a recovery time of 300 and a server time of 1180, 120 seconds are left, shown as
    // "00:02:00".
    const std::int64_t left =
        std::max<std::int64_t>(start + stamina->RecoveryTime - Datas().GetServerTime(), 0);
    const std::string text =
        fmt::format("{:02}:{:02}:{:02}", left / 3600 % 24, left / 60 % 60, left % 60);
    // The text changes once a second at most, so it isn't assigned again on the frames between.
    if (staminaTimeText->text != text) staminaTimeText->text = text;
}

void UIPlayerTopInfo::OnClickHead() {
    App::Instance->audioManager->PlaySfx("sfx_general_btn");
    // If the function is still closed, the panel doesn't open.
    if (User().IsOpenOrShowHint(Configs::FunctionMark::PersonalInformation)) UIPlayerInfo::Open();
}
