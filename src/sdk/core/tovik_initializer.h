// Starts the SDK:
//
//   TovikInitializer::PreLoadRuntimeServiceModule();   // with the program; other rooms add theirs
//   TovikPrivacy::Initialize(...)                      // agreement/: before anything is sent
//   TovikInitializer::Start({.AppID = "1001"});        // once the player has agreed
//
// After it every module is set up, and NotificationSdkKeys::Initialize was posted.
#pragma once

#include "sdk/core/configuration.h"

namespace sdk {

class TovikInitializer {
  public:
    static constexpr const char* Version = "2.6.1";

    static void PreLoadRuntimeServiceModule();
    static void Start(TovikConfiguration configuration);

    // The core's own log, and whether loggers that do not exist yet begin switched on.
    static bool DebugLog();
    static void SetDebugLog(bool enable);
    static bool DebugLogAll();
    static void SetDebugLogAll(bool enable);
};

}  // namespace sdk
