/*
 * Shows one mark at a time and hides it after disappearTime. OnCreated must run first, because it
 * finds the marks that callers pass to ShowGo; a mark that is not found stays empty and is ignored
 * there.
 */
#include "match_view/modes/guide_assist.h"

#include "core/app.h"
#include "engine/scene/component_type.h"

COMPONENT(GuideAssist);

void GuideAssist::OnCreated() {
    const auto find = [this](engine::Ref<engine::SceneObject>& marker, const char* name) {
        marker = Object().Find(name);
        if (marker) marker->SetActive(false);
    };
    find(inFeatherFieldGo, "inFeatherField");
    find(onFeatherFieldLeftGo, "onFeatherFieldLeft");
    find(overFeatherFieldGo, "overFeatherField");
    find(onFeatherFieldRightGo, "onFeatherFieldRight");
    find(onMyFeatherGo, "onMyFeather");
    find(onServeFailField, "onServeFailField");
}

void GuideAssist::ShowGo(const engine::Ref<engine::SceneObject>& marker) {
    if (!marker) return;
    // Hide the previous mark if it is still visible.
    if (currentGo_ && currentGo_ != marker) currentGo_->SetActive(false);
    currentGo_ = marker;
    currentGo_->SetActive(true);
    // The callback hides whatever currentGo_ is when it runs. With 0.6 seconds, an old timer would
    // hide a mark shown 0.5 seconds later after only 0.1.
    if (timer_) timer_->Finish();
    timer_ = App::Instance->timerSystem->GetTimer(
        GetLife(),
        [this] {
            if (currentGo_) currentGo_->SetActive(false);
        },
        disappearTime);
}
