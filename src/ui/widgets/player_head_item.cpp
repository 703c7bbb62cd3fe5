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

// Without one of the known faces it is nobody's.
void PlayerHeadItem::InitById(int avatarId) {
    const Configs::AvatarConf* const row = AvatarConfManager::Get(avatarId);
    InitByUrl(PathOf(row ? row->Icon : "nobody"));
}

void PlayerHeadItem::InitByUrl(const std::string& url) {
    if (url.starts_with("http")) {
        // Until it has come, and if it never does, the face that was here is not his.
        if (url != UIRawImage->Path()) InitById(0);
        return UIRawImage->SetPath(url);
    }
    // Other players' pictures come from outside: they may name nothing else of the package.
    if (!url.starts_with(UIConst::TEXTURE_ROOT + "/") || url.find("..") != std::string::npos) {
        engine::Log::Warning("UI", "no picture of a player: {}", url);
        return InitById(0);
    }
    UIRawImage->Reset();
    UIMgr::SetSprite(*ImgHead, url, PathOf("nobody"));
}

void PlayerHeadItem::InitSelf() {
    Init(PlayerHelper::GetSelfAvatar());
}
