#include "ui/account/sdk_view.h"

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/template.h"
#include "ui/framework/ui_view_behaviour.h"

using engine::SceneObject;
using Template = engine::AssetRef<engine::ViewTemplate>;

namespace {

// As in panels. Before the game's tables are there, nothing is heard.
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

void SdkViewBase::Open(Use use, const std::function<void()>& failed) {
    if (root_) return use(*root_);
    waiting_.push_back(std::move(use));
    if (waiting_.size() > 1) return;
    AssetsManager::Load(
        this, path_ + ".prefab",
        [this](const Template& view) {
            const std::vector<Use> waiting = std::exchange(waiting_, {});
            if (waiting.empty()) return;  // closed meanwhile
            root_ = &Make(view, name_);
            for (const Use& next : waiting)
                if (root_) next(*root_);
        },
        [failed](const std::string&) {
            if (failed) failed();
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
