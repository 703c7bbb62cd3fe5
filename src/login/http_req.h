// What the player writes to the makers of the game.
//
//   App::Instance->httpReq->SendFeedback("...");
#pragma once

#include <string>

#include "engine/net/http.h"

class HttpReq : public engine::Owner {
  public:
    // A toast tells the player how it went.
    void SendFeedback(const std::string& feedbackMsg);

  private:
    void OnFeedbackResp(const engine::HttpResponse& response) const;

    std::string url_;
};
