/*
 * Holds the player's chest progress and routes reward notifications to the right panels. The
 * progress comes from the login snapshot and from the responses to opening chests, and the red
 * point is refreshed after each of these. The contents of a chest do not come with the response:
 * they arrive through ON_REWARD_RSP, where the way field decides which panel shows them.
 */
#include "data/rewards/chest_data.h"

#include <fmt/format.h>

#include "config/tables/item_conf.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "core/utils/ui_const.h"
#include "data/items_data.h"
#include "gameserver/box.h"
#include "gameserver/box.pb.h"
#include "gameserver/player.pb.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"

static PlayerBox FromServer(const Share::PlayerBox& box) {
    return {box.lv(), box.exp(), box.score(), box.score_box()};
}

void ChestData::OnLogin() {
    Events().Register(EventsDef::ON_REWARD_RSP, this, &ChestData::OnReward);
}

void ChestData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_playerbox()) data = FromServer(snapshot.playerbox());
    UIMain::RefreshChestRedPoint();
}

void ChestData::OpenBoxReq(int boxId, int num, std::function<void(bool)> openBoxRsp) {
    AskForAnyResponse(Server().Box().OpenBox(boxId, num),
                      [this, openBoxRsp = std::move(openBoxRsp)](const Box::OpenBoxRsp& response) {
                          // Copied before the new data arrives, so the two can be compared. If the
                          // response has no data, both are equal afterwards.
                          prevData = data;
                          if (response.has_data()) data = FromServer(response.data());
                          // Runs after the update, so the callback can already read the new
                          // progress. Code{} is the zero value, which means success.
                          if (openBoxRsp) openBoxRsp(response.code() == Code{});
                          UIMain::RefreshChestRedPoint();
                      });
}

void ChestData::OpenPointsBox(Done openPointsBoxRsp) {
    AskForAnyResponse(Server().Box().OpenPointsBox(),
                      [this, openPointsBoxRsp = std::move(openPointsBoxRsp)](
                          const Box::OpenPointsBoxRsp& response) {
                          // Unlike OpenBoxReq, this leaves prevData untouched.
                          if (response.has_data()) data = FromServer(response.data());
                          if (openPointsBoxRsp) openPointsBoxRsp();
                          UIMain::RefreshChestRedPoint();
                      });
}

void ChestData::SetChestDisabledIcon(engine::Image& image, int itemId) {
    UIMgr::SetSprite(image, fmt::format("{}/ui_textures/item_tex/item{}_Disabled.png",
                                        UIConst::TEXTURE_ROOT, itemId));
}

// Shows the rewards from chests and from signing in. UserDatas shows all other rewards.
void ChestData::OnReward(const Player::NotifyReward& notify) {
    const std::string& way = notify.way();
    if (way == "open_box" || way == "open_points_box") {
        // Filled before the panels are called, so that they find the new contents.
        rewardItems = ItemsData::ConvertToReawrd(notify.rewards());
        UIChest::OnReward(notify);
        if (way == "open_box") UIUnboxing::OnReward();
    } else if (way == "seven_sign") {
        // Stays 0 if no reward is an equipment fragment. If there are several, the last one wins,
        // and items missing from the table are skipped.
        int equipId = 0;
        for (const auto& reward : notify.rewards())
            if (const Configs::ItemConf* item = ItemConfManager::Get(reward.id());
                item && item->ItemType == Configs::SysItemType::EquipFragment)
                equipId = item->Value;
        // The ID is captured by value, because the callback may run after this function has
        // returned.
        if (equipId != 0) UIEquipObtain::Open([equipId] { UIEquipObtain::ShowGetEquip(equipId); });
    }
}
