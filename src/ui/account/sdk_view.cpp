#include "ui/account/sdk_view.h"

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/template.h"
#include "ui/framework/ui_view_behaviour.h"

using engine::SceneObject;
using Template = engine::AssetRef<engine::ViewTemplate>;

namespace {

// Plays the same sound as in panels. Silent until the game's tables are loaded.
void PlayClick() {
    if (App::Instance && App::Instance->audioManager && ConfigMgr::GetInstance().configInited)
        App::Instance->audioManager->PlaySfx(Sfx::General);
}

SceneObject& Make(const Template& view, const std::string& name) {
    SceneObject& root = view->Instantiate();
    root.SetName(name);
    root.KeepAcrossScenes();
    for (engine::Button* button : root.GetAllInChildren<engine::Button>(true))
        button->onClick.Add(button->GetLife(), PlayClick);
    return root;
}

}  // namespace

void SdkViewBase::Open(Use use, std::function<void()> failed) {
    if (root_) return use(*root_);
    waiting_.push_back({std::move(use), std::move(failed)});
    if (waiting_.size() > 1) return;
    AssetsManager::Load(
        this, path_ + ".prefab",
        [this](const Template& view) {
            const std::vector<Opening> waiting = std::exchange(waiting_, {});
            if (waiting.empty()) return;  // closed in the meantime
            root_ = &Make(view, name_);
            for (const Opening& next : waiting)
                if (root_) next.use(*root_);
        },
        [this](const std::string&) {  // the next Open() tries again
            for (const Opening& next : std::exchange(waiting_, {}))
                if (next.failed) next.failed();
        });
}

void SdkViewBase::Add(Use use) const {
    AssetsManager::Load(
        this, path_ + ".prefab",
        [this, use = std::move(use)](const Template& view) { use(Make(view, name_)); });
}

void SdkViewBase::Close() {
    waiting_.clear();
    if (!root_) return;
    root_->SetActive(false);
    root_->Destroy();
    root_ = nullptr;
}
