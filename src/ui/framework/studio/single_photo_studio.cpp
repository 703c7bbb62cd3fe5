/*
 * Poses one model at a time for a camera and returns the texture into which the camera renders.
 * SpawnSingleObjShow() returns the texture at once; the model, its animation controller and the
 * clips arrive later through callbacks. lastPath_ and lastType_ hold the latest request and
 * showObj_ the model on display, and the callbacks check these to ignore results that come too
 * late. Recycle() clears all of this state.
 */
#include "ui/framework/studio/single_photo_studio.h"

#include "assets/assets_manager.h"
#include "core/utils/ui_const.h"
#include "engine/anim/animator.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/log.h"

using engine::AssetRef;
using engine::Ref;
using engine::SceneObject;

COMPONENT(SinglePhotoStudio);

namespace {

// Returns the name of the animation for a type of model. Null: the model does not move.
const char* GetAnimationNameByType(RTActorType type) {
    switch (type) {
        case RTActorType::RacketEvolve:
            return "Racket_Rotate_Quick";
        case RTActorType::RacketEquip:
            return "Racket_Rotate_Show";
        default:
            return nullptr;
    }
}

}  // namespace

AssetRef<engine::RenderTexture> SinglePhotoStudio::SpawnSingleObjShow(const std::string& path,
                                                                      RTActorType type) {
    // A repeated request keeps the current model and its animation, or lets a load that is still
    // running finish.
    if (path == lastPath_ && type == lastType_ && !IsClosed()) return GetOrCreateRT();
    // Must come before the two assignments, because it clears both fields.
    Recycle();
    lastPath_ = path;
    lastType_ = type;
    const AssetRef<engine::RenderTexture> picture = GetOrCreateRT();
    if (rtCamera) rtCamera->Object().SetActive(true);
    // The lambda copies `path`, since the caller's string may be gone when the model arrives.
    AssetsManager::Load(this, path, [=, this](const AssetRef<engine::ViewTemplate>& model) {
        // Ignores the loaded model in three cases: the studio was closed meanwhile, another model
        // was requested, or this model was requested twice and is already shown.
        if (IsClosed() || path != lastPath_ || type != lastType_ || showObj_) return;
        // Removes the position left by the previous model. It stays in effect only if
        // ResetTypeObj() finds no pose for this type.
        if (showObjParent) showObjParent->Transform().SetPosition(startWorldPos);
        showObj_ = &model->Instantiate(showObjParent.Get());
        ResetTypeObj(type);
    });
    return picture;
}

void SinglePhotoStudio::Recycle() {
    if (rtCamera) {
        // The camera is switched off and detached before the texture is released, because a
        // temporary texture can be handed out again for another use.
        rtCamera->Object().SetActive(false);
        rtCamera->targetTexture = nullptr;
    }
    if (tempRT_) engine::RenderTexture::ReleaseTemporary(std::exchange(tempRT_, nullptr));
    RecycleObj();
    lastPath_.clear();
    lastType_ = RTActorType::None;
}

void SinglePhotoStudio::RecycleObj() {
    if (showObj_) showObj_->Destroy();
    showObj_ = nullptr;
}

const AssetRef<engine::RenderTexture>& SinglePhotoStudio::GetOrCreateRT() {
    if (!tempRT_) tempRT_ = engine::RenderTexture::GetTemporary(photoWidth, photoHeight);
    // Needed even if the texture already exists, so that the camera and the returned texture
    // always belong together.
    if (rtCamera) rtCamera->targetTexture = tempRT_;
    return tempRT_;
}

void SinglePhotoStudio::ResetTypeObj(RTActorType type) {
    // The first entry with this type is used. Without one, the error is logged and the parent
    // keeps its current pose, but the model is still reset and animated.
    const auto pose =
        std::ranges::find(singlePhotoStudioDataList, type, &SinglePhotoStudioData::actorType);
    if (pose == singlePhotoStudioDataList.end()) {
        engine::Log::Error(
            "Studio", "Camera position index out of range: -1, singlePhotoStudioDataList.Count: {}",
            singlePhotoStudioDataList.size());
    } else if (showObjParent) {
        showObjParent->Transform().SetLocalPosition(pose->Position);
        showObjParent->Transform().SetLocalEuler(pose->Rotation);
        showObjParent->Transform().SetLocalScale(pose->Scale);
    }
    // The pose belongs to the parent. The model's own offset, rotation and scale are reset, so
    // that those from its template do not add to it.
    showObj_->Transform().SetLocalPosition({});
    showObj_->Transform().SetLocalRotation({});
    showObj_->Transform().SetLocalScale({1, 1, 1});
    PlayAnim(type);
}

void SinglePhotoStudio::PlayAnim(RTActorType type) {
    const char* const name = GetAnimationNameByType(type);
    if (!name) return;
    const std::string& folder = UIConst::UI_ANIMATION_ROOT;
    const auto start = [=, this,
                        shown = showObj_](const AssetRef<engine::AnimatorController>& controller) {
        // While the controller was loading, the model may have been destroyed or replaced by
        // another one.
        if (!shown || shown != showObj_) return;
        auto& animator = shown->GetOrAdd<engine::Animator>();
        animator.controller = controller;
        for (const engine::AnimatorController::State& state : controller->states)
            AssetsManager::Load(&animator, folder + "/" + state.name + ".anim",
                                [name, &animator](const AssetRef<engine::AnimationClip>& clip) {
                                    // Clips arrive one by one in any order. The wanted one is
                                    // added before Play() and starts at once, without waiting for
                                    // the rest: for RacketEvolve, this is "Racket_Rotate_Quick".
                                    animator.clips.push_back(clip);
                                    if (clip->name == name) animator.Play(name);
                                });
    };
    AssetsManager::Load(this, folder + "/RacketRotateController.controller", start);
}
