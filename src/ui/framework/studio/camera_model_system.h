// Shows a 3D model of a racket, a bottle or a pair of shoes inside a panel. All panels share one
// photo studio, which shows the model that was requested last. It closes when all panels have
// released their model. Panels use it through a ModelPhoto:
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
    // Shows a model in the photo studio and returns the texture that contains its image. If the
    // studio is not loaded yet, logs a warning and returns null. When the caller no longer needs
    // the texture, it must call WillDespawnRTObj().
    engine::AssetRef<engine::RenderTexture> WillCreateSingleRTObj(const std::string& path,
                                                                  RTActorType type);
    void WillDespawnRTObj();

    const SinglePhotoStudio* Studio() const { return singlePhotoStudio_.Get(); }

  private:
    engine::Ref<SinglePhotoStudio> singlePhotoStudio_;
    int singleCount_ = 0;  // number of panels that are using the studio
};

// Shows a model in an image of one panel, and releases the studio when it is destroyed.
class ModelPhoto {
  public:
    ModelPhoto() = default;
    ModelPhoto(const ModelPhoto&) = delete;
    ~ModelPhoto() { Release(); }

    // Replaces the previous model. Hides the image if the studio is not loaded.
    void Show(engine::RawImage& image, const std::string& path, RTActorType type);
    void Release();

  private:
    std::weak_ptr<CameraModelSystem> system_;  // empty while nothing is shown, and after a logout
    engine::Ref<engine::RawImage> image_;
};
