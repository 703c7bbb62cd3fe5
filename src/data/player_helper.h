// Short questions about the player.
#pragma once

#include <string>

#include "config/tables/enums.h"

namespace Configs {
struct AttributeLevel;
}

struct AvatarData;

// What somebody wrote, with a picture from the web in the middle. Without one all stands before it.
struct TextWithPicture {
    std::string before, url, after;
};

struct PlayerHelper {
    static bool IsPlayerSelectedSex();
    static bool IsPlayerFemaleSex();
    static int GetModifyNickNameCount();  // what the next renaming costs
    static AvatarData GetSelfAvatar();
    static int GetSelfTitleId();              // 1: none in particular
    static std::string GetLevelName(int lv);  // of the first, when there is no such level
    // The range in which that value lies, with its name; null when there is none.
    static const Configs::AttributeLevel* GetAttributeLevel(Configs::Attribute type, int value);
    static TextWithPicture TryGetPngHttpUrl(const std::string& content);
};
