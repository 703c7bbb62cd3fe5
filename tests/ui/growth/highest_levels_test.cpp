// Raises everything that grows to its highest level, only with the buttons of its page.
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach.h"
#include "config/tables/coach_advance.h"
#include "config/tables/coach_train_upgrade.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/exercise.h"
#include "config/tables/item_conf.h"
#include "config/tables/protein_powder_upgrade_conf.h"
#include "data/growth/coachs_data.h"
#include "data/growth/consumable_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"

namespace {

// Shared by the constructor, which puts the coach into slot 1, and by the tracks that read the
// levels and table rows of these ids.
constexpr int Coach = 1001, Drink = 1;

// Describes one thing that can grow, so that Raise can treat coaches, drinks and equipment alike.
// The functions may refer to local variables of the test, because a Track lives only during its
// call of Raise.
struct Track {
    std::string name;
    const PanelInfo& page;
    std::vector<const char*> buttons;  // the page hides all of them at the highest level
    std::function<void()> open;
    std::function<int()> level;             // returns the player's level
    std::function<const void*(int)> rowOf;  // returns the table row of a level, or null
};

class HighestLevelsTest : public LobbyTest {
  protected:
    // Logs in with plenty of everything, except cheap gifts for coaches. One of the valuable gifts
    // is enough for several levels.
    HighestLevelsTest() {
        // Plenty keeps a track from ending for lack of money or material. SignedShuttle is the one
        // gift that is still handed out.
        constexpr int SignedShuttle = 71003, Plenty = 100'000'000, LastLevel = 35;
        std::vector<int> items;
        ItemConfManager::ForEach([&](const Configs::ItemConf* item) {
            if (item->ItemType != Configs::SysItemType::Likability || item->Id == SignedShuttle)
                items.push_back(item->Id);
        });
        server->Player().Give(items, std::vector(items.size(), Plenty));
        // The best level is one above the last level won, so 36 stands for a player who has won
        // all 35.
        server->Player().Snapshot().mutable_playerlv()->set_bestlv(LastLevel + 1);
        // The account has to be filled before this, because the client takes over its items and
        // levels during the login.
        player.Init();
        player.OnLogin();
        server->Answer();
        player.coachData->UseCoach(Coach, 1);
        Run(0.1);
    }

    // Taps the buttons until the page hides them.
    void Raise(const Track& track) {
        // Gives each track up to 300 rounds, with half a second after each tap. Beyond that, the
        // page counts as stuck and the loop cannot run forever.
        constexpr int MaxRounds = 300;  // several for each level, because animations ignore taps
        track.open();
        Run(0.5);
        // The view exists only once the page is open, so this lookup has to follow open and Run.
        UIViewProperties& nodes =
            *Panels::Find(track.page).View()->Object().Get<UIViewProperties>();
        // Also counts a button as hidden if only one of its parents is inactive.
        const auto isVisible = [&](const char* button) {
            return nodes.GetExportGameObject(button)->ActiveInHierarchy();
        };
        // Without this check, a page that shows no button from the start would skip the loop
        // without a word about it.
        EXPECT_TRUE(std::ranges::any_of(track.buttons, isVisible)) << track.name;
        for (int round = 0; std::ranges::any_of(track.buttons, isVisible); ++round) {
            // Leaves only Raise when it fails, so the tracks after this one are still tested.
            ASSERT_LT(round, MaxRounds) << track.name << " is stuck";
            for (const char* const button : track.buttons) {
                // Asked again for each button, because the tap on the one before may have changed
                // the page. For a drink, one round can start the upgrade with the first button and
                // finish it with the second.
                if (!isVisible(button)) continue;
                // Sends a real tap to the middle of the button, so a button covered by something
                // else does not count as usable.
                engine::Input::Tap(engine::Rectangle::Of(*nodes.GetExportGameObject(button))
                                       ->ScreenRect()
                                       .Center());
                Run(0.5);
                // This panel may have opened over the page after a gained star, and it would then
                // receive the next tap.
                UICoachStarUpSucceed::Close();
            }
        }
        EXPECT_EQ(TakeFailures(), "") << track.name;
        // The buttons must vanish only when the table has no further row. If they vanish at level
        // 29 and a row for 30 exists, the track has ended too early.
        EXPECT_FALSE(track.rowOf(track.level() + 1)) << track.name << " ends too early";
    }
};

TEST_F(HighestLevelsTest, CanBeReachedWithTheButtonsOfEachPage) {
    const auto openCoach = [](const char* tab) {
        // Captures the name of the tab by value, because the returned function is called after
        // openCoach has ended.
        return [tab] {
            UICoach::Open();
            Run(0.5);
            Tap<UICoach>(tab);
        };
    };
    // A reference, not a copy, so that level returns the current value after each upgrade.
    const CoachSlotData& slot = player.coachData->slotData[1];
    Raise({"a coach's level",
           UICoachLvUp::Info(),
           {"AutoAddBtn", "PresentBtn"},
           openCoach("rpLvUp"),
           [&] { return slot.coachLv; },
           [](int level) { return CoachUpgrade1Manager::GetByCoachIdGrade(Coach, level); }});
    Raise({"a coach's quality",
           UICoachStarUp::Info(),
           {"StarUpBtn"},
           openCoach("rpStarUp"),
           [&] { return player.coachData->coachData[Coach].star; },
           [](int star) { return CoachAdvanceManager::GetByCoachIdQuality(Coach, star); }});
    // The rows of this table belong to a training and not to a coach. The id of the training is
    // therefore read once from the coach's row and kept in the function.
    Raise({"a coach's training",
           UICoachExercise::Info(),
           {"SkillUpBtn"},
           openCoach("rpTrain"),
           [&] { return slot.trainingLv; },
           [training = CoachManager::Get(Coach)->TrainId](int level) {
               return CoachTrainUpgradeManager::GetByTrainIdTrainLv(training, level);
           }});
    Raise({"exercise",
           UIExercise::Info(),
           {"exerciseBtn"},
           [] { UIExercise::Open(); },
           [&] { return player.exericeData->data->lv; },
           [](int level) { return ExerciseManager::Get(level); }});
    // Needs both buttons, because an upgrade of a drink takes time: upgradeBtn starts it and
    // quickBuyBtn ends the wait.
    Raise({"a drink",
           uiconsumables::Info(),
           {"upgradeBtn", "quickBuyBtn"},
           [] { uiconsumables::Open(); },
           [&] { return player.consumableData->GetDrinkLevel(Drink); },
           [](int level) { return ConsumableUpgradeManager::GetByConsumableIdLv(Drink, level); }});
    for (const int id : {30002, 31002, 32001, 33001}) {  // a racket, shoes, a bottle, a powder
        const Configs::Equip1& equip = *Equip1Manager::Get(id);
        // The return type is written out because the three tables have rows of different types.
        // Raise only needs to know whether there is a row.
        const auto rowOf = [&](int level) -> const void* {
            if (equip.Part == Configs::EquipPart::Bottle)
                return BottleUpgradeConfManager::GetByEquipIdGrade(id, level);
            if (equip.Part == Configs::EquipPart::ProteinPowder)
                return ProteinPowderUpgradeConfManager::GetByEquipIdGrade(id, level);
            return EquipUpgrade1Manager::GetByEidLv(id, level);
        };
        Raise({equip.Name,
               UIEquipUpgradeInfo::Info(),
               {"BtnUpgrade"},
               [&] { UIEquipUpgradeInfo::Open([&] { UIEquipUpgradeInfo::RefreshView(equip); }); },
               [&] { return player.equipsData->GetEquipLevel(id); },
               rowOf});
    }
}

}  // namespace
