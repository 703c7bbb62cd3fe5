// Finds translations in the config table Language by key. Returns the key if there is none.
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
