// The translation module of the SDK. Loads the texts of the SDK's pages and messages from the
// tables in TSDK/Localization. Uses the language of the device unless the game sets another.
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
    std::map<std::string, std::string> localizedStrings_;  // key: "identifier#language code"
    std::optional<engine::SystemLanguage> current_;        // empty: the device's language
};

struct TovikLocalization {
    static void SetLanguage(engine::SystemLanguage language);
};

}  // namespace sdk
