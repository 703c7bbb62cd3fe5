#include "ui/widgets/player_head_item.h"

#include "config/tables/avatar_conf.h"
#include "core/utils/ui_const.h"
#include "data/player_helper.h"
#include "engine/scene/component_type.h"
#include "match/actors/actor_info.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(PlayerHeadItem);

void PlayerHeadItem::Init(const AvatarData& avatar) {
    avatar.avatar.empty() ? InitById(avatar.avatarId) : InitByUrl(avatar.avatar);
}

void PlayerHeadItem::InitById(int avatarId) {
    if (const Configs::AvatarConf* const row = AvatarConfManager::Get(avatarId))
        InitByUrl(fmt::format("{}/ui_textures/ui_avatar/{}.png", UIConst::TEXTURE_ROOT, row->Icon));
}

void PlayerHeadItem::InitByUrl(const std::string& url) {
    if (url.starts_with("http")) return UIRawImage->SetPath(url);
    UIRawImage->Reset();
    UIMgr::SetSprite(*ImgHead, url);
}

void PlayerHeadItem::InitSelf() {
    Init(PlayerHelper::GetSelfAvatar());
}
