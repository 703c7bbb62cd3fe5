// Asks whether the player wants to change region, because the server has detected another one.
#include "core/events/dispatch.h"
#include "core/events/rank_events.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "engine/ui/text.h"
#include "gameserver/share.pb.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

namespace {

struct uichangetipsProperties : UIViewProperties {
    NODES(engine::Text, Tips);
    NODES(engine::Button, submitBtn, closeBtn, ContinueBtn);
};

class uichangetipsPanel : public UIViewBehaviour<uichangetips, uichangetipsProperties> {
    void Bind() override {
        // Each button sends an answer to the server, and only submitBtn agrees to the change. The
        // panel stays open until the response arrives, and Leave() then does the rest for both
        // answers.
        const auto response = [this](const engine::Ref<engine::Button>& button, bool change) {
            BindingClick(button, Sfx::General, [this, change] {
                Datas().rankData->ChangeRegionReq(change, [this, life = WhileOpen()] {
                    if (!life.Ended()) Leave();
                });
            });
        };
        response(Nodes().submitBtn, true);
        response(Nodes().closeBtn, false);
        response(Nodes().ContinueBtn, false);
    }
    void Internal_Initialize() override {
        HoldNotices();
        const auto& known = Datas().rankData->allRankData.CountryRankData.regionData;
        const Share::RegionData location = known ? *known : Share::RegionData();
        // If province and city have the same name, it is shown once: 【上海市】 and not 【上海市】【上海市】.
        Nodes().Tips->text =
            location.province() == location.city()
                ? fmt::format("检测到您的地区变更至【{}】是否变更至此地区？", location.province())
                : fmt::format("检测到您的地区变更至【{}】【{}】是否变更至此地区？",
                              location.province(), location.city());
    }
    // Clears the leaderboards, because they depend on the region.
    void Leave() {
        Close();
        UITips::Show("本周地区变更次数已消耗");
        Datas().rankData->ClearRegionDataRankItem();
        // Must come between clearing the data and the event. The leaderboards may already show
        // Nation, and RefreshListType() ignores a type that hasn't changed. After the reset the
        // event loads them again.
        UIRankingList::ClearRankingType();
        Dispatch(EventsDef::ON_RANK_LIST_TYPE_SELECT, RankListType::Nation);
    }
};
PANEL(uichangetipsPanel);

}  // namespace
