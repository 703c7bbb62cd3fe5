// Additional parts of the view, each found by its class: close-up cameras, and the drinks between
// two rallies. Only ordinary matches have them. They live as long as the view.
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
    // Returns null if there is none.
    template <class T>
    T* GetViewLogic() const {
        const auto found = m_ViewLogicMap.find(typeid(T));
        return found == m_ViewLogicMap.end() ? nullptr : static_cast<T*>(found->second.get());
    }

  private:
    std::map<std::type_index, std::unique_ptr<BattleViewLogicBase>> m_ViewLogicMap;
};
