// The part of UserDatas that contains unlocked features, the player's profile and the save points
// of the guide.
#include <stdexcept>

#include "config/tables/guide.h"
#include "config/tables/item_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/role_lv.h"
#include "core/analytics_reports.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/time_util.h"
#include "core/utils/ui_const.h"
#include "data/ask_in_turn.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "data/user_info_creator.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "engine/text/text_pattern.h"
#include "gameserver/bag.h"
#include "gameserver/bag.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "gameserver/system.h"
#include "gameserver/system.pb.h"
#include "net/network_screen.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

using CommonProtocol::Commonerror::MASK_WORD;
using Configs::FunctionMark;
using engine::Log;

namespace {

std::string FillHint(const std::string& key, const engine::PatternArgument& missing) {
    return engine::FillPattern(LanguageClientManager::GetInstance().GetText(key), {missing});
}

// Returns the start of the day that contains this time, in the local time zone of the device.
std::int64_t Midnight(std::time_t time) {
    std::tm day{};
    localtime_r(&time, &day);
    day.tm_hour = day.tm_min = day.tm_sec = 0;
    return TimeUtil::Stamp_TimeToStamp(day);
}

// Calls the function after the time that is left until `expireAt`, or immediately if none is left.
// Waits in game time, which stops during a pause.
engine::Task<> WhenExpired(std::int64_t expireAt, std::function<void()> then) {
    // Waits in slices of at most one day, because the delay is an int in milliseconds and would
    // overflow after about 24 days. With 200,000 s left, it waits 86,400 s, 86,400 s and 27,200 s;
    // then `left` is negative and the loop ends.
    std::int64_t left = expireAt - Datas().GetServerTime();
    for (; left > 0; left -= TimeUtil::OneDay)
        co_await engine::Delay(static_cast<int>(std::min<std::int64_t>(left, TimeUtil::OneDay)) *
                               1000);
    then();
}

// The caller must keep the returned source for as long as the timer should run. Resetting it is
// how the Cancel methods of UserDatas stop the timer.
std::unique_ptr<engine::CancellationSource> StartExpiryTimer(std::int64_t expireAt,
                                                             std::function<void()> then) {
    auto timer = std::make_unique<engine::CancellationSource>();
    engine::Detach(WhenExpired(expireAt, std::move(then)), "an expiry", timer->GetLife());
    return timer;
}

// Unwraps the answer of a request made with Ask(). Two things can fail: the request itself, or the
// server's decision, which arrives as a nonzero code in an otherwise successful response.
template <class Answer>
Answer ThrowIfFailed(Protocol::AsyncResult<Answer> response) {
    if (!response.IsSuccess) throw std::runtime_error(response.Error);
    if (response.Result.code() != Code{})
        throw std::runtime_error(fmt::format("the server refused the request with code {}",
                                             int(response.Result.code())));
    return std::move(response.Result);
}

// The counterpart for AskPatiently(), whose result is empty if there is no accepted answer. No
// code is left to check here.
template <class Answer>
Answer ThrowIfFailed(std::optional<Answer> response) {
    if (!response) throw std::runtime_error("the server has not accepted the request");
    return *std::move(response);
}

}  // namespace

void UserDatas::SetAccountLevel() {
    const std::int64_t exp = Datas().itemDatas->GetItemCount(ItemConfManager::expID);
    // Avoids a refresh event when nothing has changed. Because accountexp starts at -1, the first
    // call gets past this line even if the player has 0 experience.
    if (exp == accountexp) return;
    accountexp = exp;
    accountLevel = GetAccountLevel(exp);
    Log::Info("Level", "玩家当前经验 {} 玩家当前等级 {}", exp, accountLevel);
    Dispatch(EventsDef::ON_EXP_REFRESH);
}

// Takes the last row whose Exp has been reached and stops at the first one above it, so the table
// must be sorted by ascending Exp. If levels 1, 2 and 3 need 0, 100 and 300, then 150 gives level
// 2. Below the first row, the level is 1.
int UserDatas::GetAccountLevel(std::int64_t exp) {
    int level = 1;
    RoleLvManager::ForEach([&](const Configs::RoleLv* row) {
        if (row->Exp > exp) return true;
        level = row->Id;
        return false;
    });
    return level;
}

bool UserDatas::IsOpenFunctionByLv(FunctionMark function, std::string& tips) const {
    tips.clear();
    const Configs::OpenFunction* const row = OpenFunctionManager::Get(function);
    // A feature without a row in the table has no condition and counts as unlocked.
    if (!row || accountLevel >= row->UnlockGrade) return true;
    tips = FillHint(row->DisplayText, row->UnlockGrade);
    return false;
}

// Works like IsOpenFunctionByLv(), but compares the progress in the story and takes the hint from
// DisplayText1. The hint names the required level instead of giving its number.
bool UserDatas::IsOpenFunctionByBattleLv(FunctionMark function, std::string& tips) {
    tips.clear();
    const Configs::OpenFunction* const row = OpenFunctionManager::Get(function);
    if (!row || Datas().battleLvData->PreCurLv() >= row->UnlockLevels) return true;
    tips = FillHint(row->DisplayText1, PlayerHelper::GetLevelName(row->UnlockLevels));
    return false;
}

bool UserDatas::IsOpenFunction(FunctionMark function, std::string& tips) const {
    // The order matters for the hint: if the account level is too low, the second check is skipped
    // and cannot clear the text of the first. The player thus learns about one missing condition
    // at a time.
    return IsOpenFunctionByLv(function, tips) && IsOpenFunctionByBattleLv(function, tips);
}

bool UserDatas::IsOpenFunction(FunctionMark function) const {
    std::string tips;
    return IsOpenFunction(function, tips);
}

bool UserDatas::IsOpenOrShowHint(FunctionMark function) const {
    std::string tips;
    if (IsOpenFunction(function, tips)) return true;
    UITips::Show(tips);
    return false;
}

std::string UserDatas::GetOpenIcon(FunctionMark function) {
    const Configs::OpenFunction* const row = OpenFunctionManager::Get(function);
    return row ? UIConst::UNLOCK_ICON + "/" + row->ExhibitIcon + ".png" : "";
}

int UserDatas::RegisterDay() const {
    // Compares midnights rather than times, so that a new day counts from midnight. After a
    // registration at 23:50, the difference at 00:10 is already a full day, which gives day 2. A
    // day of 23 hours has 82,800 s; adding half a day before the division still yields 1, and so
    // day 2.
    const std::int64_t seconds = Midnight(Datas().GetServerTime()) - Midnight(registerTime);
    // The result is rounded, because days on which the clocks change have 23 or 25 hours.
    return static_cast<int>((seconds + TimeUtil::OneDay / 2) / TimeUtil::OneDay) + 1;
}

std::string UserDatas::GetAvatarUrl(int avatarId) {
    return UserInfoCreator::GetAvatarUrl(avatarId);
}

std::string UserDatas::GenFakeAvatarUrl() {
    return UserInfoCreator::GenRandomAvatarUrl();
}

// Stores the name and the picture and announces them if they have changed. With `isInit`, the
// values are neither written to avatarData nor sent to the server.
void UserDatas::UpdateUserInfo(const std::string& name, const std::string& url, bool isInit) {
    if (name == nickName && url == avatarUrl) return;
    nickName = name;
    avatarUrl = url;
    // Two empty values clear the stored ones, but are neither sent nor announced.
    if (name.empty() && url.empty()) return;
    if (!isInit) {
        // The server may not have sent an avatar yet.
        if (!avatarData) avatarData = std::make_unique<AvatarData>();
        avatarData->set_avatar(url);
        SyncWxUserInfo(name, url);
    }
    Dispatch(EventsDef::UPDATE_NICK_NAME);
}

void UserDatas::SyncWxUserInfo(const std::string& name, const std::string& avatar) {
    AskQuietly(Server().Player().SyncWxUserInfo(name, avatar), nullptr);
}

// Calls back before it returns, with the values that are stored at this moment.
void UserDatas::GetUserInfo(const std::function<void(const PlayerInfo&)>& callback) const {
    if (callback) callback({nickName, avatarUrl});
}

void UserDatas::ModifyNickNameReq(const std::string& name) {
    const auto showTip = [](const char* text) {
        UIPopupTip::ShowTips("提示", text, nullptr, nullptr, false);
    };
    // The stored name only changes once the server has accepted the new one, so a refusal needs no
    // rollback. The callbacks hold copies of `name` and `showTip`, because they run after this
    // method has returned.
    Ask(
        Server().Player().ModifyNick(name),
        [this, name, showTip](const Player::ModifyNickRsp&) {
            nickName = name;
            ++modifyNickNameTimes;
            showTip("昵称修改成功");
            Dispatch(EventsDef::UPDATE_NICK_NAME);
        },
        [showTip](const Refusal& refusal) {
            if (refusal.isRepeated) return;
            showTip(refusal.code == MASK_WORD ? "昵称包含敏感词，请重新输入" : "昵称修改失败");
        });
}

void UserDatas::ReqSelectSex(int sex) {
    if (sex != 0 && sex != 1) return;
    Ask(Server().Player().SelectSex(sex), [this](const Player::SelectSexRsp& response) {
        // The server's answer decides, not the requested value. It may also bring a new avatar;
        // otherwise, the present one stays.
        sexType = response.sex();
        if (response.has_avatar()) avatarData = std::make_unique<AvatarData>(response.avatar());
        Dispatch(EventsDef::PLAYER_SEX_UPDATE);
    });
}

// Stores the rank title without an event or a timer. Its expiry is only noticed when
// CheckTitleOld() is called.
void UserDatas::SetTitle(const TitleData& title) {
    rankTitleData = std::make_unique<TitleData>(title);
}

bool UserDatas::CheckTitleOld() const {
    // Unlike in SetTitleData(), an expiry time of 0 does not mean unlimited here: such a rank
    // title counts as expired.
    return !rankTitleData || rankTitleData->expireat() <= TimeUtil::Stamp_NowDateTime();
}

void UserDatas::SetTitleData(const TitleData& title) {
    // The timer of the previous title must stop first, or it would later replace the new title
    // with the default one.
    CancelSetTitleData();
    titleData = std::make_unique<TitleData>(title);
    Dispatch(EventsDef::PLAYER_TITLE_WEAR, title.title());
    // An expiry time below 1 means that the title does not expire.
    if (title.expireat() < 1) return;
    // Title 1 is the default. Its expiry time is left at 0, so the nested SetTitleData() returns
    // before it starts another timer. Listeners get ON_TITLE_CHANGE only on this path, in addition
    // to PLAYER_TITLE_WEAR.
    titleExpiry_ = StartExpiryTimer(title.expireat(), [this] {
        TitleData defaultValue;
        defaultValue.set_title(1);
        SetTitleData(defaultValue);
        Dispatch(EventsDef::ON_TITLE_CHANGE, defaultValue.title());
    });
}

// Follows the same steps as SetTitleData(): stop the old timer, store a copy, announce it, and
// start a timer if the avatar expires. Avatar 1 is the default and has no expiry time.
void UserDatas::SetAvatarData(const AvatarData& avatar) {
    CancelSetAvatarData();
    avatarData = std::make_unique<AvatarData>(avatar);
    Dispatch(EventsDef::PLAYER_AVATAR_WEAR, avatar.avatarid());
    if (avatar.expireat() < 1) return;
    avatarExpiry_ = StartExpiryTimer(avatar.expireat(), [this] {
        AvatarData defaultValue;
        defaultValue.set_avatarid(1);
        SetAvatarData(defaultValue);
    });
}

engine::Task<int> UserDatas::SetTitleRsp(int titleId) {
    const engine::Ref self(this);
    const auto sent = AskPatiently(Server().Player().SetTitle(titleId));
    const auto response = ThrowIfFailed(co_await sent);
    // The module may have been destroyed during the wait, so it is only touched if the reference
    // is still valid. The caller receives the ID from the answer in either case.
    if (self) self->SetTitleData(response.title());
    co_return response.title().title();
}

engine::Task<int> UserDatas::SetAvatarRsp(int avatarId) {
    const engine::Ref self(this);
    const auto sent = AskPatiently(Server().Player().SetAvatar(avatarId));
    const auto response = ThrowIfFailed(co_await sent);
    // As in SetTitleRsp(), the module may be gone by now.
    if (self) self->SetAvatarData(response.avatar());
    co_return response.avatar().avatarid();
}

engine::Task<std::vector<UserDatas::TitleData>> UserDatas::GetTitlesReq() {
    const auto response = ThrowIfFailed(co_await Ask(Server().Bag().GetTitlesAsync()));
    co_return std::vector(response.titles().begin(), response.titles().end());
}

engine::Task<std::vector<UserDatas::AvatarData>> UserDatas::GetAvatarsReq() {
    const auto response = ThrowIfFailed(co_await Ask(Server().Bag().GetAvatarsAsync()));
    co_return std::vector(response.avatars().begin(), response.avatars().end());
}

void UserDatas::Bulletin(Done call) {
    Ask(Server().System().Bulletin(), [this, call](const System::BulletinRsp& response) {
        // Replaces the whole list before `call` runs, so that `call` already sees the new
        // bulletins.
        listBulletin.assign(response.bulletindata().begin(), response.bulletindata().end());
        if (call) call();
    });
}

void UserDatas::LatestBulletin() {
    AskQuietly(Server().System().LatestBulletin(), [](const System::LatestBulletinRsp& response) {
        if (response.code() != Code{}) return;
        // If the player has started a match since the request, asks again after the match.
        if (NetworkScreen& screen = NetworkScreen::Current(); !screen.MayInterrupt())
            return screen.LatestBulletin();
        // Without a bulletin, the panel still opens, but its content is not updated.
        if (!response.has_bulletindata()) return UIAnnounceDetail::Open();
        // The callback owns a copy of the bulletin, so it does not depend on the lifetime of the
        // response.
        UIAnnounceDetail::Open([bulletin = response.bulletindata()] {
            UIAnnounceDetail::UpdateContent(bulletin.title(), bulletin.content());
        });
    });
}

// Rebuilds the groups from the table. Within a group, the guides keep the order of the table, and
// SavePoint() relies on the last one being the guide that completes the group.
void UserDatas::GroupGuidesBySavePoint() {
    guidePointMaxId.clear();
    GuideManager::ForEach(
        [this](const Configs::Guide* row) { guidePointMaxId[row->SavePoint].push_back(row->Id); });
}

int UserDatas::GetSavePoint(int guideId) const {
    for (const auto& [savePoint, guides] : guidePointMaxId)
        if (std::ranges::count(guides, guideId) > 0) return savePoint;
    return -1;
}

// If a save point has the guides 1001, 1002 and 1003, completing 1002 does nothing, and completing
// 1003 sends the progress. Until then, curGuideId does not advance either. For a guide without a
// save point, the search uses -1 and finds no group, unless the table itself has a save point -1.
void UserDatas::SavePoint(int guideId) {
    const auto group = guidePointMaxId.find(GetSavePoint(guideId));
    if (group != guidePointMaxId.end() && guideId >= group->second.back())
        SetGuideReq(guideId, false);
}

// Reports the stage if the guide is in the table, but sends the request in either case.
void UserDatas::SetGuideReq(int guideId, bool isFinish) {
    if (const Configs::Guide* const guide = GuideManager::Get(guideId))
        AnalyticsReports::Current().ReportTovikEvent("newplayer_guide",
                                                     {{"stage", std::int64_t{guide->SavePoint}}});
    // Requests of this kind are queued, because several of them may be needed while the connection
    // is lost.
    WhenRequestIsAllowed(Player::SetGuideRsp::IDENTITY, GetLife(), [this, guideId, isFinish] {
        AskQuietly(Server().Player().SetGuide(guideId, isFinish), nullptr);
    });
    // The local progress advances at once, without waiting for the queued request or its answer.
    // After guide 1003, the next one is 1004; the ID 0 leads to 1001.
    isGuideFinish = isFinish;
    curGuideId = GetCurGuideId(guideId);
}
