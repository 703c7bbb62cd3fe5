#include "ui/widgets/player_head_item.h"

#include "config/tables/avatar_conf.h"
#include "core/utils/ui_const.h"
#include "data/player_helper.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "match/actors/actor_info.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(PlayerHeadItem);

namespace {

std::string PathOf(const std::string& icon) {
    return fmt::format("{}/ui_textures/ui_avatar/{}.png", UIConst::TEXTURE_ROOT, icon);
}

}  // namespace

void PlayerHeadItem::Init(const AvatarData& avatar) {
    avatar.avatar.empty() ? InitById(avatar.avatarId) : InitByUrl(avatar.avatar);
}

void PlayerHeadItem::InitPlayer(const ActorInfo& player) {
    player.headUrl.empty() ? Init(player.avatarData) : InitByUrl(player.headUrl);
}

// Shows a neutral avatar if the id is unknown.
void PlayerHeadItem::InitById(int avatarId) {
    const Configs::AvatarConf* const row = AvatarConfManager::Get(avatarId);
    InitByUrl(PathOf(row ? row->Icon : "nobody"));
}

void PlayerHeadItem::InitByUrl(const std::string& url) {
    if (url.starts_with("http")) {
        // The previous player's avatar must not stay visible while the new one loads, or if it
        // can't be loaded.
        if (url != UIRawImage->Path()) InitById(0);
        return UIRawImage->SetPath(url);
    }
    // Paths can come from other players, so they must not leave the folder of textures.
    if (!url.starts_with(UIConst::TEXTURE_ROOT + "/") || url.find("..") != std::string::npos) {
        engine::Log::Warning("UI", "invalid path of an avatar: {} (expected a URL or a path in {})",
                             url, UIConst::TEXTURE_ROOT);
        return InitById(0);
    }
    UIRawImage->Reset();
    UIMgr::SetSprite(*ImgHead, url, PathOf("nobody"));
}

void PlayerHeadItem::InitSelf() {
    Init(PlayerHelper::GetSelfAvatar());
}
