/*
 * Lends pooled cameras to players, one for each actor id. A camera renders only once
 * GetReanderTexture has given it a texture. Release disables and detaches it but keeps the
 * texture, so a reused camera can render again as soon as OnGet attaches it.
 */
#include "match_view/breaks/feature_camera.h"

#include "engine/tasks/wait.h"

using engine::RenderTexture;
using engine::SceneObject;

namespace {

// OnGet needs a parent, so GetFeatureCamera calls it instead of a pool handler.
Core::ObjectPool::ObjectPool<FeatureCamera>::Options PoolHandlers() {
    Core::ObjectPool::ObjectPool<FeatureCamera>::Options options;
    options.onCreate = [](FeatureCamera& camera) { camera.OnAwake(); };
    options.onRelease = [](FeatureCamera& camera) { camera.OnRelease(); };
    return options;
}

}  // namespace

void FeatureCamera::OnAwake() {
    camera_ = &SceneObject::Create("FeatureCamera").AddComponent<engine::Camera>();
    camera_->layers = {"Default", "MainCameraCulling", "ShadowCulling"};
    camera_->nearPlane = 1;
    // Disabled until there is a texture. Without one, the camera would render to the screen.
    camera_->SetEnabled(false);
}

void FeatureCamera::OnGet(SceneObject* parent) {
    if (!camera_) OnAwake();  // the camera was destroyed with its parent
    SetParent(parent);
    camera_->SetEnabled(!!camera_->targetTexture);
}

void FeatureCamera::SetParent(SceneObject* parent) {
    if (camera_) camera_->Object().SetParent(parent);
}

// Detaching matters: a camera left under its parent would be destroyed along with it.
void FeatureCamera::OnRelease() {
    if (camera_) camera_->SetEnabled(false);
    SetParent(nullptr);
    actorInfo = {};
}

void FeatureCamera::OnDispose() {
    ReleaseCurRenderTexture();
    if (camera_) camera_->Object().Destroy();
}

void FeatureCamera::SetFeatureCameraInfo(engine::Vector3 position, engine::Quaternion rotation,
                                         float fieldOfView) {
    if (!camera_) return;
    camera_->Transform().SetLocalPosition(position);
    camera_->Transform().SetLocalRotation(rotation);
    camera_->fieldOfView = fieldOfView;
}

void FeatureCamera::GetReanderTexture(int width, int height, engine::RawImage& rawImage) {
    if (!camera_) return;
    // A texture of the same size is reused; going from 256 x 256 to 256 x 128 replaces it.
    if (!renderTexture_ || renderTexture_->width != width || renderTexture_->height != height) {
        ReleaseCurRenderTexture();
        renderTexture_ = RenderTexture::GetTemporary(width, height);
    }
    camera_->targetTexture = renderTexture_;
    camera_->SetEnabled(true);
    rawImage.texture = nullptr;  // it may still show the previous player
    engine::Detach(ShowInNextFrame(&rawImage), "FeatureCamera", GetLife());
}

// Takes a Ref because the image may be destroyed during the wait. renderTexture_ is read
// afterwards, so a texture replaced in the meantime is not shown.
engine::Task<> FeatureCamera::ShowInNextFrame(engine::Ref<engine::RawImage> rawImage) {
    co_await engine::NextFrame();
    if (rawImage) rawImage->texture = renderTexture_;
}

// The camera is disabled before it loses its target, or it would render to the screen. The
// exchange clears the member, so the same texture isn't given back twice.
void FeatureCamera::ReleaseCurRenderTexture() {
    if (camera_ && camera_->targetTexture == renderTexture_) {
        camera_->SetEnabled(false);
        camera_->targetTexture = nullptr;
    }
    RenderTexture::ReleaseTemporary(std::exchange(renderTexture_, nullptr));
}

FeatureCameraLogic::FeatureCameraLogic() : featureCameraPool_(PoolHandlers()) {}

FeatureCamera& FeatureCameraLogic::GetFeatureCamera(const ActorInfo& actorInfo,
                                                    SceneObject* parent) {
    // For a new id this creates an empty entry, which the reference then fills. If the player
    // already has a camera, the parent is ignored.
    std::shared_ptr<FeatureCamera>& camera = actorInfo2FeatureCamera_[actorInfo.id];
    if (camera) return *camera;
    camera = featureCameraPool_.Get();
    camera->OnGet(parent);
    camera->actorInfo = actorInfo;
    return *camera;
}

void FeatureCameraLogic::ReleaseFeatureCamera(const ActorInfo& actorInfo) {
    const auto found = actorInfo2FeatureCamera_.find(actorInfo.id);
    if (found == actorInfo2FeatureCamera_.end()) return;
    // Moved out first, so that the camera survives the erase and can go back to the pool.
    const std::shared_ptr<FeatureCamera> camera = std::move(found->second);
    actorInfo2FeatureCamera_.erase(found);
    featureCameraPool_.Release(camera);
}
