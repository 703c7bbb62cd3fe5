// The register of the SDK's modules. A module finds another one by its interface (services.h):
//
//   if (auto* account = ModuleRegister::Find<IRegisterAccountService>()) account->InnerToken();
//
// The result is null if the build does not contain the module. Modules must be registered before
// the SDK is started (tovik_initializer.h).
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/tasks/life.h"

namespace sdk {

class ITovikModule : public engine::Owner {
  public:
    virtual std::string Identifier() const = 0;
    virtual int Level() const = 0;  // modules with a higher level are set up first
    virtual void Setup() {}
};

class ModuleRegister {
  public:
    static ModuleRegister& Service();

    // Ignores a module whose identifier is already registered. Does not take ownership.
    void Register(ITovikModule& module);
    void UnRegister(std::string_view identifier);
    ITovikModule* Get(std::string_view identifier) const;

    template <class Interface>
    static Interface* Find() {
        return dynamic_cast<Interface*>(Service().Get(Interface::IDENTIFIER));
    }

    // Sets up all modules, then posts NotificationSdkKeys::Initialize. Later calls do nothing.
    void Setup();
    bool SetupDone() const { return setup_; }

  private:
    std::vector<engine::Ref<ITovikModule>> registered_;
    bool setup_ = false;
};

}  // namespace sdk
