/*
 * Keeps a copy of the server's latest list of skills: the snapshot and each push replace it as a
 * whole.
 */
#include "data/growth/skill_data.h"

#include "gameserver/player.pb.h"

void SkillData::OnLogin() {
    ListenToServer(&SkillData::OnNotifySkills);
}

void SkillData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    skills.assign(snapshot.skills().begin(), snapshot.skills().end());
}

void SkillData::OnNotifySkills(const Player::NotifySkills& push) {
    skills.assign(push.skills().begin(), push.skills().end());
}
