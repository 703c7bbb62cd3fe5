// Returns how panels show coaches: paths of images, names and colours.
#pragma once

#include <string>
#include <string_view>

namespace engine {
struct Color;
}

struct CoachLooks {
    // The images of one coach, by coach ID.
    static std::string GetIcon(int id);
    static std::string GetBodyPath(int coachId);
    static std::string GetCoachAvatarIcon(int coachId);
    static std::string GetCoachInGameIcon(int coachId);

    // Images, names and colours that depend on a coach's quality grade.
    static std::string GetRareBgIcon(int rare);
    static std::string GetRareGetBgIcon(int rare);
    static std::string GetRareNameImg(int quality);
    static std::string GetRareIcon(int rare);  // do not use: logs an error in each call
    static std::string GetCoachRareIcon(int quality);
    static std::string GetCoachRecruitRareIcon(int quality);
    static std::string GetCoachInGameQualityBg(int quality);
    static std::string GetAnimCardSprite(int quality);
    static std::string GetQualityName(int quality);
    static std::string GetQualityNameColorStr(int quality);
    static engine::Color GetQualityNameColor(int quality);

    static std::string GetTypeIcon(int typeIndex);
    static std::string GetSkillIcon(std::string_view skillName);
    static std::string GetTrainIcon(std::string_view icon);
};
