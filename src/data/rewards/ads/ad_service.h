// Requests tokens for advertisements from the server, and sends analytics events about
// advertisements.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "data/rewards/ads/ad_platform.h"
#include "engine/tasks/task.h"

class AdService {
  public:
    enum Status { Closed = 0, Seen = 1, Requested = 2 };

    explicit AdService(std::shared_ptr<IAdPlatform> platform);

    // Requests the token with which the player can claim the reward of an advertisement. Returns an
    // empty string if the server refuses, and nothing if it does not respond.
    static engine::Task<std::optional<std::string>> GetAdToken();
    static void ReportAdClickEvent(const std::string& description, Status status,
                                   std::int64_t watchTime = 0);
    void TrackAdShowEvent(const std::string& adType, const std::string& adUnitId) const {
        adPlatform_->TrackAdShowEvent(adType, adUnitId);
    }

  private:
    std::shared_ptr<IAdPlatform> adPlatform_;
};
