// The maker's help page, opened for the player who asks. It learns who he is from its address,
// which therefore never reaches a log.
//
//   TovikCustomerService::OpenUI({.CustomerId = "10001"}, {.OnFailureCallable = ...});
#pragma once

#include "sdk/core/services.h"

namespace sdk {

struct CustomerInfo {
    std::string CustomerId = "";  // in the game
    std::string CustomerName = "";
    std::string CustomerAppName = engine::SystemInfo::AppName();
};

struct CustomerResponse {
    std::string Url;
};
RECORD_NAMES(CustomerResponse, (Url, "url"))

struct TovikCustomerService {
    static constexpr const char* Version = "2.6.0";
    // When somebody posts it, the page opens for no player in particular.
    static constexpr const char* OPEN_MESSAGE = "SDK.OpenContactUs.Message";

    // Throws before the SDK is started.
    static void OpenUI(const CustomerInfo& info, const ResultCallable<>& callable = {});
};

class CustomerServiceModule : public ITovikModule {
  public:
    std::string Identifier() const override { return "SDK.TovikCustomerService"; }
    int Level() const override { return 1; }
    void Setup() override;

    void OpenWebUI(const CustomerInfo& info, const ResultCallable<>& callable);

  private:
    bool isRunning_ = false;
};

}  // namespace sdk
