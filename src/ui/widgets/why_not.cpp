#include "ui/widgets/why_not.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

COMPONENT(WhyNot);

void WhyNot::Show(const std::string& reason) {
    Object().SetActive(!reason.empty());
    words->text = reason;
    // The normal image of the button would be visible at the edges.
    Object().Parent()->Get<engine::Image>()->SetEnabled(reason.empty());
}
