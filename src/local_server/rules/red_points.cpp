// The red dots whose state only the server knows.
#include <algorithm>

#include "config/tables/coach_gacha_pool.h"
#include "gameserver/bag.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/mail.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {

void Rules::TellRedPoints(PlayerAccount& account) {
    using enum Configs::FunctionMark;
    const auto dot = [](bool isOn) { return isOn ? Share::RED_HASRED : Share::RED_NORED; };
    const auto anyNew = [&](const auto& records) {
        return dot(std::ranges::any_of(records, [](const auto& record) { return record.isnew(); }));
    };
    Player::NotifyRedPoint push;
    push.set_mail(dot(std::ranges::any_of(
        account.The<Mail::MailListRsp>().mailpreview(),
        [](const Mail::MailPreview& mail) { return mail.status() == Mail::UNREAD; })));
    push.set_shop(dot(IsOpen(account, FunctionMarkShop) && HasFreeGoods(account)));
    const auto dotOfTasks = [&](int type) {
        return dot(IsOpen(account, DailyQuests) && HasDueMission(account, type));
    };
    push.set_daymission(dotOfTasks(CommonProtocol::Commonshare::MISSION_DAY));
    // There are no weekly missions. The client shows this dot at the main missions.
    push.set_weekmission(dotOfTasks(CommonProtocol::Commonshare::MISSION_MAIN));
    push.set_coach_recruit(dot(IsOpen(account, Configs::FunctionMark::Coach) &&
                               account.The<Coach::GetLotteryCoachDataRsp>().data().freecount() <
                                   Row<CoachGachaPoolManager>(1)->FreeGachaNum));
    push.set_coach_book(Share::RED_NORED);
    push.set_avatar(anyNew(account.The<Bag::GetAvatarsRsp>().avatars()));
    push.set_title(anyNew(account.The<Bag::GetTitlesRsp>().titles()));
    push.set_tutorial(dot(IsOpen(account, SpecializedTraining) && HasFreeTraining(account)));
    const std::string state = push.SerializeAsString();
    if (std::exchange(account.redPoints, state) != state) account.Notify(push);
}

}  // namespace server
