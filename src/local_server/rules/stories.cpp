// Rules for stories and guides. The client shows only those in the lists that the server sends. The
// lists contain each story or guide whose conditions are met and that has not ended.
#include <algorithm>

#include "config/tables/box.h"
#include "config/tables/box_conf.h"
#include "config/tables/equip_1.h"
#include "config/tables/exercise.h"
#include "config/tables/guide_step_group.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/plot_content.h"
#include "config/tables/plot_trigger.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using Ids = google::protobuf::RepeatedField<std::int32_t>;

// Ids of guides in the table GuideStepGroup.
enum { FirstUpgrade = 1, FirstChest, FirstRecruit, FirstCoachInSlot, FirstExercise };
enum { Levels = 21, FirstLevel };
enum { Store = 40, WayToStore = 42, FirstGoods };
enum { Bags = 50, FirstBag, Tower, FirstFloor, Drills, FirstDrill, Masters, FirstDuel };
enum { Bottle = 60, FirstBottle };

// Returns whether the player is too weak for the next opponent, has never exercised, and can afford
// to exercise now.
bool NeedsExercise(PlayerAccount& account) {
    const Player::EnterMainViewRsp& player = account.Snapshot();
    const Configs::LevelConf* const next = Row<LevelConfManager>(player.playerlv().bestlv());
    return next && player.power() < next->RecommendFight && player.playerexercise().lv() == 1 &&
           account.Level() > 1 &&
           account.CountOf(ItemConfManager::coinID) >= Row<ExerciseManager>(1)->CoinNum;
}

bool HasUpgraded(const Player::EnterMainViewRsp& player, Configs::EquipPart part) {
    return std::ranges::any_of(player.equips(), [part](const Share::EquipData& equip) {
        const Configs::Equip1* row = Row<Equip1Manager>(equip.id());
        return row && row->Part == part && equip.lv() > 1;
    });
}

// Returns whether the player has already done what this guide teaches, with or without the guide.
bool IsAlreadyLearnt(PlayerAccount& account, int guide) {
    const auto hasDone = [&](PlayerAction action) {
        return account.progress.actions.contains(static_cast<int>(action));
    };
    const Player::EnterMainViewRsp& player = account.Snapshot();
    switch (guide) {
        case FirstUpgrade:
            return HasUpgraded(player, Configs::EquipPart::Racket);
        case FirstChest:
            return player.playerbox().exp() > 0;
        case FirstRecruit:
            return !player.coachs().empty();
        case FirstCoachInSlot:
            return std::ranges::any_of(player.slots(),
                                       [](const auto& slot) { return slot.coachid() != 0; });
        case FirstExercise:
            return !NeedsExercise(account);
        case Levels:
        case FirstLevel:
            return account.WonLevel() > 1;  // level 1 starts by itself
        case Store:
        case WayToStore:
        case FirstGoods:
            return hasDone(PlayerAction::Buy);
        case Tower:
        case FirstFloor:
            return player.tower() > 1;
        case Drills:
        case FirstDrill:
            return hasDone(PlayerAction::Train);
        case Masters:
        case FirstDuel:
            return hasDone(PlayerAction::Duel);
        case Bottle:
        case FirstBottle:
            return HasUpgraded(player, Configs::EquipPart::Bottle);
        default:
            return false;
    }
}

// Returns whether the player has what this guide asks them to use. Otherwise, the guide waits until
// the player gets it.
bool HasWhatItNeeds(PlayerAccount& account, int guide) {
    switch (guide) {
        case FirstCoachInSlot:
            return !account.Snapshot().coachs().empty();
        case Bags:
        case FirstBag:
            return First<BoxConfManager>([&](const Configs::BoxConf& box) {
                const bool isBag = !Row<BoxManager>(box.Id);
                return isBag && account.CountOf(box.Id) > 0;
            });
        default:
            return true;
    }
}

bool IsGuideOver(PlayerAccount& account, int guide) {
    return Contains(account.progress.endedGuides, guide) || IsAlreadyLearnt(account, guide);
}

bool IsAvailable(PlayerAccount& account, const Configs::GuideStepGroup& guide);

bool IsMet(PlayerAccount& account, int condition, int number) {
    switch (condition) {
        case 1:  // the level has been won
            return account.WonLevel() >= number;
        case 2:  // the level is the next one to win
            return account.WonLevel() + 1 == number;
        case 3:
            return IsOpen(account, static_cast<Configs::FunctionMark>(number));
        case 4: {  // the guide with this id has ended, and could start again
            const Configs::GuideStepGroup* const previousGuide = Row<GuideStepGroupManager>(number);
            return IsGuideOver(account, number) &&
                   (!previousGuide || IsAvailable(account, *previousGuide));
        }
        default:
            return true;
    }
}

bool IsAvailable(PlayerAccount& account, const Configs::GuideStepGroup& guide) {
    return std::ranges::all_of(guide.TriggerNum, [&](int number) {
        return IsMet(account, static_cast<int>(guide.TriggerType), number);
    });
}

// Returns whether a story is out of date. This is so if the story announces the gift for new
// players, but the player has already opened the gift.
bool IsOutdated(PlayerAccount& account, int story) {
    constexpr int GiftStory = 2004;
    return story == GiftStory && account.State<Shop::OpenGiftRsp>().data().total() > 0;
}

Ids AvailableStories(PlayerAccount& account) {
    Ids ids;
    for (const Configs::PlotTrigger* row : Rows<PlotTriggerManager>()) {
        // MainControl contains the kinds of the conditions, and ControlNum their numbers.
        // Additional numbers in ControlNum are not conditions: they belong to the event that starts
        // the story.
        bool isOpen =
            !Contains(account.progress.endedStories, row->Id) && !IsOutdated(account, row->Id);
        for (std::size_t i = 0; i < std::min(row->MainControl.size(), row->ControlNum.size()); ++i)
            isOpen = isOpen && IsMet(account, row->MainControl[i], row->ControlNum[i]);
        if (isOpen) ids.Add(row->Id);
    }
    return ids;
}

Ids AvailableGuides(PlayerAccount& account) {
    constexpr int Forced = 1;
    Ids ids;
    bool hasForcedGuide = false;
    for (const Configs::GuideStepGroup* row : Rows<GuideStepGroupManager>()) {
        const bool isOpen = !IsGuideOver(account, row->Id) && IsAvailable(account, *row) &&
                            HasWhatItNeeds(account, row->Id);
        // Two forced guides at the same time would interrupt each other again and again.
        if (!isOpen || (row->GuideType == Forced && std::exchange(hasForcedGuide, true))) continue;
        ids.Add(row->Id);
    }
    return ids;
}

bool AreEqual(const Ids& a, const Ids& b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end());
}

Code PlotEnd(PlayerAccount& account, const Guide::PlotEndReq& request,
             Guide::PlotEndRsp& response) {
    Ids& listed = *account.Snapshot().mutable_plots();
    if (std::find(listed.begin(), listed.end(), request.plotid()) != listed.end()) {
        account.progress.endedStories.push_back(request.plotid());
        std::vector<int> ids, counts;
        for (const int line : Row<PlotTriggerManager>(request.plotid())->PlotId) {
            const Configs::PlotContent* row = Row<PlotContentManager>(line);
            if (!row) continue;
            ids.insert(ids.end(), row->ItemId.begin(), row->ItemId.end());
            counts.insert(counts.end(), row->ItemNum.begin(), row->ItemNum.end());
        }
        account.Give(ids, counts, "plot");
    }
    listed = AvailableStories(account);
    *response.mutable_plots() = listed;
    return SUCCESS;
}

// Starts a guide. Refuses a guide that is over or not possible now, because the client's list can
// be out of date.
Code StartGuide(PlayerAccount& account, const Guide::StartGuideReq& request,
                Guide::StartGuideRsp&) {
    const int guide = request.guideid();
    return IsGuideOver(account, guide) || !HasWhatItNeeds(account, guide) ? OPERATE_REPEAT
                                                                          : SUCCESS;
}

Code EndGuide(PlayerAccount& account, const Guide::EndGuideReq& request,
              Guide::EndGuideRsp& response) {
    Ids& listed = *account.Snapshot().mutable_guides();
    const bool isListed =
        std::find(listed.begin(), listed.end(), request.guideid()) != listed.end();
    if (isListed && !Contains(account.progress.endedGuides, request.guideid()))
        account.progress.endedGuides.push_back(request.guideid());
    listed = AvailableGuides(account);
    *response.mutable_guides() = listed;
    return SUCCESS;
}

}  // namespace

bool IsOpen(PlayerAccount& account, Configs::FunctionMark feature) {
    const Configs::OpenFunction* row = Row<OpenFunctionManager>(static_cast<int>(feature));
    return !row || (account.Level() >= row->UnlockGrade && account.WonLevel() >= row->UnlockLevels);
}

void UpdateStories(PlayerAccount& account) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    if (Ids stories = AvailableStories(account); !AreEqual(stories, player.plots())) {
        player.mutable_plots()->Swap(&stories);
        Guide::NotifyPlots notification;
        *notification.mutable_plots() = player.plots();
        account.Notify(notification);
    }
    if (Ids guides = AvailableGuides(account); !AreEqual(guides, player.guides())) {
        player.mutable_guides()->Swap(&guides);
        Guide::NotifyGuides notification;
        *notification.mutable_guides() = player.guides();
        account.Notify(notification);
    }
}

void Rules::AddStories() {
    Register(PlotEnd);
    Register(StartGuide);
    Register(EndGuide);
}

}  // namespace server
