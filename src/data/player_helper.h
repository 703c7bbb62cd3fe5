// Small functions about the player's profile, and texts for the UI.
#pragma once

#include <string>

#include "config/tables/enums.h"

namespace Configs {
struct AttributeLevel;
}

struct AvatarData;

// A text that may contain the URL of an image. Without one, the whole text is in `before`.
struct TextWithPicture {
    std::string before, url, after;
};

struct PlayerHelper {
    static bool IsPlayerSelectedSex();
    static bool IsPlayerFemaleSex();
    static int GetModifyNickNameCount();  // the price of the next change of name
    static AvatarData GetSelfAvatar();
    static int GetSelfTitleId();              // 1: the default title
    static std::string GetLevelName(int lv);  // the last level's if lv is too high
    // Returns the named range of values that contains this value, or null.
    static const Configs::AttributeLevel* GetAttributeLevel(Configs::Attribute type, int value);
    static TextWithPicture TryGetPngHttpUrl(const std::string& content);
};
