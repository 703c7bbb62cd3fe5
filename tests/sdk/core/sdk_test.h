// Fixture for tests of the SDK. Registers its modules. StartSdk() starts them.
#pragma once

#include "sdk/core/services.h"
#include "sdk/core/tovik_initializer.h"
#include "support/online_test.h"

class SdkTest : public OnlineTest {
  protected:
    SdkTest() { sdk::TovikInitializer::PreLoadRuntimeServiceModule(); }

    static void StartSdk(sdk::TovikConfiguration configuration = {.AppID = "1001"}) {
        sdk::TovikInitializer::Start(std::move(configuration));
    }
};
