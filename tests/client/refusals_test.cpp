// Tests when the player sees a message about a refused request: after a tap, but not when a page
// updates itself.
#include "core/automatic_action.h"
#include "data/email_data.h"
#include "data/match/rank_data.h"
#include "data/match/specialty_helper.h"
#include "data/rewards/shop_datas.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

class RefusalsTest : public LobbyTest {
  protected:
    static constexpr const char* Message = "没有成功，请稍后再试";
};

TEST_F(RefusalsTest, APageInformsThePlayerWhenItOpensButNotWhenANewDayBegins) {
    SpecialtyHelper& drills = SpecialtyHelper::Instance();
    player.itemDatas->uiCache.getMoreItemId = ItemConfManager::coinID;
    const std::pair<const char*, std::function<void()>> pages[] = {
        {"the store", [] { UIStore::Open(); }},
        {"the recruitment", [] { UICoachRecruit::Open(); }},
        {"the duels", [&] { player.rankData->GetRankBeyond([] { UIRank::Open(); }); }},
        {"the leaderboard", [] { UIRankingList::Open(); }},
        {"the mails", [&] { player.emailData->GetEmailList(); }},
        {"the drills", [&] { drills.OpenUISpecialty(); }},
        {"the shop of the drills", [&] { drills.OpenShopView(); }},
        {"how to get an item", [] { UiMore::Open(); }},
    };
    for (const auto& [name, open] : pages) {
        SCOPED_TRACE(name);
        SimulateFaults("");
        open();
        Run(1);
        TakeRequests();
        SimulateFaults("code 102");
        BeginDay();
        Run(2);
        EXPECT_NE(TakeRequests(), "") << "the page must update itself";
        EXPECT_EQ(TakeFailures(), "");
        open();
        Run(2);
        EXPECT_EQ(TakeFailures(), Message);
    }
}

TEST_F(RefusalsTest, AQueuedRequestRemembersWhoHasCausedIt) {
    SimulateFaults("code 102 delay 100");
    const auto ask = [&] { player.shopDatas->RefreshTitleGrid({}); };
    ask();
    {
        const AutomaticAction action;
        ask();
    }
    Run(1);
    EXPECT_EQ(TakeFailures(), Message);
}

}  // namespace
