// Functions about the player's profile, such as sex, avatar and title, and about texts for the UI.
#pragma once

#include <string>

#include "config/tables/enums.h"

namespace Configs {
struct AttributeLevel;
}

struct AvatarData;

// A text that is split at the URL of an image. If it contains none, the whole text is in `before`.
struct TextWithPicture {
    std::string before, url, after;
};

struct PlayerHelper {
    static bool IsPlayerSelectedSex();
    static bool IsPlayerFemaleSex();
    static int GetModifyNickNameCount();  // returns the price of the next change of name
    static AvatarData GetSelfAvatar();
    static int GetSelfTitleId();  // returns 1 for the default title
    // Returns the name of a story level. If lv is too high, returns the name of the last one.
    static std::string GetLevelName(int lv);
    // Returns the row of the table AttributeLevel whose range contains this value, or null. The row
    // gives the range a name.
    static const Configs::AttributeLevel* GetAttributeLevel(Configs::Attribute type, int value);
    static TextWithPicture TryGetPngHttpUrl(const std::string& content);
};
