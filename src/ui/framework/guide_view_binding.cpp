/*
 * Finds the button for a guide's key, first in its own list and then, depth first, in the bindings
 * added as children.
 */
#include "ui/framework/guide_view_binding.h"

#include "engine/scene/component_type.h"

COMPONENT(GuideViewBinding);

void GuideViewBinding::SetButton(std::string_view key, engine::Button* button) {
    // A key that isn't listed changes nothing, as no entry is added.
    for (ButtonEntry& entry : buttons)
        if (entry.key == key) entry.button = button;
}

void GuideViewBinding::AddChild(GuideViewBinding& binding) {
    if (std::ranges::find(children_, engine::Ref(&binding)) == children_.end())
        children_.emplace_back(&binding);
}

const GuideViewBinding::ButtonEntry* GuideViewBinding::GetButtonEntry(std::string_view key) const {
    if (key.empty()) return nullptr;
    // An entry that can't be used now doesn't end the search, so a later entry or a child with the
    // same key can still answer.
    for (const ButtonEntry& entry : buttons)
        if (entry.key == key && entry.button && (entry.isClickThrough || entry.button->IsLive()))
            return &entry;
    for (const engine::Ref<GuideViewBinding>& child : children_)
        if (const ButtonEntry* const entry = child ? child->GetButtonEntry(key) : nullptr)
            return entry;
    return nullptr;
}
