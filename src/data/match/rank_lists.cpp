// The part of RankData that requests and stores the leaderboards.
#include <fmt/format.h>

#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/rank_events.h"
#include "core/utils/time_util.h"
#include "data/ask_in_turn.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.h"
#include "gameserver/rank.pb.h"

using CommonProtocol::Commonshare::RANK_CUPS, CommonProtocol::Commonshare::RANK_CUPS_CITY,
    CommonProtocol::Commonshare::RANK_CUPS_PROVINCE, CommonProtocol::Commonshare::RANK_WIN_WEEK,
    CommonProtocol::Commonshare::RankItem;
using Rank::GetRankListRsp, Rank::GetRankRewardRecordRsp;

namespace {

// Returns the key of the page that contains this entry. The lowest four bits of the key are the
// type of the leaderboard.
int KeyOfPage(RankData::RankType type, int index) {
    // The division drops the position within the page, and the shift makes room for the type:
    // index 25 is on page 2, so its key is 32 plus the type. Types must stay below 16, or keys of
    // different pages could collide.
    return type + (index / RankData::onceReqRankCount << 4);
}

}  // namespace

// The constructor and destructor are defined here because the header only declares RankItem and
// RegionData, and unique_ptr needs the complete types to delete them.
RankData::RankTypeData::RankTypeData() = default;
RankData::RankTypeData::~RankTypeData() = default;

// The total becomes -1, not 0, so that GetRankItem() can request pages again: with 0, every index
// counts as beyond the end. A new list starts with 0, so nothing is requested for it until Clear()
// or a response has changed the total. The player's own entry is kept.
void RankData::RankTypeData::Clear() {
    rankItems.clear();
    regionData.reset();
    total = -1;
    resetTime = 0;
}

RankData::RankTypeData& RankData::GetRankTypeData(RankType rankType) {
    switch (rankType) {
        case RANK_CUPS_PROVINCE:
            return allRankData.ProvinceRankData;
        case RANK_CUPS_CITY:
            return allRankData.CityRankData;
        case RANK_WIN_WEEK:
            return allRankData.WeekRankData;
        // RANK_CUPS and any type without its own case share the country list.
        default:
            return allRankData.CountryRankData;
    }
}

// Looks up the entry and, if it is missing, requests its page and returns null, so the caller has
// to ask again later. The list owns the entry: the pointer becomes invalid when the list is
// cleared or the page is stored again.
const RankItem* RankData::GetRankItem(RankType rankType, int index) {
    if (index < 0 || isIndexInTotal(rankType, index)) return nullptr;
    const auto& items = GetRankTypeData(rankType).rankItems;
    const auto item = items.find(index);
    if (item != items.end()) return item->second.get();
    RequestRankList(rankType, index);
    return nullptr;
}

// Returns a copy and never sends a request, unlike GetRankItem().
RankItem RankData::GetRankList3(RankType rankType, int index) {
    const auto& items = GetRankTypeData(rankType).rankItems;
    const auto item = items.find(index);
    return item != items.end() ? *item->second : makeEmptyRankItem(index);
}

RankItem RankData::makeEmptyRankItem(int index) {
    RankItem item;
    item.set_name("6Jma5L2N5Lul5b6F");  // Base64 for 虚位以待 ("vacant")
    // Calling the mutable accessors creates the empty submessages, so the placeholder has both
    // fields set.
    item.mutable_avatar();
    item.mutable_title();
    item.set_rank(index + 1);
    return item;
}

bool RankData::isIndexInTotal(RankType rankType, int index) {
    const int total = GetRankTypeData(rankType).total;
    // While the total is unknown, no index counts as beyond the end, which lets the first page be
    // requested.
    return total != -1 && index >= total;
}

void RankData::RequestRankList(RankType rankType, int index) {
    const int key = KeyOfPage(rankType, index);
    // The network allows only one waiting request of each kind, and all leaderboards use the same
    // kind. The visible rows of the panel try again later.
    if (downloadIndexs_.contains(key) || requestingIndexs_.contains(key) ||
        Server().IsInOnceEvent(GetRankListRsp::IDENTITY))
        return;
    // Marked before sending, so that other rows of the same page don't request it too.
    // GetRankList() removes the key when the response arrives.
    requestingIndexs_.insert(key);
    // The server counts places from 1: index 25 asks for 10 entries starting at place 21.
    GetRankList(rankType, index / onceReqRankCount * onceReqRankCount + 1, onceReqRankCount);
}

bool RankData::GetRankList(RankType rankType, int start, int num) {
    return AskForAnyResponse(Server().Rank().GetRankList(rankType, start, num),
                             [this, rankType, start](const GetRankListRsp& response) {
                                 // Converts the place back to an index, so place 21 gives the same
                                 // key that RequestRankList() has marked for indices 20 to 29.
                                 const int key = KeyOfPage(rankType, start - 1);
                                 // Must come before the check of the code. Otherwise a page whose
                                 // request failed would stay marked and could not be requested
                                 // again.
                                 requestingIndexs_.erase(key);
                                 if (response.code() != Code{}) return;
                                 RankTypeData& list = GetRankTypeData(rankType);
                                 SetRankList(list, start, response);
                                 downloadIndexs_.insert(key);
                                 EventDispatcher& events = Events();
                                 events.Dispatch(EventsDef::ON_RANK_NOTIFY_SELF, response.self());
                                 events.Dispatch(EventsDef::ON_RANK_NOTIFY_TOTAL_COUNT,
                                                 static_cast<Configs::RankType>(rankType),
                                                 list.total);
                             });
}

// Stores a page of a leaderboard. The pages may arrive in any order.
void RankData::SetRankList(RankTypeData& list, int start, const GetRankListRsp& response) {
    constexpr int MaxEntries = 10'000;  // the player can't scroll further
    // A negative total would be confused with the -1 that stands for unknown, so it becomes 0.
    list.total = std::clamp(response.total(), 0, MaxEntries);
    list.myRankItem = std::make_unique<RankItem>(response.self());
    for (int i = 0; i < response.ranks_size(); ++i)
        list.rankItems[start - 1 + i] = std::make_unique<RankItem>(response.ranks(i));
    list.resetTime = response.resettime();
    list.regionData = std::make_unique<Share::RegionData>(response.regiondata());
}

// Discards all leaderboards, not just this one, and then stores the new range. The old entries
// remain until the response arrives. The range isn't recorded in downloadIndexs_, so GetRankItem()
// can still request a page for entries it lacks.
void RankData::ReGetRankList(RankType rankType, int start, int num, Done callback) {
    const auto ask = [this, rankType, start, num, callback = std::move(callback)] {
        Ask(Server().Rank().GetRankList(rankType, start, num),
            [this, rankType, start, callback](const GetRankListRsp& response) {
                ClearRankItem();
                SetRankList(GetRankTypeData(rankType), start, response);
                if (callback) callback();
            });
    };
    // Waits if necessary, because a request for a page may not have its response yet.
    WhenRequestIsAllowed(GetRankListRsp::IDENTITY, GetLife(), ask);
}

// Asks for a single entry, because only the reset time of the response is used. The stored entries
// and the total don't change.
void RankData::GetRankListResetTime(RankType rankType, Done callback) {
    const auto ask = [this, rankType, callback = std::move(callback)] {
        AskQuietly(Server().Rank().GetRankList(rankType, 1, 1),
                   [this, rankType, callback](const GetRankListRsp& response) {
                       if (response.code() != Code{}) return;
                       GetRankTypeData(rankType).resetTime = response.resettime();
                       if (callback) callback();
                   });
    };
    WhenRequestIsAllowed(GetRankListRsp::IDENTITY, GetLife(), ask);
}

// The page keys must be cleared together with the entries. If they stayed, RequestRankList() would
// take the pages for received and the lists would remain empty.
void RankData::ClearRankItem() {
    for (const RankType type : {RANK_CUPS, RANK_CUPS_PROVINCE, RANK_CUPS_CITY, RANK_WIN_WEEK})
        GetRankTypeData(type).Clear();
    downloadIndexs_.clear();
    requestingIndexs_.clear();
}

void RankData::ClearRegionDataRankItem() {
    allRankData.ProvinceRankData.Clear();
    allRankData.CityRankData.Clear();
    // The country's entries don't depend on the player's region, so only its region data is
    // dropped and its pages stay marked as received.
    allRankData.CountryRankData.regionData.reset();
    std::erase_if(downloadIndexs_, [](int key) {
        // The lowest four bits of a key are the type, as built by KeyOfPage().
        return (key & 15) == RANK_CUPS_PROVINCE || (key & 15) == RANK_CUPS_CITY;
    });
}

// Only an accepted change replaces the region in the user data, while the callback runs in both
// cases. The leaderboards are not cleared here; ClearRegionDataRankItem() does that.
void RankData::ChangeRegionReq(bool change, Done callback) {
    Ask(Server().Player().ChangeRegion(change),
        [change, callback = std::move(callback)](const Player::ChangeRegionRsp& response) {
            if (change)
                Datas().userData->regionData =
                    std::make_unique<Share::RegionData>(response.regiondata());
            if (callback) callback();
        });
}

RankData::RankType RankData::GetRankType(RankListType type, RankListLocationType location) {
    if (type == RankListType::Week) return RANK_WIN_WEEK;
    if (type != RankListType::Nation || location == RankListLocationType::None) return RANK_CUPS;
    // Nation, Province and City become 0, 1 and 2. The cast relies on the server's RankType using
    // the same order, so neither enum may be renumbered alone.
    return static_cast<RankType>(static_cast<int>(location) - 1);
}

// Returns an empty string once the time has passed. Minutes are dropped: 50 and a half hours give
// "2天2小时", and less than an hour gives "0天0小时".
std::string RankData::GetResetTime(std::int64_t time) {
    const std::int64_t left = time - TimeUtil::Stamp_NowDateTime();
    if (left <= 0) return "";
    return fmt::format("{}天{}小时", left / TimeUtil::OneDay,
                       left % TimeUtil::OneDay / TimeUtil::OneH);
}

// Besides the share of players, the response has the player's own entry and the first entries of
// the country list. All leaderboards are cleared first, so the total stays at -1 and later entries
// can still be requested by page.
void RankData::GetRankBeyond(Done callback) {
    Ask(Server().Rank().GetRankRewardRecord(),
        [this, callback = std::move(callback)](const GetRankRewardRecordRsp& response) {
            beyond = response.beyond();
            ClearRankItem();
            RankTypeData& list = allRankData.CountryRankData;
            list.myRankItem = std::make_unique<RankItem>(response.self());
            for (const RankItem& item : response.ranks())
                list.rankItems.emplace(static_cast<int>(list.rankItems.size()),
                                       std::make_unique<RankItem>(item));
            if (callback) callback();
        });
}

// Sends the same request as GetRankBeyond() but leaves the leaderboards alone. On failure, the
// previous share is kept.
void RankData::OnlyGetRankBeyond() {
    AskQuietly(Server().Rank().GetRankRewardRecord(),
               [this](const GetRankRewardRecordRsp& response) {
                   if (response.code() == Code{}) beyond = response.beyond();
               });
}
