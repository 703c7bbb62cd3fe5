// The texts of the SDK, from tables below TSDK/Localization, in the language of the device or the
// one that the game has set.
#pragma once

#include <map>

#include "sdk/core/services.h"

namespace sdk {

class InternalLocalization : public IRegisterLocalization {
  public:
    engine::SystemLanguage CurrentLanguage() const override;
    std::string CurrentLanguageCode() const override;
    void SetLanguage(engine::SystemLanguage language) override;
    void LoadStringsFromResources(const std::string& fileName) override;
    std::string GetLocalizedString(const std::string& identifier) const override;

  private:
    std::map<std::string, std::string> localizedStrings_;  // by identifier#code
    std::optional<engine::SystemLanguage> current_;        // once the game has set one
};

struct TovikLocalization {
    static void SetLanguage(engine::SystemLanguage language);
};

}  // namespace sdk
