// Checks that content/ contains all animations, models and maps that the simulation and the tables
// name.
#include "config/tables/chapter_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/fashion.h"
#include "config/tables/open_levels.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "match/actors/actor_part.h"
#include "match_view/characters/actor_ani.h"
#include "match_view/crowd/audience_regional.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "watched_match_fixture.h"

namespace {

// Collects the names by calling the naming functions with every kind of input listed here, so a
// name that only a rare shot or run produces is found too. The set drops duplicates and keeps the
// names sorted, which the comparison with the available clips relies on.
std::set<std::string> RequiredAnimations(const RVAnimationConfig& names) {
    const AnimationConfig& config = names.config;
    std::set<std::string> required{
        config.idleStr,   config.forwardSharkStr, config.receiveWaitStr, config.winStr,
        config.win2Str,   config.loseStr,         config.diveStr,        config.diveL,
        config.diveR,     config.serverStandIdle, config.idle,           config.drink,
        config.wipeSweat, config.standSmashFail,  config.flySmashFail};
    for (const Direction side : {Direction::L, Direction::R}) {
        required.insert(names.GetMissAnim(side));
        // Visits the types 1 to 8 and then 513 to 520, skipping the numbers between them.
        for (int type = 1; type <= 520; type = type == 8 ? 513 : type + 1)
            for (const int quality : {0, 2}) {
                const ShotType shot = static_cast<ShotType>(type);
                required.insert(names.GetAnimation(shot, side, quality, false));
                required.insert(names.GetPrevHitAnimation(shot));
            }
    }
    // The nine targets combine negative, zero and positive x and z, so that each direction and the
    // centre (0, 0) are asked for.
    for (const float x : {-1.0f, 0.0f, 1.0f})
        for (const float z : {-1.0f, 0.0f, 1.0f}) {
            const Fix64_3 from, to(x, z);
            required.insert(names.GetShortRunAnimation(from, to, false));
            required.insert(names.GetBlinkAnimation(from, to, false));
            // Both flags can change the name, so each target is tried with all four combinations.
            for (const bool isExhausted : {false, true})
                for (const bool isToCenter : {false, true})
                    required.insert(
                        names.GetRunAnimation(from, to, false, isExhausted, isToCenter));
        }
    return required;
}

TEST_F(WatchedMatchTest, EveryAnimationOfAMatchHasAClip) {
    ASSERT_EQ(match.Start(1), "");
    const std::set<std::string> required =
        RequiredAnimations(BattleManager::GetInstance().tuning->animationNameConfig);
    // Each sex has its own list of clips, and each list must be complete by itself.
    for (const int sex : {0, 1}) {
        const std::string path = "content/" + RoleAssetHelper::GetRoleAnimJson(sex);
        const auto list = engine::ReadRecord<ActorAni>(*engine::ReadFile(path), path);
        // Stops here if the list cannot be read, because the code below uses its content.
        ASSERT_TRUE(list) << list.error;
        std::set<std::string> available;
        for (const AnimState& state : list->list) {
            available.insert(state.name);
            // A clip can be listed while its file is missing, so the name and the file are checked
            // separately.
            EXPECT_TRUE(engine::ReadFile("content/" + state.url)) << state.url;
        }
        std::vector<std::string> missing;
        // Both inputs must be sorted, which std::set guarantees. The result holds the names that
        // are required but not available. Additional clips are no error.
        std::ranges::set_difference(required, available, std::back_inserter(missing));
        EXPECT_THAT(missing, testing::IsEmpty()) << path;
    }
}

TEST_F(WatchedMatchTest, EveryWearableItemHasAModel) {
    ASSERT_EQ(match.Start(1), "");
    // Items can share a model. The set makes sure that each path is checked once.
    std::set<std::string> models;
    for (const int sex : {0, 1}) {
        Equip1Manager::ForEach([&](const auto* row) {
            // Equipment that belongs to no actor part is not worn and needs no model.
            if (EquipModels::GetActorPartByEquipId(row->Id) != ActorPart::None)
                models.insert(EquipModels::GetEquipModelPath(row->Id, true, sex));
        });
        FashionManager::ForEach([&](const auto* row) {
            models.insert(RoleAssetHelper::GetPartPath(
                sex, ConvertFashionPartToActorPart(row->Part), true, row->Path));
        });
    }
    models.erase("");  // faces have an empty path, because they have no model
    // With empty tables the loop below would check nothing and the test would pass.
    EXPECT_GT(models.size(), 20u);
    for (const std::string& model : models)
        EXPECT_TRUE(engine::ReadFile("content/" + model)) << model;
}

TEST_F(WatchedMatchTest, EveryMapHasThreeAudienceAreas) {
    ASSERT_EQ(match.Start(1), "");
    // A map that both tables name is loaded only once.
    std::set<std::string> maps;
    OpenLevelsManager::ForEach([&](const auto* row) { maps.insert(row->MapId); });
    ChapterConfManager::ForEach([&](const auto* row) { maps.insert(row->BackgroundMap); });
    MapLoader& loader = *RVGameScene::GetInstance()->GetMapLoader();
    for (const std::string& map : maps) {
        // Starts from 0 for each map, so a map that never reports its root fails instead of
        // keeping the 3 of the map before it. The callback writes to this local variable, so the
        // run below has to give it time to finish within the loop body.
        std::size_t regions = 0;
        loader.ChangeScene(map, [&](engine::SceneObject& root) {
            regions = root.GetAllInChildren<AudienceRegional>().size();
        });
        Run(0.5);
        EXPECT_EQ(regions, 3u) << map;
    }
    const auto home = [&](void (MapLoader::*change)()) {
        (loader.*change)();
        Run(0.5);
        // The count stays the same over several changes, so each change has to remove the scene
        // before it.
        EXPECT_EQ(loader.Object().ChildCount(), 2);
    };
    home(&MapLoader::ChangeDefaultScene);
    home(&MapLoader::ChangeEquipScene);
    // The case with decorations comes first. The two cases after it therefore also check that the
    // cup and the confetti disappear again.
    for (const auto& [won, isFestive] : {std::pair{true, true}, {true, false}, {false, true}}) {
        loader.ChangeBattleLvResultScene(won, isFestive);
        Run(0.5);
        EXPECT_EQ(loader.Object().ChildCount(), 2);
        for (const char* decoration : {"cup", "confetti"})
            EXPECT_EQ(engine::SceneObject::FindActive(decoration) != nullptr, won && isFestive);
    }
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

}  // namespace
