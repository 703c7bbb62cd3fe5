// The panel in which the player selects an avatar.
#include "common/share.common.pb.h"
#include "config/tables/avatar_conf.h"
#include "config/tables/item_conf.h"
#include "data/items_data.h"
#include "data/player_helper.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "match/actors/actor_info.h"
#include "ui/lobby/profile/look_setting.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/player_head_item.h"

namespace {

// Supplies the shared look window with avatars. GetLooks joins the avatar table with the list of
// owned avatars, while Worn and Wear give access to the current avatar and the request that
// changes it. Sorting, selection and the display of the remaining time stay in the base class.
class UIPlayerAvatarSettingItem : public LookCell<PlayerHeadItem> {};
COMPONENT(UIPlayerAvatarSettingItem);

struct UIPlayerAvatarSettingProperties
    : LookSettingProperties<PlayerHeadItem, UIPlayerAvatarSettingItem> {};

class UIPlayerAvatarSettingPanel
    : public LookSettingPanel<UIPlayerAvatarSetting, PlayerHeadItem, UIPlayerAvatarSettingItem,
                              UIPlayerAvatarSettingProperties> {
    engine::Task<std::vector<Look>> GetLooks() override {
        const auto owned = co_await UserDatas::GetAvatarsReq();
        std::vector<Look> looks;
        AvatarConfManager::ForEach([&](const Configs::AvatarConf* row) {
            Look look{.id = row->Id, .name = row->Name, .howToGet = row->GetDescription};
            // An avatar missing from the owned list stays in the result with isHas false, so the
            // grid can show it as locked.
            FillOwned(look, owned, &UserDatas::AvatarData::avatarid);
            const auto* item = ItemsData::FindItem(Configs::SysItemType::Avatar, row->Id);
            // Without an item the quality is 0. Among positive qualities, this sorts an owned
            // avatar behind the other owned ones, but an avatar not owned ahead of its group.
            look.quality = item ? item->Quality : 0;
            looks.push_back(std::move(look));
        });
        UIUtils::ReportEnterEvent("12.1、头像");
        co_return looks;
    }
    int Worn() const override { return PlayerHelper::GetSelfAvatar().avatarId; }
    engine::Task<> Wear(int id) override { co_await Datas().userData->SetAvatarRsp(id); }
};
PANEL(UIPlayerAvatarSettingPanel, Show);

}  // namespace
