// The one door to the maker's services: makes the envelope of a request, hands it to the device's
// side and reads the answer. A token that the server refuses is renewed once and the request sent
// again; requests that are refused together share one renewal.
#pragma once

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

    std::string Token() const;
    void OnResponse(const Refused& sent, const std::string& token, const TovikResponse& response);
    engine::Task<> RefreshToken();

    engine::NativeObject httpManager_;
    engine::HttpHeaders globalHeaders_;
    std::vector<Refused> refused_;  // wait for the token that is being renewed
};

}  // namespace sdk
