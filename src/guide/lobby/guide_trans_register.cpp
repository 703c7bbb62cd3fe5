#include "guide/lobby/guide_trans_register.h"

#include <map>

#include "engine/engine.h"
#include "engine/scene/component_type.h"

COMPONENT(GuideTransRegister);

namespace {

struct Places {
    std::map<int, engine::Ref<engine::Rectangle>> byId;
};

}  // namespace

void GuideTransCollection::Register(int id, engine::Rectangle& trans) {
    engine::Engine::Part<Places>().byId[id] = &trans;
}

engine::Rectangle* GuideTransCollection::GetTrans(int id) {
    const auto& places = engine::Engine::Part<Places>().byId;
    const auto found = places.find(id);
    return found == places.end() ? nullptr : found->second.Get();
}

void GuideTransRegister::OnCreated() {
    for (const IdTransPair& pair : trans)
        if (pair.trans) GuideTransCollection::Register(pair.id, *pair.trans);
}
