/*
 * Plays seeded matches and checks their outcome: hashes of replays, reasons given for defeats, win
 * rates of several play styles, and how much time swipes have. A test sets the fields of a
 * HeadlessMatch, chooses a match with SetMatch, calls Play once for each seed and then reads the
 * results. Where it needs more, it derives a local struct whose callbacks count events or swipe in
 * place of the default player. The callbacks reach the running match through the BattleManager
 * singleton. Counters in these structs add up over several calls of Play until the test clears
 * them.
 */
#include "headless/headless_match.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <map>
#include <set>

#include "config/tables/specialized_training_conf.h"
#include "match/match_content.h"
#include "match/match_guide.h"
#include "match/modes/specialized_training_logic.h"
#include "match/rally/game_logic.h"
#include "support/engine_test.h"

// This function of the address sanitizer sets callbacks for each allocation. One test uses it to
// count allocations.
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*,
                                                                          std::size_t),
                                                         void (*onFree)(const volatile void*));

using testing::IsEmpty;

// Loads the content for each test anew, since GoogleTest creates a new fixture object per test.
// The constructor uses EXPECT_THAT because the ASSERT macros contain a return statement that
// constructors don't allow.
class HeadlessMatchTest : public EngineTest {
  protected:
    HeadlessMatchTest() { EXPECT_THAT(LoadContent(), IsEmpty()); }
};

// Replays each recorded match with physics steps of two lengths. The match must end with the hash
// in its file. After a change to a rule or to the tuning, record the matches again:
//   ./dev match FILE --record FILE
TEST_F(HeadlessMatchTest, RecordedMatchesEndWithTheRecordedHash) {
    int count = 0;
    // The path is relative, so the test has to run in the root directory of the project. If the
    // directory doesn't exist, the iterator throws an exception.
    for (const auto& file : std::filesystem::directory_iterator("tests/match/recordings")) {
        const MatchScript script = MatchScript::Load(file.path());
        ASSERT_THAT(script.error, IsEmpty());
        // Both step lengths are compared with the same hash, so the outcome of a match must not
        // depend on how its time is divided into physics steps.
        for (const float step : {0.02f, 0.031f}) {
            HeadlessMatch match;
            match.physicsStep = step;
            ASSERT_TRUE(match.SetMatch(script));
            EXPECT_TRUE(match.Play());
            EXPECT_EQ(match.hash.Value(), script.hash) << file.path() << " in steps of " << step;
        }
        ++count;
    }
    // Without this check, the test would also pass with an empty directory, because the loop would
    // compare nothing.
    EXPECT_GE(count, 3);
}

TEST_F(HeadlessMatchTest, ReplaysARecordingAndReportsADifferentHash) {
    HeadlessMatch match;
    // The hash is requested before Play, because it is read after the match and stored in the
    // recording below.
    match.withHash = true;
    match.seed = 2;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 1, 1002));
    ASSERT_TRUE(match.Play());
    EXPECT_THAT(match.CheckHash(), IsEmpty()) << "nothing was recorded";
    MatchScript recording{.id = 1, .player = 1002, .seed = 2};
    recording.hash = match.hash.Value();
    recording.commands = match.played;

    // Sets another seed than the recorded one. The replay can only be relied on to reach the same
    // hash if it takes the seed from the recording. The recording also goes through ToString and
    // Parse here, so a value lost in the text would show up as a different hash.
    match.seed = 1;
    ASSERT_TRUE(match.SetMatch(MatchScript::Parse(recording.ToString())));
    ASSERT_TRUE(match.Play());
    EXPECT_THAT(match.CheckHash(), IsEmpty());
    // Replaces only the expected hash, not the match that was played. The message must then name
    // both values with 16 digits each, so 0xff appears with 14 zeros in front.
    match.script->hash = 0xff;
    EXPECT_THAT(match.CheckHash(),
                testing::AllOf(testing::HasSubstr(fmt::format("{:016x}", recording.hash)),
                               testing::HasSubstr("00000000000000ff")));
}

// Players read the reason after a defeat. `./dev defeats` measures how often it is right.
TEST_F(HeadlessMatchTest, FindsThePlayersFaultInAllModes) {
    using Smash = Habits::Smash;
    // Each case describes a player with one dominant fault and the reason that the report should
    // give for it. Habits that a case doesn't name keep their default values.
    const struct {
        LostBy reason;
        PlayStyle style;
        Habits habits;
        bool isWeak = false;
        bool returnsSmashes = false;  // the opponent returns smashes better than clears
    } cases[] = {
        {LostBy::Serve, PlayStyle::Follows, {.serveError = 60}},
        {LostBy::NoSwipe, PlayStyle::Follows, {.missShare = 40}},
        {LostBy::Late, PlayStyle::Varies, {.delay = 0.2f}},
        {LostBy::Late, PlayStyle::Follows, {.reaction = 1, .swipeTime = SwipeTimeType::Middle}},
        {LostBy::Early, PlayStyle::Varies, {.delay = -0.7f}},
        {LostBy::EarlySmash, PlayStyle::Varies, {.smashes = Smash::TooEarly}},
        {LostBy::MissedSmash, PlayStyle::Follows, {.reaction = 0.1f, .smashes = Smash::AsClear}},
        {LostBy::Early, PlayStyle::Follows, {.smashes = Smash::AsClear}, false, true},
        {LostBy::Aside, PlayStyle::Varies, {.aim = Habits::Aim::Aside, .asideDegrees = 50}},
        {LostBy::SlightlyEarly,
         PlayStyle::Follows,
         {.reaction = 0.1f, .aim = Habits::Aim::Middle},
         true},
        {LostBy::Exhausted,
         PlayStyle::Follows,
         {.reaction = 0.4f, .aim = Habits::Aim::Middle},
         true}};
    const std::pair<MatchMode, int> matches[] = {{MatchMode::Level, 13},
                                                 {MatchMode::Tower, 10},
                                                 {MatchMode::President, 1},
                                                 {MatchMode::Duel, 1}};
    for (const auto& [reason, style, habits, isWeak, returnsSmashes] : cases) {
        std::vector<LostBy> read;
        for (const auto& [mode, id] : matches) {
            HeadlessMatch match;
            match.style = style;
            match.habits = habits;
            ASSERT_TRUE(match.SetMatch(mode, id, isWeak ? 1001 : 1015));
            // The opponent of a duel is built from the plan, so a new robot ID has no effect on
            // match.robot until MakeOpponent is called again.
            if (mode == MatchMode::Duel) {
                match.plan.robotId = 1014;
                match.robot = MakeOpponent(match.plan);
            }
            // This has to follow MakeOpponent, which replaces the whole robot and would discard
            // the change.
            if (returnsSmashes)
                match.robot.robotBehaviors.front().reciveMistake = {0, 0, 99, 99, 99};
            for (match.seed = 1; match.seed <= 6; ++match.seed) {
                ASSERT_TRUE(match.Play());
                // Only defeats are collected, as a match that was won has no reason for a defeat
                // to check.
                if (!match.isHomeWin) read.push_back(match.report.lostMostBy);
            }
        }
        // Some players win a few matches, or make another mistake more often in one of them.
        EXPECT_GE(read.size(), 4u);
        // Requires more than half of the defeats to have the expected reason. Four matches with
        // six seeds give at most 24 defeats, of which 13 must agree: 2 * 13 is at least 25, but 2
        // * 12 is not. Of 5 defeats, 3 are enough.
        EXPECT_GE(2 * std::ranges::count(read, reason), std::ssize(read) + 1)
            << testing::PrintToString(read);
    }
}

// The hint on the boss of level 14 recommends clears, the one on the opponent before him smashes.
TEST_F(HeadlessMatchTest, ExpectsNoSmashesWhereTheHintRecommendsClears) {
    HeadlessMatch match;
    match.style = PlayStyle::Follows;
    // The player has the same habits against both opponents and plays a clear where a smash was
    // possible. Only the opponent differs, and with him the reason that the report should give.
    match.habits = {.reaction = 0.1f, .smashes = Habits::Smash::AsClear};
    // The first element spells out std::pair, from which the compiler deduces the type of the
    // list. The following elements can therefore be plain braces. Other loops below use the same
    // form.
    for (const auto& [level, reason] : {std::pair(13, LostBy::MissedSmash), {14, LostBy::Early}}) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level, 1015));
        int count = 0;
        for (match.seed = 1; match.seed <= 10; ++match.seed) {
            ASSERT_TRUE(match.Play());
            // The comparison adds 1 for each seed with the expected reason. At least 6 of the 10
            // matches must have it, and matches that the player wins are part of these 10.
            count += match.report.lostMostBy == reason;
        }
        EXPECT_GE(count, 6) << "level " << level;
    }
}

// After a defeat, this decides whether the player reads the hint on the opponent again.
TEST_F(HeadlessMatchTest, ReportsHowThePlayerHasReturnedShuttles) {
    HeadlessMatch match;
    match.style = PlayStyle::Follows;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 9, 1009));
    // Assigning a whole Habits object also resets each habit that isn't named here, so nothing of
    // earlier settings remains.
    match.habits = {
        .smashes = Habits::Smash::Never, .swipeTime = SwipeTimeType::Middle, .dropShare = 0};
    ASSERT_TRUE(match.Play());
    // Copies the counts, so that the second match can't change them.
    const ReturnCounts patient = match.report.returns;
    // The position in the list stands for the swipe time: this player only uses middle swipes,
    // which must appear at index 2. The quick player below only uses short ones, at index 1.
    EXPECT_THAT(patient.bySwipeTime, testing::ElementsAre(0, 0, testing::Gt(5), 0));
    EXPECT_GT(patient.missedSmashes, 0);
    EXPECT_EQ(patient.smashes + patient.drops, 0);

    match.habits = {.reaction = 0,  // a late smash becomes a clear
                    .smashes = Habits::Smash::WhenLit,
                    .swipeTime = SwipeTimeType::Short,
                    .dropShare = 100};
    ASSERT_TRUE(match.Play());
    const ReturnCounts quick = match.report.returns;
    EXPECT_THAT(quick.bySwipeTime, testing::ElementsAre(0, testing::Gt(0), 0, 0));
    EXPECT_GT(quick.smashes, 0);
    // With a drop share of 100, the report must contain exactly as many drops as short swipes,
    // although this player also smashes.
    EXPECT_EQ(quick.drops, quick.bySwipeTime[1]);
    EXPECT_EQ(quick.missedSmashes, 0);
}

// All matches use the same RVGameLogic object, so data of an earlier match could remain in it.
TEST_F(HeadlessMatchTest, EarlierMatchesDoNotInfluenceLaterOnes) {
    HeadlessMatch match;
    match.withHash = true;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 3, 1003));
    EXPECT_TRUE(match.Play());
    const std::uint64_t first = match.hash.Value();
    match.seed = 2;
    EXPECT_TRUE(match.Play());
    // A different seed must give a different hash. Otherwise the last comparison would prove
    // nothing, since any two matches would look equal.
    EXPECT_NE(match.hash.Value(), first);
    match.seed = 1;
    EXPECT_TRUE(match.Play());
    // SetMatch was called only once, so this also shows that Play can be repeated on one object
    // and depends on the seed alone.
    EXPECT_EQ(match.hash.Value(), first);
}

TEST_F(HeadlessMatchTest, SaysWhichMatchDoesNotEnd) {
    HeadlessMatch match;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 3, 1010));
    match.seed = 5;
    // Ten frames are far too few for a match, so Play has to give up and return false. The message
    // names the robot and the seed, but not the player 1010.
    match.maxFrames = 10;
    EXPECT_FALSE(match.Play());
    EXPECT_EQ(match.Failure(),
              "level 3 against robot 1003 with seed 5 does not start or does not end");
}

// A match that counts hits and rallies, and stores which types of shots were played.
struct WatchedMatch : HeadlessMatch {
    void OnShuttleHit(const HitInfo& info) override {
        shots.insert(info.shotType);
        ++hits;
    }
    void OnShuttleFinish(const FinishState& state) override {
        // The conditional expression selects one of the two counters itself, not a copy of its
        // value, so the increment changes the member.
        ++(state.isHomeFieldWin ? won : lost);
    }

    // Nothing clears these members between matches, so they hold the totals of all seeds played
    // with the same object.
    std::set<ShotType> shots;
    int hits = 0, won = 0, lost = 0;
};

TEST_F(HeadlessMatchTest, RalliesHaveAReasonableLengthAndLaterLevelsAreHarder) {
    const auto play = [](int level) {
        WatchedMatch match;
        EXPECT_TRUE(match.SetMatch(MatchMode::Level, level, 1009));
        for (match.seed = 1; match.seed <= 20; ++match.seed) EXPECT_TRUE(match.Play());
        const int rallies = match.won + match.lost;
        // A rally must have between 3 and 12 hits on average: 100 rallies need 301 to 1199 hits.
        // Serves are included, because OnShuttleHit is also called for them, as the set of shots
        // checked below shows.
        EXPECT_GT(match.hits, 3 * rallies);
        EXPECT_LT(match.hits, 12 * rallies);
        EXPECT_GT(match.won, 12) << "the player's points";
        EXPECT_GT(match.lost, 12);
        return match;
    };
    // Level 23 belongs to a later chapter than level 9, so its opponent must be stronger.
    const WatchedMatch weak = play(9), strong = play(23);
    // Compares the ratios of points won to points lost without a division. With 60:40 at level 9
    // and 50:50 at level 23, this compares 60 * 50 = 3000 with 50 * 40 = 2000, so level 9 is
    // easier.
    EXPECT_GT(weak.won * strong.lost, strong.won * weak.lost)
        << "points against the robots of levels 9 and 23: " << weak.won << ':' << weak.lost << ", "
        << strong.won << ':' << strong.lost;
    using enum ShotType;
    // Other types of shots may occur as well, but a missing one of these five fails the test.
    EXPECT_THAT(strong.shots,
                testing::IsSupersetOf({Serve, Drop_Far, Drop_Near, Stand_Smash, Fly_Smash}));
}

// The opponents of the other first levels can't score.
TEST_F(HeadlessMatchTest, PlayersWinTheirFirstRealMatchButNotToZero) {
    constexpr int Level = 4, Matches = 50;
    HeadlessMatch match;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, Level, 1000 + Level));
    for (const PlayStyle style : {PlayStyle::Varies, PlayStyle::Follows}) {
        match.style = style;
        int won = 0, lostPoints = 0;
        for (match.seed = 1; match.seed <= Matches; ++match.seed) {
            EXPECT_TRUE(match.Play());
            won += match.isHomeWin;
            lostPoints += match.result.awayCourtScore;
        }
        // Both limits are percentages of the number of matches, multiplied out to stay with
        // integers. Of 50 matches the player must win at least 45, and the opponent must score at
        // least 35 points in all of them together. The second limit can exceed 100 percent in
        // practice, as a match has several points.
        EXPECT_GE(won * 100, Matches * 90);
        EXPECT_GE(lostPoints * 100, Matches * 70);
    }
}

// Players who swipe without watching the shuttle win most often against opponents who smash, such
// as those of levels 18 and 33. A steady rhythm wins most often against those who don't.
TEST_F(HeadlessMatchTest, PlayersWhoIgnoreTheShuttleWinAtMost30Percent) {
    constexpr int Matches = 50;
    HeadlessMatch match;
    for (const auto& [style, level] : {std::pair(PlayStyle::Flicks, 8),
                                       {PlayStyle::Blind, 18},
                                       {PlayStyle::Runs, 33},
                                       {PlayStyle::Rushes, 20},
                                       {PlayStyle::Steady, 19}}) {
        match.style = style;
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level, 1000 + level));
        int won = 0;
        for (match.seed = 1; match.seed <= Matches; ++match.seed) {
            EXPECT_TRUE(match.Play());
            won += match.isHomeWin;
        }
        // With 50 matches, 15 wins are still allowed and 16 are too many.
        EXPECT_LE(won * 100, Matches * 30) << "level " << level;
    }
}

// If all shots of an opponent arrived at the same moment, players who swipe in a fixed rhythm would
// win nearly every match.
TEST_F(HeadlessMatchTest, AFixedRhythmWinsAtMost30Percent) {
    constexpr int Matches = 50;
    struct : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            const BattleManager& manager = BattleManager::GetInstance();
            // Only the opponent's hits start the pause. Each one sets the frame of the next swipe
            // again, so a swipe that was still waiting for an earlier hit is dropped.
            if (!manager.Logic()->actorMgr.IsHomeField(info.hitActorID))
                swipeFrame = manager.serverFrame + pause;
        }
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            // The default player is only called outside of rallies, so that the match gets its
            // serves. During a rally he must stay out of it, or his own swipes would break the
            // fixed rhythm.
            if (!logic.IsPlaying()) return HeadlessMatch::OnLogicFrame(logic, frame);  // serves
            if (frame == swipeFrame) swipe.Apply(BattleManager::GetInstance());
        }
        MatchCommand swipe{.strength = 0.4f, .swipeTimeType = SwipeTimeType::Short};
        // There are 50 logic frames in a second, so a pause of 75 means a swipe 1.5 seconds after
        // the opponent's hit.
        int pause = 0, swipeFrame = 0;  // in logic frames
    } match;
    const struct {
        MatchMode mode;
        int id, player;
        ShotType shot;
        int pause;
    } rhythms[] = {{MatchMode::Tower, 25, 1125, ShotType::Drop_Far, 75},
                   {MatchMode::Level, 15, 1015, ShotType::Drop_Far, 108},
                   {MatchMode::Level, 15, 1015, ShotType::Stand_Smash, 70}};
    for (const auto& [mode, id, player, shot, pause] : rhythms) {
        ASSERT_TRUE(match.SetMatch(mode, id, player));
        match.swipe.shotType = shot;
        match.pause = pause;
        int won = 0;
        for (match.seed = 1; match.seed <= Matches; ++match.seed) {
            EXPECT_TRUE(match.Play());
            won += match.isHomeWin;
        }
        EXPECT_LE(won * 100, Matches * 30)
            << NameOf(mode) << ' ' << id << ", " << pause << " frames";
    }
}

// Opponents who are far behind play without mistakes. If those who only play safe clears did so too
// early, players could hardly win the next point.
TEST_F(HeadlessMatchTest, PlayersWhoLeadByThreePointsOftenWinTheNextOne) {
    constexpr int Rallies = 20, MostMatches = 200;
    struct : HeadlessMatch {
        // The lead is stored before the rally begins. The point that is about to be decided
        // therefore has no influence on whether its rally counts.
        void OnShuttleReady() override {
            const auto& score = BattleManager::GetInstance().Logic()->statisticsMgr;
            lead = score.homeCourtScore - score.awayCourtScore;
        }
        void OnShuttleFinish(const FinishState& state) override {
            // Rallies with a smaller lead are left out of both counters, so the share below only
            // describes the situation in question.
            if (lead < 3) return;
            ++rallies;
            won += state.isHomeFieldWin;
        }
        int lead = 0, rallies = 0, won = 0;
    } match;
    match.habits = {.aim = Habits::Aim::Middle, .swipeTime = SwipeTimeType::Middle};
    for (const auto& [mode, id, player] : {std::tuple(MatchMode::Level, 8, 1008),
                                           {MatchMode::Tower, 8, 1108},
                                           {MatchMode::Tower, 16, 1116},
                                           {MatchMode::Tower, 23, 1123}}) {
        ASSERT_TRUE(match.SetMatch(mode, id, player));
        match.rallies = match.won = 0;
        // Plays until enough rallies have begun with such a lead, but at most 200 matches. A match
        // is played to its end, so there can be more than 20 rallies.
        for (match.seed = 1; match.seed <= MostMatches && match.rallies < Rallies; ++match.seed)
            EXPECT_TRUE(match.Play());
        // This check gives the next one its meaning: with no rallies at all, 0 >= 0 would pass.
        // With exactly 20 rallies, the player must win 8.
        EXPECT_GE(match.rallies, Rallies) << NameOf(mode) << ' ' << id;
        EXPECT_GE(match.won * 100, match.rallies * 40) << NameOf(mode) << ' ' << id;
    }
}

// The hint against these opponents recommends quick swipes. From near the net, long ones fly out.
TEST_F(HeadlessMatchTest, LongQuickSwipesWinAgainstOpponentsWhoSmash) {
    constexpr int Matches = 50;
    HeadlessMatch match;
    match.style = PlayStyle::Follows;
    // These habits override only parts of the behavior of a player who follows the marks: the aim,
    // when to smash, and how long and how strong the swipes are.
    match.habits = {.aim = Habits::Aim::Middle,
                    .smashes = Habits::Smash::WhenLit,
                    .swipeTime = SwipeTimeType::Short,
                    .strength = 1};
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 15, 1010));
    int won = 0;
    for (match.seed = 1; match.seed <= Matches; ++match.seed) {
        EXPECT_TRUE(match.Play());
        won += match.isHomeWin;
    }
    EXPECT_GE(won * 100, Matches * 50);
}

// Drops would not pay otherwise: they are harder to play than clears.
TEST_F(HeadlessMatchTest, OpponentsReturnDropsBadlyMoreOftenThanClears) {
    struct : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            // When the opponent hits, received still holds the type of the hit before his. The
            // member must therefore be updated after the counting, not before.
            if (!BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID)) {
                ++returned[received];
                bad[received] += info.IsBadShot();
            }
            received = ShotTypeHelper::GetBaseShotType(info.shotType);
        }
        ShotType received = ShotType::None;
        // The maps create an entry with 0 on first access, so the counters need no setup for each
        // type.
        std::map<ShotType, int> returned, bad;
    } match;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 20, 1020));
    // Exhausted opponents return all shots badly, and those who are far behind none.
    match.robot.attribute[Configs::Attribute::AttributeStamina] = 100000;
    match.robot.robotBehaviors.front().handicapValOffset = match.plan.victoryScore;
    for (match.seed = 1; match.seed <= 30; ++match.seed) EXPECT_TRUE(match.Play());
    const auto badPercent = [&](ShotType type) {
        // The integer division drops the fraction: 10 bad returns out of 48 give 20 percent, which
        // isn't enough to be greater than 20.
        return 100 * match.bad[type] / match.returned[type];
    };
    // Ends the test if near drops were rare. Their percentage would then mean little, and with
    // none at all the division would fail.
    ASSERT_GT(match.returned[ShotType::Drop_Near], 50);
    EXPECT_GT(badPercent(ShotType::Drop_Near), 20);
    EXPECT_LT(badPercent(ShotType::Drop_Far), 10);
}

// Otherwise, players who follow the marks would play one smash after another.
TEST_F(HeadlessMatchTest, OpponentsOftenReturnASmashSoThatItCannotBeSmashed) {
    struct : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            // Hits by the opponent don't interrupt a row, since he returns the shuttle between any
            // two shots of the player.
            if (!BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID))
                return;
            const bool isSmash = ShotTypeHelper::IsSmash(info.shotType);
            // Looks at the row before the current shot changes it. For smash, smash, clear, the
            // first shot isn't counted, the second increases smashesAfterSmash and the third
            // increases othersAfterSmash and sets the row back to 0.
            if (inARow > 0) ++(isSmash ? smashesAfterSmash : othersAfterSmash);
            inARow = isSmash ? inARow + 1 : 0;
            // The comparison is with exactly 4, so a row counts once when it reaches this length
            // and not again for a fifth smash.
            longRows += inARow == 4;
        }
        void OnShuttleFinish(const FinishState&) override {
            // A row must not continue into the next rally, where the player's first shot answers
            // no earlier smash.
            inARow = 0;
            ++rallies;
        }
        int inARow = 0;  // the player's smashes since their last other shot
        int smashesAfterSmash = 0, othersAfterSmash = 0;
        int longRows = 0, rallies = 0;
    } match;
    match.style = PlayStyle::Follows;
    for (const int level : {8, 12, 16, 20, 24, 26, 31}) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level, 1000 + level));
        for (match.seed = 1; match.seed <= 8; ++match.seed) EXPECT_TRUE(match.Play());
    }
    // Fewer than three smashes for each other shot means that less than 75 percent of the shots
    // after a smash are smashes again. The next check allows fewer than one long row in ten
    // rallies.
    EXPECT_LT(match.smashesAfterSmash, 3 * match.othersAfterSmash);
    EXPECT_LT(match.longRows * 10, match.rallies) << "rallies with four smashes in a row";
}

TEST_F(HeadlessMatchTest, SmashSwipedWhileTheRingIsLitAlwaysHitsTheShuttle) {
    struct : HeadlessMatch {
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            const Actor& own = *logic.actorMgr.GetHomeFieldActor();
            // Forgets the lit ring as soon as the rally is over or the opponent's shot is no
            // longer on its way, so that the next one is timed from its own first lit frame.
            if (!logic.IsPlaying() || !own.IsOpponentHitting()) litFrame = 0;
            // Adds one for each frame in which the player is already in an action, or in which a
            // swipe would hit badly although the ring has been lit. The test expects that no such
            // frame exists.
            misses += own.IsInAction() || (litFrame > 0 && own.swipeTiming.willHitBadly);
            // Stores only the first lit frame, because the reaction time is counted from there.
            if (litFrame == 0 && own.swipeTiming.IsSmashRingLit()) litFrame = frame;
            // Before the ring is lit, the default player acts. Afterwards he isn't called, so the
            // only swipe is the smash, exactly reaction frames later. With a reaction of 0, it
            // waits for a later frame.
            if (litFrame == 0)
                HeadlessMatch::OnLogicFrame(logic, frame);
            else if (frame == litFrame + reaction)
                BattleManager::GetInstance().DoAccurateHit(90, 0.5f, 0.5f, ShotType::Stand_Smash,
                                                           0.5f, SwipeTimeType::Middle);
        }
        void OnShuttleHit(const HitInfo& info) override {
            smashes += litFrame > 0 && ShotTypeHelper::IsSmash(info.shotType);
        }

        // The number of frames between the moment when a smash becomes possible and the end of the
        // player's swipe.
        int reaction = 0;
        int litFrame = 0, smashes = 0, misses = 0;
    } match;
    match.style = PlayStyle::Aims;
    for (const int level : {8, 15, 28}) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level, 1000 + level));
        // Tests reactions of 0, 16 and 32 frames, which are 0, 0.32 and 0.64 seconds.
        for (match.reaction = 0; match.reaction <= 32; match.reaction += 16) {
            match.smashes = match.misses = 0;
            for (match.seed = 1; match.seed <= 2; ++match.seed) EXPECT_TRUE(match.Play());
            EXPECT_GT(match.smashes, 5);
            EXPECT_EQ(match.misses, 0) << "level " << level << " after " << match.reaction;
        }
    }
}

// Players need 0.25 to 0.5 seconds to see a mark and to finish their swipe. Most need at least 0.35
// seconds. They must hit the shuttle well, also if they never smash and only wait for an arrow up.
TEST_F(HeadlessMatchTest, SwipesThatFollowTheMarksAreInTime) {
    // With 50 logic frames in a second, these are 0.24, 0.36 and 0.5 seconds.
    constexpr int Quickest = 12, Usual = 18, Slowest = 25;  // in logic frames
    struct : HeadlessMatch {
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            if (!logic.IsPlaying()) {
                mark = SwipeMark::None;
                return HeadlessMatch::OnLogicFrame(logic, frame);  // serves
            }
            // As long as there is no mark, each frame looks for one and moves markFrame along.
            // Once a mark is found, both values stay fixed until the next hit, so a later change
            // of the mark doesn't alter the decision.
            if (mark == SwipeMark::None) {
                const SwipeTiming& timing = logic.actorMgr.GetHomeFieldActor()->swipeTiming;
                // A player who smashes follows either arrow. One who never smashes ignores the
                // arrow down and waits for the time of a clear.
                mark = smashes                   ? timing.Mark()
                       : timing.IsTimeForClear() ? SwipeMark::Up
                                                 : SwipeMark::None;
                markFrame = frame;
            }
            // The frame must match exactly, so there is one swipe for each mark.
            if (mark == SwipeMark::None || frame != markFrame + reaction) return;
            const bool isSmash = mark == SwipeMark::Down;
            BattleManager::GetInstance().DoAccurateHit(
                90, 0.5f, 0.5f, isSmash ? ShotType::Stand_Smash : ShotType::Drop_Far, 0.5f,
                SwipeTimeType::Middle);
        }
        void OnShuttleHit(const HitInfo& info) override {
            const Actor& player =
                *BattleManager::GetInstance().Logic()->actorMgr.GetHomeFieldActor();
            // Any hit clears the mark, so that the next frame can look for a new one. Only shots
            // for which the player saw an arrow up are evaluated.
            if (std::exchange(mark, SwipeMark::None) != SwipeMark::Up) return;
            ++clears;
            // If someone else hits the shuttle while the mark is still set, the player's swipe
            // didn't lead to a hit, which counts as a mistake.
            mistakes += info.hitActorID != player.id || player.swipeTiming.willHitBadly;
            // An exhausted player hits badly whatever his timing is, so these hits say nothing
            // about the marks.
            badHits += info.IsBadShot() && !player.IsExhausted();
        }
        bool smashes = true;
        SwipeMark mark = SwipeMark::None;
        int markFrame = 0, reaction = 0;
        int clears = 0, mistakes = 0, badHits = 0;
    } match;
    for (const int level : {8, 15, 28}) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Level, level, 1000 + level));
        for (const auto& [reaction, smashes] : {std::pair(Quickest, true),
                                                {Usual, true},
                                                {Slowest, true},
                                                {Quickest, false},
                                                {Slowest, false}}) {
            match.reaction = reaction;
            match.smashes = smashes;
            match.clears = match.mistakes = match.badHits = 0;
            for (match.seed = 1; match.seed <= 4; ++match.seed) EXPECT_TRUE(match.Play());
            EXPECT_GT(match.clears, 5);
            EXPECT_EQ(match.mistakes, 0) << "level " << level << " after " << reaction;
            // The quickest swipes must still hit the shuttle, but they may cause more bad hits.
            // The limit of one in ten applies from 18 frames on.
            if (reaction >= Usual) {
                EXPECT_LT(match.badHits * 10, match.clears) << "level " << level;
            }
        }
    }
}

// The guide of level 5 lifts the opponent's shots and slows them down, so that the player can smash
// them. They must still reach the player's half.
TEST_F(HeadlessMatchTest, LiftedShotsCrossTheNet) {
    struct : MatchGuide {
        bool IsInGuide_5() const override { return true; }
        void GuideHitHandling(HitInfo& hit) override {
            // Adds speed upwards and along z. The opponent's shots fly towards negative z, so the
            // positive part slows them down.
            hit.velocity = hit.velocity + Fix64_3(0, 10, 5);
        }
    } guide;
    MatchGuide::Use(&guide);
    struct : HeadlessMatch {
        void OnShuttleFinish(const FinishState& state) override {
            ++rallies;
            inNet += state.endReason == EndReasonType::OpponentNet;
        }
        int rallies = 0, inNet = 0;
    } match;
    match.style = PlayStyle::Follows;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 5, 1005));
    for (match.seed = 1; match.seed <= 10; ++match.seed) EXPECT_TRUE(match.Play());
    // Takes the guide out again, because Use has received the address of a local object. Later
    // matches would otherwise call it after the end of this test.
    MatchGuide::Use(nullptr);
    // Fewer than one rally in 20 may end in the opponent's net.
    EXPECT_LT(match.inNet * 20, match.rallies) << match.inNet << " of " << match.rallies;
}

// Each lesson teaches a shot. A player who always plays this shot must pass, even without the skill
// for jump smashes.
TEST_F(HeadlessMatchTest, EveryLessonCanBePassed) {
    struct Learner : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            isFed = !BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID);
        }
        void OnLogicFrame(const RVGameLogic&, int) override {
            // Reads the flag and clears it in one step, so each shot of the opponent is answered
            // by one swipe. The default player isn't called here, so the learner plays nothing but
            // the shot of the lesson.
            if (std::exchange(isFed, false))
                BattleManager::GetInstance().DoAccurateHit(90, 0.5f, 0.5f, shot, 0.5f,
                                                           SwipeTimeType::Middle);
        }

        ShotType shot = ShotType::None;
        bool isFed = false;
    };
    constexpr int JumpSmash = 40101;
    using enum ShotType;
    for (const auto& [floor, shot] :
         {std::pair{2, Drop_Far}, {7, Drop_Near}, {12, Stand_Smash}, {17, Stand_Smash}})
        for (const bool canJump : {false, true}) {
            Learner learner;
            learner.shot = shot;
            // Limits a match to 100 seconds of play. A learner who doesn't pass then fails the
            // test instead of playing on.
            learner.maxFrames = 5000;
            ASSERT_TRUE(learner.SetMatch(MatchMode::Tower, floor, 1015));
            // The skills are set after SetMatch, because they change the player that it has
            // prepared. The empty list stands for a player without the jump smash.
            learner.player.InitSkill(canJump ? std::vector{JumpSmash} : std::vector<int>());
            EXPECT_TRUE(learner.Play()) << "floor " << floor << (canJump ? ", jumping" : "");
        }
}

// Returns how many targets this player hits in a drill, on average.
static double MeanHits(HeadlessMatch& player, int drill, int matches) {
    // Uses EXPECT_TRUE because the ASSERT macros only work in functions that return void.
    EXPECT_TRUE(player.SetMatch(MatchMode::Training, drill, 1010));
    std::ptrdiff_t hits = 0;
    // Changes the seed of the player that was passed in and plays the seeds from 1 to matches,
    // which must be at least 1 for the division below.
    for (player.seed = 1; player.seed <= matches; ++player.seed) {
        EXPECT_TRUE(player.Play());
        hits += std::ssize(player.report.hits);
    }
    return static_cast<double>(hits) / matches;
}

// A player who waits for the shuttle and aims well must earn all three stars of every drill.
TEST_F(HeadlessMatchTest, EveryDrillTargetCanBeHit) {
    struct Marksman : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            isFed = !BattleManager::GetInstance().Logic()->actorMgr.IsHomeField(info.hitActorID);
        }
        void OnLogicFrame(const RVGameLogic& logic, int) override {
            const RVBadmintonLogic& shuttle = logic.badmintonLogic;
            const Actor& own = *logic.actorMgr.GetHomeFieldActor();
            // The cast is only valid because MeanHits chooses a match of the mode Training, whose
            // logic has this class.
            const auto& drill = static_cast<const RVSpecializedTrainingLogic&>(logic);
            const bool isSmash = drill.conf.TrainType == Configs::Train::SmashTrain;
            // Waits until the shuttle is on the player's side of the net, no longer rises, and the
            // player stands still. Then a smash needs the lit ring, while other shots wait until
            // the shuttle has fallen to a height of 1.
            if (!logic.IsPlaying() || !isFed || shuttle.curPosition.z > 0 ||
                shuttle.curVelocity.y > 0 || own.moveCtrl.isMoving ||
                (isSmash ? !own.swipeTiming.IsSmashRingLit() : shuttle.curPosition.y > 1))
                return;
            // Cleared before the swipe, so that the following frames don't swipe again for the
            // same shot.
            isFed = false;
            const engine::Vector3 aim = drill.TargetArea().position;
            // The direction is measured from the player's present position. A target 1 to the side
            // and 10 ahead lies at 5.7 degrees, which gives a swipe of 90 - 11.4 = 78.6 degrees.
            const engine::Vector3 from(own.props.position);
            // The game halves the angle between a swipe and the straight direction, so the swipe
            // needs twice the angle.
            const float angle =
                90 - 2 * std::atan2(aim.x - from.x, aim.z - from.z) / engine::DegreesToRadians;
            // The distance of the target decides between the two drops, and each shot maps its own
            // range to strengths from 0 to 1. A near drop uses 0 at a distance of 2 and 1 at 2.9,
            // a far one 0 at 4.2 and 1 at 5.4, and a smash 0 at 1.4 and 1 at 4.5.
            const bool isShort = aim.z < 3.4f;
            if (isSmash)
                Swipe(ShotType::Stand_Smash, angle, (aim.z - 1.4f) / 3.1f);
            else
                Swipe(isShort ? ShotType::Drop_Near : ShotType::Drop_Far, angle,
                      isShort ? (aim.z - 2) / 0.9f : (aim.z - 4.2f) / 1.2f);
        }
        static void Swipe(ShotType shot, float angle, float strength) {
            // Targets outside of a shot's range get the nearest possible strength: 3.2 would give
            // a near drop 1.33, which becomes 1.
            strength = std::clamp(strength, 0.0f, 1.0f);
            BattleManager::GetInstance().DoAccurateHit(angle, strength, strength, shot, strength,
                                                       SwipeTimeType::Middle);
        }

        bool isFed = false;
    };
    SpecializedTrainingConfManager::ForEach([](const Configs::SpecializedTrainingConf* drill) {
        Marksman player;
        EXPECT_GE(MeanHits(player, drill->Id, 4), drill->StarCondition.back())
            << "drill " << drill->Id;
    });
}

// In matches, bullet time lets players finish a swipe 0.8 seconds after the arrow has appeared.
TEST_F(HeadlessMatchTest, LandingDrillsGivePlayersAsMuchTimeAsMatches) {
    struct : HeadlessMatch {
        void OnShuttleHit(const HitInfo& info) override {
            const ActorMgr& actors = BattleManager::GetInstance().Logic()->actorMgr;
            ++(actors.IsHomeField(info.hitActorID) ? returned : fed);
            // Hits by either side end the wait, so the next arrow is timed anew. The value 0 means
            // that no arrow has appeared yet.
            arrowFrame = 0;
        }
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            if (arrowFrame == 0 && logic.actorMgr.GetHomeFieldActor()->swipeTiming.IsTimeForClear())
                arrowFrame = frame;
            // 40 logic frames are the 0.8 seconds that matches allow. The default player isn't
            // called, so a shuttle only comes back if this late swipe hits it.
            if (arrowFrame > 0 && frame == arrowFrame + 40)
                BattleManager::GetInstance().DoAccurateHit(90, 0.5f, 0.5f, ShotType::Drop_Far, 0.5f,
                                                           SwipeTimeType::Middle);
        }
        int arrowFrame = 0, fed = 0, returned = 0;
    } match;
    for (const auto* drill :
         SpecializedTrainingConfManager::ManyByTrainType(Configs::Train::PrecisionTrain)) {
        ASSERT_TRUE(match.SetMatch(MatchMode::Training, drill->Id, 1010));
        match.fed = match.returned = 0;
        EXPECT_TRUE(match.Play());
        // More than 80 percent of the shuttles must be returned: with 20 fed, at least 17.
        EXPECT_GT(match.returned * 10, match.fed * 8) << "drill " << drill->Id;
    }
}

// The arrow at the smash ring leans, so that players who copy it hit the lit area.
TEST_F(HeadlessMatchTest, PlayersWhoFollowTheArrowEarnStarsInSmashDrills) {
    struct Follower : HeadlessMatch {
        Follower() { style = PlayStyle::Follows; }
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            // The default player acts first and follows the marks. The rest of this method only
            // observes.
            HeadlessMatch::OnLogicFrame(logic, frame);
            const SwipeTiming& timing = logic.actorMgr.GetHomeFieldActor()->swipeTiming;
            // Keeps the largest distance of the arrow from 90 degrees over all frames and matches:
            // an angle of 120 gives a lean of 30, and so does 60.
            if (timing.Mark() == SwipeMark::Down)
                lean = std::max(lean, Fix64::Abs(timing.SmashAngle() - 90));
        }
        Fix64 lean = 0;
    };
    SpecializedTrainingConfManager::ForEach([](const Configs::SpecializedTrainingConf* drill) {
        // Leaves only this call of the lambda, so ForEach goes on with the next drill.
        if (drill->TrainType != Configs::Train::SmashTrain) return;
        Follower player;
        // One star is enough here, so the first condition is the limit. The marksman above has to
        // reach the last one.
        EXPECT_GE(MeanHits(player, drill->Id, 20), drill->StarCondition.front())
            << "drill " << drill->Id;
        EXPECT_LT(player.lean, 75) << "the arrow must point down, or players would not smash";
    });
}

namespace {

// A global variable, because the sanitizer takes plain function pointers, and a lambda that
// captures something can't be converted to one.
int allocations = 0;

}  // namespace

TEST_F(HeadlessMatchTest, FramesWithoutAHitAllocateNoMemory) {
    struct : HeadlessMatch {
        void OnLogicFrame(const RVGameLogic& logic, int frame) override {
            // Checks that the previous frame has allocated no memory, unless it contained a hit.
            if (frame > 1 && !wasHit && logic.curState == state) {
                quiet += allocations == 0;
                ++all;
            }
            // The default player acts after the check and before the reset at the end, so memory
            // that his commands allocate isn't counted. Only the work between two calls of this
            // method is measured.
            HeadlessMatch::OnLogicFrame(logic, frame);
            // Frames in which the state of the match changes are left out of the check, so the
            // state is stored for the comparison in the next frame.
            state = logic.curState;
            wasHit = false;
            allocations = 0;
        }
        void OnShuttleHit(const HitInfo&) override { wasHit = true; }
        // Sounds are only played after a miss or a lost point. These frames may allocate memory.
        void PlaySfx(std::string_view) override { wasHit = true; }

        GameState state = GameState::None;
        bool wasHit = false;
        int quiet = 0, all = 0;
    } match;
    ASSERT_TRUE(match.SetMatch(MatchMode::Level, 10, 1003));
    // Installed right before Play. Whatever is allocated before the first checked frame doesn't
    // matter, because each call of OnLogicFrame sets the counter to 0.
    __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, std::size_t) { ++allocations; }, [](const volatile void*) {});
    EXPECT_TRUE(match.Play());
    // Makes sure that the comparison below covers more than a minute of play and isn't true merely
    // because hardly any frame was checked.
    EXPECT_GT(match.all, 3000);
    EXPECT_EQ(match.quiet, match.all);
}

TEST(MatchScriptTest, ReadsItsOwnOutputAndRejectsInvalidLines) {
    const char* text =
        "level 3\nplayer 1003\nseed 2\nhash 00000000000000ff\n"
        "60 clear 110.5 0.25 long\n70 run -1.5 -4\n";
    const MatchScript script = MatchScript::Parse(text);
    EXPECT_THAT(script.error, IsEmpty());
    // The output must equal the input character by character, including the leading zeros of the
    // hash and the form of numbers such as 110.5 and -4.
    EXPECT_EQ(script.ToString(), text);
    // Among these are a command without a frame at its start, an unknown shot, a missing swipe
    // time, a word in place of a number, a third coordinate, and a frame that is earlier than the
    // one before it.
    for (const char* wrong : {"clear 60", "60 lob 90 1 long", "60 clear 90 1", "60 clear 90 x long",
                              "60 run 1 2 3", "70 run 1 2\n60 run 1 2", "level x", "floor 1"})
        EXPECT_FALSE(MatchScript::Parse(wrong).error.empty()) << wrong;
}
