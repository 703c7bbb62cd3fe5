/*
 * Home sets are templates that are placed below this node and counted until all parts have
 * arrived, while battle scenes go through sceneResCache_. Both ways begin with ClearPreScene(),
 * which removes the old nodes and raises request_, so that late parts of an earlier home set are
 * dropped. The functions for the kinds of matches only look up a map name and end in
 * ChangeScene(). A change to a home set does not close the battle scene: that takes a call of
 * UnloadBattleScene().
 */
#include "match_view/maps/map_loader.h"

#include "config/tables/chapter_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_levels.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "match/battle_manager.h"
#include "match/player_facts.h"
#include "match_view/load_asset.h"
#include "match_view/maps/map_loading_screen.h"

using engine::ViewTemplate;

COMPONENT(MapLoader);

bool MapLoader::mainUiOpend = false;

namespace {

#define HOME "AssetRaw/HomeScene/Prefab/"
// ChangeHomeSet() compares sets by address, so pass these constants themselves and not copies.
constexpr MapLoader::HomeSet FemaleKeys{HOME "HomeScene_Female.prefab", HOME "HomeLight.prefab"};
constexpr MapLoader::HomeSet MaleKeys{HOME "HomeScene_Male.prefab", HOME "HomeLight.prefab"};
constexpr MapLoader::HomeSet WinKeys{HOME "HomeScene_Win.prefab", HOME "HomeLight.prefab"};
constexpr MapLoader::HomeSet DoneKeys{HOME "HomeScene_Done.prefab", HOME "HomeLight.prefab"};
constexpr MapLoader::HomeSet LoseKeys{HOME "HomeScene_Lose.prefab", HOME "HomeLight.prefab"};
constexpr MapLoader::HomeSet EquipKeys{HOME "HomeScene_Equip.prefab", HOME "HomeLight.prefab"};
#undef HOME

}  // namespace

const MapLoader::HomeSet& MapLoader::DefaultSet() {
    return PlayerFacts::Current().PlayerSex() == 0 ? FemaleKeys : MaleKeys;
}

void MapLoader::StartLoad() {
    LoadHomeSet(DefaultSet());
}

void MapLoader::ChangeDefaultScene() {
    ChangeHomeSet(DefaultSet());
}

void MapLoader::ChangeBattleLvResultScene(bool win, bool isFestive) {
    const HomeSet& won = isFestive ? WinKeys : DoneKeys;
    ChangeHomeSet(win ? won : LoseKeys);
}

void MapLoader::ChangeEquipScene() {
    ChangeHomeSet(EquipKeys);
}

void MapLoader::ChangeHomeSet(const HomeSet& set) {
    // Also true while this set is still loading, so a repeated request neither restarts it nor
    // opens the loading screen.
    if (home_ == &set) return;
    MapLoadingScreen::Current().OpenLoading();
    // Has to be set before LoadHomeSet(), which may finish before it returns. There is room for
    // one function, so this replaces one that is still waiting.
    AddLoadFinish([] { MapLoadingScreen::Current().CloseLoading(); });
    LoadHomeSet(set);
}

void MapLoader::ClearPreScene() {
    ++request_;
    // Without this, the lobby could not load the same set again after a battle.
    home_ = nullptr;
    for (auto& child : Object().Children()) child->Destroy();
}

void MapLoader::LoadHomeSet(const HomeSet& set) {
    ClearPreScene();
    loadedCount_ = 0;
    // Set this before the loop. If the templates are already loaded, the loop calls loadFinish_ at
    // once, and that function may request another home set.
    home_ = &set;
    // Each callback keeps the number of its own request. If that is 5 and a newer request has
    // raised request_ to 6, the part is ignored.
    for (const char* key : set)
        LoadAsset<ViewTemplate>(this, key, [this, request = request_](const auto& part) {
            if (request == request_) OnHomePart(part);
        });
}

void MapLoader::OnHomePart(const engine::AssetRef<ViewTemplate>& part) {
    // A part that failed is null and adds no node, but it is still counted. Otherwise loadFinish_
    // would never run and the loading screen would stay open. With two parts, the progress is 50
    // and then 100.
    if (part) part->Instantiate(&Object());
    const int count = static_cast<int>(std::tuple_size_v<HomeSet>);
    MapLoadingScreen::Current().Progress(++loadedCount_ * 100 / count);
    if (loadedCount_ < count) return;
    // Emptied before the call, so that the function can set a new one for the next home set
    // without losing it.
    if (const auto finished = std::exchange(loadFinish_, {})) finished();
}

void MapLoader::ChangeMatchScene(const MatchPlan& plan, Handler handler) {
    // A map named in the plan has priority over the mode.
    if (!plan.map.empty()) return ChangeScene(plan.map, std::move(handler));
    if (plan.mode == MatchMode::Level) return ChangePVEScene(plan.id, std::move(handler));
    // Drills take place on the court of the first level.
    if (plan.mode == MatchMode::Training) return ChangePVEScene(1, std::move(handler));
    ChangeGameLevelScene(std::move(handler));
}

void MapLoader::ChangeGameLevelScene(Handler handler) {
    const Configs::OpenLevels* row = OpenLevelsManager::Get(PlayerFacts::Current().BattleLevel());
    if (!row) row = OpenLevelsManager::Get(1);  // the player has not won a level yet
    ChangeScene(row ? row->MapId : "", std::move(handler));
}

void MapLoader::ChangePVEScene(int levelId, Handler handler) {
    const Configs::LevelConf* level = LevelConfManager::Get(levelId);
    // The map belongs to the chapter, so all levels of a chapter share it.
    const Configs::ChapterConf* chapter =
        level ? ChapterConfManager::Get(level->ChapterId) : nullptr;
    ChangeScene(chapter ? chapter->BackgroundMap : "", std::move(handler));
}

void MapLoader::ChangeTowerScene() {
    ChangeScene(PlayerFacts::Current().TowerMap());
}

void MapLoader::ChangeScene(const std::string& sceneName, Handler handler) {
    ClearPreScene();
    UnloadBattleScene();
    const std::string path = "Scenes/BattleScenes/" + sceneName + ".scene";
    engine::Log::Info("Map", "load scene: {}", path);
    MapLoadingScreen::Current().OpenLoading();
    sceneResCache_.LoadScene(path, [path, handler = std::move(handler)](engine::Scene* scene) {
        // Runs behind the loading screen, so what the handler adds is in place when the screen
        // closes.
        if (scene && handler && !scene->Roots().empty()) handler(*scene->Roots().front());
        MapLoadingScreen::Current().CloseLoading();
        // The screen is closed on failure too, but ON_MAP_LOAD_FINISH is sent only for a scene
        // that exists.
        if (!scene) return MapLoadingScreen::Current().OnMapFailed(path);
        Dispatch(EventsDef::ON_MAP_LOAD_FINISH);
    });
    PreloadResultSets();
}

void MapLoader::PreloadResultSets() {
    // The callbacks are empty because only the loading matters: LoadHomeSet() asks for the same
    // paths later and can then get them at once.
    for (const HomeSet* set : {&WinKeys, &DoneKeys, &LoseKeys})
        for (const char* key : *set) LoadAsset<ViewTemplate>(this, key, [](const auto&) {});
}

void MapLoader::UnloadBattleScene() {
    // The match leaves the court first, while the nodes of the scene still exist.
    BattleManager::GetInstance().LeaveCourt();
    sceneResCache_.TryUnloadCurScene();
}
