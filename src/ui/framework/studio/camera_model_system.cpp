#include "ui/framework/studio/camera_model_system.h"

#include "assets/assets_manager.h"
#include "core/app.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"

using engine::AssetRef;

CameraModelSystem::~CameraModelSystem() {
    EndLife();
    if (singlePhotoStudio_) singlePhotoStudio_->Object().Destroy();
}

void CameraModelSystem::Initialize() {
    AssetsManager::Load(this, "AssetRaw/Prefabs/PhotoStudio/SinglePhotostudio.prefab",
                        [this](const AssetRef<engine::ViewTemplate>& studio) {
                            engine::SceneObject& object = studio->Instantiate();
                            object.KeepAcrossScenes();
                            singlePhotoStudio_ = object.Get<SinglePhotoStudio>();
                        });
}

AssetRef<engine::RenderTexture> CameraModelSystem::WillCreateSingleRTObj(const std::string& path,
                                                                         RTActorType type) {
    if (!singlePhotoStudio_) {
        engine::Log::Warning("Studio",
                             "CameraModelSystem not initialized yet, cannot create RT object");
        return nullptr;
    }
    ++singleCount_;
    return singlePhotoStudio_->SpawnSingleObjShow(path, type);
}

void CameraModelSystem::WillDespawnRTObj() {
    singleCount_ = std::max(singleCount_ - 1, 0);
    if (singleCount_ == 0 && singlePhotoStudio_) singlePhotoStudio_->Recycle();
}

void ModelPhoto::Show(engine::RawImage& image, const std::string& path, RTActorType type) {
    // All panels share one photo studio, which closes when no panel needs a model. So the new model
    // is requested before the old one is released. Otherwise the studio would close and have to
    // start again.
    const std::shared_ptr<CameraModelSystem> system = App::Instance->cameraModelSystem;
    const AssetRef<engine::RenderTexture> picture =
        system ? system->WillCreateSingleRTObj(path, type) : nullptr;
    Release();
    if (picture) system_ = system;
    image_ = &image;
    image.texture = picture;
    image.Object().SetActive(picture != nullptr);
}

void ModelPhoto::Release() {
    // All models are rendered into the same texture. This image must not show the next panel's
    // model.
    if (image_) image_->texture = nullptr;
    if (image_) image_->Object().SetActive(false);
    image_ = nullptr;
    if (const auto system = std::exchange(system_, {}).lock()) system->WillDespawnRTObj();
}
