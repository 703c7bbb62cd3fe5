/*
 * Starts the client with one camera and one light, and places skeletons in front of them. A Studio
 * must exist before the first Figure, because it owns the engine and waits for the configuration.
 * A Figure hands its skeleton to the caller's function once it is loaded.
 */
#include "studio.h"

#include "client/services.h"
#include "config/config_mgr.h"
#include "engine/draw/light.h"
#include "engine/scene/template.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/load_asset.h"

using engine::SceneObject;

namespace dev {

Studio::Studio() : camera(SceneObject::Create("MainCamera").AddComponent<engine::Camera>()) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    engine::FinishWorkEveryFrame(true);
    client::StartGame();
    // Gives up after 600 frames, which are 10 s of game time, so that this can't wait forever.
    for (int frame = 0; frame < 600 && !ConfigMgr::GetInstance().configInited; ++frame) Run(1);
    camera.fieldOfView = 10;
    SceneObject::Create("Light").AddComponent<engine::Light>().Transform().SetEuler({50, 35, 0});
}

void Studio::Run(int frames) {
    for (int frame = 0; frame < frames; ++frame) engine::Step(1 / 60.0);
}

Figure::Figure(const std::string& skeleton, engine::Vector3 position, float turn,
               std::function<void(BoneCtrl&)> dress) {
    LoadAsset<engine::ViewTemplate>(
        this, skeleton, [this, position, turn, dress = std::move(dress)](const auto& model) {
            // Without a model, skeleton_ stays empty and the destructor has nothing to destroy.
            if (!model) return;
            skeleton_ = &model->Instantiate();
            skeleton_->Transform().SetPosition(position);
            skeleton_->Transform().SetEuler({0, turn, 0});
            dress(*skeleton_->Get<BoneCtrl>());
        });
}

Figure::~Figure() {
    if (skeleton_) skeleton_->Destroy();
}

}  // namespace dev
