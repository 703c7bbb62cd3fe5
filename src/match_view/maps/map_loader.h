// The two kinds of places: the backdrop of the lobby, made of a room and its light, and the scenes
// in which matches are played.
#pragma once

#include <array>

#include "engine/scene/template.h"
#include "match_view/maps/scene_res_cache.h"

struct MatchPlan;

class MapLoader : public engine::Component {
  public:
    using HomeSet = std::array<const char*, 2>;

    static bool mainUiOpend;  // the lobby has been there

    // When all of the next home set is there, once.
    void AddLoadFinish(std::function<void()> finished) { loadFinish_ = std::move(finished); }
    // The lobby's backdrop at the start, below the start's own loading screen.
    void StartLoad();
    void ChangeDefaultScene();
    void ChangeBattleLvResultScene(bool win);
    void ChangeEquipScene();
    void ClearPreScene();

    // The first root of the scene: the crowd takes its places there.
    using Handler = std::function<void(engine::SceneObject&)>;
    void ChangeMatchScene(const MatchPlan& plan, Handler handler = {});
    void ChangeGameLevelScene(Handler handler = {});
    void ChangePVEScene(int levelId, Handler handler = {});  // a story level's
    void ChangeTowerScene();  // of the floor that the player has reached
    void ChangeScene(const std::string& sceneName, Handler handler = {});
    void UnloadBattleScene();

    const SceneResCache& Cache() const { return sceneResCache_; }

    BOOST_DESCRIBE_CLASS(MapLoader, (engine::Component), (), (), ())

  private:
    static const HomeSet& DefaultSet();
    void LoadHomeSet(const HomeSet& set);
    void ChangeHomeSet(const HomeSet& set);
    void OnHomePart(const engine::AssetRef<engine::ViewTemplate>& part);

    SceneResCache sceneResCache_;
    std::function<void()> loadFinish_;
    int request_ = 0;  // what an earlier one brings is dropped
    int loadedCount_ = 0;
    const HomeSet* home_ = nullptr;  // the one that stands there
};
