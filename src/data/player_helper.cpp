/*
 * Reads the player's profile from the user data and the config tables, with a fallback where a
 * value or row is missing, and finds the first image URL in a text. The profile functions read
 * Datas() at each call and store nothing. TryGetPngHttpUrl() depends only on its argument: it
 * looks for a scheme and lets FindPictureEnd() decide whether an image follows.
 */
#include "data/player_helper.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>

#include "common/share.common.pb.h"
#include "config/tables/attribute_level.h"
#include "config/tables/level_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/text/utf8.h"
#include "match/actors/actor_info.h"

// Also returns false if no sex is selected; IsPlayerSelectedSex() tells the two cases apart.
bool PlayerHelper::IsPlayerFemaleSex() {
    return Datas().userData->sexType == 0;
}

// Limits lv to the number of rows: with 50 rows, 60 gives the name of row 50. A number without a
// row falls back to row 1, and to an empty text if that is missing too.
std::string PlayerHelper::GetLevelName(int lv) {
    const Configs::LevelConf* level =
        LevelConfManager::Get(std::min(lv, LevelConfManager::GetLength()));
    if (!level) level = LevelConfManager::Get(1);
    return level ? level->LevelName : "";
}

// Both ends of a range belong to it, so a row from 1 to 10 matches 10.
const Configs::AttributeLevel* PlayerHelper::GetAttributeLevel(Configs::Attribute type, int value) {
    const Configs::AttributeLevel* found = nullptr;
    AttributeLevelManager::ForEach([&](const Configs::AttributeLevel* row) {
        const bool isMatch = row->AttributeId == static_cast<int>(type) &&
                             row->AttributeMin <= value && value <= row->AttributeMax;
        if (isMatch) found = row;
        return isMatch;
    });
    return found;
}

bool PlayerHelper::IsPlayerSelectedSex() {
    const int sex = Datas().userData->sexType;
    return sex == 0 || sex == 1;
}

AvatarData PlayerHelper::GetSelfAvatar() {
    const auto& avatar = Datas().userData->avatarData;
    return avatar ? AvatarData{avatar->avatar(), avatar->avatarid()} : AvatarData();
}

int PlayerHelper::GetSelfTitleId() {
    const auto& title = Datas().userData->titleData;
    return title ? title->title() : 1;
}

int PlayerHelper::GetModifyNickNameCount() {
    const auto* const rules = NormalConstParameterManager::Get(1);
    // An empty list must return here, because `last` would be -1 and std::clamp needs a lower
    // bound that is not above the upper one.
    if (!rules || rules->ChangenameCost.empty()) return 0;
    const auto last = std::ssize(rules->ChangenameCost) - 1;
    // Further changes cost as much as the last entry: with the prices 0, 100 and 200, the first
    // change costs 0, the second 100 and the sixth 200.
    const auto times = std::clamp<std::ptrdiff_t>(Datas().userData->modifyNickNameTimes, 0, last);
    return rules->ChangenameCost[static_cast<std::size_t>(times)];
}

namespace {

constexpr std::string_view PictureSuffixes[] = {"png", "jpg",  "jpeg", "gif",  "bmp", "tiff",
                                                "ico", "webp", "svg",  "heic", "heif"};

bool IsWordCharacter(char c) {
    // The cast is needed because std::isalnum is undefined for negative values, which the bytes of
    // non-ASCII characters can have.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

// Returns the end of the URL whose host name begins at `start`. Returns npos if the URL does not
// end like the name of an image file.
std::size_t FindPictureEnd(std::string_view text, std::size_t start) {
    std::string_view rest = text.substr(start);
    while (!rest.empty()) {
        const bool isFirst = rest.size() == text.size() - start;
        const char32_t character = engine::TakeCharacter(rest);
        if (engine::IsSpace(character) || character == '\'' || character == '"') break;
        if (character != '.' || isFirst) continue;
        // Here `rest` begins after the dot. In "a.com/b.png?x=1" the first dot matches no suffix,
        // and the second gives an end right after "png". The suffix must not run on into a longer
        // word, so ".pngs" doesn't count.
        for (const std::string_view suffix : PictureSuffixes)
            if (boost::istarts_with(rest, suffix) &&
                (rest.size() == suffix.size() || !IsWordCharacter(rest[suffix.size()])))
                return text.size() - rest.size() + suffix.size();
    }
    return text.npos;
}

}  // namespace

TextWithPicture PlayerHelper::TryGetPngHttpUrl(const std::string& content) {
    const std::string_view text = content;
    for (std::size_t start = 0; start < text.size(); ++start) {
        for (const std::string_view scheme : {"http://", "https://"}) {
            if (!boost::istarts_with(text.substr(start), scheme)) continue;
            const std::size_t end = FindPictureEnd(text, start + scheme.size());
            if (end != text.npos)
                return {content.substr(0, start), content.substr(start, end - start),
                        content.substr(end)};
        }
    }
    return {.before = content};
}
