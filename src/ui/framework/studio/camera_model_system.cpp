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
    // Requests the new model before it releases the old one. Otherwise the studio would close in
    // between and load the same model again.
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
    // The studio renders the next model into the same texture, so this image must not show it any
    // more.
    if (image_) image_->texture = nullptr;
    if (image_) image_->Object().SetActive(false);
    image_ = nullptr;
    if (const auto system = std::exchange(system_, {}).lock()) system->WillDespawnRTObj();
}
