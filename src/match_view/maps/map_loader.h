// Loads the scenery of the game: the background of the lobby (a room and its light, called "home
// set"), and the battle scenes, in which matches are played.
#pragma once

#include <array>

#include "engine/scene/template.h"
#include "match_view/maps/scene_res_cache.h"

struct MatchPlan;

class MapLoader : public engine::Component {
  public:
    using HomeSet = std::array<const char*, 2>;

    static bool mainUiOpend;  // true after the lobby has been opened once

    // Sets a function that is called once, when the next home set is completely loaded.
    void AddLoadFinish(std::function<void()> finished) { loadFinish_ = std::move(finished); }
    // Loads the default home set at the start of the game. Does not open the loading screen,
    // because the start has its own.
    void StartLoad();
    void ChangeDefaultScene();
    // If isFestive is false, the room for a victory has no trophy and no confetti.
    void ChangeBattleLvResultScene(bool win, bool isFestive = true);
    void ChangeEquipScene();
    void ClearPreScene();

    // Called with the root node of the new battle scene, so that the caller can add the audience.
    using Handler = std::function<void(engine::SceneObject&)>;
    void ChangeMatchScene(const MatchPlan& plan, Handler handler = {});
    void ChangeGameLevelScene(Handler handler = {});
    // Loads the battle scene of a story level.
    void ChangePVEScene(int levelId, Handler handler = {});
    // Loads the battle scene of the tower floor (a level of the tower) that the player has reached.
    void ChangeTowerScene();
    void ChangeScene(const std::string& sceneName, Handler handler = {});
    void UnloadBattleScene();

    const SceneResCache& Cache() const { return sceneResCache_; }

    BOOST_DESCRIBE_CLASS(MapLoader, (engine::Component), (), (), ())

  private:
    static const HomeSet& DefaultSet();
    void LoadHomeSet(const HomeSet& set);
    void ChangeHomeSet(const HomeSet& set);
    void OnHomePart(const engine::AssetRef<engine::ViewTemplate>& part);
    // Loads the rooms of the result page during the match, so that the page never appears without
    // its room.
    void PreloadResultSets();

    SceneResCache sceneResCache_;
    std::function<void()> loadFinish_;
    int request_ = 0;  // number of the latest request; the results of earlier ones are ignored
    int loadedCount_ = 0;
    const HomeSet* home_ = nullptr;  // the current home set, or null
};
