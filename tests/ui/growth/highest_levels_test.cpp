// Raises everything that grows to its highest level, only with the buttons of its page.
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "data/growth/coachs_data.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"

namespace {

struct Track {
    std::string name;
    const PanelInfo& page;
    std::vector<const char*> buttons;  // the page hides all of them at the highest level
    std::function<void()> open;
};

class HighestLevelsTest : public LobbyTest {
  protected:
    // Logs in with plenty of everything, except cheap gifts for coaches. One of the valuable gifts
    // is enough for several levels.
    HighestLevelsTest() {
        constexpr int Coach = 1001, SignedShuttle = 71003, Plenty = 100'000'000, LastLevel = 35;
        std::vector<int> items;
        ItemConfManager::ForEach([&](const Configs::ItemConf* item) {
            if (item->ItemType != Configs::SysItemType::Likability || item->Id == SignedShuttle)
                items.push_back(item->Id);
        });
        server->Player().Give(items, std::vector(items.size(), Plenty));
        server->Player().Snapshot().mutable_playerlv()->set_bestlv(LastLevel + 1);
        player.Init();
        player.OnLogin();
        server->Answer();
        player.coachData->UseCoach(Coach, 1);
        Run(0.1);
    }

    // Taps the buttons until the page hides them.
    void Raise(const Track& track) {
        constexpr int MaxRounds = 300;  // several for each level, because animations ignore taps
        track.open();
        Run(0.5);
        UIViewProperties& nodes =
            *Panels::Find(track.page).View()->Object().Get<UIViewProperties>();
        const auto isVisible = [&](const char* button) {
            return nodes.GetExportGameObject(button)->ActiveInHierarchy();
        };
        EXPECT_TRUE(std::ranges::any_of(track.buttons, isVisible)) << track.name;
        for (int round = 0; std::ranges::any_of(track.buttons, isVisible); ++round) {
            ASSERT_LT(round, MaxRounds) << track.name << " is stuck";
            for (const char* const button : track.buttons) {
                if (!isVisible(button)) continue;
                engine::Input::Tap(engine::Rectangle::Of(*nodes.GetExportGameObject(button))
                                       ->ScreenRect()
                                       .Center());
                Run(0.5);
                UICoachStarUpSucceed::Close();
            }
        }
        EXPECT_EQ(TakeFailures(), "") << track.name;
    }
};

TEST_F(HighestLevelsTest, CanBeReachedWithTheButtonsOfEachPage) {
    const auto openCoach = [](const char* tab) {
        return [tab] {
            UICoach::Open();
            Run(0.5);
            Tap<UICoach>(tab);
        };
    };
    Raise({"a coach's level",
           UICoachLvUp::Info(),
           {"AutoAddBtn", "PresentBtn"},
           openCoach("rpLvUp")});
    Raise({"a coach's quality", UICoachStarUp::Info(), {"StarUpBtn"}, openCoach("rpStarUp")});
    Raise({"a coach's training", UICoachExercise::Info(), {"SkillUpBtn"}, openCoach("rpTrain")});
    Raise({"exercise", UIExercise::Info(), {"exerciseBtn"}, [] { UIExercise::Open(); }});
    Raise({"a drink", uiconsumables::Info(), {"upgradeBtn", "quickBuyBtn"}, [] {
               uiconsumables::Open();
           }});
    for (const int id : {30002, 31002, 32001, 33001}) {  // a racket, shoes, a bottle, a powder
        const Configs::Equip1& equip = *Equip1Manager::Get(id);
        Raise({equip.Name, UIEquipUpgradeInfo::Info(), {"BtnUpgrade"}, [&] {
                   UIEquipUpgradeInfo::Open([&] { UIEquipUpgradeInfo::RefreshView(equip); });
               }});
    }
}

}  // namespace
