/*
 * Keeps a local copy of the server's sign-in record and derives from it what the lobby button
 * shows. The copy stays empty until a response or notification carries data, and the button is
 * inactive until then. Both replace the whole copy and then raise the same event, so listeners can
 * simply read it again. Platform rewards take a separate path: a shared coroutine asks the server,
 * stores the answer as a flag in UserDatas and raises that reward's own event.
 */
#include "data/rewards/activity_data.h"

#include "config/tables/seven_sign_conf.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "core/utils/ui_const.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/activity.h"
#include "gameserver/activity.pb.h"

using engine::Log;

namespace {

constexpr int Days = 7;

SignData FromServer(const Share::SignData& data) {
    return {data.total(), data.receive(), data.isgetdouble()};
}

// Returns whether the reward of a day is claimed. Also returns true for days outside [1, Days],
// which have no reward.
bool IsClaimed(const SignData& data, int day) {
    // With receive = 5 (binary 101), days 1 and 3 are claimed; for day 2, 5 >> 1 is 2, whose
    // lowest bit is 0. The range check comes first, so the shift is never negative.
    return day < 1 || day > Days || data.receive >> (day - 1) & 1;
}

}  // namespace

void ActivityData::OnLogin() {
    ListenToServer(&ActivityData::OnNotifySignData);
}

template <class Call>
void ActivityData::AskForSign(const Call& call, Done onRsp, Refused refused) {
    // A response without data leaves the old record in place. The record is replaced first, so
    // both onRsp and the listeners of the event read the new one.
    const auto onResponse = [this, onRsp = std::move(onRsp)](const auto& response) {
        if (response.has_data()) data = FromServer(response.data());
        if (onRsp) onRsp();
        Dispatch(EventsDef::ON_SIGN_IN_STATE_UPDATE);
    };
    AskForAnyResponse(call, onResponse, std::move(refused));
}

// Shows no message if this fails, because the panel also opens automatically once a day.
void ActivityData::OpenSign(Done onRsp) {
    AskForSign(Server().Activity().OpenSign(), std::move(onRsp), nullptr);
}

void ActivityData::Sign(Done onRsp) {
    AskForSign(Server().Activity().Sign(), std::move(onRsp));
}

void ActivityData::SignAgain(const std::string& adToken, Done onRsp) {
    AskForSign(Server().Activity().DoubleSignReward(adToken), std::move(onRsp));
}

// The server sends this notification at the start of each day, once the sign-in is unlocked.
void ActivityData::OnNotifySignData(const Activity::NotifySignData& push) {
    if (!push.has_data()) return;
    data = FromServer(push.data());
    // Set before the event, so that its listeners already find the request to open the panel.
    toOpenSign = GetRedPoint();
    Dispatch(EventsDef::ON_SIGN_IN_STATE_UPDATE);
}

bool ActivityData::GetRedPoint() const {
    return data && !IsClaimed(*data, data->total);
}

bool ActivityData::IsBtnActive() const {
    // Seven days give (1 << 7) - 1 = 127, the value of receive when bits 0 to 6 are all set.
    constexpr int AllDays = (1 << Days) - 1;
    return data && data->receive != AllDays &&
           Datas().userData->IsOpenFunction(Configs::FunctionMark::SevenSign);
}

int ActivityData::NextLuxuryDay() const {
    // Without data the loop ends at once and the result is 0, the same as when no large reward is
    // left.
    for (int day = 1; data && day <= Days; ++day) {
        const Configs::SevenSignConf* row = SevenSignConfManager::Get(day);
        if (row && row->Luxury && !IsClaimed(*data, day)) return day;
    }
    return 0;
}

std::string ActivityData::GetBtnName() const {
    if (!data) return "";
    const int day = NextLuxuryDay();
    Log::Info("SignIn", "{}", day);
    // A large reward that is already due takes precedence over missed small ones.
    if (day != 0 && day <= data->total) return "可领取";
    // Only says "sign in" if a small reward of today or of a missed day is not claimed yet, or if
    // all large rewards are claimed.
    const int open = (1 << std::clamp(data->total, 0, Days)) - 1;
    // With total = 3 and receive = 5, open is 7 and 5 & 7 is not 7, because day 2 is missing. With
    // receive = 7 and the next large reward on day 7, the text below counts 7 - 3 = 4 days.
    if (day == 0 || (data->receive & open) != open) return "签到";
    return fmt::format("{}天后可领取", day - data->total);
}

std::string ActivityData::GetBtnSpritePath() const {
    const char* const name = NextLuxuryDay() == 2                ? "icon_day2"
                             : PlayerHelper::IsPlayerFemaleSex() ? "icon_day7"
                                                                 : "icon_day7_1";
    return fmt::format("{}/ui_textures/uimain_tex/main/{}.png", UIConst::TEXTURE_ROOT, name);
}

template <class Answer>
engine::Task<> ActivityData::Claim(PlatformReward reward,
                                   engine::Task<Protocol::AsyncResult<Answer>> pending,
                                   bool (Answer::*isGiven)() const) {
    Log::Info(reward.tag, "请求{}", reward.name);
    // The parameters are taken by value, so the coroutine keeps them while it waits, after the
    // caller's temporaries are gone.
    const auto response = co_await Ask(std::move(pending));
    // A failed request leaves the flag as it was and raises no event.
    if (!response.IsSuccess)
        co_return Log::Error(reward.tag, "获取{}失败: {}", reward.name,
                             response.Error.empty() ? "未知错误" : response.Error);
    // Stored even if it is false, and before the event, so that listeners read the new flag.
    const bool given = (response.Result.*isGiven)();
    (*Datas().userData).*reward.isGiven = given;
    Dispatch(reward.event);
    Log::Info(reward.tag, "获取{}: {}", reward.name, given);
}

void ActivityData::GetTiktokReward() {
    engine::Detach(
        Claim(
            {"TikTok", "抖音奖励", &UserDatas::isGetTiktokReward, EventsDef::ON_GET_TIKTOK_REWARD},
            Server().Activity().TiktokRewardAsync(), &Activity::TiktokRewardRsp::isgettiktokreward),
        "ActivityData", GetLife());
}

void ActivityData::GetBilibiliEntryReward() {
    engine::Detach(Claim({"Bilibili", "哔哩哔哩入口奖励", &UserDatas::isGetBilibiliEntryReward,
                          EventsDef::ON_GET_BILIBILI_ENTRY_REWARD},
                         Server().Activity().BilibiliRewardAsync(Share::REWARD_SIDEBAR),
                         &Activity::BilibiliRewardRsp::isgetbilibilireward1),
                   "ActivityData", GetLife());
}

// Both Bilibili rewards use the same field of the response, although the name of this field ends
// with 1.
void ActivityData::GetBilibiliDesktopReward() {
    engine::Detach(Claim({"Bilibili", "哔哩哔哩桌面奖励", &UserDatas::isGetBilibiliDesktopReward,
                          EventsDef::ON_GET_BILIBILI_DESKTOP_REWARD},
                         Server().Activity().BilibiliRewardAsync(Share::REWARD_DESKTOP),
                         &Activity::BilibiliRewardRsp::isgetbilibilireward1),
                   "ActivityData", GetLife());
}
