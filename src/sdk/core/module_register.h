// The modules of the SDK find each other here alone, and only by the interface that they need:
//
//   if (auto* account = ModuleRegister::Find<IRegisterAccountService>()) account->InnerToken();
//
// One that is absent is a feature that this build does not have. Modules register before the SDK is
// started (tovik_initializer.h); the interfaces stand in services.h.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/tasks/life.h"

namespace sdk {

class ITovikModule : public engine::Owner {
  public:
    virtual std::string Identifier() const = 0;
    virtual int Level() const = 0;  // larger ones are set up first
    virtual void Setup() {}
};

class ModuleRegister {
  public:
    static ModuleRegister& Service();

    // The first of an identifier stays. The module belongs to whoever made it.
    void Register(ITovikModule& module);
    void UnRegister(std::string_view identifier);
    ITovikModule* Get(std::string_view identifier) const;

    template <class Interface>
    static Interface* Find() {
        return dynamic_cast<Interface*>(Service().Get(Interface::IDENTIFIER));
    }

    // Once: every module by its level, then NotificationSdkKeys::Initialize.
    void Setup();
    bool SetupDone() const { return setup_; }

  private:
    std::vector<engine::Ref<ITovikModule>> registered_;
    bool setup_ = false;
};

}  // namespace sdk
