#include "ui/widgets/disabled_reason.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

COMPONENT(DisabledReason);

void DisabledReason::Show(const std::string& reason) {
    Object().SetActive(!reason.empty());
    words->text = reason;
    // Hides the button's own image, which would be visible at the edges.
    Object().Parent()->Get<engine::Image>()->SetEnabled(reason.empty());
}
