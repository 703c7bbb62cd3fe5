// Gives the player items while a page is open, and compares the page with the same page opened
// anew. Both must show the same prices, buttons, levels and red dots.
#include "config/tables/coach_gacha_pool.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "data/growth/coachs_data.h"
#include "gameserver/coach.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/growth.h"

namespace {

using Configs::EquipPart;

// Names the panel to compare and the way to reach it. The two can differ: the panels for a coach's
// level, stars and training are reached through a tab of UICoach.
struct Page {
    const PanelInfo& panel;
    std::function<void()> open;
};

class OpenPagesTest : public LobbyTest {
  protected:
    // Logs in a player who has won all levels and owns two coaches, one of them in the first slot.
    OpenPagesTest() {
        constexpr int LastLevel = 35;
        server::PlayerAccount& account = server->Player();
        account.Snapshot().mutable_playerlv()->set_bestlv(LastLevel + 1);
        account.Give({70001, 70002}, {1, 1});
        account.State<Coach::GetLotteryCoachDataRsp>().mutable_data()->set_freecount(
            CoachGachaPoolManager::Get(1)->FreeGachaNum);
        ItemConfManager::ForEach([&](const Configs::ItemConf* item) {
            using enum Configs::SysItemType;
            // Leaves out all other types, such as equipment, whose number SetItems must not
            // change.
            if (item->ItemType != Props && item->ItemType != Likability && item->ItemType != Coach)
                return;
            // SetItems walks through the items of the account, so an item without an entry would
            // never get its new count.
            account.CountOf(item->Id);  // adds the item to the account, with the count 0
            items_.insert(item->Id);
        });
        // Comes after the account has been filled, because the login copies it to the client. The
        // coach can be put into the slot only after that.
        player.Init();
        player.OnLogin();
        server->Answer();
        player.coachData->UseCoach(CoachInSlot, 1);
        Run(0.1);
    }

    // Sets how much the player has of all money, experience, material, gifts and coach cards.
    void SetItems(int count) {
        // Changes the server's account and tells the client the same counts. If only one side
        // changed, a page that asks the server when it opens could differ for that reason alone.
        Player::NotifyItems push;
        for (auto& item : *server->Player().Snapshot().mutable_items()) {
            if (!items_.contains(item.id())) continue;
            // Sets the count and does not add to it, so 0 and 30,000 give the same state for every
            // page.
            item.set_num(count);
            *push.add_items() = item;
        }
        server->Notify(push);
    }

    // Also closes UICoach, which the coach tabs open around their panel. If it stayed open, the
    // next opening would not start anew.
    static void Close(const Page& page) {
        Panels::Close(page.panel);
        UICoach::Close();
        Run(0.5);
    }
    // Returns the visible texts and images, with a part of their colours.
    static std::multiset<std::string> Look(const Page& page) {
        Run(1.5);  // until animations have ended
        // Keeps equal entries, so a row shown twice differs from one shown once. It is also
        // sorted, which set_difference requires.
        std::multiset<std::string> look;
        const engine::SceneObject& root = Panels::Find(page.panel).View()->Object();
        for (const auto* graphic : root.GetAllInChildren<engine::Graphic>()) {
            // Null for an image, which is then listed with its names and colour but without a
            // text.
            const auto* const text = dynamic_cast<const engine::Text*>(graphic);
            const engine::SceneObject& node = graphic->Object();
            // Two decimals hide tiny differences of a colour: 0.998 and 1 both become 1.00.
            look.insert(fmt::format("{}/{} {} {:.2f}", node.Parent()->Name(), node.Name(),
                                    text ? text->text : "", graphic->color.r));
        }
        return look;
    }

    static constexpr int CoachInSlot = 1001, OtherCoach = 1002;

  private:
    // The ids whose counts SetItems may change, collected once in the constructor.
    std::set<int> items_;
};

// Looks at each page three times: without items, after the items have arrived at the open page,
// and after closing and opening it with the same items. The last look is the standard for the
// second.
TEST_F(OpenPagesTest, ShowTheSameAsPagesOpenedAnew) {
    const auto coachTab = [](const char* tab) {
        return [tab] {
            UICoach::Open();
            Run(0.5);
            Tap<UICoach>(tab);
        };
    };
    // The coach has to be chosen before the page opens. The tap then goes to the second tab, since
    // children count from 0.
    const auto openDetail = [&] {
        player.coachData->uicache.showDetailCoachId = OtherCoach;
        UICoachDetail::Open();
        Run(0.5);
        const engine::SceneObject& star = Node<UICoachDetail>("tabs").Child(1);
        engine::Input::Tap(engine::Rectangle::Of(star)->ScreenRect().Center());
    };
    // Both inner functions copy part, because they run after openEquipment has returned.
    const auto openEquipment = [](EquipPart part) {
        return [part] { UIEquip::Open([part] { UIEquip::SetTab(part); }); };
    };
    player.coachData->uicache.changeSlot = 1;
    for (const Page& page : std::initializer_list<Page>{
             {UICoach::Info(), coachTab("rpLvUp")},
             {UICoachLvUp::Info(), coachTab("rpLvUp")},
             {UICoachStarUp::Info(), coachTab("rpStarUp")},
             {UICoachExercise::Info(), coachTab("rpTrain")},
             {UICoachSelect::Info(), [] { UICoachSelect::Open(); }},
             {UICoachDetail::Info(), openDetail},
             {UICoachRecruit::Info(), [] { UICoachRecruit::Open(); }},
             {UIExercise::Info(), [] { UIExercise::Open(); }},
             {uiconsumables::Info(), [] { uiconsumables::Open(); }},
             {uiconsumablespurchase::Info(),
              [] { uiconsumablespurchase::Open([] { uiconsumablespurchase::Show(2); }); }},
             {UIEquip::Info(), openEquipment(EquipPart::Racket)},
             {UIEquip::Info(), openEquipment(EquipPart::Juice)},
             {UIEquipUpgradeInfo::Info(),
              [] {
                  UIEquipUpgradeInfo::Open(
                      [] { UIEquipUpgradeInfo::RefreshView(*Equip1Manager::Get(30001)); });
              }},
             {UISkinCustom::Info(), [] { UISkinCustom::Open(); }},
         }) {
        // Undoes the 30,000 of the page before, so the order of the list does not matter.
        SetItems(0);
        page.open();
        const std::multiset<std::string> before = Look(page);
        SetItems(30'000);
        const std::multiset<std::string> now = Look(page);
        Close(page);
        page.open();
        const std::multiset<std::string> anew = Look(page);
        Close(page);
        std::vector<std::string> outdated, missing;
        // Finds what the open page still shows but a new one does not, and then the reverse. If a
        // count stays at 0 on the open page, the entry with 0 is outdated and the one with 30000
        // is missing.
        std::ranges::set_difference(now, anew, std::back_inserter(outdated));
        std::ranges::set_difference(anew, now, std::back_inserter(missing));
        EXPECT_THAT(outdated, testing::IsEmpty()) << page.panel.name;
        EXPECT_THAT(missing, testing::IsEmpty()) << page.panel.name;
        // A page that looks the same with and without items would pass the comparison without
        // testing anything.
        if (before == anew) ADD_FAILURE() << page.panel.name << " does not depend on the items";
    }
}

}  // namespace
