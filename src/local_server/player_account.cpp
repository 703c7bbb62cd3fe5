#include "local_server/player_account.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <nlohmann/json.hpp>
#include <random>
#include <stdexcept>

#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "config/tables/shop.h"
#include "config/tables/shop_goods.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "gameserver/activity.pb.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/external.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/saved_numbers.h"
#include "local_server/tables.h"
#include "net/messages/json.h"

namespace server {
namespace {

// Reads DailyProgress or PlayerProgress from the "notes" of an account file. Throws if a value has
// another type than its field.
template <class Record>
void Read(const engine::Json& notes, Record& record) {
    engine::RecordReader reader;
    if (!reader.Read(notes, record)) throw std::runtime_error("notes: " + reader.Error());
}

}  // namespace

PlayerAccount::PlayerAccount(std::string contentFolder, std::string file)
    : contentFolder_(std::move(contentFolder)), file_(std::move(file)) {
    file_.Read([this](const nlohmann::json& saved) { Load(saved); });
}

// Throws if any part is invalid, because every request that needs this part would fail.
void PlayerAccount::Load(const nlohmann::json& saved) {
    using namespace google::protobuf;
    States states;
    for (const auto& [name, state] : saved.items()) {
        const Descriptor* type = DescriptorPool::generated_pool()->FindMessageTypeByName(name);
        // Skip the entry "notes", which is read below, and types that the schema does not contain
        // any more.
        if (!type) continue;
        states[name].reset(MessageFactory::generated_factory()->GetPrototype(type)->New());
        // Skips fields that only another version of the game knows.
        if (const std::string error = FromJson(state.dump(), *states[name], true); !error.empty())
            throw std::runtime_error(name + ": " + error);
        LimitNumbers(*states[name]);
    }
    engine::Json notes = saved.at("notes");
    if (!notes.is_object()) throw std::runtime_error("the notes are missing");
    LimitNumbers(notes);
    DailyProgress savedToday;
    PlayerProgress savedProgress;
    Read(notes, savedToday);
    Read(notes, savedProgress);
    today = std::move(savedToday);
    progress = std::move(savedProgress);
    states_ = std::move(states);
    // The first level is always open. Otherwise, the player could never play again.
    auto& levels = *Snapshot().mutable_playerlv();
    levels.set_bestlv(std::max(levels.bestlv(), 1));
    if (levels.bestlv() == 1) levels.set_hasnewchapter(false);
    // The level at which the map opens. At the end of a chapter, this is the level before, until
    // the player opens the next chapter.
    levels.set_curlv(std::max(levels.bestlv() - levels.hasnewchapter(), 1));
    CorrectClock();
}

std::string PlayerAccount::FileOfOther(const std::string& player) const {
    std::filesystem::path file = file_.Path();
    if (!file.empty())
        file.replace_filename(file.stem().string() + "_" + player + file.extension().string());
    return file.string();
}

PlayerAccount PlayerAccount::OpenOther(const std::string& player) const {
    PlayerAccount account(contentFolder_, FileOfOther(player));
    account.pid = pid + std::stoi(player) % 100'000;
    return account;
}

void PlayerAccount::DeleteOther(const std::string& player) const {
    JsonFile(FileOfOther(player)).Delete();
}

Player::EnterMainViewRsp& PlayerAccount::Snapshot() {
    return State<Player::EnterMainViewRsp>();
}

google::protobuf::Message* PlayerAccount::FindState(const google::protobuf::Message& prototype) {
    const std::string name = prototype.GetTypeName();
    if (!states_.contains(name) && !std::filesystem::exists(contentFolder_ + "/" + name + ".json"))
        return nullptr;
    return &LoadState(prototype);
}

google::protobuf::Message& PlayerAccount::LoadState(const google::protobuf::Message& prototype) {
    const std::string name = prototype.GetTypeName();
    if (const auto known = states_.find(name); known != states_.end()) return *known->second;
    std::unique_ptr<google::protobuf::Message> state(prototype.New());
    const std::string path = contentFolder_ + "/" + name + ".json";
    const std::string text = engine::ReadFile(path).value;
    if (const std::string error = text.empty() ? "" : FromJson(text, *state); !error.empty())
        throw std::runtime_error(path + ": " + error);
    return *(states_[name] = std::move(state));
}

void PlayerAccount::Save() {
    if (file_.Path().empty()) return;
    engine::Json daily, notes;
    engine::ToJson(daily, today);
    engine::ToJson(notes, progress);
    notes.update(daily);
    nlohmann::json saved = {{"notes", notes}};
    for (const auto& [name, state] : states_) saved[name] = nlohmann::json::parse(ToJson(*state));
    file_.Write(saved);
}

void PlayerAccount::CorrectClock() {
    progress.daysAhead = server::CorrectClock(progress.lastDay, progress.daysAhead);
}

int PlayerAccount::WonLevel() {
    return Snapshot().playerlv().bestlv() - 1;
}

std::int64_t PlayerAccount::DaysSinceRegistration() {
    // registtime is 0 until the player enters the lobby for the first time.
    const std::int64_t begin = Snapshot().registtime();
    // The difference is negative if the player has travelled west since registering.
    return begin == 0 ? 0 : std::max<std::int64_t>(DayOf(ServerTime()) - DayOf(begin), 0);
}

int PlayerAccount::Level() {
    int level = 1;
    const std::int64_t experience = CountOf(ItemConfManager::expID);
    for (const Configs::RoleLv* row : Rows<RoleLvManager>())
        if (experience >= row->Exp) level = row->Id;
    return level;
}

void PlayerAccount::Count(PlayerAction action, int times) {
    if (times <= 0) return;
    for (auto* const actions : {&today.actions, &progress.actions}) {
        int& count = (*actions)[static_cast<int>(action)];
        // `times` comes from the client, and the sum may not fit into an int.
        count += std::min(times, std::numeric_limits<int>::max() - count);
    }
}

int PlayerAccount::EndMatch(int& startedId) {
    hasFinishedMatch = hasFinishedMatch || startedId != 0;
    return std::exchange(startedId, 0);
}

bool PlayerAccount::ResetOnNewDay() {
    CorrectClock();
    const std::int64_t day = DayOf(ServerTime());
    if (progress.lastDay >= day) return false;
    progress.lastDay = day;
    ++progress.daysPlayed;
    today = {};
    Share::ADData& watched = *Snapshot().mutable_addata();
    watched.set_n(0);
    watched.set_reset_at(NextDayStart());
    Share::LotteryCoachData& recruits = *State<Coach::GetLotteryCoachDataRsp>().mutable_data();
    recruits.set_daycount(0);
    recruits.set_freecount(0);
    recruits.set_adcount(0);
    State<Guide::OpenTutorialLevelViewRsp>().clear_usedfreenummap();
    Share::SignData& sign = *State<Activity::OpenSignRsp>().mutable_data();
    if (sign.total() == 7) sign.set_receive(0);  // a new week of sign-ins begins
    sign.set_total(sign.total() % 7 + 1);
    sign.set_isgetdouble(false);
    Share::GiftData& gift = *State<Shop::OpenGiftRsp>().mutable_data();
    if (gift.total() > 0) gift.set_total(std::min(gift.total(), 2) + 1);
    for (const Configs::ShopGoods* goods : Rows<ShopGoodsManager>())
        if (const auto* shop = Row<ShopManager>(goods->Shop); shop && shop->AutoRefresh)
            progress.purchases.erase(goods->Id);
    return true;
}

std::string PlayerAccount::CreateAdToken() {
    std::random_device random;
    const std::string token = fmt::format("ad-{:08x}{:08x}", random(), random());
    // The account keeps only this many tokens, and deletes the oldest ones. Tokens stay unused if
    // the player closes the advertisement too early.
    constexpr std::size_t MaxUnused = 20;
    std::vector<std::string>& tokens = progress.adTokens;
    tokens.push_back(token);
    if (tokens.size() > MaxUnused) tokens.erase(tokens.begin(), tokens.end() - MaxUnused);
    return token;
}

bool PlayerAccount::RedeemAdToken(const std::string& token) {
    std::vector<std::string>& tokens = progress.adTokens;
    const auto found = std::find(tokens.begin(), tokens.end(), token);
    if (found == tokens.end()) return false;
    tokens.erase(found);
    Share::ADData& watched = *Snapshot().mutable_addata();
    watched.set_n(watched.n() + 1);
    watched.set_reset_at(NextDayStart());
    External::NotifyADData notification;
    *notification.mutable_ad_data() = watched;
    Notify(notification);
    return true;
}

}  // namespace server
