// Red dots mark buttons behind which something new or free waits for the player. The client
// calculates most of them. This file sends the others, for which it lacks the data.
#include <algorithm>

#include "config/tables/coach_gacha_pool.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {

void Rules::SendRedPoints(PlayerAccount& account) {
    using enum Configs::FunctionMark;
    const auto dot = [](bool isOn) { return isOn ? Share::RED_HASRED : Share::RED_NORED; };
    const auto anyNew = [&](const auto& records) {
        return dot(std::ranges::any_of(records, [](const auto& record) { return record.isnew(); }));
    };
    Player::NotifyRedPoint notification;
    notification.set_mail(dot(std::ranges::any_of(
        account.State<Mail::MailListRsp>().mailpreview(),
        [](const Mail::MailPreview& mail) { return mail.status() == Mail::UNREAD; })));
    notification.set_shop(dot(IsOpen(account, FunctionMarkShop) && HasFreeGoods(account)));
    const bool hasMissions = IsOpen(account, DailyQuests);
    notification.set_daymission(dot(hasMissions && HasClaimableDailyReward(account)));
    // The field is meant for weekly missions, which do not exist. The client shows its dot at the
    // achievements.
    notification.set_weekmission(dot(hasMissions && HasClaimableAchievement(account)));
    notification.set_coach_recruit(
        dot(IsOpen(account, Configs::FunctionMark::Coach) &&
            account.State<Coach::GetLotteryCoachDataRsp>().data().freecount() <
                Row<CoachGachaPoolManager>(1)->FreeGachaNum));
    notification.set_coach_book(Share::RED_NORED);
    notification.set_avatar(anyNew(account.State<Bag::GetAvatarsRsp>().avatars()));
    notification.set_title(anyNew(account.State<Bag::GetTitlesRsp>().titles()));
    notification.set_tutorial(
        dot(IsOpen(account, SpecializedTraining) && HasFreeTraining(account)));
    const std::string state = notification.SerializeAsString();
    if (std::exchange(account.sentRedPoints, state) != state) account.Notify(notification);
}

}  // namespace server
