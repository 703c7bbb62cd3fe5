/*
 * Switches the match scene and the character stage together, and separately the scene light, which
 * is found by name and then remembered.
 */
#include "ui/framework/studio/scene_environment_system.h"

#include "core/app.h"
#include "engine/tasks/log.h"
#include "ui/framework/character_stage.h"

void SceneEnvironmentSystem::SetSceneActive(bool active) {
    if (App::Instance->rvGameScene) App::Instance->rvGameScene->SetActive(active);
    CharacterStage::Current().SetActive(active);
}

void SceneEnvironmentSystem::SetSceneLightEnabled(bool enabled) {
    // Searches only while the reference is empty: at the first call, or after the remembered light
    // was destroyed, for example with its scene.
    if (!envLight_)
        if (const engine::SceneObject* light = engine::SceneObject::FindActive("SceneLight"))
            envLight_ = light->Get<engine::Light>();
    if (!envLight_)
        return engine::Log::Warning("Scene",
                                    "Scene light not found. Please ensure there is a GameObject "
                                    "named 'SceneLight' with a Light component.");
    envLight_->SetEnabled(enabled);
}

// The parameter is ignored, because all pages use the same light.
void SceneEnvironmentSystem::ApplyEnvironmentForPage(SceneEnvironmentType) {
    SetSceneActive(true);
    SetSceneLightEnabled(false);
}
