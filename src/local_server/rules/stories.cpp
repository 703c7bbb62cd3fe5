// Stories and guides. The client shows only those in the lists that the server sends. They contain
// each story or guide whose conditions are met and that has not ended.
#include <algorithm>

#include "config/tables/equip_1.h"
#include "config/tables/exercise.h"
#include "config/tables/guide_step_group.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/open_function.h"
#include "config/tables/plot_content.h"
#include "config/tables/plot_trigger.h"
#include "gameserver/guide.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using Ids = google::protobuf::RepeatedField<std::int32_t>;

bool HasEnded(const PlayerAccount& account, const char* kind, int id) {
    const auto& ended = account.notes.at(kind);
    return std::find(ended.begin(), ended.end(), id) != ended.end();
}

// Returns whether the player has lost the next level to a stronger opponent, has never exercised,
// and can afford to exercise now.
bool NeedsExercise(PlayerAccount& account) {
    const Player::EnterMainViewRsp& player = account.Snapshot();
    const Configs::LevelConf* const level = Row<LevelConfManager>(account.notes.value("lost", 0));
    return level && level->LevelId == player.playerlv().bestlv() &&
           player.power() < level->RecommendFight && player.playerexercise().lv() == 1 &&
           account.Level() > 1 &&
           account.CountOf(ItemConfManager::coinID) >= Row<ExerciseManager>(1)->CoinNum;
}

// Returns whether the player has already done what this guide teaches, with or without the guide.
bool IsNeedless(PlayerAccount& account, int guide) {
    enum { FirstUpgrade = 1, FirstChest, FirstRecruit, FirstSeat, FirstExercise };
    enum { Tower = 52, FirstFloor, Drills, FirstDrill, Masters, FirstDuel };
    const auto hasDone = [&](Deed deed) {
        return account.notes.at("ever").contains(std::to_string(static_cast<int>(deed)));
    };
    const Player::EnterMainViewRsp& player = account.Snapshot();
    switch (guide) {
        case FirstUpgrade:
            return std::ranges::any_of(player.equips(), [](const Share::EquipData& equip) {
                const Configs::Equip1* row = Row<Equip1Manager>(equip.id());
                return row && row->Part == Configs::EquipPart::Racket && equip.lv() > 1;
            });
        case FirstChest:
            return player.playerbox().exp() > 0;
        case FirstRecruit:
            return !player.coachs().empty();
        case FirstSeat:
            return std::ranges::any_of(player.slots(),
                                       [](const auto& slot) { return slot.coachid() != 0; });
        case FirstExercise:
            return !NeedsExercise(account);
        case Tower:
        case FirstFloor:
            return player.tower() > 1;
        case Drills:
        case FirstDrill:
            return hasDone(Deed::Train);
        case Masters:
        case FirstDuel:
            return hasDone(Deed::Duel);
        default:
            return false;
    }
}

bool IsOver(PlayerAccount& account, int guide) {
    return HasEnded(account, "endedGuides", guide) || IsNeedless(account, guide);
}

bool IsDue(PlayerAccount& account, const Configs::GuideStepGroup& guide);

bool Holds(PlayerAccount& account, int condition, int number) {
    switch (condition) {
        case 1:  // the level has been won
            return account.notes.value("beaten", 0) >= number;
        case 2:  // the level is the next one to win
            return account.notes.value("beaten", 0) + 1 == number;
        case 3:
            return IsOpen(account, static_cast<Configs::FunctionMark>(number));
        case 4: {  // that guide is over, and its own conditions are met
            const Configs::GuideStepGroup* const before = Row<GuideStepGroupManager>(number);
            return IsOver(account, number) && (!before || IsDue(account, *before));
        }
        default:
            return true;
    }
}

bool IsDue(PlayerAccount& account, const Configs::GuideStepGroup& guide) {
    return std::ranges::all_of(guide.TriggerNum, [&](int number) {
        return Holds(account, static_cast<int>(guide.TriggerType), number);
    });
}

// Returns whether the story announces the gift for new players although the player has opened it.
bool IsOutdated(PlayerAccount& account, int story) {
    constexpr int OfTheFirstGift = 2004;
    return story == OfTheFirstGift && account.The<Shop::OpenGiftRsp>().data().total() > 0;
}

Ids OpenStories(PlayerAccount& account) {
    Ids ids;
    for (const Configs::PlotTrigger* row : All<PlotTriggerManager>()) {
        // Further elements of ControlNum belong to the event that starts the story.
        bool isOpen = !HasEnded(account, "endedPlots", row->Id) && !IsOutdated(account, row->Id);
        for (std::size_t i = 0; i < std::min(row->MainControl.size(), row->ControlNum.size()); ++i)
            isOpen = isOpen && Holds(account, row->MainControl[i], row->ControlNum[i]);
        if (isOpen) ids.Add(row->Id);
    }
    return ids;
}

Ids OpenGuides(PlayerAccount& account) {
    constexpr int FORCED = 1;
    Ids ids;
    bool isForced = false;
    for (const Configs::GuideStepGroup* row : All<GuideStepGroupManager>()) {
        const bool isOpen = !IsOver(account, row->Id) && IsDue(account, *row);
        // Two forced guides at the same time would interrupt each other again and again.
        if (!isOpen || (row->GuideType == FORCED && std::exchange(isForced, true))) continue;
        ids.Add(row->Id);
    }
    return ids;
}

bool IsSame(const Ids& a, const Ids& b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end());
}

Code PlotEnd(PlayerAccount& account, const Guide::PlotEndReq& request, Guide::PlotEndRsp& answer) {
    Ids& listed = *account.Snapshot().mutable_plots();
    if (std::find(listed.begin(), listed.end(), request.plotid()) != listed.end()) {
        account.notes["endedPlots"].push_back(request.plotid());
        std::vector<int> ids, counts;
        for (const int line : Row<PlotTriggerManager>(request.plotid())->PlotId) {
            const Configs::PlotContent* row = Row<PlotContentManager>(line);
            if (!row) continue;
            ids.insert(ids.end(), row->ItemId.begin(), row->ItemId.end());
            counts.insert(counts.end(), row->ItemNum.begin(), row->ItemNum.end());
        }
        account.Give(ids, counts, "plot");
    }
    listed = OpenStories(account);
    *answer.mutable_plots() = listed;
    return SUCCESS;
}

// Refuses a guide that is over. It may still be in the client's list.
Code StartGuide(PlayerAccount& account, const Guide::StartGuideReq& request,
                Guide::StartGuideRsp&) {
    return IsOver(account, request.guideid()) ? OPERATE_REPEAT : SUCCESS;
}

Code EndGuide(PlayerAccount& account, const Guide::EndGuideReq& request,
              Guide::EndGuideRsp& answer) {
    Ids& listed = *account.Snapshot().mutable_guides();
    const bool isListed =
        std::find(listed.begin(), listed.end(), request.guideid()) != listed.end();
    if (isListed && !HasEnded(account, "endedGuides", request.guideid()))
        account.notes["endedGuides"].push_back(request.guideid());
    listed = OpenGuides(account);
    *answer.mutable_guides() = listed;
    return SUCCESS;
}

}  // namespace

bool IsOpen(PlayerAccount& account, Configs::FunctionMark feature) {
    const Configs::OpenFunction* row = Row<OpenFunctionManager>(static_cast<int>(feature));
    return !row || (account.Level() >= row->UnlockGrade &&
                    account.notes.value("beaten", 0) >= row->UnlockLevels);
}

void TellStories(PlayerAccount& account) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    if (Ids stories = OpenStories(account); !IsSame(stories, player.plots())) {
        player.mutable_plots()->Swap(&stories);
        Guide::NotifyPlots push;
        *push.mutable_plots() = player.plots();
        account.Notify(push);
    }
    if (Ids guides = OpenGuides(account); !IsSame(guides, player.guides())) {
        player.mutable_guides()->Swap(&guides);
        Guide::NotifyGuides push;
        *push.mutable_guides() = player.guides();
        account.Notify(push);
    }
}

void Rules::AddStories() {
    On(PlotEnd);
    On(StartGuide);
    On(EndGuide);
}

}  // namespace server
