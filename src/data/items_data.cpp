/*
 * Holds the player's item counts and turns item IDs into names, icon paths and reward entries.
 * Counts arrive as totals in the snapshot and in pushes, and both store them through SetCount()
 * before DispatchChange() announces the whole update. The static lookups don't read these counts:
 * the type decides whether an ID is used directly or first replaced by the Value of its ItemConf
 * row. RecoverStamina() changes no count itself, because the new one comes as a push.
 */
#include "data/items_data.h"

#include "config/tables/box.h"
#include "config/tables/consumable.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/title_conf.h"
#include "core/app.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/player_events.h"
#include "core/texts/tr.h"
#include "core/utils/ui_const.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/skin_data.h"
#include "data/recover_stamina_helper.h"
#include "data/user_datas.h"
#include "data/user_info_creator.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/player.pb.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/rewards.h"

namespace share = CommonProtocol::Commonshare;
using engine::Log;

namespace {

// Returns the ID of the coach, title or other object that this item stands for, or 0.
int ValueOf(int itemId) {
    const Configs::ItemConf* const item = ItemConfManager::Get(itemId);
    return item ? item->Value : 0;
}

// Manager is a table class with a static Get(). An ID without a row gives an empty name.
template <class Manager, class Key>
std::string NameIn(Key id) {
    const auto* const row = Manager::Get(id);
    return row ? row->Name : "";
}

// Shows or hides the sign of a fragment on the lower left corner of an icon.
void MarkFragment(engine::Image& icon, bool isFragment) {
    constexpr const char* Name = "fragment";
    constexpr float Size = 0.48f;  // as a part of the icon
    engine::SceneObject* mark = icon.Object().Find(Name);
    // The mark is found again by its name, so an icon gets at most one. An icon that never showed
    // a fragment gets none.
    if (!mark && isFragment) {
        mark = &engine::SceneObject::Create(Name, &icon.Object());
        auto& image = mark->AddComponent<engine::Image>();
        // The mark lies on top of the icon and must not catch the touches meant for what is below
        // it.
        image.raycastTarget = false;
        image.preserveAspect = true;
        image.Rectangle().anchorMin = {};
        // With the anchors at 0 and 0.48 and no extra size, the mark follows the size of the icon:
        // on an icon 100 units wide it is 48 wide.
        image.Rectangle().anchorMax = {Size, Size};
        image.Rectangle().sizeDelta = {};
        UIMgr::SetSprite(image, UIConst::TEXTURE_ROOT + "/ui_textures/item_tex/fragment.png");
    }
    if (mark) mark->SetActive(isFragment);
}

void DispatchChange() {
    // The account level depends on the player's experience, which is an item. The panels that
    // listen to the event need the new level, but UserDatas has registered for it before them, and
    // the listener that registered last is called first.
    Datas().userData->SetAccountLevel();
    Dispatch(EventsDef::ON_SYNC_ITEM_COUNT);
}

}  // namespace

void ItemsData::OnLogin() {
    ListenToServer(&ItemsData::OnNotifyMuscleCD);
    ListenToServer(&ItemsData::OnNotifyItems);
}

void ItemsData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    // Stores all counts first and then sends one general event. Unlike OnReplace(), this sends no
    // event for single items.
    for (const share::Item& item : snapshot.items()) SetCount(item.id(), item.num());
    DispatchChange();
    OnStaminaEnterMainView(snapshot);
}

void ItemsData::OnNotifyItems(const Player::NotifyItems& push) {
    if (push.code() != Code{}) return;
    // Runs before OnReplace(), so itemsMap still holds the old counts at this point.
    Ui_BallBag::RefreshRedPoint(push);
    OnReplace(push.items());
}

void ItemsData::OnReplace(const List<share::Item>& items) {
    EventDispatcher& events = Events();
    for (const share::Item& item : items) {
        SetCount(item.id(), item.num());
        // Sent in the middle of the loop: a listener can rely on the count of this item, but items
        // later in the list still have their old counts. The general event after the loop comes
        // when all are stored.
        events.Dispatch(EventsDef::ON_SYNC_ITEM_COUNT, item.id(), item.num());
    }
    DispatchChange();
}

void ItemsData::SetCount(int id, std::int64_t count) {
    const auto known = itemsMap.find(id);
    // The count is a new total, not a difference. The cast to void gives both branches the same
    // type, as GenItem() returns nothing.
    known == itemsMap.end() ? GenItem(id, count) : void(known->second.count = count);
}

void ItemsData::GenItem(int id, std::int64_t count) {
    // Replaces an existing entry. The table row is looked up once here and kept, and it is null
    // for an item that the table doesn't know.
    itemsMap[id] = {id, count, ItemConfManager::Get(id)};
}

void ItemsData::OnStaminaEnterMainView(const Player::EnterMainViewRsp& snapshot) {
    startRecoverStaminaTime = snapshot.musclecd();
    // GetOrAdd() keeps a single helper even if another snapshot arrives.
    App::Instance->Object().GetOrAdd<RecoverStaminaHelper>();
}

void ItemsData::OnNotifyMuscleCD(const Bag::NotifyMuscleCD& push) {
    startRecoverStaminaTime = push.cd();
    Log::Info("Items", "[Stamina] notify");
}

void ItemsData::RecoverStamina() {
    // Does nothing while the previous request waits for its response.
    if (Server().IsInOnceEvent(Bag::ResumeMuscleRsp::IDENTITY)) return;
    AskQuietly(Server().Bag().ResumeMuscle(), [this](const Bag::ResumeMuscleRsp& response) {
        constexpr double AfterARefusal = 60;  // seconds until the next request
        if (response.code() != Code{})
            nextStaminaRequestTime = engine::Clock::Time() + AfterARefusal;
    });
}

std::int64_t ItemsData::GetItemCount(int itemId) const {
    const auto known = itemsMap.find(itemId);
    if (known != itemsMap.end()) return known->second.count;
    // An item that the server has never mentioned counts as 0, while ID 0 gives -1 so that callers
    // can tell it from an item the player has run out of.
    return itemId == 0 ? -1 : 0;
}

std::int64_t ItemsData::GetItemCount(int type, int itemId) const {
    return type == share::Prop ? GetItemCount(itemId) : 0;
}

std::int64_t ItemsData::GetGoldCount() const {
    return GetItemCount(ItemConfManager::coinID);
}
std::int64_t ItemsData::GetDiamondCount() const {
    return GetItemCount(ItemConfManager::diamondID);
}
std::int64_t ItemsData::GetStaminaCount() const {
    return GetItemCount(ItemConfManager::staminaID);
}
std::int64_t ItemsData::GetDressBuyCoinCount() const {
    return GetItemCount(ItemConfManager::dressBuyCoin);
}

std::int64_t ItemsData::GetChipCount(int chipId) const {
    const auto known = itemsMap.find(chipId);
    // Unlike GetItemCount(), this also returns 0 for an unknown ID 0.
    return known == itemsMap.end() ? 0 : known->second.count;
}

std::string ItemsData::GetIcon(int id, int type) {
    const int value = ValueOf(id);  // 0: the item does not stand for another object
    switch (type) {
        case share::Prop:
        case share::Box:
        case share::Coach:
        case share::Likability:
        case share::Coach_collect:
            return GetPropIconPath(id);
        case share::Equip:
            return EquipHelper::GetEquipIcon(id);
        case share::EquipFragment:
            // The item stands for a piece of equipment and borrows its icon: a fragment with the
            // Value 12 shows the icon of equipment 12. Without a Value the path is empty.
            return value ? EquipHelper::GetEquipIcon(value) : "";
        case share::Fashion:
            return value ? SkinData::GetSkinIcon(value) : "";
        case share::Title:
            return GetTitlePath(id);
        case share::Avatar:
            return value ? UserInfoCreator::GetAvatarUrl(value) : "";
        case share::Juice: {
            // Here the Value isn't tested for 0. The null check on the row covers an ID that leads
            // nowhere.
            const Configs::Consumable* const juice = ConsumableManager::Get(value);
            return juice ? ConsumableData::GetIcon(juice->Resource) : "";
        }
        default:
            return "";
    }
}

std::string ItemsData::GetItemName(int id, int type) {
    switch (type) {
        case share::Equip:
            // For equipment and boxes, the ID is looked up in their own tables and not in
            // ItemConf.
            return NameIn<Equip1Manager>(id);
        case share::Box:
            return NameIn<BoxManager>(id);
        case share::Fashion: {
            const std::string name = SkinData::GetSkinName(ValueOf(id));
            // The suffix is only added to a real name, or an unknown outfit would be shown as the
            // bare suffix.
            return name.empty() ? "" : name + TR::Value("fashion");
        }
        default:
            return NameIn<ItemConfManager>(id);
    }
}

void ItemsData::SetIconSprite(engine::Image& image, int id, int type) {
    UIMgr::SetSprite(image, GetIcon(id, type));
    // Called for other types too, because the same image may have shown a fragment before and must
    // then lose the mark.
    MarkFragment(image, type == share::EquipFragment);
}

void ItemsData::SetIconSprite(engine::Image& image, const std::string& path) {
    UIMgr::SetSprite(image, path);
    MarkFragment(image, false);
}

std::string ItemsData::GetPropIconPath(int id) {
    return fmt::format("{}/ui_textures/item_tex/item{}.png", UIConst::TEXTURE_ROOT, id);
}

std::string ItemsData::GetTitlePath(int itemId) {
    return GetTitleIconPath(ValueOf(itemId));
}

std::string ItemsData::GetTitleIconPath(int titleId) {
    const Configs::TitleConf* const title = TitleConfManager::Get(titleId);
    if (!title || title->Icon.empty()) return "";  // the first title has no badge
    return UIConst::TEXTURE_ROOT + "/ui_textures/icon_title/" + title->Icon + ".png";
}

std::string ItemsData::GetItemRareBgIcon(int rare) {
    // Qualities above 6 share the last background, so 8 gives Comm_img_quality_6. There is no
    // lower limit: 0 gives Comm_img_quality_0.
    return fmt::format("{}/ui_textures/ui_common_tex/Comm_img_quality_{}.png",
                       UIConst::TEXTURE_ROOT, std::min(rare, 6));
}

std::vector<RewardItem> ItemsData::ConvertToReawrd(const List<share::Item>& items) {
    std::vector<RewardItem> rewards;
    for (const share::Item& item : items) {
        const Configs::ItemConf* const row = ItemConfManager::Get(item.id());
        rewards.push_back({.rewardId = item.id(),
                           .rewardCount = item.num(),
                           .type = item.type(),
                           .rare = row ? row->Quality : 0,
                           .isNew = item.isnew(),
                           .trans = {}});
    }
    return rewards;
}

std::vector<RewardItem> ItemsData::ConvertToReawrd(const List<Share::ItemChange>& items) {
    std::vector<RewardItem> rewards;
    for (const Share::ItemChange& item : items) {
        Log::Info("Items", "获得的奖励:{} {} {}", item.id(), item.changenum(), item.type());
        // Only the ID, the count and the type are filled in. The other fields keep the defaults of
        // RewardItem, so the quality isn't looked up here as it is in the other overload.
        rewards.push_back(
            {.rewardId = item.id(), .rewardCount = item.changenum(), .type = item.type()});
    }
    return rewards;
}

const Configs::ItemConf* ItemsData::FindItem(Configs::SysItemType type, int value) {
    // The reverse of ValueOf(): it goes through the items of one type and returns the first with
    // this Value. The type is needed because a coach and a title can have the same ID.
    for (const Configs::ItemConf* item : ItemConfManager::ManyByItemType(type))
        if (item->Value == value) return item;
    return nullptr;
}
