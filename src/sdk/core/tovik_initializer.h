// Starts the SDK, which logs players in to the account service:
//
//   TovikInitializer::PreLoadRuntimeServiceModule();  // at program start, like other modules
//   TovikPrivacy::Initialize(...);                    // agreement.h: before anything is sent
//   TovikInitializer::Start({.AppID = "1001"});       // when the player has agreed
//
// Start() sets up all modules and then posts the notification NotificationSdkKeys::Initialize.
#pragma once

#include "sdk/core/configuration.h"

namespace sdk {

class TovikInitializer {
  public:
    static constexpr const char* Version = "2.6.1";

    static void PreLoadRuntimeServiceModule();
    static void Start(TovikConfiguration configuration);

    // Return and set whether the core modules (sdk/core) write to the log.
    static bool DebugLog();
    static void SetDebugLog(bool enable);

    // Return and set whether new loggers are enabled when they are created. Also sets whether the
    // native log writes messages of the level Info.
    static bool DebugLogAll();
    static void SetDebugLogAll(bool enable);
};

}  // namespace sdk
