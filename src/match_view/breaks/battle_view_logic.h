// What helps a match to be seen besides its view, each found by its class: close-up cameras, and
// the drinks between two rallies. An ordinary match has one of these, from its first view to its
// last.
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
    // Once; what it makes ends with it.
    void InitLogic();

    template <class T>
    void AddViewLogic() {
        auto logic = std::make_unique<T>();
        logic->OnInit(*this);
        m_ViewLogicMap[typeid(T)] = std::move(logic);
    }
    // Null when there is none.
    template <class T>
    T* GetViewLogic() const {
        const auto found = m_ViewLogicMap.find(typeid(T));
        return found == m_ViewLogicMap.end() ? nullptr : static_cast<T*>(found->second.get());
    }

  private:
    std::map<std::type_index, std::unique_ptr<BattleViewLogicBase>> m_ViewLogicMap;
};
