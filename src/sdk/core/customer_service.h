// Opens the customer service page in the browser. The URL contains the player's login token, so
// only the part before the parameters is logged.
//
//   TovikCustomerService::OpenUI({.CustomerId = "10001"}, {.OnFailureCallable = ...});
#pragma once

#include "sdk/core/services.h"

namespace sdk {

struct CustomerInfo {
    std::string CustomerId = "";  // the player's id in the game
    std::string CustomerName = "";
    std::string CustomerAppName = engine::SystemInfo::AppName();
};

struct CustomerResponse {
    std::string Url;
};
RECORD_NAMES(CustomerResponse, (Url, "url"))

struct TovikCustomerService {
    static constexpr const char* Version = "2.6.0";
    // Other modules of the SDK can post this notification to open the page. Then the page does not
    // receive the player's id and name in the game.
    static constexpr const char* OpenMessage = "SDK.OpenContactUs.Message";

    // Throws if the SDK has not been started.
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
