/*
 * Holds the player's attributes and builds the ActorInfo of both sides of a match. The snapshot at
 * login and later notifications both end in SetAttributes(), which also updates the copy in
 * BattleManager. GenActorInfo() only reads, gathering its data from the other modules, while the
 * two functions for opponents overwrite curFakeInfo, which GetRobotInfo() returns until the next
 * opponent is generated.
 */
#include "data/match/actor_data.h"

#include "config/tables/equip_upgrade_1.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/skill_data.h"
#include "data/growth/skin_data.h"
#include "data/match/match_records.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "gameserver/player.pb.h"
#include "match/battle_manager.h"

using Configs::Attribute;

void ActorData::OnLogin() {
    ListenToServer(&ActorData::OnNotifyAttribute);
}

void ActorData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    AddEequipProp(snapshot.attribute());
    killBossList = {snapshot.recordboss().begin(), snapshot.recordboss().end()};
}

void ActorData::OnNotifyAttribute(const Player::NotifyAttribute& push) {
    AddEequipProp(push.attribute());
}

void ActorData::SetAttributes(const std::map<int, float>& attributes) {
    // Starts from empty attributes, so that one which the server no longer sends doesn't keep its
    // old value.
    attribute = {};
    // IDs outside the enum's range are skipped before the cast. Values are clamped because
    // converting a float that doesn't fit into an int is undefined: 3e9 becomes 1000000000, while
    // 2.7 is just cut to 2.
    for (const auto& [id, value] : attributes)
        if (id >= 1 && id <= static_cast<int>(Attribute::AttributeSpeedRatio))
            attribute.Add(static_cast<Attribute>(id),
                          static_cast<int>(std::clamp(value, -1e9f, 1e9f)));
    // The new attributes take effect in the next match. A running match has its own copy of the old
    // ones, which skills may change.
    BattleManager::GetInstance().myInfo.attribute = attribute;
}

void ActorData::AddEquipAttr(ActorInfoProp& props, int equipUpgradeId) {
    // An ID below 1 is not looked up and, like an ID without a row, leaves `props` unchanged.
    const Configs::EquipUpgrade1* row =
        equipUpgradeId < 1 ? nullptr : EquipUpgrade1Manager::Get(equipUpgradeId);
    if (!row) return;
    for (const Attribute attr :
         {Attribute::AttributePower, Attribute::AttributeCrit, Attribute::AttributeEdmg,
          Attribute::AttributeAccuracy, Attribute::AttributeRepel})
        props.Add(attr, row->GetAttributeValue(attr));
}

void ActorData::AddEquipProp(ActorInfoProp& props, const std::vector<int>& equipUpgradeIds) {
    for (const int id : equipUpgradeIds) AddEquipAttr(props, id);
    // Sent once after the whole list, and also if the list is empty.
    Dispatch(EventsDef::PROPS_UPDATE);
}

ActorInfo ActorData::GenActorInfo() const {
    const PlayerDatas& datas = Datas();
    const UserDatas& user = *datas.userData;
    ActorInfo info;
    info.nickName = user.nickName;
    if (user.avatarData) info.avatarData = {user.avatarData->avatar(), user.avatarData->avatarid()};
    if (user.titleData) info.titleId = user.titleData->title();
    info.wearEquipDic = datas.equipsData->GenEquipDic();
    info.skinDic = datas.skinData->GetCurEquipedSkins();
    info.InitSkill(datas.skillData->skills);
    info.attribute = attribute;
    // While the feature is locked, the drink keeps the default values of ActorInfo. The level is
    // looked up by drinkId, which must be set first.
    if (user.IsOpenFunction(Configs::FunctionMark::Consumables)) {
        info.drinkId = datas.equipsData->GetCurEquipId(Configs::EquipPart::Juice);
        info.drinkLevel = datas.consumableData->GetDrinkLevel(info.drinkId);
    }
    info.score = datas.rankData->rankScore;
    info.id = user.pid;
    return info;
}

// BattleLvData::StartLv() ignores the returned copy and calls this only to fill curFakeInfo. The
// reset prevents data of the previous opponent from surviving in fields that InitRobot() doesn't
// set.
ActorInfo ActorData::GenRobotInfo(const Share::RobotData& serverRobot) {
    curFakeInfo = {};
    curFakeInfo.InitRobot(FromServer(serverRobot));
    return curFakeInfo;
}

ActorInfo ActorData::GenFakeRobotInfo(int trainingId) {
    curFakeInfo = {};
    curFakeInfo.InitMachineRobot(trainingId);
    return curFakeInfo;
}
