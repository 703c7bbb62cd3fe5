// The photo studio makes images of 3D models for panels. It consists of a camera and a node that
// carries one model, far away from the other scenes. The camera renders into a texture, which is
// transparent around the model. The template sets where each type of model is placed.
#pragma once

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

// The type of model. Rackets rotate; RacketEvolve begins with a quick spin.
enum class RTActorType : int { None = -1, RacketEvolve, RacketEquip, BottleEquip, Shoes, Other };
BOOST_DESCRIBE_ENUM(RTActorType, None, RacketEvolve, RacketEquip, BottleEquip, Shoes, Other)

struct SinglePhotoStudioData {
    RTActorType actorType = RTActorType::None;
    engine::Vector3 Position;
    engine::Vector3 Rotation;  // degrees
    engine::Vector3 Scale{1, 1, 1};
};
BOOST_DESCRIBE_STRUCT(SinglePhotoStudioData, (), (actorType, Position, Rotation, Scale))

class SinglePhotoStudio : public engine::Component {
  public:
    static constexpr int photoWidth = 1200, photoHeight = 1200;

    engine::Vector3 startWorldPos{0, 1000, 0};
    engine::Ref<engine::Camera> rtCamera;            // active while the studio is open
    engine::Ref<engine::SceneObject> showObjParent;  // the node on which the model is placed
    std::vector<SinglePhotoStudioData> singlePhotoStudioDataList;

    // Shows a model as soon as it is loaded, and returns the texture at once. Does nothing if this
    // model is already shown.
    engine::AssetRef<engine::RenderTexture> SpawnSingleObjShow(const std::string& path,
                                                               RTActorType type);
    void Recycle();
    bool IsClosed() const { return !rtCamera || !rtCamera->Object().ActiveInHierarchy(); }
    const engine::SceneObject* ShowObj() const { return showObj_.Get(); }

    void OnDestroyed() override { Recycle(); }
    BOOST_DESCRIBE_CLASS(SinglePhotoStudio, (engine::Component),
                         (startWorldPos, rtCamera, showObjParent, singlePhotoStudioDataList), (),
                         ())

  private:
    const engine::AssetRef<engine::RenderTexture>& GetOrCreateRT();
    void RecycleObj();
    void ResetTypeObj(RTActorType type);
    void PlayAnim(RTActorType type);

    engine::AssetRef<engine::RenderTexture> tempRT_;
    std::string lastPath_;  // the model that was requested last
    RTActorType lastType_ = RTActorType::None;
    engine::Ref<engine::SceneObject> showObj_;
};
