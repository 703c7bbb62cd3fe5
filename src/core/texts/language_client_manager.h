// Translations from the config tables, by key. If there is none, returns the key.
#pragma once

#include <string>
#include <string_view>

enum class LanType : int { cn, en };

class LanguageClientManager {
  public:
    static LanguageClientManager& GetInstance();

    std::string GetText(const std::string& key) const;
    void SetLanType(LanType lanType) { curLan = lanType; }

    LanType curLan = LanType::cn;
};
