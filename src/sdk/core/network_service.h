// The one door to the maker's services: makes the envelope of a request, hands it to the device's
// side and reads the answer. A token that the server refuses is renewed once and the request sent
// again; requests that are refused together share one renewal. A request belongs to the account
// that made it, and never goes out or ends well for another.
#pragma once

#include <map>

#include "engine/device/native.h"
#include "engine/tasks/task.h"
#include "sdk/core/services.h"

namespace sdk {

class NetworkService : public IRegisterNetwork {
  public:
    void Setup() override;

    // What the device's side is given, as JSON.
    std::string Envelope(const TovikRequest& request) const;

  protected:
    void SendRequest(std::shared_ptr<TovikRequest> request, Answered answered) override;

  private:
    struct Refused {
        std::shared_ptr<TovikRequest> request;
        Answered answered;
    };

    static ModelInnerToken Token();  // empty when nobody is logged in
    void OnResponse(const Refused& sent, const ModelInnerToken& token,
                    const TovikResponse& response);
    engine::Task<> RefreshToken(std::string account);

    engine::NativeObject httpManager_;
    engine::HttpHeaders globalHeaders_;
    std::map<std::string, std::vector<Refused>> refused_;  // each account's wait for its new token
};

}  // namespace sdk
