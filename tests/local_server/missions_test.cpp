// Tests the rules for missions, achievements and red dots.
#include "gameserver/guide.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/mission.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules_test.h"

using namespace CommonProtocol::Commonerror;
using CommonProtocol::Commonshare::MISSION_ACHIEVEMENT;
using CommonProtocol::Commonshare::MISSION_DAY;
using CommonProtocol::Commonshare::MISSION_MAIN;

namespace {

using MissionRulesTest = RulesTest;

// The lists are compared as text, so the order of the steps is checked as well as the selection.
TEST_F(MissionRulesTest, AchievementsListTheNextStepOfEachChain) {
    const auto steps = [&] {
        Mission::GetMissionListReq request;
        request.set_missiontype(MISSION_ACHIEVEMENT);
        const auto list = Ask(request);
        std::string ids;
        // Each id is followed by a space, which is why the expected texts end with one too.
        for (const auto& step : list.missions()) ids += fmt::format("{} ", step.id());
        return ids;
    };
    EXPECT_EQ(steps(), "101 301 201 601 ") << "the others belong to locked features";
    // Level 10 opens more features, so the list grows from four chains to eight. The three duels
    // complete step 501, which moves to the front.
    account.Snapshot().mutable_playerlv()->set_bestlv(10);
    account.Count(server::PlayerAction::Duel, 3);
    EXPECT_EQ(steps(), "501 101 401 301 801 201 601 701 ") << "the first one can be claimed";
    Mission::ReceiveMissionRewardReq claim;
    claim.set_missiontype(MISSION_ACHIEVEMENT);
    // The claim sets no mission id. Afterwards 501 has left the front of the list, and 502, the
    // next step of its chain, stands at the end.
    Ask(claim);
    EXPECT_EQ(steps(), "101 401 301 801 201 601 701 502 ");
}

TEST_F(MissionRulesTest, DailyMissionsAreLeftOutIfNothingCanBeUpgradedAnyMore) {
    constexpr int UPGRADE_EQUIPMENT = 2, UPGRADE_COACH = 3;
    const auto upgrades = [&] {
        Mission::GetMissionListReq request;
        request.set_missiontype(MISSION_DAY);
        const auto list = Ask(request);
        std::vector<int> ids;
        for (const auto& mission : list.missions())
            if (mission.id() == UPGRADE_EQUIPMENT || mission.id() == UPGRADE_COACH)
                ids.push_back(mission.id());
        return ids;
    };
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.mutable_playerlv()->set_bestlv(10);
    EXPECT_EQ(upgrades(), (std::vector{UPGRADE_EQUIPMENT, UPGRADE_COACH}));
    for (auto& slot : *player.mutable_slots()) {
        // With a coach of level 40 in each slot no coach can be upgraded, so only the mission for
        // equipment remains.
        slot.set_coachid(1001);
        slot.set_coachlv(40);
    }
    EXPECT_EQ(upgrades(), std::vector{UPGRADE_EQUIPMENT});
    // The highest level depends on the id: 20 below 32000 and 10 from there on. Once all equipment
    // has reached it, the second mission disappears too.
    for (auto& equip : *player.mutable_equips()) equip.set_lv(equip.id() < 32000 ? 20 : 10);
    EXPECT_EQ(upgrades(), std::vector<int>());
    // The upgrade is counted although nothing is left to upgrade. A mission that was fulfilled
    // today must stay in the list, or its reward could not be claimed.
    account.Count(server::PlayerAction::UpgradeCoach);
    EXPECT_EQ(upgrades(), std::vector{UPGRADE_COACH}) << "the last upgrade was today";
}

TEST_F(MissionRulesTest, RedDotsMarkFreeDrillsAndClaimableRewards) {
    const auto dots = [&] {
        // The mail list itself is not used. The dots are read from the serialized notification
        // that the account remembers as the last one sent.
        Ask(Mail::MailListReq());
        Player::NotifyRedPoint known;
        known.ParseFromString(account.sentRedPoints);
        return std::vector{known.weekmission(), known.daymission(), known.tutorial()};
    };
    // Mission 0 names no single mission. The claims for achievements and daily missions below use
    // it.
    const auto claim = [&](int type, int mission) {
        Mission::ReceiveMissionRewardReq request;
        request.set_missiontype(static_cast<CommonProtocol::Commonshare::MissionType>(type));
        request.set_missionid(mission);
        return Ask(request).code();
    };
    using enum Share::RedType;
    account.Snapshot().mutable_playerlv()->set_bestlv(9);
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_NORED, RED_HASRED})) << "free drills are left";
    // Two drills with three free starts each make six starts. Starting is enough to use them up;
    // no result is reported.
    for (const int level : {1001, 2001})
        for (int time = 0; time < 3; ++time) {
            Guide::StartTutorialLevelReq drill;
            drill.set_levelid(level);
            EXPECT_EQ(Ask(drill).code(), SUCCESS);
        }
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_NORED, RED_NORED}));

    constexpr int WIN = 101, UPGRADE = 102, WIN_FIVE = 103;
    // Five wins fulfil both WIN and WIN_FIVE, and also an achievement, whose dot is reported as
    // weekmission.
    account.Count(server::PlayerAction::Win, 5);
    EXPECT_EQ(claim(MISSION_MAIN, WIN), SUCCESS);
    EXPECT_EQ(dots()[0], RED_HASRED) << "an achievement";
    EXPECT_EQ(claim(MISSION_ACHIEVEMENT, 0), SUCCESS);
    // This sends no request of its own, so it shows the lead mission as the preceding requests
    // left it.
    const auto lead = [&] {
        Mission::NotifyLeadMission known;
        known.ParseFromString(account.sentLeadMission);
        return known.mission().id();
    };
    // UPGRADE has the lower number but is not fulfilled yet, so WIN_FIVE is preferred. When that
    // is claimed, the lead goes back to UPGRADE.
    EXPECT_EQ(lead(), WIN_FIVE) << "the first one that can be claimed";
    EXPECT_EQ(claim(MISSION_MAIN, WIN_FIVE), SUCCESS);
    EXPECT_EQ(lead(), UPGRADE);
    // Claiming the daily missions doesn't clear their dot, because it makes an activity reward
    // available. The dot disappears only after that is claimed as well.
    EXPECT_EQ(claim(MISSION_DAY, 0), SUCCESS);
    EXPECT_EQ(dots(), (std::vector{RED_NORED, RED_HASRED, RED_NORED}))
        << "the first activity reward";
    Mission::ReceiveActivityRewardReq chests;
    chests.set_missiontype(MISSION_DAY);
    EXPECT_EQ(Ask(chests).code(), SUCCESS);
    EXPECT_EQ(dots()[1], RED_NORED);
}

}  // namespace
