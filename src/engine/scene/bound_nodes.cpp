/*
 * Connects the NodeField members of a component to the scene objects of the same name below it:
 * fields register themselves on construction, and one walk through the tree binds them and
 * collects the problems as text.
 */
#include "engine/scene/bound_nodes.h"

namespace engine {

NodeField::NodeField(BoundComponent& owner, const char* name) : owner_(owner), name_(name) {
    owner.nodes_.push_back(this);
}

void NodeField::BindAll() const {
    if (!owner_.isBound_) owner_.BindNodes();
}

std::string BoundComponent::BindNodes() {
    // Set before the walk, so that a BindAll() during it doesn't start another one.
    isBound_ = true;
    found_.assign(nodes_.size(), false);
    std::string errors;
    BindBelow(Object(), errors);
    for (std::size_t i = 0; i < nodes_.size(); ++i)
        if (!found_[i])
            errors +=
                fmt::format("{}there is no node {}", errors.empty() ? "" : "; ", nodes_[i]->name_);
    return errors;
}

void BoundComponent::BindBelow(SceneObject& object, std::string& errors) {
    for (std::size_t i = 0; i < nodes_.size(); ++i) {
        if (object.Name() != nodes_[i]->name_ || &object == &Object()) continue;
        if (found_[i])
            errors += fmt::format("{}there are two nodes {}", errors.empty() ? "" : "; ",
                                  nodes_[i]->name_);
        else if (!nodes_[i]->Bind(object))
            errors += fmt::format("{}there is no {} on {}", errors.empty() ? "" : "; ",
                                  nodes_[i]->RequiredPart(), nodes_[i]->name_);
        // Also set if Bind() failed, so that the node isn't reported as missing too.
        found_[i] = true;
    }
    // An object with its own BoundComponent can be bound itself, but the nodes below it are left
    // to that component.
    if (&object != &Object() && object.Get<BoundComponent>()) return;
    for (auto& child : object.Children()) BindBelow(*child, errors);
}

SceneObject* BoundComponent::FindNode(std::string_view field) {
    for (NodeField* node : nodes_)
        if (node->name_ == field) return node->Target();
    return nullptr;
}

}  // namespace engine
