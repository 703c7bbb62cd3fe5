// Tests which stories and guides the server lists for a player, and when.
#include <functional>
#include <map>

#include "config/tables/guide_step.h"
#include "config/tables/guide_step_group.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/connected_player_test.h"
#include "local_server/rules_test.h"
#include "local_server/tables.h"

using namespace CommonProtocol::Commonerror;

namespace {

using GuideTest = ConnectedPlayerTest;
using GuideRulesTest = RulesTest;

// The services of the client send the requests here, and the server's notifications report the
// changed lists. The conditions therefore pass through the whole connection, unlike in the tests
// below that set the account's state directly.
TEST_F(GuideTest, ListsStoriesAndGuidesWhileTheirConditionsAreMet) {
    const auto has = [](const auto& ids, int id) { return std::ranges::count(ids, id) > 0; };
    // Both vectors hold the list from the latest notification. The listeners replace the content
    // instead of adding to it, so an ID that has left the server's list also disappears here.
    std::vector<int> guides, plots;
    Root().AddEventListener<Guide::NotifyGuides>(
        GetLife(), [&](const Guide::NotifyGuides& notification) {
            guides.assign(notification.guides().begin(), notification.guides().end());
        });
    Root().AddEventListener<Guide::NotifyPlots>(
        GetLife(), [&](const Guide::NotifyPlots& notification) {
            plots.assign(notification.plots().begin(), notification.plots().end());
        });
    // IDs of stories. The server lists WELCOME from the start and FIRST_RETURN until the player's
    // first victory. It lists the other two after this victory.
    constexpr int WELCOME = 101, FIRST_RETURN = 103, SECOND_RETURN = 106, THANKS = 104;
    constexpr int UPGRADE = 1, CHEST = 2, STRINGS = 20006;
    // No notification has filled the two vectors yet, so the lists at the start come from the
    // snapshot.
    EXPECT_TRUE(has(snapshot.plots(), WELCOME));
    EXPECT_TRUE(has(snapshot.plots(), FIRST_RETURN));
    EXPECT_FALSE(has(snapshot.plots(), SECOND_RETURN));
    EXPECT_TRUE(snapshot.guides().empty());

    // A level has to be started before its end can be reported. The checks after a victory read
    // the vectors that the listeners have refilled in the meantime.
    const auto win = [&](int level) {
        Ask(Root().Battle().StartLevelChallengeAsync(level, Share::MAIN_LEVEL));
        // Without a result, the request reports a victory.
        Ask(Root().Battle().EndLevelChallengeAsync(Battle::EndLevelChallengeReq()));
    };
    win(1);
    EXPECT_FALSE(has(plots, FIRST_RETURN));
    EXPECT_TRUE(has(plots, SECOND_RETURN));
    EXPECT_TRUE(has(guides, UPGRADE));

    const std::int64_t strings = items[STRINGS];
    // The response to the end of a story already contains the new list, in which this story is
    // missing.
    EXPECT_FALSE(has(Ask(Root().Guide().PlotEndAsync(THANKS)).plots(), THANKS));
    EXPECT_EQ(items[STRINGS], strings + 2) << "the reward of the story";
    // Ending the same story twice must not pay twice: the count stays at two more than before the
    // first call.
    Ask(Root().Guide().PlotEndAsync(THANKS));
    EXPECT_EQ(items[STRINGS], strings + 2);

    // Only the first of several forced guides is listed.
    win(2);
    EXPECT_FALSE(has(guides, CHEST));
    // Ending UPGRADE makes room for CHEST, which had to wait although level 2 was already won.
    const auto left = Ask(Root().Guide().EndGuideAsync(UPGRADE)).guides();
    EXPECT_FALSE(has(left, UPGRADE));
    EXPECT_TRUE(has(left, CHEST));

    // The guide CHEST is removed from the list once the player has opened a chest.
    constexpr int COMMON_CHEST = 60001;
    Ask(Root().Box().OpenBoxAsync(COMMON_CHEST, 1));
    EXPECT_FALSE(has(guides, CHEST));
    // A guide whose aim has been reached can't be started again, even though the client never sent
    // an EndGuide request for CHEST.
    EXPECT_EQ(Ask(Root().Guide().StartGuideAsync(CHEST)).code(), OPERATE_REPEAT);
}

TEST_F(GuideRulesTest, GuideEndsOnceThePlayerHasDoneWhatItTeaches) {
    // The best level is the next one to play, not the last one won. A value of 4 means that levels
    // 1 to 3 are won.
    account.Snapshot().mutable_playerlv()->set_bestlv(4);
    Player::EnterMainViewRsp& player = account.Snapshot();
    const auto starts = [&](int guide) {
        Guide::StartGuideReq request;
        request.set_guideid(guide);
        // The order matters: Ask() has to handle the request before the player's list is counted.
        // A refusal, a missing guide and a guide that is listed twice all give false.
        return Ask(request).code() == SUCCESS && std::ranges::count(player.guides(), guide) == 1;
    };
    constexpr int RACKET = 30001, BOTTLE = 32001, COACH = 1001;
    // This changes the equipment directly, without an upgrade request. The server therefore has to
    // derive the end of the guide from the player's state. The player must own the item, because
    // the result of the search is used without a check.
    const auto upgrade = [&](int id) { server::FindById(player.mutable_equips(), id)->set_lv(2); };
    // The result is not needed here. The first round of the loop checks that guide 1 still starts
    // after the upgrade of the bottle.
    starts(1);
    upgrade(BOTTLE);  // guide 1 is about rackets, so it does not end
    // The position decides which guide an action belongs to: the first action ends guide 1, the
    // fourth ends guide 4. The order also matters because the fourth action puts the coach into a
    // slot whom the third has added.
    const std::function<void()> actions[] = {[&] { upgrade(RACKET); },
                                             [&] { player.mutable_playerbox()->set_exp(2); },
                                             [&] { player.add_coachs()->set_id(COACH); },
                                             [&] { player.mutable_slots(0)->set_coachid(COACH); }};
    for (int guide = 1; const auto& action : actions) {
        EXPECT_TRUE(starts(guide)) << guide;
        action();
        EXPECT_FALSE(starts(guide)) << guide;
        ++guide;
    }
    account.Snapshot().mutable_playerlv()->set_bestlv(10);
    constexpr int STORE = 40, MASTERS = 56;
    // No state of the player is changed for these two guides. They end as soon as the matching
    // action has been counted once.
    for (const auto& [guide, action] :
         {std::pair(STORE, server::PlayerAction::Buy), {MASTERS, server::PlayerAction::Duel}}) {
        EXPECT_TRUE(starts(guide)) << guide;
        account.Count(action);
        EXPECT_FALSE(starts(guide)) << guide;
    }
}

TEST_F(GuideRulesTest, GuideWaitsWhileThePlayerLacksWhatItAsksFor) {
    constexpr int RECRUIT = 3, COACH_IN_SLOT = 4, BAGS = 50, FIRST_BAG = 51, BAG = 60009;
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.mutable_playerlv()->set_bestlv(7);
    account.progress.endedGuides = {1, 2, RECRUIT};  // the player has skipped the recruitment
    const auto starts = [&](int guide) {
        Guide::StartGuideReq request;
        request.set_guideid(guide);
        const bool isStarted = Ask(request).code() == SUCCESS;
        // The response and the list must agree: a guide that is refused must not be listed either,
        // and one that starts is listed exactly once.
        EXPECT_EQ(isStarted, std::ranges::count(player.guides(), guide) == 1) << guide;
        return isStarted;
    };
    // The recruitment counts as ended, but the player has no coach to put into a slot. Ended
    // earlier guides alone are not enough.
    EXPECT_FALSE(starts(COACH_IN_SLOT));
    player.add_coachs()->set_id(1001);
    EXPECT_TRUE(starts(COACH_IN_SLOT));

    constexpr int FIRST_OWNED_BAG = 60006;
    // The player starts with this bag. It has to go first, or the guides about bags would already
    // have something to open.
    EXPECT_TRUE(account.Pay({{FIRST_OWNED_BAG, 1}}));
    EXPECT_FALSE(starts(BAGS)) << "the player only has chests";
    // The second round shows that opening a bag does not end these guides for good. They pause
    // without a bag and return with the next one.
    for (int bag = 0; bag < 2; ++bag) {
        account.Give({BAG}, {1});
        EXPECT_TRUE(starts(BAGS) && starts(FIRST_BAG));
        Box::OpenBoxReq open;
        open.set_boxid(BAG);
        open.set_num(1);
        EXPECT_EQ(Ask(open).code(), SUCCESS);
        EXPECT_FALSE(starts(BAGS) || starts(FIRST_BAG)) << "the last bag has been opened";
    }
}

TEST_F(GuideRulesTest, ExerciseGuideStartsBeforeAStrongerOpponentIfThePlayerCanPay) {
    constexpr int GUIDE = 5, LEVEL = 7;
    // The earlier guides are marked as ended, so that none of them is listed in place of the
    // tested one.
    account.progress.endedGuides = {1, 2, 3, 4};
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.mutable_playerlv()->set_bestlv(LEVEL);
    const auto isOffered = [&] {
        Guide::StartGuideReq request;
        request.set_guideid(GUIDE);
        const bool isStarted = Ask(request).code() == SUCCESS;
        EXPECT_EQ(isStarted, std::ranges::count(player.guides(), GUIDE) == 1);
        return isStarted;
    };
    account.Give({ItemConfManager::expID}, {300});
    EXPECT_TRUE(isOffered());

    // Both values are saved so that one condition can fail at a time. The power is restored before
    // the gold is taken away.
    const std::int64_t power = player.power(), gold = account.CountOf(ItemConfManager::coinID);
    // Exactly the recommended power already counts as strong enough, so this checks the border
    // itself.
    player.set_power(server::Row<LevelConfManager>(LEVEL)->RecommendFight);
    EXPECT_FALSE(isOffered()) << "the player is strong enough";
    player.set_power(power);
    EXPECT_TRUE(account.Pay({{ItemConfManager::coinID, gold}}));
    EXPECT_FALSE(isOffered()) << "the player can't pay";
    account.Give({ItemConfManager::coinID}, {1000});
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(Ask(Exercise::UpgradeLevelReq()).code(), SUCCESS);
    EXPECT_FALSE(isOffered()) << "the player has already exercised";
}

TEST_F(GuideRulesTest, GuidesLeadOnlyToUnlockedFeatures) {
    using enum Configs::FunctionMark;
    // The keys are names of controls that a guide step can point to, and the values are the
    // features that unlock them. The loop accepts a name that is missing here without a check, so
    // a newly locked control has to be added.
    const std::map<std::string, Configs::FunctionMark> locked = {{"tagShop", Coach},
                                                                 {"tagCourse", Coach},
                                                                 {"tagRole", Equipment},
                                                                 {"tagStadium", Fashion},
                                                                 {"TreasureBoxBtn", TreasureChest},
                                                                 {"btnTask", DailyQuests},
                                                                 {"bagBtn", FunctionMarkRacketBag},
                                                                 {"practiceBtn", Tower},
                                                                 {"trainBtn", SpecializedTraining},
                                                                 {"BtnPvp", Masters},
                                                                 {"BtnConsumable", Bottle}};
    constexpr int RECRUIT = 3, COACH = 1001, BAG = 60009;
    // Some guides wait until the player owns a bag or can pay for an exercise. Without these items
    // they would never be listed, and the check at the end of the loop would fail.
    account.Give({ItemConfManager::expID, BAG}, {300, 1});
    // The loop tests one guide at a time. All other guides are marked as ended.
    std::vector<int> others;
    for (const auto* guide : server::Rows<GuideStepGroupManager>()) others.push_back(guide->Id);
    for (int& other : others) {
        // The entry is replaced by 0 for one round and restored at the end. With the guides 1, 2
        // and 3, the second round marks 1, 0 and 3 as ended, which leaves guide 2 open.
        const int guide = std::exchange(other, 0);
        account.progress.endedGuides = others;
        account.Snapshot().clear_coachs();
        // The recruitment guide ends once the player has a coach, while other guides need one. The
        // list is cleared first because the previous round may have added a coach.
        if (guide != RECRUIT) account.Snapshot().add_coachs()->set_id(COACH);
        bool isListed = false;
        for (int wonLevel = 0; wonLevel <= 20; ++wonLevel) {
            account.Snapshot().mutable_playerlv()->set_bestlv(wonLevel + 1);
            // The request names no guide. It is sent for its response, which contains the current
            // list.
            const auto listed = Ask(Guide::EndGuideReq()).guides();
            if (std::ranges::count(listed, guide) == 0) continue;
            isListed = true;
            for (const int step : server::Row<GuideStepGroupManager>(guide)->StepId) {
                const auto target = locked.find(server::Row<GuideStepManager>(step)->ConditionNum);
                EXPECT_TRUE(target == locked.end() || server::IsOpen(account, target->second))
                    << "guide " << guide << " after level " << wonLevel;
            }
        }
        // A guide that never appears would pass the checks above without being tested at all.
        EXPECT_TRUE(isListed) << guide;
        other = guide;
    }
}

}  // namespace
