#include "ui/widgets/click_through.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/event_system.h"

COMPONENT(ClickThrough);

void ClickThrough::OnPointerClick(const engine::PointerEvent& event) {
    // The nodes are found before the listeners run, because a listener may close this panel.
    const std::vector<engine::Hit> hits = engine::EventSystem::HitsAt(event.position);
    const engine::SceneObject* const self = &Object();
    onClick.Call();
    // Only the next node below gets the click, even if it does not handle clicks.
    const auto below =
        std::ranges::find_if(hits, [self](const engine::Hit& hit) { return hit.object != self; });
    if (below != hits.end())
        engine::EventSystem::SendUp(below->object, &engine::PointerClickHandler::OnPointerClick,
                                    event);
}
