/*
 * Supplies names and pictures for opponents. Names come from a text file with one name per line,
 * and pictures from the avatar table, with robot portraits as a fallback. The names arrive through
 * a load callback, so a request that finds none starts the loading again and may still return
 * nothing.
 */
#include "data/user_info_creator.h"

#include <algorithm>

#include "assets/assets_manager.h"
#include "config/tables/avatar_conf.h"
#include "config/tables/robot_numeric_conf.h"
#include "core/utils/ui_const.h"
#include "data/match/battle_helper.h"
#include "engine/tasks/random.h"

void UserInfoCreator::Init() {
    AssetsManager::Load(this, "AssetRaw/Config/txt/AINickName.txt",
                        [this](const std::string& text) {
                            // Init() can run again while an earlier load is pending, so the list
                            // is cleared to keep names from being added twice.
                            nameList_.clear();
                            for (std::size_t from = 0, to = 0; from < text.size(); from = to + 1) {
                                to = std::min(text.find_first_of("\r\n", from), text.size());
                                // Skips empty pieces, such as the one between \r and \n.
                                if (to > from) nameList_.push_back(text.substr(from, to - from));
                            }
                        });
}

std::string UserInfoCreator::GenRandomName() {
    if (nameList_.empty()) Init();
    if (nameList_.empty()) return "";
    return nameList_[engine::Random::Range(0, static_cast<int>(nameList_.size()))];
}

std::string UserInfoCreator::GenRandomAvatarUrl() {
    return GetAvatarUrl(engine::Random::Range(1, std::max(2, AvatarConfManager::GetLength())));
}

std::string UserInfoCreator::GetAvatarUrl(int avatarId) {
    const Configs::AvatarConf* row = AvatarConfManager::Get(avatarId);
    if (!row) {
        // Opponents in duels are robots, whose avatar IDs name portraits.
        bool isRobot = false;
        // Returning true ends the search, so isRobot keeps the match.
        RobotNumericConfManager::ForEach([&](const Configs::RobotNumericConf* robot) {
            return isRobot = robot->AvatarId == avatarId;
        });
        if (isRobot) return RobotHelper::GetRobotIconPathForAvatar(avatarId);
        row = AvatarConfManager::Get(1);
    }
    return row ? UIConst::TEXTURE_ROOT + "/ui_textures/ui_avatar/" + row->Icon + ".png" : "";
}
