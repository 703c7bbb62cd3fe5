/*
 * Keeps the latest chairperson state pushed by the server and answers questions about it. Each
 * update replaces the whole stored value.
 */
#include "data/chairperson_data.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/battle.pb.h"
#include "net/messages/text.h"

void ChairpersonData::OnLogin() {
    OnPush(&ChairpersonData::OnNotify);
}

const Configs::ChallengeClubchairmanConf* ChairpersonData::ChallengeBean() const {
    const int id = chairpersonData_ ? chairpersonData_->id() : 0;
    // With no data yet, or an id of 0, the entry with id 1 is used.
    return ChallengeClubchairmanConfManager::Get(id == 0 ? 1 : id);
}

bool ChairpersonData::IsOpen() {
    return PlayerDatas::GetInstance().userData->IsOpenFunction(
        Configs::FunctionMark::ChallengeClubchairman);
}

bool ChairpersonData::IsTargetPlot() const {
    // An end time of 0 never counts as running. Otherwise the server's time is compared, and the
    // exact end moment is already too late.
    return IsOpen() && chairpersonData_ && chairpersonData_->end_at() > 0 &&
           PlayerDatas::GetInstance().GetServerTime() < chairpersonData_->end_at();
}

void ChairpersonData::UpdataChairpersonData(const Share::Chairperson& chairperson) {
    engine::Log::Info("Chairperson", "updata chairperson data: {}", ToJson(chairperson));
    chairpersonData_ = chairperson;
}

void ChairpersonData::OnNotify(const Battle::NotifychairpersonData& push) {
    // A push without data leaves the stored state unchanged.
    if (push.has_data()) UpdataChairpersonData(push.data());
}
