// Tests the jumps, with which panels lead the player to other pages.
#include "advanced_player_test.h"
#include "config/tables/enums.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "data/rewards/shop_datas.h"
#include "ui/panels/growth.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/tabs.h"

namespace {

// Sends the jump events that panels use and checks that the right page opens and stays open. One
// test goes through a table of events, first from the home page and then from page to page, and
// the other checks how far the shop has scrolled. Stories are skipped on the way, so a jump counts
// as successful once its condition holds.
class JumpsTest : public AdvancedPlayerTest {
  protected:
    // Without a tap, the test would fail because a panel closed before the player could read it.
    static void TapNothing() { engine::Input::Tap({1, 1}); }
    static int ChosenTab(std::string_view tabs) { return Node<UIEquip>(tabs).Get<Tabs>()->chosen; }
};

TEST_F(JumpsTest, LeadToTheirPagesFromTheHomePageAndFromEachOther) {
    // The inner tab matters only for part 1: powders need (1, 1) and bottles (1, 0). For shoes and
    // rackets the second argument is ignored.
    const auto isEquipOpen = [](int part, int consumable) {
        return UIEquip::IsOpen() && ChosenTab("parts") == part &&
               (part != 1 || ChosenTab("consumables") == consumable);
    };
    // The order matters in the second pass, where each jump starts from the page of the one
    // before. Neighboring entries lead to different pages or tabs, and the jump home follows the
    // tower, which it must close.
    const struct {
        const char* name;
        const Event<>& event;
        std::function<bool()> hasArrived;
    } jumps[] = {{"powders", EventsDef::ON_JUMP_PROTEIN_POWDER, [=] { return isEquipOpen(1, 1); }},
                 {"shoes", EventsDef::ON_JUMP_SNEAKERS, [=] { return isEquipOpen(2, 0); }},
                 {"bottles", EventsDef::ON_JUMP_BOTTLE, [=] { return isEquipOpen(1, 0); }},
                 {"rackets", EventsDef::ON_JUMP_RACKET, [=] { return isEquipOpen(0, 0); }},
                 {"coaches", EventsDef::ON_JUMP_COACH, UICoach::IsOpen},
                 {"recruitment", EventsDef::ON_JUMP_COACH_RECRUIT, UICoachRecruit::IsOpen},
                 {"outfits", EventsDef::ON_JUMP_DRESS_UP, UISkinCustom::IsOpen},
                 {"tasks", EventsDef::ON_JUMP_DAILYTASK, UITask::IsOpen},
                 {"drills", EventsDef::ON_JUMP_SPECIALIZEDTRAINING, UISpecialty::IsOpen},
                 {"tower", EventsDef::ON_JUMP_CHALLENGE, UIInfinite::IsOpen},
                 {"home", EventsDef::ON_JUMP_MAIN_INTERFACE,
                  [] { return UIMain::IsOpen() && !UIInfinite::IsOpen(); }}};
    for (const bool isFromHome : {true, false}) {
        for (const auto& [name, event, hasArrived] : jumps) {
            if (isFromHome) {
                TapNothing();
                UIBottomMenu::OnClickGameTab();
            }
            SkipStories();
            TapNothing();
            Dispatch(event);
            EXPECT_TRUE(SkipStoriesUntil(hasArrived)) << name << isFromHome;
            // A page may open and then be closed again by something that comes late, so the
            // condition is checked a second time.
            WaitFor(0.5);
            EXPECT_TRUE(hasArrived()) << name << isFromHome << ", half a second later";
        }
    }
}

TEST_F(JumpsTest, LeadToTheShopThatSellsRackets) {
    // The second round opens the shop again after it was left, when its scroll position has to be
    // set anew.
    for (const char* const time : {"first", "second"}) {
        UIBottomMenu::OnClickShopTabAndJumpToDress(Configs::FashionPart::Equip);
        ASSERT_TRUE(SkipStoriesUntil([] { return UIStore::IsOpen(); }));
        WaitFor(1);
        const float shop = UIStore::ScrollPositionOf(ShopDatas::RacketStoreConfigID);
        // If the section were at the very top, a shop that had not scrolled at all would pass the
        // next check.
        EXPECT_GT(shop, 0);
        EXPECT_EQ(Node<UIStore>("shopContentRect").Get<engine::Rectangle>()->anchoredPosition.y,
                  shop)
            << time;
        UIBottomMenu::OnClickGameTab();
        WaitFor(0.5);
    }
}

}  // namespace
