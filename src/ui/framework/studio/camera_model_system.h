// Shows a 3D model of a racket, a bottle or a pair of shoes inside a panel. All panels share one
// photo studio. It shows the model that was requested last, and closes when all panels have given
// it back. Panels use it through a ModelPhoto:
//
//   photo_.Show(*Nodes().rImgModel, EquipHelper::GetEquipModelPath(id), RTActorType::RacketEquip);
//   photo_.Release();   // when the panel closes
#pragma once

#include "ui/framework/studio/single_photo_studio.h"

namespace engine {
class RawImage;
}

class CameraModelSystem : public engine::Owner {
  public:
    ~CameraModelSystem() override;

    void Initialize();
    // Returns the texture of the studio. Null, with a warning, while the studio is not loaded. Each
    // successful call needs one call of WillDespawnRTObj().
    engine::AssetRef<engine::RenderTexture> WillCreateSingleRTObj(const std::string& path,
                                                                  RTActorType type);
    void WillDespawnRTObj();

    const SinglePhotoStudio* Studio() const { return singlePhotoStudio_.Get(); }

  private:
    engine::Ref<SinglePhotoStudio> singlePhotoStudio_;
    int singleCount_ = 0;  // requests that were not given back yet
};

// The use of the studio by one panel.
class ModelPhoto {
  public:
    ModelPhoto() = default;
    ModelPhoto(const ModelPhoto&) = delete;
    ~ModelPhoto() { Release(); }

    // Replaces the previous model. Hides the image if the studio is not loaded.
    void Show(engine::RawImage& image, const std::string& path, RTActorType type);
    void Release();

  private:
    std::weak_ptr<CameraModelSystem> system_;  // replaced at a logout
    engine::Ref<engine::RawImage> image_;
};
