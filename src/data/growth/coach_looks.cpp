/*
 * Turns coach IDs, quality grades and names into image paths, names and colours. The paths are
 * only put together by TexturePath(); whether the image exists is not checked. Some images exist
 * per quality grade and others per colour band, which ColorBandOf() derives from the grade, so the
 * two numbers must not be mixed up.
 */
#include "data/growth/coach_looks.h"

#include <fmt/format.h>

#include "config/tables/coach_quality.h"
#include "core/utils/ui_const.h"
#include "engine/scene/color_text.h"
#include "engine/scene/math.h"
#include "engine/tasks/log.h"

namespace {

// Returns the path of an image in the folder ui_textures. The name or number replaces {} in the
// path.
template <class Name>
std::string TexturePath(fmt::format_string<const Name&> path, const Name& name) {
    // The path must be a literal with a placeholder that fits the type of `name`, because fmt
    // checks it when compiling.
    return UIConst::TEXTURE_ROOT + "/ui_textures/" + fmt::format(path, name);
}

// Quality grades 1 and 2 share their icon, background and colour, and so do 3 and 4, and so on.
int ColorBandOf(int quality) {
    // The integer division rounds down: 1 and 2 give (1 + 1) / 2 = 1 and (2 + 1) / 2 = 1, while 3
    // and 4 give 2, and 5 gives 3.
    return (quality + 1) / 2;
}

}  // namespace

std::string CoachLooks::GetIcon(int id) {
    return TexturePath("icon_coach/Instructor_img_{}.png", id);
}
std::string CoachLooks::GetBodyPath(int coachId) {
    return TexturePath("img_coach/img_coach_{}.png", coachId);
}
std::string CoachLooks::GetCoachAvatarIcon(int coachId) {
    return TexturePath("avatar_coach_square/avatar_coach_square_{}.png", coachId);
}
std::string CoachLooks::GetCoachInGameIcon(int coachId) {
    return TexturePath("skill_coach/skill_coach_{}.png", coachId);
}

std::string CoachLooks::GetRareBgIcon(int rare) {
    return TexturePath("UI_Instructor/instructor/Instructor_img_card_{}.png", rare);
}
std::string CoachLooks::GetRareGetBgIcon(int rare) {
    return TexturePath("UI_Instructor/Instructor_img_Get_{}.png", rare);
}
std::string CoachLooks::GetRareNameImg(int quality) {
    return TexturePath("UI_Instructor/instructor/Instructor_txt_{}.png", quality);
}
std::string CoachLooks::GetRareIcon(int rare) {
    engine::Log::Error("Coach", "过时路径");
    return TexturePath("UI_Instructor/Instructor_txt_{}.png", rare);
}
std::string CoachLooks::GetCoachRareIcon(int quality) {
    // The number in the file name is the band: quality 5 leads to icon_coach_quality_3.png.
    return TexturePath("icon_coach_quality/icon_coach_quality_{}.png", ColorBandOf(quality));
}
std::string CoachLooks::GetCoachRecruitRareIcon(int quality) {
    // Uses the grade itself, unlike GetCoachRareIcon(), so each quality has its own image.
    return TexturePath("UI_Instructor/instructor/ui_coach_ainmation_txet_{}.png", quality);
}
std::string CoachLooks::GetCoachInGameQualityBg(int quality) {
    return TexturePath("ui_game/ui_game_coachskill_head_{}.png", ColorBandOf(quality));
}
std::string CoachLooks::GetAnimCardSprite(int quality) {
    // There are only three cards: grades 1 and 2 are blue, 3 and 4 purple, and everything else
    // gold, including grades above 6.
    const int band = ColorBandOf(quality);
    return TexturePath("coach_animation/Animation_Coach_{}.png",
                       std::string_view(band == 1   ? "Blue"
                                        : band == 2 ? "Purple"
                                                    : "Gold"));
}

std::string CoachLooks::GetQualityName(int quality) {
    const Configs::CoachQuality* const row = CoachQualityManager::Get(quality);
    // A grade without a row gives an empty name.
    return row ? row->Name : std::string();
}
std::string CoachLooks::GetQualityNameColorStr(int quality) {
    // The five bands cover the grades 1 to 10. Others, such as 0 or 11, get the default colour.
    switch (ColorBandOf(quality)) {
        case 1:
            return "#76aaec";
        case 2:
            return "#ba7de5";
        case 3:
            return "#ffd02d";
        case 4:
            return "#f79c1b";
        case 5:
            return "#fa695c";
        default:
            return "#b394e9";
    }
}
engine::Color CoachLooks::GetQualityNameColor(int quality) {
    // The result of ParseColor() is used without a check, so every string that
    // GetQualityNameColorStr() returns, including the default, must be a colour that it can parse.
    return *engine::ParseColor(GetQualityNameColorStr(quality));
}

std::string CoachLooks::GetTypeIcon(int typeIndex) {
    return TexturePath("UI_Instructor/instructor/Instructor_icon_{}.png", typeIndex);
}
std::string CoachLooks::GetSkillIcon(std::string_view skillName) {
    return TexturePath("UI_Skill/{}.png", skillName);
}
std::string CoachLooks::GetTrainIcon(std::string_view icon) {
    return TexturePath("UI_Instructor/instructor/{}.png", icon);
}
