// Sends requests to the SDK's servers through the native HttpManager. If the server refuses a
// token, the token is renewed and the request is sent once more; requests that are refused at the
// same time share one renewal. A request with a token fails if another account has logged in since
// it was sent.
#pragma once

#include <map>

#include "engine/device/native.h"
#include "engine/tasks/task.h"
#include "sdk/core/services.h"

namespace sdk {

class NetworkService : public IRegisterNetwork {
  public:
    void Setup() override;

    // Returns the JSON that HttpManager::SendRequest() expects.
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
    std::map<std::string, std::vector<PendingRequest>>
        waitingForToken_;  // wait for a new token, by account
};

}  // namespace sdk
