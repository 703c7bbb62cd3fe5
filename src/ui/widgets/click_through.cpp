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
    // Sends the click to the next node below, or to the nearest parent of that node that handles
    // clicks. If there is none, the click is lost: nodes further below don't get it.
    const auto below =
        std::ranges::find_if(hits, [self](const engine::Hit& hit) { return hit.object != self; });
    if (below != hits.end())
        engine::EventSystem::SendUp(below->object, &engine::PointerClickHandler::OnPointerClick,
                                    event);
}
