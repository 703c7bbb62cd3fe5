// Close-ups of players for the panels of a match: a camera that moves with a player and renders to
// its own texture.
#pragma once

#include "core/pools/object_pool.h"
#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/task.h"
#include "engine/ui/image.h"
#include "match/actors/actor_info.h"
#include "match_view/breaks/battle_view_logic.h"

class FeatureCamera : public engine::Owner {
  public:
    ~FeatureCamera() override { OnDispose(); }

    ActorInfo actorInfo;  // the player that the camera shows

    void OnAwake();
    void OnGet(engine::SceneObject* parent);
    void OnRelease();
    void OnDispose();
    void SetParent(engine::SceneObject* parent);

    // The position and the rotation are relative to the parent.
    void SetFeatureCameraInfo(engine::Vector3 position, engine::Quaternion rotation,
                              float fieldOfView);
    // Makes the camera render to a texture of this size. rawImage shows the texture from the next
    // frame on.
    void GetReanderTexture(int width, int height, engine::RawImage& rawImage);

    engine::Camera* Camera() const { return camera_.Get(); }

  private:
    engine::Task<> ShowInNextFrame(engine::Ref<engine::RawImage> rawImage);
    void ReleaseCurRenderTexture();

    engine::Ref<engine::Camera> camera_;
    engine::AssetRef<engine::RenderTexture> renderTexture_;
};

class FeatureCameraLogic : public BattleViewLogicBase {
  public:
    FeatureCameraLogic();

    // Returns the camera that shows this player. If there is none yet, attaches a camera to the
    // parent.
    FeatureCamera& GetFeatureCamera(const ActorInfo& actorInfo, engine::SceneObject* parent);
    void ReleaseFeatureCamera(const ActorInfo& actorInfo);

  private:
    Core::ObjectPool::ObjectPool<FeatureCamera> featureCameraPool_;
    std::map<std::int64_t, std::shared_ptr<FeatureCamera>> actorInfo2FeatureCamera_;
};
