/*
 * When a component is created, it enters its listed nodes into one map held by the engine, and
 * lookups by id read that same map.
 */
#include "guide/lobby/guide_trans_register.h"

#include <map>

#include "engine/engine.h"
#include "engine/scene/component_type.h"

COMPONENT(GuideTransRegister);

namespace {

struct RegisteredNodes {
    std::map<int, engine::Ref<engine::Rectangle>> byId;
};

}  // namespace

void GuideTransCollection::Register(int id, engine::Rectangle& trans) {
    engine::Engine::Part<RegisteredNodes>().byId[id] = &trans;
}

engine::Rectangle* GuideTransCollection::GetTrans(int id) {
    const auto& nodes = engine::Engine::Part<RegisteredNodes>().byId;
    const auto found = nodes.find(id);
    return found == nodes.end() ? nullptr : found->second.Get();
}

void GuideTransRegister::OnCreated() {
    // A pair without a node is skipped, since Register() needs a reference, so an earlier node
    // with that id stays registered.
    for (const IdTransPair& pair : trans)
        if (pair.trans) GuideTransCollection::Register(pair.id, *pair.trans);
}
