// Starts the SDK:
//
//   TovikInitializer::PreLoadRuntimeServiceModule();  // at program start, like other modules
//   TovikPrivacy::Initialize(...);                    // agreement.h: before anything is sent
//   TovikInitializer::Start({.AppID = "1001"});       // when the player has agreed
//
// Start() sets up all modules and posts NotificationSdkKeys::Initialize.
#pragma once

#include "sdk/core/configuration.h"

namespace sdk {

class TovikInitializer {
  public:
    static constexpr const char* Version = "2.6.1";

    static void PreLoadRuntimeServiceModule();
    static void Start(TovikConfiguration configuration);

    // DebugLog() switches the core's logger. DebugLogAll() is the default for loggers created
    // later, and switches the info messages of the native log.
    static bool DebugLog();
    static void SetDebugLog(bool enable);
    static bool DebugLogAll();
    static void SetDebugLogAll(bool enable);
};

}  // namespace sdk
