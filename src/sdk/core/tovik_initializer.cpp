#include "sdk/core/tovik_initializer.h"

#include "engine/engine.h"
#include "sdk/core/logger.h"
#include "sdk/core/platform_kit.h"

namespace sdk {
namespace {

struct State {
    bool debugLogAll = false;
};

}  // namespace

void TovikInitializer::PreLoadRuntimeServiceModule() {
    ModuleRegister::Service().Register(NativePlatformKit::Service().GetNativeInfo());
}

bool TovikInitializer::DebugLog() {
    return Logger::Core().Enable();
}
void TovikInitializer::SetDebugLog(bool enable) {
    Logger::Core().SetEnable(enable);
}

bool TovikInitializer::DebugLogAll() {
    return engine::Engine::Part<State>().debugLogAll;
}
void TovikInitializer::SetDebugLogAll(bool enable) {
    engine::Engine::Part<State>().debugLogAll = enable;
    NativePlatformKit::Service().EnableLog(enable);
}

}  // namespace sdk
