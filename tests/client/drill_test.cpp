// Tests drills (the training mode): plays one from the lobby to its result, by taps and swipes.
#include "advanced_player_test.h"
#include "data/match/specialty_helper.h"
#include "engine/ui/text.h"
#include "match/rally/game_logic.h"
#include "ui/panels/rewards.h"

namespace {

class DrillTest : public AdvancedPlayerTest {
  protected:
    // Starts a drill from its page, which must be open or about to open. A failed ASSERT here
    // leaves only this method, and the calling test goes on.
    void Begin() const {
        ASSERT_TRUE(WaitFor([] { return UISpecialty::IsOpen(); }));
        engine::Input::Tap(engine::Rectangle::Of(*engine::SceneObject::FindActive("challengeBtn"))
                               ->ScreenRect()
                               .Center());
        ASSERT_TRUE(WaitFor([] { return BattleManager::GetInstance().isInBattle; }));
    }
};

TEST_F(DrillTest, DrillShowsItsResultAndReturnsToTheLobby) {
    Tap<UIMain>("trainBtn");
    Begin();
    EXPECT_FALSE(UISpecialty::IsOpen() || UIBottomMenu::IsOpen() || UiSpecialtyGame::IsOpen());
    // During a drill, the remaining time is visible.
    EXPECT_TRUE(
        WaitFor([] { return engine::SceneObject::FindActive("specialty/Time") != nullptr; }));
    PlayMatch();
    ASSERT_TRUE(WaitFor([] { return UISpecializedTrainingResult::IsOpen(); }));
    WaitFor(2);  // waits until the stars have appeared
    // Shows the result page for no hits and for two hits without playing two more drills. The
    // count is set while the old page is still open, so that the reopened page finds it.
    for (const auto& [hits, room] :
         {std::pair{0, "HomeScene_Done(Clone)"}, std::pair{2, "HomeScene_Win(Clone)"}}) {
        SpecialtyHelper::Instance().hitNum = hits;
        UISpecializedTrainingResult::Close();
        UISpecializedTrainingResult::Open();
        // The init capture makes an ordinary variable of the structured binding, which not every
        // compiler can capture directly.
        EXPECT_TRUE(WaitFor([name = room] { return engine::SceneObject::FindActive(name); }))
            << "after " << hits << " hits";
        // Both directions are checked: the object must be active after 0 hits and absent after 2.
        EXPECT_EQ(engine::SceneObject::FindActive("reasonObj") != nullptr, hits == 0)
            << "players read why their shots have not counted, unless they have earned a reward";
    }
    // Pretends that the player has earned a reward.
    SpecialtyHelper::Instance().reward = {{.rewardId = 10001}};
    // The reward has to be in place before this tap, because leaving the page is what shows it.
    Tap<UISpecializedTrainingResult>("CloseBtn");
    EXPECT_TRUE(WaitFor([] { return UIRewardAnimate::IsOpen(); }));
    EXPECT_TRUE(WaitFor([] { return UISpecialty::IsOpen() && UIBottomMenu::IsOpen(); }));
    EXPECT_FALSE(UISpecializedTrainingResult::IsOpen());
    ExpectNothingPausedOrBlocked();

    // If the server ends the player's session during a drill, no result page opens.
    App::Instance->accountCode = "me";
    Begin();
    // The fault is set after the drill has begun and names one request, so the start is not
    // disturbed and only the report of the end fails.
    server.SimulateFaults({.code = 2, .request = "EndTutorialLevelReq"});
    BattleManager::GetInstance().Logic()->GiveUp();
    // The player's id turns to 0 when the session has ended.
    ASSERT_TRUE(WaitFor([&] { return player.userData->pid == 0; }));
    // A result page that opens by mistake gets a second to appear. Without the wait, the check
    // could pass too early.
    WaitFor(1);
    EXPECT_FALSE(UISpecializedTrainingResult::IsOpen());
}

TEST_F(DrillTest, DrillShopSellsAndUpdatesThePrice) {
    Tap<UIMain>("trainBtn");
    ASSERT_TRUE(WaitFor([] { return UISpecialty::IsOpen(); }));
    Tap<UISpecialty>("shopBtn");
    ASSERT_TRUE(WaitFor([] { return UISpecialtyShop::IsOpen(); }));
    engine::Input::Tap(engine::Rectangle::Of(*engine::SceneObject::FindActive("itemBuyButton"))
                           ->ScreenRect()
                           .Center());
    ASSERT_TRUE(WaitFor([] { return UICommonBuy::IsOpen(); }));
    Tap<UICommonBuy>("addBtn");
    Tap<UICommonBuy>("buyBtn");
    EXPECT_TRUE(WaitFor([] { return !UICommonBuy::IsOpen(); }));
    // FindActive returns null when no active object has the name, so this passes when the label is
    // hidden.
    EXPECT_FALSE(engine::SceneObject::FindActive("discountText"))
        << "the next purchase has no discount";
    // The fixture gives the player 100 coins, so the purchase has cost 10.
    EXPECT_EQ(engine::SceneObject::FindActive("currencyNum")->Get<engine::Text>()->text, "90");
}

}  // namespace
