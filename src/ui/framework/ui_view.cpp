#include "ui/framework/ui_view.h"

#include "engine/scene/component_type.h"

COMPONENT(UIView);
COMPONENT(UIViewProperties);

engine::SceneObject* UIViewProperties::GetExportGameObject(std::string_view name) {
    for (const engine::ComponentField& field : engine::FindFields(Type()))
        if (field.name == name) return field.node(*this);
    return nullptr;
}
