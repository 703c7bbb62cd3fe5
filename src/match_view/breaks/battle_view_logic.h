// Optional parts of a match's view: close-up cameras, and the scene between two rallies in which
// players drink. Only ordinary matches have these parts. To get a part, name its class:
//
//   viewLogic->GetViewLogic<FeatureCameraLogic>()
#pragma once

#include <map>
#include <memory>
#include <typeindex>

#include "engine/tasks/life.h"

class BattleViewLogic;

class BattleViewLogicBase : public engine::Owner {
  public:
    virtual void OnInit(BattleViewLogic& battleViewLogic) {
        this->battleViewLogic = &battleViewLogic;
    }

  protected:
    BattleViewLogic* battleViewLogic = nullptr;
};

class BattleViewLogic {
  public:
    // Creates the parts. Call it once.
    void InitLogic();

    template <class T>
    void AddViewLogic() {
        auto logic = std::make_unique<T>();
        logic->OnInit(*this);
        m_ViewLogicMap[typeid(T)] = std::move(logic);
    }
    // Returns the part of this class, or null if this view does not have one.
    template <class T>
    T* GetViewLogic() const {
        const auto found = m_ViewLogicMap.find(typeid(T));
        return found == m_ViewLogicMap.end() ? nullptr : static_cast<T*>(found->second.get());
    }

  private:
    std::map<std::type_index, std::unique_ptr<BattleViewLogicBase>> m_ViewLogicMap;
};
