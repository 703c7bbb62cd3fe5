#include "ui/widgets/click_through.h"

#include "engine/scene/component_type.h"
#include "engine/ui/event_system.h"

COMPONENT(ClickThrough);

void ClickThrough::OnPointerClick(const engine::PointerEvent& event) {
    // Whoever hears it may close this panel.
    const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(event.position);
    const engine::SceneObject* const self = &Object();
    onClick.Call();
    for (const engine::Hit& hit : hits)
        if (hit.object != self &&
            engine::EventSystem::SendUp(hit.object, &engine::PointerClickHandler::OnPointerClick,
                                        event))
            return;
}
