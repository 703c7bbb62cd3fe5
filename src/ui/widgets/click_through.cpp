#include "ui/widgets/click_through.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/event_system.h"

COMPONENT(ClickThrough);

void ClickThrough::OnPointerClick(const engine::PointerEvent& event) {
    // Whoever hears it may close this panel.
    const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(event.position);
    const engine::SceneObject* const self = &Object();
    onClick.Call();
    // What covers the rest takes the tap, whether it does anything with it or not.
    const auto below =
        std::ranges::find_if(hits, [self](const engine::Hit& hit) { return hit.object != self; });
    if (below != hits.end())
        engine::EventSystem::SendUp(below->object, &engine::PointerClickHandler::OnPointerClick,
                                    event);
}
