// Sends feedback from the player to the game service.
//
//   App::Instance->httpReq->SendFeedback("...");
#pragma once

#include <string>

#include "engine/net/http.h"

class HttpReq : public engine::Owner {
  public:
    // Shows a short message when the feedback was sent or has failed.
    void SendFeedback(const std::string& feedbackMsg);

  private:
    void OnFeedbackResp(const engine::HttpResponse& response) const;

    std::string url_;
};
