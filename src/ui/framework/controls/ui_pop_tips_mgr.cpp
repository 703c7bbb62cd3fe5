#include "ui/framework/controls/ui_pop_tips_mgr.h"

#include "assets/assets_manager.h"
#include "engine/engine.h"
#include "engine/scene/template.h"
#include "engine/ui/input.h"

using engine::SceneObject;

namespace {

struct Tip {
    static Tip& Get() { return engine::Engine::Part<Tip>(); }

    engine::Ref<SceneObject> curGo;
    bool isPressEnd = false;
    // The request for the visible or loading explanation. Destroying it cancels the loading, so
    // that an old explanation doesn't appear late.
    std::shared_ptr<engine::CancellationSource> request;
};

}  // namespace

void UIPopTipsMgr::CreateItem(const std::string& path, SceneObject& parent,
                              engine::Vector3 position,
                              std::function<void(SceneObject&)> initAction) {
    ClearItem();
    Tip& tip = Tip::Get();
    tip.isPressEnd = false;
    // The request must be stored before the call of Load(). If the template is already loaded,
    // Load() creates the explanation at once.
    const auto request = tip.request = std::make_shared<engine::CancellationSource>();
    AssetsManager::Load(request.get(), path,
                        [parent = engine::Ref(&parent), position,
                         initAction](const engine::AssetRef<engine::ViewTemplate>& view) {
                            if (!parent) return;
                            SceneObject& shown = view->Instantiate(parent.Get());
                            Tip::Get().curGo = &shown;
                            shown.Transform().SetPosition(position);
                            if (initAction) initAction(shown);
                        });
}

void UIPopTipsMgr::ClearItem() {
    Tip& tip = Tip::Get();
    tip.request.reset();
    if (tip.curGo) tip.curGo->Destroy();
    tip.curGo = nullptr;
}

void UIPopTipsMgr::OnRelease() {
    Tip::Get().isPressEnd = true;
}

void UIPopTipsMgr::Update() {
    const Tip& tip = Tip::Get();
    if (!tip.curGo || !tip.isPressEnd) return;
    const std::vector<engine::Touch>& touches = engine::Input::Touches();
    const bool isTouched = !touches.empty() && touches.front().phase == engine::TouchPhase::Began;
    if (engine::Input::MouseWentDown() || isTouched) ClearItem();
}
