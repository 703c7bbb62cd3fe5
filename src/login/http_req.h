// Sends feedback from the player to the game service.
//
//   App::Instance->httpReq->SendFeedback("...");
#pragma once

#include <string>

#include "engine/net/http.h"

class HttpReq : public engine::Owner {
  public:
    // A short message tells the player whether it was sent.
    void SendFeedback(const std::string& feedbackMsg);

  private:
    void OnFeedbackResp(const engine::HttpResponse& response) const;

    std::string url_;
};
