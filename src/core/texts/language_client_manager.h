// Texts of the game's tables by key, in the player's language. A missing text shows its key.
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
