/*
 * Loads the player's data after a login and keeps it current from the server's pushes. OnLogin
 * requests the snapshot; its response goes to the data modules first, then to the callback for the
 * end of the login, and then to the user interface. Pushes of rewards, power and red dots open
 * panels or dispatch events. StartBattleReq asks the server for a match and prepares the data of
 * the opponent.
 */
#include "data/user_datas.h"

#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_result_datas.h"
#include "data/player_datas.h"
#include "data/user_info_creator.h"
#include "engine/files/digest.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/player.h"
#include "gameserver/player.pb.h"
#include "gameserver/system.pb.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

using engine::Log;

UserDatas::UserDatas() = default;
UserDatas::~UserDatas() = default;

void UserDatas::OnLogin() {
    userInfoCreator = std::make_shared<UserInfoCreator>();
    EnterMainViewReq();
    ListenToServer(&UserDatas::OnNotifyReward);
    ListenToServer(&UserDatas::OnNotifyPower);
    ListenToServer(&UserDatas::OnNotifyRedPoint);
    Events().Register(EventsDef::ON_SYNC_ITEM_COUNT, this, &UserDatas::SetAccountLevel);
    GroupGuidesBySavePoint();
}

void UserDatas::EnterMainViewReq() {
    Ask(
        Server().Player().EnterMainView(),
        [this](const Player::EnterMainViewRsp& snapshot) { EnterMainViewRsp(snapshot); },
        [](const Refusal& refusal) {
            // A refusal marked as repeated dispatches nothing, so the player isn't shown the same
            // error again.
            if (!refusal.isRepeated) Dispatch(EventsDef::ON_NET_ERROR, "服务器登录失败");
        });
}

void UserDatas::EnterMainViewRsp(const Player::EnterMainViewRsp& snapshot) {
    Log::Info("User", "EnterMainViewRsp with {} items", snapshot.items_size());
    // Must come first: the callback and the listeners of the events below may read the data of the
    // modules.
    Datas().OnSnapshot(snapshot);

    // The callback may destroy this object, so its life is fetched before the call and checked
    // before any member is used again.
    const engine::Life life = GetLife();
    // Calls a copy, because the callback may replace the member while it runs. The nickname and
    // the fields set below are not updated yet at this point.
    if (const Done callBack = onLoginEndCallBack_) callBack();
    if (life.Ended()) return;
    // The nickname is sent as Base64 and must be decoded before it is shown.
    UpdateUserInfo(engine::FromBase64(snapshot.nick()), snapshot.avatar().avatar(), true);
    modifyNickNameTimes = snapshot.modifynicknum();
    UINetReqMask::SetIsShow(true);
    Dispatch(EventsDef::ON_EXP_REFRESH);
    Dispatch(EventsDef::POWER_UPDATE);
    registerTime = snapshot.registtime();
    isGetTiktokReward = snapshot.isgettiktokreward();
    isGetBilibiliEntryReward = snapshot.isgetbilibilireward1();
    isGetBilibiliDesktopReward = snapshot.isgetbilibilireward2();
}

// Stores the player's data that the server sends after a login. The region, season, title and
// avatar stay as they are if the message does not contain them.
void UserDatas::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_regiondata())
        regionData = std::make_unique<Share::RegionData>(snapshot.regiondata());
    if (snapshot.has_title()) SetTitle(snapshot.title());
    // Set directly, without the tip for a change of power. OnNotifyPower measures later changes
    // from this value.
    powerCount = snapshot.power();
    curGuideId = GetCurGuideId(snapshot.guideid());
    isGuideFinish = snapshot.isguidefinished();
    if (snapshot.has_seasondata())
        seasonData = std::make_unique<Player::SeasonData>(snapshot.seasondata());
    sexType = snapshot.sex();
    initCoachId = snapshot.initcoachid();
    // From now on, AddLoginEndCallBack calls its callback immediately instead of storing it.
    hasEnterView = true;
    if (snapshot.has_title()) SetTitleData(snapshot.title());
    if (snapshot.has_avatar()) SetAvatarData(snapshot.avatar());
}

void UserDatas::AddLoginEndCallBack(Done callBack) {
    if (hasEnterView) return callBack();
    // There is room for one callback: a later one replaces an earlier one that is still waiting.
    onLoginEndCallBack_ = std::move(callBack);
}

void UserDatas::OnNotifyReward(const Player::NotifyReward& push) {
    const std::string& way = push.way();
    std::vector<RewardItem> rewards = ItemsData::ConvertToReawrd(push.rewards());
    // The way decides on the panel: two ways show the coach panel, three show none, and all others
    // show the list. Listeners get the push in every case. The panel's callback holds a copy of
    // the rewards, because it may run after this method has returned.
    if (way == "coachShop_buy" || way == "select_coach")
        UICoachGet::Open([rewards] { UICoachGet::Show(rewards); });
    else if (way != "open_box" && way != "open_points_box" && way != "mission_day")
        UIRewardList::ShowPrizeList(rewards, "恭喜获得");
    Dispatch(EventsDef::ON_REWARD_RSP, push);
}

void UserDatas::OnNotifyPower(const Player::NotifyPower& push) {
    // A push of 1200 after 1000 shows a rise from 1000 by 200; a push of 900 shows a fall with a
    // change of -100. The old value is copied because powerCount is overwritten below.
    const std::int64_t before = powerCount, change = push.power() - before;
    if (change != 0) UIPowerChangeTip::Close();  // the panel may still show the previous change
    if (change > 0)
        UIPowerChangeTip::Open([before, change] { UIPowerChangeTip::ShowUp(before, change); });
    else if (change < 0)
        UIPowerChangeTip::Open([before, change] { UIPowerChangeTip::ShowDown(before, change); });
    powerCount = push.power();
    Dispatch(EventsDef::POWER_UPDATE);
}

void UserDatas::OnNotifyRedPoint(const Player::NotifyRedPoint& push) {
    // The pairs refer to the names without copying them, so each name must be a std::string that
    // outlives the loop. The tutorial state sets two dots.
    const std::pair<const std::string&, Share::RedType> dots[] = {
        {RedPointConst::shop, push.shop()},
        {RedPointConst::coachRecruit, push.coach_recruit()},
        {RedPointConst::coachBook, push.coach_book()},
        {RedPointConst::taskDay, push.daymission()},
        {RedPointConst::taskWeek, push.weekmission()},
        {RedPointConst::mail, push.mail()},
        {RedPointConst::playerInfoAvatar, push.avatar()},
        {RedPointConst::playerInfoTitle, push.title()},
        {RedPointConst::tutorial, push.tutorial()},
        {RedPointConst::tutoriallevel, push.tutorial()},
    };
    for (const auto& [path, type] : dots) RedPointModule::redPointSetInvoke(path, type);
}

// Creates the object on demand, so names are available before a login. OnLogin replaces it, so
// don't keep the reference across a login.
UserInfoCreator& UserDatas::GetNameMgr() {
    if (!userInfoCreator) userInfoCreator = std::make_shared<UserInfoCreator>();
    return *userInfoCreator;
}

engine::Task<bool> UserDatas::StartBattleReq(int matchType) {
    // The object may be destroyed while the coroutine waits, so it is checked through this
    // reference before its members are used again.
    const engine::Ref self(this);
    const engine::Task<bool> isAllowed = Datas().battleResultDatas->results.AllowNextMatch();
    // No request is sent if the results don't allow another match.
    if (!co_await isAllowed) co_return false;
    const auto started = AskPatiently(Server().Battle().StartBattle(matchType));
    const auto response = co_await started;
    if (!self || !response) {
        Log::Error("User", "上报失败");
        co_return false;
    }
    // The match is marked as started only after the server has answered, so a failed request
    // leaves the results as they were.
    Datas().battleResultDatas->results.OnMatchStart();
    self->opponentPlayerScore = response->rivalscore();
    Datas().actorData->GenRobotInfo(response->robot());
    co_return true;
}
