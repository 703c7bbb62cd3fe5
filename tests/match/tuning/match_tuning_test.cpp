/*
 * Checks that the match settings load from the content folder, that unusable values are reported
 * with their document and field, and that the lookups built on the settings agree with them. Each
 * fixture test starts with freshly loaded settings. Validation runs on altered copies, while the
 * reading tests apply JSON text to single documents of the loaded settings. The geometry and shot
 * tests query the loaded values, sometimes after changing one through the shared reference. The
 * Fix64Json tests need no settings and fix how numbers, vectors and bounds are read and written.
 */
#include "match/tuning/match_tuning.h"

#include <gmock/gmock.h>

#include "engine/files/records.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class MatchTuningTest : public testing::Test {
  protected:
    MatchTuningTest() { EXPECT_THAT(tuning.Load("content"), IsEmpty()); }

    MatchTuning tuning;
    // An alias into tuning, not a copy, so a document read into tuning shows up here and a change
    // made here affects the getters.
    BadmintonBaseConfig& config = tuning.baseConfig;
};

// Each case breaks one setting and looks for one message with the path of the document and the
// field. Further messages are tolerated, because a change such as clearing the whole court can
// upset several checks.
TEST_F(MatchTuningTest, ReportsSettingsThatMakeMatchesUnplayable) {
    using Change = void (*)(BadmintonBaseConfig&);
    // The lambdas capture nothing, so they convert to this plain function pointer. A case that
    // captures something would not compile.
    const std::pair<Change, const char*> cases[] = {
        {[](auto& config) { config.courtData = {}; }, "match/CourtDataConfig.json: venueBounds"},
        {[](auto& config) { config.hitAreaParamConfig.segmentationCount = 0; },
         "hit/hitAreaParam.json: segmentationCount"},
        {[](auto& config) { config.hitAreaParamConfig.segmentationCount = 4; },
         "hit/hitAreaParam.json: row 3, hitType 0"},
        {[](auto& config) {
             // This replaces the first entry of the first row, hence row 0 and hitType 0 in the
             // message. Its first pair descends, from 95 to 80, while the second ascends, from 10
             // to 20.
             config.hitAreaParamConfig.hitParams[0].hitShotParams[0].normalHitParamBySwipTime[0] = {
                 95, 80, 10, 20, 1};
         },
         "hit/hitAreaParam.json: row 0, hitType 0"},
        {[](auto& config) { config.hitAreaParamConfig.hitParams.clear(); },
         "hit/hitAreaParam.json: hitParams[0]"},
        {[](auto& config) {
             // The settings of Bad are reported under smashMissHitConfig.json, so the file name
             // can't be derived from the name of the shot type.
             config.shotType2HitConfig[ShotType::Bad].resistanceDecreasingParam.z = 0;
         },
         "hit/shotTypeConfig/smashMissHitConfig.json: resistanceDecreasingParam"},
        {[](auto& config) { config.shotType2HitConfig.erase(ShotType::Serve); },
         "hit/shotTypeConfig/serveHitConfig.json"},
        {[](auto& config) { config.actorAttrAboutConfig.smashTechniqueParam.z = 0; },
         "actor/actorAttrAboutConfig.json: smashTechniqueParam[2]"},
        {[](auto& config) {
             config.actorPosInCourt.homeCourtBadmintonServeLeftPosition.y = Fix64(1.7);
         },
         "match/actorPositionInCourtData.json: home player who serves from the left"},
        {[](auto& config) { config.actorPosInCourt.serveOffsetPos.y = Fix64(1.7); },
         "match/actorPositionInCourtData.json: serveOffsetPos"},
        {[](auto& config) { config.hitBaseParamConfig.racketLength = 2; },
         "hit/hitBaseParamConfig.json: racketLength"},
        {[](auto& config) { config.hitBaseParamConfig.shotLevel2OffsetAngleRate.pop_back(); },
         "hit/hitBaseParamConfig.json: shotLevel2OffsetAngleRate"},
        {[](auto& config) { config.hitBaseParamConfig.dropFarPointOffsetBackHand.y = 1; },
         "hit/hitBaseParamConfig.json: offset of shot type 513"},
    };
    for (const auto& [change, error] : cases) {
        // A new copy for each case keeps the changes from adding up. Otherwise the racketLength
        // case would still run with an empty court and no rows.
        MatchTuning broken = tuning;
        change(broken.baseConfig);
        EXPECT_THAT(broken.Check(), testing::Contains(HasSubstr(error)));
    }
    // Nothing has been loaded here, so Check() has to cope with empty containers and go on after
    // the first problem to collect more than 20 messages.
    EXPECT_THAT(MatchTuning().Check(), testing::SizeIs(testing::Gt(20u)));
}

TEST_F(MatchTuningTest, ErrorsNameDocumentLineAndField) {
    // The expected messages depend on the court document being the first in the list.
    const MatchTuning::Document& court = MatchTuning::Documents()[0];
    EXPECT_THAT(
        court.Read(tuning, "{\n  \"netcenterz\": 2,\n  \"homeCourtCenter\": [1, 2]}"),
        testing::AllOf(HasSubstr("match/CourtDataConfig.json:3:"),
                       HasSubstr("homeCourtCenter: Expected 3 values for Fix64_3, but got 2")));
    // The 2 for netcenterz is valid and comes before the error, so this shows that a document is
    // applied as a whole or not at all.
    EXPECT_EQ(config.courtData.netCenterZ, 0) << "a failed read must not change the settings";
    // An empty string means success. Keys match in any case, and unknown keys are ignored.
    EXPECT_EQ(court.Read(tuning, R"({"NETCENTERZ": 2, "unknown": 1})"), "");
    EXPECT_EQ(config.courtData.netCenterZ, 2);
    EXPECT_EQ(config.courtData.venueBounds, Fix64Bounds()) << "missing keys become zero";
    // A folder that doesn't exist gives one message per document, so loading must not stop at the
    // first failure.
    EXPECT_THAT(MatchTuning().Load("no/such/folder"),
                testing::SizeIs(MatchTuning::Documents().size()));
}

TEST_F(MatchTuningTest, MissingCameraSettingsKeepTheirDefaults) {
    // The text must be read without an error. The names passed in begin with a slash so that they
    // match a whole file name and not just its end, and they must belong to a listed document.
    const auto read = [this](std::string_view name, std::string_view text) {
        const auto document = std::ranges::find_if(
            MatchTuning::Documents(), [&](const auto& it) { return it.path.ends_with(name); });
        EXPECT_EQ(document->Read(tuning, text), "");
    };
    // Enumerators are given as numbers, here 1 for Smash and 2 for Badminton. The text leaves out
    // blendTime, which must still be 0.2 and not zero as in the court document.
    read("/subVirtualCameraConfig.json", R"([{"cameraType": 1, "target": 2}])");
    const SubVirtualCameraConfig& smash = tuning.subVirtualCameraConfig.at(0);
    EXPECT_EQ(smash.cameraType, CameraType::Smash);
    EXPECT_EQ(smash.target, TargetEnum::Badminton);
    EXPECT_EQ(smash.blendTime, 0.2f);
    read("/virtualCameraConfig.json", R"({"initPos": [1, 2, 3]})");
    EXPECT_EQ(tuning.virtualCameraConfig.initPos, engine::Vector3(1, 2, 3));
    EXPECT_EQ(tuning.virtualCameraConfig.cameraHeight, 8.25f);
}

TEST_F(MatchTuningTest, RowsOfBothHalvesCountFromTheBackLine) {
    // Four rows per half make each row 6.7 / 4 = 1.675 long.
    config.hitAreaParamConfig.segmentationCount = 4;
    std::vector<int> rows;
    for (int row = 0; row < 8; ++row) {
        // The middle of a row, to stay clear of its borders: row 0 gives -6.7 + 0.8375 = -5.8625
        // and row 7 gives 5.8625.
        const Fix64 z = Fix64(-6.7) + (row + Fix64::Half) * Fix64(1.675);
        EXPECT_EQ(config.GetAllCourtRowColumn({0, z}).row, row);
        rows.push_back(config.GetHalfCourtRowColumn({0, z}).row);
    }
    // Beyond the net the count runs backwards, so row 4 of the whole court is row 3 of its half
    // and row 7 is row 0.
    EXPECT_THAT(rows, ElementsAre(0, 1, 2, 3, 3, 2, 1, 0));
    using Cell = BadmintonBaseConfig::Cell;
    // Positions far outside the court end up in the nearest corner cell instead of being rejected.
    EXPECT_EQ(config.GetAllCourtRowColumn({-100, 100}), (Cell{7, 0}));
    EXPECT_EQ(config.GetAllCourtRowColumn({100, -100}), (Cell{0, 7}));
}

TEST_F(MatchTuningTest, PositionsAreMirroredForTheAwaySide) {
    EXPECT_EQ(config.GetInitPosition(true, true),
              config.actorPosInCourt.homeCourtActorBaseLeftPosition);
    // Left and right swap for the away side: its left player stands at the position configured as
    // right.
    EXPECT_EQ(config.GetInitPosition(false, true),
              config.actorPosInCourt.awayCourtActorBaseRightPosition);
    for (const bool isHome : {true, false}) {
        // The home half has negative z and the away half positive z, so this factor lets one
        // expression test both.
        const int side = isHome ? 1 : -1;
        // Players must stop about 0.3 before the net at z = 0. At 0.31 they are still within their
        // bounds, at 0.29 no longer.
        EXPECT_TRUE(config.GetMoveBounds(isHome).Contains({0, side * Fix64(-0.31)}));
        EXPECT_FALSE(config.GetMoveBounds(isHome).Contains({0, side * Fix64(-0.29)}));
        EXPECT_EQ(config.GetTargetPosition(isHome, false, true).x, 0);
        // With the second flag set, the third makes no difference.
        EXPECT_EQ(config.GetTargetPosition(isHome, true, true),
                  config.GetTargetPosition(isHome, true, false));
        for (const bool isLeft : {true, false}) {
            const Fix64_3& server = config.GetInitPosition(isHome, isLeft);
            const Fix64_3 box = config.GetServeEffectBounds(isHome, isLeft).Center();
            // The product is negative only if both z have different signs, that is, if they lie on
            // different sides of the net.
            EXPECT_LT(server.z * box.z, 0) << "a serve must cross the net";
            EXPECT_GT(config.GetServeTarget(isHome, isLeft).z * side, 0);
        }
    }
}

TEST_F(MatchTuningTest, FindsTheSettingsOfEachShotType) {
    using enum ShotType;
    const HitBaseParamConfig& heights = config.hitBaseParamConfig;
    // Miss has a minimum height of its own, but shares its maximum with Stand_Smash_BackHand.
    EXPECT_EQ(config.GetMaxHeight(Miss), heights.maxDropNearHeight);
    EXPECT_EQ(config.GetMinHeight(Miss), heights.minMissHeight);
    EXPECT_EQ(config.GetMaxHeight(Stand_Smash_BackHand), heights.maxDropNearHeight);
    EXPECT_EQ(config.GetHitOffset(Drop_Far_BackHand, true), heights.dropFarPointOffsetBackHand);
    EXPECT_EQ(config.GetHitOffset(Drop_Far_BackHand, false), -heights.dropFarPointOffsetBackHand);
    EXPECT_EQ(config.GetHitOffset(Bad, true), Fix64_3());

    EXPECT_EQ(config.TryGetHitConfig(Miss), nullptr);
    // Comparing addresses proves that the backhand uses the very entry of the forehand and not an
    // equal one. Bad gets the first entry of row 0 although 2 is passed.
    EXPECT_EQ(&config.GetHitParam(Drop_Far_BackHand, 2), &config.GetHitParam(Drop_Far, 2));
    EXPECT_EQ(&config.GetHitParam(Bad, 2),
              &config.hitAreaParamConfig.hitParams[0].hitShotParams[0]);
    EXPECT_EQ(config.GetHitParam(Dive_Hit, 0).GetHitHeight(SwipeTimeType::Short), 0);

    // The rate falls from 1 to 0 over a span of 2, so 1 gives a half, and 9 lies beyond the end
    // and stays at 0. Miss has no hit config and gets 1.
    config.shotType2HitConfig[Drop_Far].resistanceDecreasingParam = {1, 0, 2};
    EXPECT_EQ(config.GetResistenceDecresasingRate(Drop_Far, 1), Fix64::Half);
    EXPECT_EQ(config.GetResistenceDecresasingRate(Drop_Far, 9), 0);
    EXPECT_EQ(config.GetResistenceDecresasingRate(Miss, 1), 1);

    // Two limits separate three levels, and the distances lie just beside them. The height of 2
    // must not count: with it, even 0.59 would become about 2.09 and give level 2.
    config.hitBaseParamConfig.shotQualityLevelInterval = {Fix64(0.6), Fix64(1.1)};
    for (const auto& [distance, level] : {std::pair{0.59, 0}, {0.61, 1}, {1.09, 1}, {1.11, 2}})
        EXPECT_EQ(config.GetShotQualityLevel({Fix64(distance), 2, 0}, {}), level) << distance;
}

// The two expected angles point from the middle of the back line to the two far corners of the
// target area.
TEST_F(MatchTuningTest, CalculatesTheAngleRangeOfAShot) {
    const HitShotParam& clear = config.GetHitParam(ShotType::Drop_Far, 0);
    const auto range = config.CalculateShotAngleByHalfCourt(clear, 2, 0, 0);
    EXPECT_NEAR(static_cast<float>(range.angleA), 76.9, 0.5);
    EXPECT_NEAR(static_cast<float>(range.angleB), 98.8, 0.5);
}

TEST(Fix64Json, WritesFourDecimalsAndTruncatesWhenReading) {
    const auto read = [](std::string_view text) {
        return engine::ReadRecord<Fix64>(text, "x").value.GetRaw();
    };
    // The raw value has 32 fractional bits: 0.02 * 2^32 is 85899345.92, and the fraction is
    // dropped, not rounded.
    EXPECT_EQ(read("0.02"), 85899345);
    EXPECT_EQ(read("1.23456"), 5302394824);
    // Writing rounds to four decimals, unlike reading. The tie in -1.03125 goes away from zero,
    // and at least one decimal remains, so the smallest raw value becomes 0.0.
    EXPECT_EQ(engine::WriteRecord(Fix64::FromRaw(5302394824)), "1.2346");
    EXPECT_EQ(engine::WriteRecord(Fix64(-1.03125)), "-1.0313");
    EXPECT_EQ(engine::WriteRecord(Fix64::FromRaw(1)), "0.0");
    EXPECT_EQ(engine::WriteRecord(Fix64_3(1, 2, 3)), "[1.0,2.0,3.0]");

    const auto box = engine::ReadRecord<Fix64Bounds>("[0, 0, 0, 2, 4, 6]", "x");
    EXPECT_EQ(*box, Fix64Bounds({0, 0, 0}, {2, 4, 6}));
    EXPECT_EQ(engine::WriteRecord(*box), "[0.0,0.0,0.0,2.0,4.0,6.0]");
}

TEST(Fix64Json, ErrorsDescribeInvalidValues) {
    const auto point = [](std::string_view text) {
        return engine::ReadRecord<Fix64_3>(text, "x").error;
    };
    const auto box = [](std::string_view text) {
        return engine::ReadRecord<Fix64Bounds>(text, "x").error;
    };
    EXPECT_THAT(engine::ReadRecord<Fix64>("\"1\"", "x").error,
                HasSubstr("Invalid token type for Fix64"));
    EXPECT_THAT(point("5"), HasSubstr("Expected StartArray token"));
    EXPECT_THAT(point("[1, 2]"), HasSubstr("Expected 3 values for Fix64_3, but got 2"));
    EXPECT_THAT(point("[1, 2, 3, 4]"), HasSubstr("Expected EndArray token"));
    // The count covers the numbers before the first element that isn't one, not all numbers in the
    // list. The index in the next message starts at 0, so index 2 is the third element.
    EXPECT_THAT(box("[1, [], 3, 4, 5, 6]"), HasSubstr("Expected 6 numeric values, got only 1"));
    EXPECT_THAT(box("[1, 2, \"a\", 4, 5, 6]"),
                HasSubstr("Invalid number format at index 2: \"a\" (string)"));
}
