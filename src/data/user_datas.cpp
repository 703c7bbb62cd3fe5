#include "data/user_datas.h"

#include "core/events/app_events.h"
#include "core/events/coach_events.h"
#include "core/events/equip_events.h"
#include "core/events/fashion_events.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/events/tell.h"
#include "core/red_dots/red_point_module.h"
#include "data/growth/actor_data.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/growth/skill_data.h"
#include "data/growth/skin_data.h"
#include "data/guide/guide_data.h"
#include "data/guide/plot_data.h"
#include "data/items_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/battle_result_datas.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/rewards/activity_data.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/chest_data.h"
#include "data/user_info_creator.h"
#include "engine/files/digest.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

using Configs::EquipPart;
using engine::Log;

namespace {

constexpr const char* TAG = "User";

}  // namespace

void UserDatas::OnLogin() {
    userInfoCreator = std::make_shared<UserInfoCreator>();
    EnterMainViewReq();
    OnPush(&UserDatas::OnNotifyReward);
    OnPush(&UserDatas::OnNotifyItems);
    OnPush(&UserDatas::OnNotifyPlayerEquip);
    OnPush(&UserDatas::OnNotifyEquip);
    OnPush(&UserDatas::OnNotifyPower);
    OnPush(&UserDatas::OnNotifyRedPoint);
    OnPush(&UserDatas::OnNotifyJuices);
    OnPush(&UserDatas::OnNotifyAttribute);
    OnPush(&UserDatas::OnNotifyFashion);
    Events().Register(EventsDef::ON_SYNC_ITEM_COUNT, this, &UserDatas::SetAccountLevel);
    FindSavePoints();
}

void UserDatas::EnterMainViewReq() {
    Ask(
        Server().Player().EnterMainView(),
        [this](const Player::EnterMainViewRsp& snapshot) { EnterMainViewRsp(snapshot); },
        [](const Refusal& why) {
            if (!why.isRepeated) Tell(EventsDef::ON_NET_ERROR, "服务器登陆失败");
        });
}

// The order matters: modules look at those before them. What the server left out stays as it is.
void UserDatas::EnterMainViewRsp(const Player::EnterMainViewRsp& snapshot) {
    Log::Info(TAG, "EnterMainViewRsp with {} items", snapshot.items_size());
    PlayerDatas& datas = Datas();
    if (snapshot.has_regiondata()) regionData = snapshot.regiondata();
    if (snapshot.has_title()) SetTitle(snapshot.title());
    powerCount = snapshot.power();
    curGuideId = GetCurGuideId(snapshot.guideid());
    isGuideFinish = snapshot.isguidefinished();
    if (snapshot.has_seasondata()) seasonData = snapshot.seasondata();
    sexType = snapshot.sex();
    initCoachId = snapshot.initcoachid();
    hasEnterView = true;
    if (snapshot.has_title()) SetTitleData(snapshot.title());
    if (snapshot.has_avatar()) SetAvatarData(snapshot.avatar());

    datas.battleLvData->InitBattleLv(snapshot);
    datas.itemDatas->OnGetItems(snapshot);
    if (snapshot.has_playerdata()) {
        datas.rankData->hisRankScore = snapshot.playerdata().rankscoremax();
        datas.rankData->SyncRankScore(snapshot.playerdata().rankscore());
    }
    datas.consumableData->InitConsumable(snapshot);
    datas.equipsData->InitEquips(snapshot);
    if (snapshot.has_playerequip()) WearEquip(snapshot.playerequip());
    if (snapshot.has_playerfashion()) datas.skinData->WearSkins(snapshot.playerfashion());
    datas.skinData->InitFashionData(snapshot);
    datas.actorData->AddEequipProp(snapshot.attribute());
    datas.actorData->InitKillBossList(snapshot.recordboss());
    datas.chestData->InitChest(snapshot);
    datas.exericeData->InitExercise(snapshot);
    datas.plotData->UpdatePlotIds(snapshot.plots());
    datas.skillData->InitSkill(snapshot);
    datas.guideData->SetGuidsData(snapshot.guides());
    datas.coachData->InitCoach(snapshot);
    if (snapshot.has_chairperson())
        datas.chairpersonData->UpdataChairpersonData(snapshot.chairperson());
    if (snapshot.has_addata())
        datas.adData->UpdateAdTimes(snapshot.addata().n(), snapshot.addata().reset_at());

    const engine::Life life = GetLife();
    if (const Done callBack = onLoginEndCallBack_) callBack();
    if (life.Ended()) return;
    UpdateUserInfo(engine::FromBase64(snapshot.nick()), snapshot.avatar().avatar(), true);
    modifyNickNameTimes = snapshot.modifynicknum();
    datas.rankData->InitMainViewData(snapshot);
    UINetReqMask::SetIsShow(true);
    Tell(EventsDef::ON_EXP_REFRESH);
    Tell(EventsDef::POWER_UPDATE);
    datas.challengeData->SetCurrentFloorId(snapshot.tower());
    registerTime = snapshot.registtime();
    isGetTiktokReward = snapshot.isgettiktokreward();
    isGetBilibiliEntryReward = snapshot.isgetbilibilireward1();
    isGetBilibiliDesktopReward = snapshot.isgetbilibilireward2();
}

void UserDatas::AddLoginEndCallBack(Done callBack) {
    if (hasEnterView) return callBack();
    onLoginEndCallBack_ = std::move(callBack);
}

void UserDatas::WearEquip(const Share::PlayerEquip& worn) {
    auto& equips = *Datas().equipsData;
    for (const int id : {worn.racket(), worn.shoes(), worn.bottle(), worn.powder(),
                         worn.wristband(), worn.grip(), worn.ability(), worn.food(), worn.juice()})
        equips.WearEquip(id);
    equips.WearCoach(worn.coach1(), EquipPart::Coach1);
    Tell(EventsDef::ON_EQUIP_RP_CHECK);
    equips.WearCoach(worn.coach2(), EquipPart::Coach2);
    equips.WearCoach(worn.coach3(), EquipPart::Coach3);
}

void UserDatas::OnNotifyReward(const Player::NotifyReward& push) {
    const std::string& way = push.way();
    std::vector<RewardItem> rewards = ItemsData::ConvertToReawrd(push.rewards());
    if (way == "coachShop_buy" || way == "select_coach")
        UICoachGet::Open([rewards] { UICoachGet::Show(rewards); });
    else if (way != "open_box" && way != "open_points_box" && way != "mission_day")
        UIRewardList::ShowPrizeList(rewards, "恭喜获得");
    Tell(EventsDef::ON_REWARD_RSP, push);
}

void UserDatas::OnNotifyItems(const Player::NotifyItems& push) {
    if (push.code() != Code{}) return;
    Ui_BallBag::RefreshRedPoint(push);
    Datas().itemDatas->OnReplace(push.items());
}

void UserDatas::OnNotifyPlayerEquip(const Equip::NotifyPlayerEquip& push) {
    if (push.has_equipdata()) WearEquip(push.equipdata());
    Tell(EventsDef::ON_COACH_POS_CHANGE_REFRESH);
}

void UserDatas::OnNotifyEquip(const Equip::NotifyEquips& push) {
    for (const Share::EquipData& equip : push.equips()) Datas().equipsData->RefreshEquipMap(equip);
    for (const Share::EquipData& equip : push.equips()) {
        Tell(EventsDef::ON_SKIN_SELECT_RACKET, equip.id());
        Tell(EventsDef::ON_EQUIP_DATA_UPDATE, equip.id());
    }
}

void UserDatas::OnNotifyPower(const Player::NotifyPower& push) {
    const std::int64_t before = powerCount, change = push.power() - before;
    if (change > 0)
        UIPowerChangeTip::Open([before, change] { UIPowerChangeTip::ShowUp(before, change); });
    else if (change < 0)
        UIPowerChangeTip::Open([before, change] { UIPowerChangeTip::ShowDown(before, change); });
    powerCount = push.power();
    Tell(EventsDef::POWER_UPDATE);
}

void UserDatas::OnNotifyRedPoint(const Player::NotifyRedPoint& push) {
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

void UserDatas::OnNotifyJuices(const Equip::NotifyJuices& push) {
    auto& juices = *Datas().consumableData;
    for (const Share::JuiceData& juice : push.juices()) juices.RefreshJuiceNewMap(juice.id());
    for (const Share::JuiceData& juice : push.juices()) juices.RefreshJuiceMap(juice);
    Tell(EventsDef::ON_CONSUME_RP_CHECK);
    Tell(EventsDef::ON_CONSUME_REFRESH);
}

void UserDatas::OnNotifyAttribute(const Player::NotifyAttribute& push) {
    Datas().actorData->AddEequipProp(push.attribute());
}

void UserDatas::OnNotifyFashion(const Fashion::NotifyFashions& push) {
    Datas().skinData->RefreshFashionData(push);
}

UserInfoCreator& UserDatas::GetNameMgr() {
    if (!userInfoCreator) userInfoCreator = std::make_shared<UserInfoCreator>();
    return *userInfoCreator;
}

engine::Task<bool> UserDatas::StartBattleReq(int matchType) {
    const engine::Ref self(this);
    Datas().battleResultDatas->ReportUntold();
    const auto answer = co_await Server().Battle().StartBattleAsync(matchType);
    if (!self || !answer.IsSuccess || answer.Result.code() != Code{}) {
        Log::Error(TAG, "上报失败");
        co_return false;
    }
    Datas().battleResultDatas->OnStart();
    self->opponentPlayerScore = answer.Result.rivalscore();
    Datas().actorData->GenRobotInfo(answer.Result.robot());
    co_return true;
}
