// The network module of the SDK. Sends requests to the SDK's servers through the native class
// HttpManager.
//
// If the server rejects a request because the login token has expired (status 401), the module
// refreshes the token and sends the request once more. Requests that are rejected at the same time
// share one refresh. A request with a token fails if another account has logged in meanwhile.
#pragma once

#include <map>

#include "engine/device/native.h"
#include "engine/tasks/task.h"
#include "sdk/core/services.h"

namespace sdk {

class NetworkService : public IRegisterNetwork {
  public:
    void Setup() override;

    // Returns the request as JSON, in the format that HttpManager::SendRequest() expects.
    std::string Envelope(const TovikRequest& request) const;

  protected:
    void SendRequest(std::shared_ptr<TovikRequest> request, RequestCallbacks callbacks) override;

  private:
    struct PendingRequest {
        std::shared_ptr<TovikRequest> request;
        RequestCallbacks callbacks;
    };

    static ModelInnerToken Token();  // empty if no player is logged in
    void OnResponse(const PendingRequest& pending, const ModelInnerToken& token,
                    const TovikResponse& response);
    engine::Task<> RefreshToken(std::string account);

    engine::NativeObject httpManager_;
    engine::HttpHeaders globalHeaders_;
    // Requests to send again once their account has a new token. The key is the account.
    std::map<std::string, std::vector<PendingRequest>> waitingForToken_;
};

}  // namespace sdk
