// Shows a racket, a bottle or a pair of shoes in three dimensions inside of a panel. There is one
// photo studio for all panels: it shows what was asked for last, and closes when everybody has
// given it back. A panel that has a ModelPhoto does that by itself:
//
//   photo_.Show(*Nodes().rImgModel, EquipHelper::GetEquipModelPath(id), RTActorType::RacketEquip);
//   photo_.GiveBack();   // when the panel closes
#pragma once

#include "ui/framework/studio/single_photo_studio.h"

namespace engine {
class RawImage;
}

class CameraModelSystem : public engine::Owner {
  public:
    ~CameraModelSystem() override;

    void Initialize();
    // The studio's picture; null, with a warning, while the studio is not loaded yet. Each call
    // wants one WillDespawnRTObj.
    engine::AssetRef<engine::RenderTexture> WillCreateSingleRTObj(const std::string& path,
                                                                  RTActorType type);
    void WillDespawnRTObj();

    const SinglePhotoStudio* Studio() const { return singlePhotoStudio_.Get(); }

  private:
    engine::Ref<SinglePhotoStudio> singlePhotoStudio_;
    int singleCount_ = 0;  // who use it
};

// One panel's use of the studio.
class ModelPhoto {
  public:
    ModelPhoto() = default;
    ModelPhoto(const ModelPhoto&) = delete;
    ~ModelPhoto() { GiveBack(); }

    // In place of what it showed before. The image is hidden when there is nothing to be had.
    void Show(engine::RawImage& image, const std::string& path, RTActorType type);
    void GiveBack();

  private:
    std::weak_ptr<CameraModelSystem> system_;  // a logout makes another one
    engine::Ref<engine::RawImage> image_;
};
