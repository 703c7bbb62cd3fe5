// Counts what chests, draws, drinks and upgrades give on the local server.
#include <fmt/format.h>

#include <cstdio>

#include "command.h"
#include "config/tables/bottle_upgrade_conf.h"
#include "config/tables/coach_upgrade1.h"
#include "config/tables/consumable.h"
#include "config/tables/consumable_upgrade.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "engine/engine.h"
#include "engine/files/result.h"
#include "gameserver/box.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/exercise.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/shop.pb.h"
#include "headless/headless_match.h"
#include "local_player.h"
#include "local_server/tables.h"
#include "match/match_content.h"
#include "match/rally/game_logic.h"
#include "net/messages/json.h"
#include "options.h"

namespace {

const char* GainsUsage =
    R"(./dev gains [--times N]: measures on the built-in server what chests, bags and draws give on
average, what drinks restore in a match, and how much power upgrades add. Run it after each change
of prices, pools or rules.
  --times N     how often each one is opened (1000)
)";

using Items = std::map<int, double>;

std::string NameOf(int item) {
    // An item without a row in the table is shown by its number.
    const Configs::ItemConf* const row = server::Row<ItemConfManager>(item);
    return row ? row->Name : std::to_string(item);
}

// Returns a number such as "0.25", "13.5" or "57000".
std::string ToText(double count) {
    // Three significant digits suit small averages. From 100 on, whole numbers are used, because
    // the first format would turn 1234 into 1.23e+03.
    return count < 100 ? fmt::format("{:.3g}", count) : fmt::format("{:.0f}", count);
}

// Lists the items in the order of their numbers, each count divided by `divisor`: 2500 pieces from
// 1000 openings are shown as 2.5. Counts of zero or less are left out, which Upgrade relies on to
// separate gains from costs.
std::string ToText(const Items& items, int divisor = 1) {
    std::string text;
    for (const auto& [item, count] : items)
        if (count > 0)
            text += fmt::format("{}{} {}", text.empty() ? "" : ", ", NameOf(item),
                                ToText(count / divisor));
    return text;
}

void Print(const std::string& name, const std::string& gain) {
    fmt::print("{}: {}\n", name, gain);
    // Shows each result as soon as it is measured, even if the output goes to a pipe or a file.
    std::fflush(stdout);
}

Items ItemsOf(LocalPlayer& player) {
    Items items;
    for (const auto& item : player.account.Snapshot().items())
        items[item.id()] = static_cast<double>(item.num());
    return items;
}
// Works on its own copy of `after`. Items that became fewer get a negative count: 5 before and 3
// after gives -2. Swapping the arguments turns costs into positive numbers.
Items Difference(Items after, const Items& before) {
    for (const auto& [item, count] : before) after[item] -= count;
    return after;
}

template <class List>
void Add(Items& sum, const List& items) {
    // Adds up repeated items, whereas ItemsOf keeps one count for each item number.
    for (const auto& item : items) sum[item.id()] += static_cast<double>(item.num());
}

std::string Refusal(const std::string& what, Code code) {
    return fmt::format("{}: the server refuses the request ({})", what, ToString(code));
}

// These functions print what they measure. They return an error message, empty on success.

std::string OpenChestsAndBags(int times) {
    for (int box = 60001; box <= 60011; ++box) {
        // Every kind of box gets a new player, so that earlier kinds can't influence its result.
        LocalPlayer player;
        Items sum;
        for (int i = 0; i < times; ++i) {
            player.account.Give({box}, {1});
            const auto response = player.Ask<Box::OpenBoxReq>([box](auto& request) {
                request.set_boxid(box);
                request.set_num(1);
            });
            if (response.code() != Code{}) return Refusal(NameOf(box), response.code());
            // The response and the notifications go into the same sum. The loop reads the whole
            // list of notifications, so the list must hold only those of the current request.
            Add(sum, response.reward());
            // The server sends the contents of a chest in a notification, not in the response.
            for (const auto& notification : player.account.notifications)
                if (notification->Identity() == Player::NotifyReward::IDENTITY)
                    Add(sum, notification->As<Player::NotifyReward>().rewards());
            // Resets the level and the experience of the box after every opening. Otherwise the
            // later openings could happen at a higher level, and the average would mix several
            // levels.
            player.account.Snapshot().mutable_playerbox()->set_lv(1);
            player.account.Snapshot().mutable_playerbox()->set_exp(0);
        }
        Print(NameOf(box), ToText(sum, times));
    }
    return "";
}

std::string DrawPrizes(int times) {
    constexpr int Outfits = 1, ForDiamonds = 4, DrawsPerDay = 30;
    Items outfits, coaches;
    // One player makes all the draws, so anything the server remembers between draws is part of
    // the measurement.
    LocalPlayer player;
    for (int i = 0; i < times; ++i) {
        // Starts a new day before the draws 0, 30, 60 and so on, so that no day has more than 30
        // draws of each kind. The default of 1000 draws takes 34 days.
        if (i % DrawsPerDay == 0) player.PassDay();
        // Pays for the draw in advance. Diamonds that are left over don't distort the result,
        // because only the contents of the responses are added up.
        player.account.Give({ItemConfManager::diamondID}, {1000});
        const auto outfit = player.Ask<Shop::BuyShopGoodReq>([](auto& request) {
            request.set_shopid(Outfits);
            request.set_grid(ForDiamonds);
        });
        // A refusal ends the whole measurement before either average is printed.
        if (outfit.code() != Code{}) return Refusal("抽取造型", outfit.code());
        Add(outfits, outfit.items());
        player.account.Give({ItemConfManager::recruitID}, {1});
        const auto coach = player.Ask<Coach::LotteryCoachReq>([](auto& request) {
            request.set_n(1);
            request.set_typ(Share::CONSUMPTION_PAY);
        });
        if (coach.code() != Code{}) return Refusal("签约教练", coach.code());
        Add(coaches, coach.reward());
    }
    Print("抽取造型", ToText(outfits, times));
    Print("签约教练", ToText(coaches, times));
    return "";
}

// Counts how often the player's stamina rose in a match, and by how much.
class DrinkCountingMatch : public HeadlessMatch {
  public:
    void OnLogicFrame(const RVGameLogic& logic, int frame) override {
        HeadlessMatch::OnLogicFrame(logic, frame);
        if (logic.IsInitState()) return;
        // Compares the stamina with that of the previous frame. The values 80, 78, 108, 106, 136
        // count as 2 drinks with 30 restored. Any rise counts as a drink, so natural recovery has
        // to be off, as DrinkInMatch ensures.
        const auto hp = static_cast<double>(logic.actorMgr.GetHomeFieldActor()->GetHP());
        if (frame > 1 && hp > last_) {
            ++drinks;
            // Keeps the size of the latest rise, not the sum of all rises.
            restored = hp - last_;
        }
        // Falls are recorded too, so that a rise is measured from the value just before it.
        last_ = hp;
    }
    int drinks = 0;
    double restored = 0;

  private:
    // Starts far above any real stamina, so that the first value read is not taken for a rise.
    double last_ = 1e9;
};

// Plays a long match. `wear` sets the drinks that the player wears, and nothing else gives skills.
// Returns how much stamina a drink restored and how often, such as "30x2".
engine::Result<std::string> DrinkInMatch(
    const std::function<void(Player::EnterMainViewRsp&)>& wear) {
    constexpr int Level = 30, Points = 45;
    LocalPlayer player;
    Player::EnterMainViewRsp& snapshot = player.account.Snapshot();
    // The order matters: clearing the equipment after `wear` would take the drink off again, and
    // the skills copied into the match below must be those of the finished snapshot.
    snapshot.clear_playerequip();
    wear(snapshot);
    player.account.UpdatePower();
    DrinkCountingMatch match;
    const Configs::LevelConf* const level = LevelConfManager::Get(Level);
    if (!level || !match.SetMatch(MatchMode::Level, Level, level->RobotId))
        return {{}, fmt::format("the match of level {} can't be set up", Level)};
    match.plan.victoryScore = Points;
    // New players don't recover stamina without drinks.
    match.player.attribute[Configs::Attribute::AttributeRecover] = 0;
    // Drops the skills that are already in the list, so that only those of the snapshot are handed
    // to the match.
    match.player.skillList.clear();
    match.player.InitSkill({snapshot.skills().begin(), snapshot.skills().end()});
    if (!match.Play()) return {{}, match.Failure()};
    return {fmt::format("{:.0f}x{}", match.restored, match.drinks), ""};
}

// Compares what each level of a drink restores in a match with its row in the table.
std::string CompareDrinks() {
    // Maps the name of a drink to the results of its levels and to the number of levels that
    // differ from the table.
    std::map<std::string, std::pair<std::string, int>> drinks;
    std::string error;
    // Plays one match for one level and appends its result, so the text of a drink becomes a list
    // such as "30x2 35x2". After the first error it does nothing, which makes the remaining rows
    // of both tables pass quickly.
    const auto add = [&](const std::string& name, int amount, int times, const auto& wear) {
        if (!error.empty()) return;
        auto& [text, wrong] = drinks[name];
        const engine::Result<std::string> real = DrinkInMatch(wear);
        error = real.error;
        text += (text.empty() ? "" : " ") + *real;
        // Compares the texts: a row with amount 30 and 2 uses expects "30x2", so a result of
        // "30x1" adds 1 to `wrong`.
        wrong += *real != fmt::format("{}x{}", amount, times);
    };
    // Replaces the whole list by a single entry, so that the player owns the drink at exactly the
    // level of the row. It serves both equips and juices.
    const auto setOnly = [](auto& owned, int id, int level) {
        owned.Clear();
        owned.Add()->set_id(id);
        owned[0].set_lv(level);
    };
    BottleUpgradeConfManager::ForEach([&](const Configs::BottleUpgradeConf* row) {
        // The inner function may refer to `row` and `setOnly` because `add` finishes the match
        // before it returns.
        add(NameOf(row->EquipId), row->Recovery, row->UseFrequency, [&](auto& player) {
            setOnly(*player.mutable_equips(), row->EquipId, row->Grade);
            player.mutable_playerequip()->set_bottle(row->EquipId);
        });
    });
    ConsumableUpgradeManager::ForEach([&](const Configs::ConsumableUpgrade* row) {
        const std::string name = ConsumableManager::Get(row->ConsumableId)->Name;
        add(name, row->RecoveryValue, row->UseNum, [&](auto& player) {
            setOnly(*player.mutable_juices(), row->ConsumableId, row->Lv);
            player.mutable_playerequip()->set_juice(row->ConsumableId);
        });
    });
    if (!error.empty()) return error;
    for (const auto& [name, drink] : drinks) {
        const auto& [levels, wrong] = drink;
        // A difference is only marked in the output; it doesn't make the command fail.
        Print(name,
              levels + (wrong ? fmt::format("  !! {} levels differ from the table", wrong) : ""));
    }
    return "";
}

// A player who can afford everything.
class RichPlayer : public LocalPlayer {
  public:
    RichPlayer() {
        for (const Configs::ItemConf* item : server::Rows<ItemConfManager>())
            if (item->ItemType == Configs::SysItemType::Props ||
                item->ItemType == Configs::SysItemType::Likability ||
                item->ItemType == Configs::SysItemType::EquipFragment ||
                item->ItemType == Configs::SysItemType::Coach ||
                item->ItemType == Configs::SysItemType::Equip)
                account.Give({item->Id}, {100000000});
        PassDay();
    }
    // Repeats an upgrade as often as possible, and prints what it gives and costs.
    void Upgrade(const std::string& name, const std::function<bool()>& step) {
        // Updates the power first, so that changes made before this call, such as wearing other
        // equipment, don't count as a gain of this upgrade.
        account.UpdatePower();
        const std::int64_t power = Power();
        const Items before = ItemsOf(*this);
        // The loop ends only when `step` returns false, so each step has to report failure once
        // the upgrade is complete or can't be paid for.
        int steps = 0;
        while (step()) ++steps;
        const Items after = ItemsOf(*this);
        // ToText skips negative counts, so this order of arguments yields only gifts and the
        // reverse order below only costs. If one item falls from 100 to 70 and another rises from
        // 0 to 5, the cost is 30 of the first and the gift is 5 of the second.
        const std::string gift = ToText(Difference(after, before));
        Print(name, fmt::format("power +{} in {} steps for {}{}", Power() - power, steps,
                                ToText(Difference(before, after)),
                                gift.empty() ? "" : "; also gives " + gift));
    }
};

void PrintUpgrades() {
    // All upgrades share this player and build on each other, but Upgrade compares only the states
    // before and after its own steps.
    RichPlayer player;
    player.Upgrade("锻炼", [&] { return player.Do<Exercise::UpgradeLevelReq>(); });
    for (const Configs::Equip1* equip : server::Rows<Equip1Manager>()) {
        if (equip->Part != Configs::EquipPart::Racket && equip->Part != Configs::EquipPart::Shoes)
            continue;
        // Puts the equipment on before Upgrade reads the power, so that both readings are taken
        // while it is worn.
        player.Do<Equip::WearEquipReq>([&](auto& request) { request.set_equipid(equip->Id); });
        player.Upgrade(equip->Name, [&] {
            return player.Do<Equip::UpgradeEquipLevelReq>(
                [&](auto& request) { request.set_equipid(equip->Id); });
        });
    }
    // The constant doesn't hide the namespace in Coach::UseCoachReq, since the lookup of a name
    // before :: ignores variables.
    constexpr int Coach = 1001, Card = 71001;
    player.Do<Coach::UseCoachReq>([](auto& request) {
        request.set_coachid(Coach);
        request.set_slotid(1);
    });
    player.Upgrade("教练好感", [&] {
        // This is a reference into the snapshot, not a copy, so the comparisons after a request
        // see the new level. Slot 1 of the requests is index 0 here.
        const Share::CoachSlotData& slot = player.account.Snapshot().slots(0);
        const int level = slot.coachlv();
        const auto* row = server::LevelRow<CoachUpgrade1Manager>(Coach, level);
        // Counts 10 points of progress for each card and rounds up: with 125 needed and 30
        // present, (125 - 30 + 9) / 10 gives 10 cards. Without a row for the level, no cards are
        // given.
        const int cards = row ? (row->UpgradeProgress - slot.coachlvexp() + 9) / 10 : 0;
        // If the next level costs material, a second request without gifts has to pay for it.
        for (const int gifts : {cards, 0})
            if (slot.coachlv() == level)
                player.Do<Coach::UpgradeCoachLevelReq>([&](auto& request) {
                    request.set_slotid(1);
                    if (gifts > 0) (*request.mutable_resource())[Card] = gifts;
                });
        // The step counts only if one of the two requests raised the level; otherwise the loop in
        // Upgrade ends.
        return slot.coachlv() > level;
    });
    player.Upgrade("教练特训", [&] {
        return player.Do<Coach::UpgradeCoachTrainingReq>(
            [](auto& request) { request.set_slotid(1); });
    });
    player.Upgrade("教练进阶", [&] {
        return player.Do<Coach::UpgradeCoachStarReq>(
            [](auto& request) { request.set_coachid(Coach); });
    });
}

int Gains(const std::vector<std::string>& arguments) {
    int times = 1000;
    const std::string error = dev::ReadOptions(arguments, {{"--times", &times}});
    if (!error.empty() || times < 1) return dev::PrintUsage(error, GainsUsage);
    engine::Engine engine;
    // The content has to be loaded first, because the measurements read its tables. Each later
    // part runs only if `failure` is still empty, so the first error is the one that is printed.
    std::string failure = LoadContent();
    if (failure.empty()) failure = OpenChestsAndBags(times);
    if (failure.empty()) failure = DrawPrizes(times);
    if (failure.empty()) failure = CompareDrinks();
    // Returns no error: a refused upgrade request just ends the steps of that upgrade.
    if (failure.empty()) PrintUpgrades();
    return dev::PrintError(failure);
}
DEV_COMMAND("gains", "[--times N]: measures what chests, bags, draws, drinks and upgrades give",
            Gains);

}  // namespace
