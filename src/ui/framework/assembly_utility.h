// Finds component classes by name or by base class, for code that has to create objects of a class
// that is only known at run time. Only classes that are registered with COMPONENT(...) are found.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

class AssemblyUtility {
  public:
    using Class = engine::ComponentType;
    static constexpr const char* DefaultErrorFormat = "未找到对应实现<{0}>!!!";

    // Returns null and logs an error if there is no such class.
    static const Class* FindClassByName(const std::string& className);
    // Returns a class that is derived from Base, or null if there is none. If there are several,
    // returns the first one in alphabetical order. If there is none, logs `errorFormat`, in which
    // {0} stands for the name of Base. With an empty `errorFormat`, nothing is logged.
    template <class Base>
    static const Class* FindClassByClass(const std::string& errorFormat = {}) {
        const auto found = FindClassesByClass<Base>(errorFormat);
        return found.empty() ? nullptr : found.front();
    }
    template <class Base>
    static std::vector<const Class*> FindClassesByClass(const std::string& errorFormat = {}) {
        return Find(
            [](const engine::Component& object) {
                return dynamic_cast<const Base*>(&object) != nullptr;
            },
            engine::TypeName(typeid(Base)), errorFormat);
    }
    template <class Interface>
    static const Class* FindClassByInterface(const std::string& errorFormat = {}) {
        return FindClassByClass<Interface>(errorFormat);
    }
    template <class Interface>
    static std::vector<const Class*> FindClassesByInterface(const std::string& errorFormat = {}) {
        return FindClassesByClass<Interface>(errorFormat);
    }
    static std::unique_ptr<engine::Component> CreateInstance(const Class& classType) {
        return classType.make();
    }

  private:
    static std::vector<const Class*> Find(bool (*fits)(const engine::Component&),
                                          const std::string& base, const std::string& errorFormat);
};
