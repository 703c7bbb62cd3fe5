// Advertisements that pay.
#pragma once

#include <functional>
#include <string>

#include "data/data_module.h"

enum class AdType : int { Repeated, FirstGift };

class AdData : public DataModule {
  public:
    // Shows one. `success` gets the token with which the server gives what it was watched for.
    void WatchAd(AdType type, std::function<void(const std::string& token)> success,
                 std::function<void()> fail = nullptr);
};
