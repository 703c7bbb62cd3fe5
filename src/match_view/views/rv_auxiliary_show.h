// Shows where the player's own shot will go: a line along its flight, and a ring around its
// possible landing points. They disappear when the opponent hits.
#pragma once

#include <map>

#include "engine/scene/scene_object.h"
#include "match/records/hit_info.h"
#include "match_view/rings/landing_ring.h"

class RVGameScene;
class RVGameView;
struct ShotPreview;

class RVAuxiliaryShow : public engine::Owner {
  public:
    RVAuxiliaryShow(RVGameView& gameView, RVGameScene& scene);

    void OnHit(const HitInfo& hitInfo);  // called after the shuttle has got its new velocity
    void OnBadmintonOverNet();
    void ClearAll();

  private:
    void SetOnRing(std::string_view property, engine::Vector3 value);
    void DrawFlight(const HitInfo& hitInfo);
    void ShowCubes(const ShotPreview& preview);
    void SetCubePosition(int index, const Fix64_3& position);

    RVGameView& gameView_;
    const engine::Ref<RVGameScene> scene_;
    engine::Ref<LandingRing> ring_;
    // Cubes that mark the possible landing points in debug mode.
    std::map<int, engine::Ref<engine::SceneObject>> cubes_;
};
