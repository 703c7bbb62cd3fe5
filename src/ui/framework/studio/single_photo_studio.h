// A camera with a mount for one model, far away from everything else. What it sees is a texture for
// panels; around the model the texture is transparent. Its template says how things of each type
// are put on the mount.
#pragma once

#include "engine/draw/camera.h"
#include "engine/scene/scene_object.h"

// What is shown. Rackets turn; one that evolves whirls first.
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
    engine::Ref<engine::Camera> rtCamera;  // while its object is active, the studio is open
    engine::Ref<engine::SceneObject> showObjParent;  // the mount
    std::vector<SinglePhotoStudioData> singlePhotoStudioDataList;

    // The model comes into the picture as soon as it is loaded. The same one again changes nothing.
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
    std::string lastPath_;  // of the present request
    RTActorType lastType_ = RTActorType::None;
    engine::Ref<engine::SceneObject> showObj_;
};
