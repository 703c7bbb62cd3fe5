#include "local_server/player_account.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <random>
#include <ranges>
#include <stdexcept>

#include "config/tables/avatar_conf.h"
#include "config/tables/badminton_consumption.h"
#include "config/tables/coach.h"
#include "config/tables/enums.h"
#include "config/tables/fashion.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "config/tables/title_conf.h"
#include "gameserver/activity.pb.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/external.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/tables.h"
#include "net/messages/json.h"

namespace server {
namespace {

// Seconds that Now() is ahead of the machine's clock: whole days. See FollowClock().
std::atomic<std::int64_t> ahead = 0;

std::int64_t MachineTime() {
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

// Returns the offset of the local time zone from UTC at this time, in seconds.
std::int64_t AheadOfUtc(std::time_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return local.tm_gmtoff;
}

// Returns when this day begins by the machine's clock, with which the client compares it. mktime()
// takes daylight saving time into account.
std::int64_t BeginOf(std::int64_t day) {
    std::tm midnight{.tm_mday = static_cast<int>(day) + 1, .tm_year = 70, .tm_isdst = -1};
    return std::mktime(&midnight) - ahead;
}

const auto MAP = nlohmann::json::object();
const auto LIST = nlohmann::json::array();
// The notes that are reset each day, and those that stay.
const nlohmann::json DAILY = {{"today", MAP},          {"refreshed", MAP}, {"claimedToday", LIST},
                              {"activityToday", LIST}, {"drawsToday", 0},  {"activity", 0}};
const nlohmann::json LASTING = {{"ever", MAP},         {"bought", MAP},      {"claimedEver", LIST},
                                {"claimedMain", LIST}, {"endedPlots", LIST}, {"endedGuides", LIST},
                                {"adsWatched", MAP},   {"adTokens", LIST},   {"presents", MAP}};

// Throws if a saved note has another type than the rules expect: lists and maps must be the same as
// in DAILY and LASTING, and all values except adTokens must be whole numbers.
void CheckNotes(const nlohmann::json& notes, const nlohmann::json& begun) {
    for (const auto& [name, note] : notes.items())
        if (begun.contains(name) && begun[name].is_structured() &&
            begun[name].type() != note.type())
            throw std::runtime_error("the note " + name + " is of another type");
    const nlohmann::json leaves = notes.flatten();
    for (const auto& [path, value] : leaves.items())
        if (value.is_number_float() || (value.is_string() && !path.starts_with("/adTokens/")))
            throw std::runtime_error("the note " + path + " is no number");
}

// Adds an element with this id and notifies the client, unless there is one already. Returns
// whether it was added.
template <class Push, class Record>
bool Own(PlayerAccount& account, google::protobuf::RepeatedPtrField<Record>& records, int id,
         Record* (Push::*add)()) {
    if (std::ranges::find(records, id, &Record::id) != records.end()) return false;
    Record& record = *records.Add();
    record.set_id(id);
    if constexpr (requires { record.set_lv(1); }) record.set_lv(1);
    if constexpr (std::is_same_v<Record, Share::CoachData>)
        if (const Configs::Coach* coach = Row<CoachManager>(id)) record.set_star(coach->Quality);
    Push push;
    *(push.*add)() = record;
    account.Notify(push);
    return true;
}

// The same for titles and avatars, which the client requests when it shows them. They may expire
// after row->Duration days. Getting one again restarts this time.
template <class Record, class Config>
bool Own(google::protobuf::RepeatedPtrField<Record>& records, const Config* row,
         int (Record::*idOf)() const, void (Record::*setId)(int)) {
    if (!row) return false;
    auto record = std::ranges::find(records, row->Id, idOf);
    const bool isNew = record == records.end() || PlayerAccount::IsOver(*record);
    if (record == records.end()) {
        records.Add();
        record = records.end() - 1;
    }
    ((*record).*setId)(row->Id);
    record->set_isnew(isNew || record->isnew());
    if (row->Duration > 0) record->set_expireat(PlayerAccount::Now() + row->Duration * 86400);
    return isNew;
}

}  // namespace

PlayerAccount::PlayerAccount(std::string texts, std::string save)
    : texts_(std::move(texts)), file_(std::move(save)) {
    notes = LASTING;
    notes.update(DAILY);
    file_.Read([this](const nlohmann::json& kept) { Take(kept); });
}

// Loads everything or throws, because an invalid part would make all requests fail that need it.
void PlayerAccount::Take(const nlohmann::json& kept) {
    using namespace google::protobuf;
    States states;
    for (const auto& [name, state] : kept.items()) {
        const Descriptor* type = DescriptorPool::generated_pool()->FindMessageTypeByName(name);
        if (!type) continue;  // the notes, or a type that no longer exists
        states[name].reset(MessageFactory::generated_factory()->GetPrototype(type)->New());
        if (const std::string mistake = FromJson(state.dump(), *states[name]); !mistake.empty())
            throw std::runtime_error(name + ": " + mistake);
    }
    nlohmann::json known = notes;
    known.update(kept.at("notes"));
    CheckNotes(known, notes);
    notes = std::move(known);
    states_ = std::move(states);
    FollowClock();
}

PlayerAccount PlayerAccount::Of(const std::string& player) const {
    std::filesystem::path save = file_.Path();
    if (!save.empty())
        save.replace_filename(save.stem().string() + "_" + player + save.extension().string());
    PlayerAccount account(texts_, save.string());
    account.pid = pid + std::stoi(player) % 100'000;
    return account;
}

google::protobuf::Message* PlayerAccount::Find(const google::protobuf::Message& prototype) {
    const std::string name = prototype.GetTypeName();
    if (!states_.contains(name) && !std::filesystem::exists(texts_ + "/" + name + ".json"))
        return nullptr;
    return &State(prototype);
}

google::protobuf::Message& PlayerAccount::State(const google::protobuf::Message& prototype) {
    const std::string name = prototype.GetTypeName();
    if (const auto known = states_.find(name); known != states_.end()) return *known->second;
    std::unique_ptr<google::protobuf::Message> state(prototype.New());
    const std::string path = texts_ + "/" + name + ".json";
    std::ifstream file(path);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    if (const std::string mistake = text.empty() ? "" : FromJson(text, *state); !mistake.empty())
        throw std::runtime_error(path + ": " + mistake);
    return *(states_[name] = std::move(state));
}

void PlayerAccount::Save() {
    if (file_.Path().empty()) return;
    nlohmann::json kept = {{"notes", notes}};
    for (const auto& [name, state] : states_) kept[name] = nlohmann::json::parse(ToJson(*state));
    file_.Write(kept);
}

std::int64_t PlayerAccount::Now() {
    return MachineTime() + ahead;
}

// The offset is saved, so that days also pass while the game is not running. One day back is
// accepted, because a player who travels west can have the same day twice.
void PlayerAccount::FollowClock() {
    const std::int64_t behind = notes.value("day", std::int64_t{0}) - DayOf(MachineTime());
    std::int64_t days = notes.value("daysAhead", std::int64_t{0});
    if (behind <= 1)
        days = 0;
    else if (behind > days + 1)
        days = behind;
    notes["daysAhead"] = days;
    ahead = days * 86400;
}

std::int64_t PlayerAccount::DayOf(std::int64_t time) {
    return (time + AheadOfUtc(time)) / 86400;
}

std::int64_t PlayerAccount::NextDay() {
    return BeginOf(DayOf(Now()) + 1);
}

// Weeks begin on Monday, and day 0 was a Thursday.
std::int64_t PlayerAccount::WeekOf(std::int64_t time) {
    return (DayOf(time) + 3) / 7;
}

std::int64_t PlayerAccount::NextWeek() {
    return BeginOf((WeekOf(Now()) + 1) * 7 - 3);
}

int PlayerAccount::Draw(int least, int most) {
    static std::mt19937 random{std::random_device()()};
    return std::uniform_int_distribution(least, std::max(least, most))(random);
}

std::int64_t PlayerAccount::Age() {
    const std::int64_t begin = Snapshot().registtime();  // 0 before the first EnterMainViewReq
    // Negative if the player has travelled west since registering.
    return begin == 0 ? 0 : std::max<std::int64_t>(DayOf(Now()) - DayOf(begin), 0);
}

int PlayerAccount::Level() {
    int level = 1;
    const std::int64_t experience = CountOf(ItemConfManager::expID);
    for (const Configs::RoleLv* row : All<RoleLvManager>())
        if (experience >= row->Exp) level = row->Id;
    return level;
}

PlayerAccount::Item& PlayerAccount::Entry(int item) {
    Items& items = *Snapshot().mutable_items();
    const auto found = std::ranges::find(items, item, &Item::id);
    if (found != items.end()) return *found;
    Item& added = *items.Add();
    added.set_id(item);
    const Configs::ItemConf* row = Row<ItemConfManager>(item);
    added.set_type(row ? static_cast<int>(row->ItemType) : CommonProtocol::Commonshare::Prop);
    return added;
}

std::int64_t PlayerAccount::CountOf(int item) {
    return Entry(item).num();
}

bool PlayerAccount::Pay(const std::map<int, std::int64_t>& price) {
    for (const auto& [item, count] : price)
        if (count > 0 && CountOf(item) < count) return false;
    Player::NotifyItems change;
    for (const auto& [item, count] : price) {
        if (count <= 0) continue;
        Entry(item).set_num(CountOf(item) - count);
        *change.add_items() = Entry(item);
        if (item == ItemConfManager::staminaID) TimeRecovery();
    }
    if (change.items_size() > 0) Notify(change);
    return true;
}

PlayerAccount::Items PlayerAccount::Give(const std::vector<int>& ids,
                                         const std::vector<int>& counts, const char* way) {
    Items items;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
        if (ids[i] == 0 || counts[i] <= 0) continue;
        Item& item = *items.Add();
        item.set_id(ids[i]);
        item.set_num(counts[i]);
    }
    Give(items, way);
    return items;
}

void PlayerAccount::Give(Items& items, const char* way) {
    if (items.empty()) return;
    Player::NotifyItems change;
    for (Item& item : items) {
        Receive(item);
        *change.add_items() = Entry(item.id());
        if (item.id() == ItemConfManager::staminaID) TimeRecovery();
    }
    Notify(change);
    if (*way) {
        Player::NotifyReward reward;
        reward.set_way(way);
        for (const Item& item : items) {  // each item once, even if it was drawn several times
            const auto shown = std::ranges::find(*reward.mutable_rewards(), item.id(), &Item::id);
            if (shown == reward.mutable_rewards()->end())
                *reward.add_rewards() = item;
            else
                shown->set_num(shown->num() + item.num());
        }
        Notify(reward);
    }
    // New outfits and titles improve the player's attributes.
    if (std::ranges::any_of(items, &Item::isnew)) Measure();
}

PlayerAccount::Items PlayerAccount::GiveTogether(const std::vector<int>& ids,
                                                 const std::vector<int>& counts, const char* way) {
    std::map<int, int> sums;
    for (std::size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) sums[ids[i]] += counts[i];
    const auto kinds = std::views::keys(sums);
    const auto numbers = std::views::values(sums);
    return Give({kinds.begin(), kinds.end()}, {numbers.begin(), numbers.end()}, way);
}

Share::ItemChange PlayerAccount::ChangeBy(const Item& given) {
    Share::ItemChange change;
    change.set_id(given.id());
    change.set_type(given.type());
    change.set_changenum(given.num());
    change.set_curnum(CountOf(given.id()));
    return change;
}

bool PlayerAccount::IsOwned(int item) {
    const Configs::ItemConf* row = Row<ItemConfManager>(item);
    return row && row->ItemType == Configs::SysItemType::Appearance &&
           std::ranges::find(Snapshot().fashions(), row->Value, &Share::FashionData::id) !=
               Snapshot().fashions().end();
}

// Adds equipment, outfits, coaches and the like to their own lists, where the client looks for
// them. Entry() counts every item.
void PlayerAccount::Receive(Item& item) {
    using Configs::SysItemType;
    using namespace CommonProtocol::Commonshare;
    if (IsOwned(item.id())) {  // a duplicate is replaced by a quarter of its price
        const int outfit = Row<ItemConfManager>(item.id())->Value;
        const auto* const goods = Row<ShopGoodsManager>(Row<FashionManager>(outfit)->ShopId);
        item.set_num(item.num() * (goods ? goods->ConsumeItemCount / 4 : 0));
        item.set_id(ItemConfManager::dressBuyCoin);
    }
    const Configs::ItemConf* row = Row<ItemConfManager>(item.id());
    const SysItemType type = row ? row->ItemType : SysItemType::Props;
    const int value = row ? row->Value : 0;
    Player::EnterMainViewRsp& player = Snapshot();
    bool isNew = false;
    if (type == SysItemType::Equip)
        isNew = Own(*this, *player.mutable_equips(), item.id(), &Equip::NotifyEquips::add_equips);
    else if (type == SysItemType::EquipFragment)
        isNew = Own(*this, *player.mutable_equips(), value, &Equip::NotifyEquips::add_equips);
    else if (type == SysItemType::Appearance)
        isNew =
            Own(*this, *player.mutable_fashions(), value, &Fashion::NotifyFashions::add_fashions);
    else if (type == SysItemType::Consumables)
        isNew = Own(*this, *player.mutable_juices(), value, &Equip::NotifyJuices::add_juices);
    else if (type == SysItemType::Coach)
        isNew = Own(*this, *player.mutable_coachs(), value, &Coach::NotifyCoachs::add_coachs);
    else if (type == SysItemType::Title)
        isNew = Own(*The<Bag::GetTitlesRsp>().mutable_titles(), Row<TitleConfManager>(value),
                    &TitleData::title, &TitleData::set_title);
    else if (type == SysItemType::Avatar)
        isNew = Own(*The<Bag::GetAvatarsRsp>().mutable_avatars(), Row<AvatarConfManager>(value),
                    &AvatarData::avatarid, &AvatarData::set_avatarid);
    item.set_type(static_cast<int>(type));
    item.set_isnew(isNew);
    // The first fragment of equipment and the first card of a coach are used up to unlock them.
    const bool isUsed = isNew && (type == SysItemType::EquipFragment || type == SysItemType::Coach);
    Entry(item.id()).set_num(CountOf(item.id()) + item.num() - isUsed);
}

void PlayerAccount::Count(Deed deed, int times) {
    if (times <= 0) return;
    const std::string key = std::to_string(static_cast<int>(deed));
    for (const char* since : {"today", "ever"})
        notes[since][key] = notes[since].value(key, 0) + times;
}

int PlayerAccount::TakeStarted(const char* kind) {
    const int started = notes.value(kind, 0);
    notes[kind] = 0;
    hasPlayed = hasPlayed || started != 0;
    return started;
}

bool PlayerAccount::NewDay() {
    FollowClock();
    const std::int64_t today = DayOf(Now());
    if (notes.value("day", std::int64_t{0}) >= today) return false;
    notes["day"] = today;
    notes["daysPlayed"] = notes.value("daysPlayed", 0) + 1;
    Snapshot().mutable_addata()->set_n(0);
    Share::LotteryCoachData& recruits = *The<Coach::GetLotteryCoachDataRsp>().mutable_data();
    recruits.set_daycount(0);
    recruits.set_freecount(0);
    recruits.set_adcount(0);
    The<Guide::OpenTutorialLevelViewRsp>().clear_usedfreenummap();
    Share::SignData& sign = *The<Activity::OpenSignRsp>().mutable_data();
    if (sign.total() == 7) sign.set_receive(0);  // all seven days have passed
    sign.set_total(sign.total() % 7 + 1);
    sign.set_isgetdouble(false);
    Share::GiftData& gift = *The<Shop::OpenGiftRsp>().mutable_data();
    if (gift.total() > 0) gift.set_total(std::min(gift.total() + 1, 3));
    notes.update(DAILY);
    for (const Configs::ShopGoods* goods : All<ShopGoodsManager>())
        if (const auto* shop = Row<ShopManager>(goods->Shop); shop && shop->AutoRefresh)
            notes["bought"].erase(std::to_string(goods->Id));
    return true;
}

std::string PlayerAccount::MakeAdToken() {
    std::random_device random;
    const std::string token = fmt::format("ad-{:08x}{:08x}", random(), random());
    notes["adTokens"].push_back(token);
    return token;
}

bool PlayerAccount::TakeAdToken(const std::string& token) {
    auto& tokens = notes["adTokens"];
    const auto found = std::find(tokens.begin(), tokens.end(), token);
    if (found == tokens.end()) return false;
    tokens.erase(found);
    Share::ADData& watched = *Snapshot().mutable_addata();
    watched.set_n(watched.n() + 1);
    watched.set_reset_at(NextDay());
    External::NotifyADData push;
    *push.mutable_ad_data() = watched;
    Notify(push);
    return true;
}

void PlayerAccount::TimeRecovery() {
    const bool isMissing =
        CountOf(ItemConfManager::staminaID) < Row<BadmintonConsumptionManager>(1)->UpperLimit;
    if (isMissing == (Snapshot().musclecd() != 0)) return;
    Snapshot().set_musclecd(isMissing ? Now() : 0);
    Bag::NotifyMuscleCD period;
    period.set_cd(Snapshot().musclecd());
    Notify(period);
}

void PlayerAccount::Recover() {
    const Configs::BadmintonConsumption& rule = *Row<BadmintonConsumptionManager>(1);
    Player::EnterMainViewRsp& player = Snapshot();
    // The machine's clock may have been set back by some hours.
    const std::int64_t since = std::min(player.musclecd(), Now());
    if (since == 0) return;
    player.set_musclecd(since);
    const std::int64_t periods = (Now() - since) / std::max(rule.RecoveryTime, 1);
    const std::int64_t missing = rule.UpperLimit - CountOf(ItemConfManager::staminaID);
    if (periods <= 0 && missing > 0) return;
    Entry(ItemConfManager::staminaID)
        .set_num(CountOf(ItemConfManager::staminaID) +
                 std::clamp<std::int64_t>(periods, 0, std::max<std::int64_t>(missing, 0)));
    player.set_musclecd(periods >= missing ? 0 : since + periods * rule.RecoveryTime);
    Player::NotifyItems change;
    *change.add_items() = Entry(ItemConfManager::staminaID);
    Notify(change);
    Bag::NotifyMuscleCD period;
    period.set_cd(player.musclecd());
    Notify(period);
}

}  // namespace server
