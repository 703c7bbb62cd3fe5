/*
 * Loads the template of a page, creates the page from it and hands its root node to the callers.
 * Open() keeps a single instance in root_ and queues the calls that arrive while the template
 * loads; OpenAnother() creates a separate instance on each call and leaves root_ alone. Close()
 * drops the queue as well as the instance.
 */
#include "ui/account/sdk_view.h"

#include "assets/assets_manager.h"
#include "config/config_mgr.h"
#include "core/audio/audio_manager.h"
#include "engine/scene/template.h"
#include "ui/account/messages.h"
#include "ui/framework/ui_mgr.h"

using engine::SceneObject;
using Template = engine::AssetRef<engine::ViewTemplate>;

namespace {

// Plays the sound of the game's buttons. Does nothing until the game's tables are loaded, because
// they contain the name of the sound.
void PlayClick() {
    if (App::Instance && App::Instance->audioManager && ConfigMgr::GetInstance().configInited)
        App::Instance->audioManager->PlaySfx(Sfx::General);
}

SceneObject& CreateView(const Template& view, const std::string& name) {
    UIMgr::KeepFrame();
    SceneObject& root = view->Instantiate();
    root.SetName(name);
    root.KeepAcrossScenes();
    // Gives each button of the page the click sound here, so that the pages needn't do it
    // themselves.
    for (engine::Button* button : root.GetAllInChildren<engine::Button>(true))
        button->onClick.Add(button->GetLife(), PlayClick);
    return root;
}

}  // namespace

void SdkViewBase::Open(Callback callback, std::function<void()> onFailed) {
    if (root_) return callback(*root_);
    pendingOpens_.push_back({std::move(callback), std::move(onFailed)});
    // The first waiting call starts the load. A second or third call just joins the queue and is
    // served by the same load.
    if (pendingOpens_.size() > 1) return;
    // The condition ends when the queue is emptied by a load, a failure or Close(), or when this
    // object is gone.
    UIMgr::KeepFrameWhile(
        [self = engine::Ref(this)] { return self && !self->pendingOpens_.empty(); });
    AssetsManager::Load(
        this, path_ + ".prefab",
        [this](const Template& view) {
            const std::vector<PendingOpen> pendingOpens = std::exchange(pendingOpens_, {});
            if (pendingOpens.empty()) return;  // Close() was called meanwhile
            root_ = &CreateView(view, name_);
            // Checks root_ before each callback, because an earlier callback may have called
            // Close().
            for (const PendingOpen& pending : pendingOpens)
                if (root_) pending.callback(*root_);
        },
        // Called if the template can't be loaded. The next call of Open() tries to load it again.
        [this](const std::string&) {
            ToastUI().Show("游戏内容缺失或损坏，请重新安装游戏", 5, sdk::ToastStyle::Fail);
            // Empties the queue before calling onFailed. If onFailed calls Open() again, that call
            // is then the first in the queue and starts a new load; otherwise it would wait for a
            // load that has already ended.
            for (const PendingOpen& pending : std::exchange(pendingOpens_, {}))
                if (pending.onFailed) pending.onFailed();
        });
}

void SdkViewBase::OpenAnother(Callback callback) const {
    AssetsManager::Load(this, path_ + ".prefab",
                        [this, callback = std::move(callback)](const Template& view) {
                            callback(CreateView(view, name_));
                        });
}

void SdkViewBase::Close() {
    // Comes before the check of root_, so that closing during a load also cancels the waiting
    // calls. Their callbacks and onFailed are not called.
    pendingOpens_.clear();
    if (!root_) return;
    UIMgr::KeepFrame();
    root_->SetActive(false);
    root_->Destroy();
    root_ = nullptr;
}
