// Plays the first days of new players, to measure how strong they are when they meet each opponent.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>
#include <map>
#include <regex>

#include "advice_habits.h"
#include "command.h"
#include "config/tables/chapter_conf.h"
#include "config/tables/coach.h"
#include "config/tables/equip_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/skill.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/items_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/rewards/chest_util.h"
#include "data/user_datas.h"
#include "drive/game_tour.h"
#include "drive/local_game.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/ui/text.h"
#include "headless/headless_match.h"
#include "log_tail.h"
#include "match/battle_manager.h"
#include "match/match_content.h"
#include "opponents.h"
#include "options.h"
#include "typical_player.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/rewards.h"

namespace {

// Plays new players through the real interface in a local game, then measures their chances in
// headless matches. Newcomer moves from level to level and stores a Contender before each match;
// nearly all it does goes through Reach, which taps given buttons and steps the game until a
// condition holds. Kinds differ in what they do before a match, and a defeat leads to
// FollowAdvice. When all players of a kind are done, Print averages their snapshots and Measure
// replays them against each opponent. The game's state is global, so players run one after the
// other, each with a new engine.
const char* NewcomersUsage =
    R"(./dev newcomers [OPTIONS]: plays the first days of new players, by taps and swipes only. Prints how
strong they are when they meet each opponent, how much gold they have left, and how many of 100 such
players beat the opponent at the first try, within 3 and within 5 tries: good players ("varies"), and
others who only follow the marks at the shuttle, after a defeat also the hint on the map ("follows").
Run this command after each change of rewards, prices or account levels. Three kinds of players take
the tour:
  guides    only follow the guides, and the map's advice after a defeat
  dots      also upgrade and claim wherever a red dot is
  coaches   also recruit and upgrade more coaches
Options:
  --kind KIND    only players of this kind
  --last LEVEL   the last level to play (14)
  --players N    number of players of each kind; the output shows their average (3)
  --seed N       random seed of the first player (1)
  --matches N    number of matches against each opponent (100); 0: only plays the first days
  --attributes   also prints the players' attributes in the format of tools/dev/difficulty.csv
)";

// The indices of UpgradeStops().
enum class Upgrade { Racket, Shoes, Exercise };

// The values are indices into KindNames, so both need the same order. Each kind also does what the
// kinds before it do.
enum class Kind { Guides, Dots, Coaches };
constexpr std::array KindNames = {"guides", "dots", "coaches"};

bool IsInMatch() {
    return BattleManager::GetInstance().isInBattle;
}

// A player before a match.
struct Contender {
    // Attributes and skill IDs are copies, so they remain usable in a later engine, where Measure
    // sets up its matches with them.
    ActorInfoProp attributes;
    std::vector<int> skills;
    // All are doubles, even the whole numbers, so that Print can average any of them through one
    // type of member pointer.
    double day = 0, accountLevel = 0, power = 0, gold = 0;
};

// One simulated player: the local game, and the navigator that taps in it. An engine must exist as
// long as this object, because its methods read and change the game's global data.
class Newcomer {
  public:
    Newcomer(Kind kind, int seed) : kind_(kind), game_({.seed = seed}) {}

    // Plays until this level is won, or gives up after many defeats by the same opponent. Returns
    // false if the player finds no way to the next match.
    bool PlayTo(int last) {
        // Created before the first step, to have the log of the whole tour if the player gets
        // stuck.
        const dev::LogTail log;
        if (LogIn() && PlayLevels(last)) return true;
        // Reach stores its goal before it starts, so this names the last stop that the player
        // tried to reach.
        fmt::print("The player is stuck before \"{}\", ", goal_);
        log.PrintAfter(navigator_.Taps());
        return false;
    }

    // The first entry of a level shows the player at the first meeting with the opponent, and the
    // number of entries is the number of matches played.
    std::map<int, std::vector<Contender>> tries;  // by level: the player before each match

  private:
    using Condition = std::function<bool()>;
    // The default for `isEnough`: buy until nothing more is possible.
    static bool Never() { return false; }
    static constexpr std::array Slots = {1, 2, 3};  // of the coaches

    // The level to win next. A win raises it, so the same value after a match means a defeat.
    static int NextLevel() { return Datas().battleLvData->BestLv(); }

    static Contender Describe() {
        const UserDatas& user = *Datas().userData;
        const ActorInfo actor = Datas().actorData->GenActorInfo();
        Contender player{.attributes = actor.attribute,
                         .day = static_cast<double>(user.RegisterDay()),
                         .accountLevel = static_cast<double>(user.accountLevel),
                         .power = static_cast<double>(user.powerCount),
                         .gold = static_cast<double>(Datas().itemDatas->GetGoldCount())};
        for (const Configs::Skill* skill : actor.skillList) player.skills.push_back(skill->Id);
        return player;
    }

    // Taps until the stop is reached. Taps no button more often than `maxTaps` times. Returns false
    // if this takes too long.
    bool Reach(const TourStop& stop, double seconds = 120, std::ptrdiff_t maxTaps = 100) {
        goal_ = stop.name;
        // A copy, because buttons that were tapped too often are removed from it below.
        navigator_.buttons = stop.buttons;
        const std::vector<std::string>& taps = navigator_.Taps();
        // Taps of earlier stops must not count towards maxTaps.
        const std::ptrdiff_t before = std::ssize(taps);
        while (!stop.isReached()) {
            // Matches advance in finer steps than menus, which need fewer frames.
            const double frame = IsInMatch() ? 1 / 60.0 : 1 / 20.0;
            // Only time outside of matches uses up the limit, and it is game time: the default of
            // 120 seconds is 2400 menu frames, however fast they are computed.
            if (!IsInMatch() && (seconds -= frame) < 0) return false;
            navigator_.Update(frame);
            game_.Step(frame);
            // Drops the latest button when it reaches its limit: with maxTaps 8, after the eighth
            // tap since this stop began. The other buttons stay available, and the stop can still
            // be reached without the dropped one.
            if (std::ssize(taps) > before)
                std::erase_if(navigator_.buttons, [&](const std::string& button) {
                    return button == taps.back() &&
                           std::count(taps.begin() + before, taps.end(), button) >= maxTaps;
                });
        }
        return true;
    }

    bool LogIn() {
        const std::vector<TourStop> tour = NewPlayerTour();
        // Stops before the win of level 1, because PlayLevels plays this level itself and records
        // its matches. The first stop that isn't reached ends the login.
        return std::all_of(tour.begin(), std::ranges::find(tour, "level 1 is won", &TourStop::name),
                           [this](const TourStop& stop) { return Reach(stop); });
    }
    // Logs out and comes back the next day.
    bool PassNight() {
        // The last two stops of the tour log out and in again.
        const std::vector<TourStop> tour = NewPlayerTour();
        if (!Reach(tour[tour.size() - 2])) return false;
        constexpr std::int64_t Day = 86400'000;
        // Moves the clock by 24 hours between logout and login, so that the player returns on a
        // later day.
        engine::Clock::SetUtcMilliseconds(engine::Clock::UtcMilliseconds() + Day);
        return Reach(tour.back());
    }

    // Each round looks up the current level again and either passes a night or plays one match.
    // This continues until the last level is won, the player gives up or a stop can't be reached.
    bool PlayLevels(int last) {
        while (NextLevel() <= last) {
            const Configs::LevelConf& level = *LevelConfManager::Get(NextLevel());
            const Configs::ChapterConf& chapter = *ChapterConfManager::Get(level.ChapterId);
            // After one night the level may still be locked or the stamina too low. The loop then
            // checks again and passes another night.
            if (Datas().userData->RegisterDay() < chapter.UnlockDays ||
                Datas().itemDatas->GetStaminaCount() < level.Consumption) {
                if (!PassNight()) return false;
                continue;
            }
            // Also runs before each further try, so these players can spend what they earned in a
            // lost match.
            if (level.LevelId > 1 && kind_ != Kind::Guides) Prepare();
            constexpr std::size_t MaxTries = 10;
            // Ten matches without a win end the tour but count as success, so that the results so
            // far are still printed.
            if (tries[level.LevelId].size() == MaxTries) return true;
            // A new opponent is met without special habits. Further tries keep those that
            // FollowAdvice has set.
            if (tries[level.LevelId].empty()) navigator_.habits = {};
            if (!PlayMatch()) return false;
            if (NextLevel() == level.LevelId) FollowAdvice();
        }
        return true;
    }

    bool PlayMatch() {
        // Longer than the usual limit of Reach, because guides and other windows may come before
        // the match.
        constexpr double EveningTime = 600;
        if (!Reach({fmt::format("the match of level {}", NextLevel()),
                    {"UISelectLv/startBtn", "UIMain/BtnPve"},
                    IsInMatch},
                   EveningTime))
            return false;
        // Taken when the match has begun, so that everything done on the way to it is included.
        // The level number is still that of this match, as its result isn't known yet.
        tries[NextLevel()].push_back(Describe());
        return Reach({"the map after the match", {"UIResultScoreLv/confirmBtn"}, [] {
                          return !IsInMatch() && (UISelectLv::IsOpen() || UIMain::IsOpen());
                      }});
    }

    bool GoHome() {
        // Waits for the button that starts matches, so it doesn't suffice that the page is about
        // to open.
        return Reach({"the home page", {"UIBottomMenu/tagMain"}, [] {
                          return !UiNavigator::FindButtons("UIMain/BtnPve").empty();
                      }});
    }
    // Taps until the stop is reached. Starts on the home page, because the window for another
    // upgrade may be open.
    void ReachFromHome(const TourStop& stop) {
        // Taps nothing if the goal already holds. A failure is ignored: the player then goes on
        // without this improvement.
        if (!stop.isReached() && GoHome()) Reach(stop);
    }
    // Buys upgrades of a kind until no more are possible, or until `isEnough` returns true.
    void Buy(Upgrade kind, const Condition& isEnough = Never) {
        TourStop stop = UpgradeStops()[static_cast<std::size_t>(kind)];
        // Keeps a copy of the original condition. Without the copy, the new condition would call
        // itself without end.
        stop.isReached = [&, isLast = stop.isReached] { return isEnough() || isLast(); };
        if (!stop.isReached() && GoHome()) ReachLastUpgrade(stop);
    }
    // Taps until the stop is reached, which is when no more upgrades are possible. The server takes
    // the price a moment before it sends the new level. In between, the player seems to have too
    // few materials, so this function waits and looks again.
    void ReachLastUpgrade(const TourStop& stop) {
        // Example: a tap takes the price, the condition holds for a moment, then the new level
        // arrives and a further upgrade is possible, so the loop goes on. It also ends when Reach
        // runs out of time.
        while (!stop.isReached() && Reach(stop)) {
            constexpr double ResponseTime = 1;
            // The condition never holds and there are no buttons, so this only lets about one
            // second of game time pass. That Reach returns false here is expected.
            Reach({"the server has responded", {}, [] { return false; }}, ResponseTime);
        }
    }
    void Wear(const Configs::Equip1& equip) {
        const bool isRacket = equip.Part == Configs::EquipPart::Racket;
        // The buttons are listed from the last one of the way back to the first: the wear button,
        // the item, the tab of its part, and the page in the bottom menu.
        ReachFromHome(
            {"the player wears " + equip.Name,
             {"UIEquip/btnWear", "UIEquip/btnItem " + equip.Name,
              isRacket ? "UIEquip/BtnRacket" : "UIEquip/BtnShoes", "UIBottomMenu/tagRole"},
             [&] { return EquipHelper::IsCurWearEquip(equip.Id); }});
    }
    // Wears the racket or shoes that the equipment page recommends, and upgrades them.
    void BuyEquipment(Configs::EquipPart part) {
        // Each item is compared with what is worn at that moment, so a better one found later
        // replaces an earlier choice. The upgrades come afterwards, so the gold goes to the final
        // choice.
        for (const Configs::Equip1* equip : Equip1Manager::ManyByPart(part))
            if (Datas().equipsData->HasEquip(equip->Id) && EquipHelper::IsBetterThanWorn(*equip))
                Wear(*equip);
        Buy(part == Configs::EquipPart::Racket ? Upgrade::Racket : Upgrade::Shoes);
    }

    // Returns what the map advises after a defeat. Empty if it only shows the hint.
    std::string ReadAdvice() {
        // Bold markup tells advice from the plain hint. Inactive texts are skipped, because they
        // may hold something that the player doesn't see.
        const auto advice = [] {
            const auto* const map = engine::SceneObject::FindActive("UISelectLv(Clone)");
            if (map)
                for (const engine::Text* text : map->GetAllInChildren<engine::Text>())
                    if (text->Object().ActiveInHierarchy() &&
                        text->text.find("<b>") != text->text.npos)
                        return text->text;
            return std::string();
        };
        constexpr double ReadingTime = 6;
        // Running out of time is normal here: it means that the map shows no advice, and the
        // result is empty.
        Reach({"the map's advice", {"UIMain/BtnPve"}, [&] { return !advice().empty(); }},
              ReadingTime);
        return advice();
    }

    // Does what the map advises after a defeat.
    void FollowAdvice() {
        std::string text = ReadAdvice();
        // The words below are parts of the game's Chinese texts, so a change of those texts must
        // be repeated here. These three mean "open gift boxes", "sign coaches" and "quick matches
        // in old levels".
        const auto says = [&text](const char* words) { return text.find(words) != text.npos; };
        // The three checks aren't alternatives. Each errand can change the advice, so the text is
        // read again and one defeat can lead through all of them.
        if (says("打开礼盒")) {
            OpenChests();
            text = ReadAdvice();  // now names an upgrade, if the player has enough gold
        }
        if (says("签约教练")) {
            RecruitCoaches();
            // ReadAdvice enters the map from the home page, so the player must be there first.
            GoHome();
            text = ReadAdvice();
        }
        if (says("去旧关快速比赛")) {
            RepeatLevels();
            GoHome();
            text = ReadAdvice();
        }
        // Does nothing if the text is empty.
        DoErrand(text);
        GoHome();
        // The advice contains the hint, or another one for players who swipe too late.
        if (text.empty()) text = LevelConfManager::Get(NextLevel())->PreviewText;
        // If the text contains no known advice, the habits stay as they were. Otherwise they apply
        // to the next tries against this opponent.
        if (const dev::Advice* const hint = dev::AdviceIn(text))
            navigator_.habits = hint->followers;
    }

    // Returns the player's equipment that this text names, or null.
    static const Configs::Equip1* EquipmentIn(const std::string& text) {
        // The name must stand in Chinese quotation marks or directly after a Chinese comma, so
        // that it isn't found in the middle of other words.
        for (const auto& [id, owned] : Datas().equipsData->allEquipMap)
            if (const auto* equip = Equip1Manager::Get(id);
                equip && (text.find("“" + equip->Name + "”") != text.npos ||
                          text.find("，" + equip->Name) != text.npos))
                return equip;
        return nullptr;
    }

    // Goes where the text says, and buys as many levels as it says.
    void DoErrand(const std::string& text) {
        const auto says = [&](const std::string& words) { return text.find(words) != text.npos; };
        std::smatch number;
        // Reads the number before "次" (times): "3次" gives 3. Without such a number, one level is
        // bought.
        const int count =
            std::regex_search(text, number, std::regex("([0-9]+)次")) ? std::stoi(number[1]) : 1;
        // Returns the condition that this level has risen as far as the text says.
        const auto hasRisen = [count](auto level) -> Condition {
            // The goal is fixed when the condition is created, so this must happen before the
            // purchase. At level 4 with a count of 3, it holds from level 7 on.
            return [level, goal = level() + count] { return level() >= goal; };
        };
        const CoachsData& coaches = *Datas().coachData;
        // Adds up a value over all slots, because the text's count is for all coaches together.
        const auto sumOfSlots = [&coaches](auto valueOf) {
            return [&coaches, valueOf] {
                int sum = 0;
                for (const auto& [id, slot] : coaches.slotData) sum += std::invoke(valueOf, slot);
                return sum;
            };
        };
        // Only the first matching branch runs. The words mean exercise, upgrade (升), choose a
        // coach, replace with, give gifts, special training and promote.
        if (says("，锻炼")) {
            Buy(Upgrade::Exercise, hasRisen([] { return Datas().exericeData->data->lv; }));
        } else if (const Configs::Equip1* const equip = EquipmentIn(text)) {
            const bool isRacket = equip->Part == Configs::EquipPart::Racket;
            // Without "升", the text only asks the player to put the item on.
            if (!says("升"))
                Wear(*equip);
            else
                Buy(isRacket ? Upgrade::Racket : Upgrade::Shoes,
                    hasRisen([id = equip->Id] { return Datas().equipsData->GetEquipLevel(id); }));
        } else if (says("点选择教练")) {
            // Takes the first empty slot that the game itself marks with a red dot.
            const auto slot =
                std::ranges::find_if(Slots, [&](int id) { return coaches.GetSlotEmptyRedDot(id); });
            if (slot != Slots.end()) FillSlot(*slot);
        } else if (says("替换成")) {
            for (const int coach : coaches.FreeCoaches())
                if (says("替换成" + CoachManager::Get(coach)->Name)) ReplaceCoach(coach);
        } else if (says("，赠送")) {
            // One condition serves all slots: if gifts in slot 1 already reach the goal, slots 2
            // and 3 stay as they are.
            const Condition isEnough = hasRisen(sumOfSlots(&CoachSlotData::coachLv));
            for (const int slot : Slots) GiveGifts(slot, isEnough);
        } else if (says("，特训")) {
            const Condition isEnough = hasRisen(sumOfSlots(&CoachSlotData::trainingLv));
            for (const int slot : Slots) TrainCoach(slot, isEnough);
        } else if (says("，进阶")) {
            // Stars belong to the coach and not to the slot, so they are looked up by the coach's
            // ID. An empty slot has ID 0, which must not be looked up, and counts as 0 stars.
            const Condition isEnough = hasRisen(sumOfSlots([&coaches](const CoachSlotData& slot) {
                return slot.coachId == 0 ? 0 : coaches.coachData.at(slot.coachId).star;
            }));
            for (const int slot : Slots) AddStars(slot, isEnough);
        }
    }

    void OpenChests() {
        Reach({"no chest is left",
               {"UIChest/openChestBtn", "UIMain/TreasureBoxBtn", "UIBottomMenu/tagMain"},
               [] { return ChestUtil::UnopenedChests() == 0; }});
        GoHome();
    }

    void RecruitCoaches() {
        // Goes on until the items for recruiting are used up, or the time limit of Reach is over.
        Reach({"all coaches are recruited",
               {"UICoachRecruit/LotteryFreeBtn", "UICoachRecruit/LotteryTenBtn",
                "UICoachRecruit/LotteryOneBtn", "UIBottomMenu/tagShop"},
               [] { return Datas().itemDatas->GetItemCount(ItemConfManager::recruitID) == 0; }});
    }

    // Repeats won levels until the player reaches the next account level or has no stamina left.
    void RepeatLevels() {
        // The last won level, so at least one level must be won before this is called.
        const Configs::LevelConf& last = *LevelConfManager::Get(NextLevel() - 1);
        // The chapter's button is found by the name in the player's language, not by the key in
        // the table.
        const std::string chapter = LanguageClientManager::GetInstance().GetText(
            ChapterConfManager::Get(last.ChapterId)->ChapterName);
        Reach({"the next account level",
               {"UIQuickBattle/quickBattleBtn", "UISelectLv/quickBattleBtn",
                "UISelectLv/Btn " + last.LevelName, "UIChapterSelection/btn " + chapter,
                "UISelectLv/changeChapterBtn", "UIMain/BtnPve"},
               [level = Datas().userData->accountLevel] {
                   // Less than 5 stamina counts as none left. The account level is remembered at
                   // the start, so any rise ends the repetition.
                   return Datas().userData->accountLevel > level ||
                          Datas().itemDatas->GetStaminaCount() < 5;
               }});
    }

    // Claims and upgrades what red dots point at.
    void Prepare() {
        constexpr double ClaimTime = 150;
        // Some dots may remain although the player taps them. The limit keeps such a button from
        // using up the whole time.
        constexpr int MaxTaps = 8;
        Reach({"no red dot is left",
               {"uisignin/ReceiveBtn", "UITask/receiveBtn", "UIEmail/btnGet",
                "UIChest/openChestBtn", "Ui_BallBag/btnOnce", "UICoachRecruit/LotteryFreeBtn",
                "UICoachRecruit/LotteryTenBtn", UiNavigator::RedDot, "UIBottomMenu/tagMain"},
               [this] {
                   return !UiNavigator::FindButtons("UIMain/BtnPve").empty() &&
                          !navigator_.SeesRedDot();
               }},
              ClaimTime, MaxTaps);
        if (kind_ == Kind::Coaches) RecruitCoaches();
        // The order decides who gets the gold and materials first: exercise, then the racket, the
        // shoes and the coaches.
        Buy(Upgrade::Exercise);
        for (const auto part : {Configs::EquipPart::Racket, Configs::EquipPart::Shoes})
            BuyEquipment(part);
        for (const int slot : Slots) {
            // Comes first, because a coach who is new in the slot can then get gifts and stars at
            // once.
            FillSlot(slot);
            GiveGifts(slot);
            AddStars(slot);
        }
    }

    void SelectCoach(int slot) {
        // Both parts of the condition matter: the selected slot is remembered data, which says
        // nothing about whether the page is open.
        Reach({"slot " + std::to_string(slot),
               {fmt::format("UICoach/slot{}", slot), "UIBottomMenu/tagCourse"},
               [slot] {
                   return UICoach::IsOpen() && Datas().coachData->uicache.selectedSlot == slot;
               }});
    }

    void FillSlot(int slot) {
        const CoachsData& coaches = *Datas().coachData;
        // Must stay before the next line, which takes the first free coach and needs the list to
        // have one.
        if (!coaches.GetSlotEmptyRedDot(slot)) return;
        const Configs::Coach& coach = *CoachManager::Get(coaches.FreeCoaches().front());
        Reach({"a coach is in slot " + std::to_string(slot),
               {"UICoachDetail/ActiveBtn", "UICoachSelect/btn " + coach.Name,
                fmt::format("UICoach/slot{}", slot), "UIBottomMenu/tagCourse"},
               [&] { return coaches.OccupiedSlot(slot) != nullptr; }});
    }
    // Puts the coach into the first slot whose coach is not as good.
    void ReplaceCoach(int coach) {
        const CoachsData& coaches = *Datas().coachData;
        // The red dot for this pair of slot and coach tells that the change is an improvement.
        const auto slot = std::ranges::find_if(
            Slots, [&](int id) { return coaches.GetCoachListItemRedDot(id, coach); });
        if (slot == Slots.end()) return;
        // The button for the change names no slot, so the right one must be selected first.
        SelectCoach(*slot);
        const std::string& name = CoachManager::Get(coach)->Name;
        Reach({"the new coach is " + name,
               {"UICoachDetail/ActiveBtn", "UICoachSelect/btn " + name, "UICoach/changeBtn"},
               [&] { return coaches.OccupiedSlot(*slot)->coachId == coach; }});
    }

    // Improve the coach of a slot until no more is possible, or until `isEnough` returns true.
    void GiveGifts(int slot, const Condition& isEnough = Never) {
        // Improve gets the rule that tells whether a step is possible, and the buttons that lead
        // from the coach's page to it.
        Improve(slot, &CoachsData::CanSlotLvUp, isEnough,
                {"UICoachLvUp/PresentBtn", "UICoachLvUp/AutoAddBtn", "UICoach/lvUp"});
    }
    void AddStars(int slot, const Condition& isEnough = Never) {
        Improve(slot, &CoachsData::CanCoachSlotStarUp, isEnough,
                {"UICoachStarUp/StarUpBtn", "UICoach/starUp"});
    }
    // Has no default for `isEnough`, because coaches are trained only when the map advises it,
    // never in Prepare.
    void TrainCoach(int slot, const Condition& isEnough) {
        Improve(slot, &CoachsData::CanTrainNow, isEnough,
                {"UICoachExercise/SkillUpBtn", "UICoach/train"});
    }
    void Improve(int slot, bool (CoachsData::*isPossible)(int) const, const Condition& isEnough,
                 const std::vector<std::string>& buttons) {
        const CoachsData& coaches = *Datas().coachData;
        // Evaluated anew on each call, so it follows the stock of materials and the levels while
        // the player taps.
        const auto isDone = [&] { return isEnough() || !(coaches.*isPossible)(slot); };
        // Saves the way to the coach's page when there is nothing to do.
        if (isDone()) return;
        SelectCoach(slot);
        ReachLastUpgrade({fmt::format("the coach in slot {} is better", slot), buttons, isDone});
    }

    const Kind kind_;
    LocalGame game_;
    UiNavigator navigator_;
    std::string goal_;
};

// How many of the players win, in percent.
struct Wins {
    // The shares include each other: a win at the first try counts in all three.
    double first = 0, withinThree = 0, withinFive = 0;
};

// Returns a player before this try, where 0 is the first one. Chooses player number `first` or, if
// they have won earlier, another one, who has followed the advice after each defeat.
const Contender& FindContender(const std::vector<std::vector<Contender>>& players,
                               std::size_t first, std::size_t attempt) {
    // Looks for a player with a snapshot of this try, and goes back one try if nobody has one.
    // Example: with 1, 2 and 1 snapshots, the third try finds nobody, and the second try uses the
    // second player.
    for (; attempt > 0; --attempt)
        for (std::size_t i = 0; i < players.size(); ++i)
            if (const auto& tries = players[(first + i) % players.size()]; tries.size() > attempt)
                return tries[attempt];
    // Match numbers beyond the number of players start over: with three players, number 4 is the
    // second one. There must be a player, and each needs at least one snapshot.
    return players[first % players.size()].front();
}

// Lets players meet an opponent up to five times each. Before each try, they are as strong as they
// were on the tour. Those who follow the marks play as the map's hint says after a defeat.
engine::Result<Wins> Measure(int level, const std::vector<std::vector<Contender>>& players,
                             PlayStyle style, int matches) {
    constexpr int Tries = 5;
    HeadlessMatch match;
    if (!match.SetMatch(MatchMode::Level, level, LevelConfManager::Get(level)->RobotId))
        return {{}, fmt::format("the match of level {} can't be set up", level)};
    // Null if the hint contains no known advice. Both styles then play all tries with default
    // habits.
    const dev::Advice* const hint = dev::AdviceIn(LevelConfManager::Get(level)->PreviewText);
    std::array<int, Tries> wins{};
    // Each round stands for one person who meets the opponent until the first win or the fifth
    // defeat.
    for (int i = 0; i < matches; ++i)
        for (int attempt = 0; attempt < Tries; ++attempt) {
            const Contender& player = FindContender(players, static_cast<std::size_t>(i),
                                                    static_cast<std::size_t>(attempt));
            match.player = {.attribute = player.attributes, .id = 100};
            match.player.InitSkill(player.skills);
            // The hint is shown only after a defeat, so the first try is always played without it.
            const bool knowsHint = hint && attempt > 0 && style == PlayStyle::Follows;
            dev::SetPlayer(match, style, knowsHint ? hint->followers : Habits{});
            // Each try has its own seed: round 2, attempt 1 gives 2 * 5 + 1 + 1 = 12. The same
            // numbers return in each run and for both styles, which keeps results comparable.
            match.seed = i * Tries + attempt + 1;
            if (!match.Play()) return {{}, match.Failure()};
            if (!match.isHomeWin) continue;
            // Counts the win under the try in which it happened. The person then stops, so nobody
            // is counted twice.
            ++wins[static_cast<std::size_t>(attempt)];
            break;
        }
    // Needs at least one match, which Print ensures. With 40 matches, each win is worth 2.5
    // percent.
    const double share = 100.0 / matches;
    // With 40, 15, 5, 3 and 2 wins in 100 rounds, this gives 40, 60 and 65 percent.
    return {{wins[0] * share, (wins[0] + wins[1] + wins[2]) * share,
             (wins[0] + wins[1] + wins[2] + wins[3] + wins[4]) * share},
            ""};
}

using Tries = std::map<int, std::vector<std::vector<Contender>>>;  // by level and player

// Prints the players' averages before the first match against each opponent. Returns an error
// message, empty on success.
std::string Print(const char* kind, const Tries& all, int matches) {
    for (const auto& [level, players] : all) {
        const auto average = [&](auto valueOf) {
            double sum = 0;
            // The value is computed per player from all tries, so the same helper serves first
            // snapshots and the number of tries.
            for (const std::vector<Contender>& tries : players) sum += valueOf(tries);
            return sum / static_cast<double>(players.size());
        };
        const auto first = [&](double Contender::*value) {
            return average([value](const auto& tries) { return tries.front().*value; });
        };
        fmt::print("{:8} {:5}  {:4.1f}  {:7.1f}  {:5.0f}  {:5.0f}  {:5.1f}", kind, level,
                   first(&Contender::day), first(&Contender::accountLevel),
                   first(&Contender::power), first(&Contender::gold),
                   average([](const auto& tries) { return static_cast<double>(tries.size()); }));
        // Skipping this for 0 matches leaves the last columns empty and avoids a division by zero
        // in Measure.
        if (matches > 0)
            for (const PlayStyle style : {PlayStyle::Varies, PlayStyle::Follows}) {
                const engine::Result<Wins> wins = Measure(level, players, style, matches);
                if (!wins) return wins.error;
                fmt::print("  {:7.0f} {:3.0f} {:3.0f}", wins->first, wins->withinThree,
                           wins->withinFive);
            }
        fmt::print("\n");
        // Measuring takes long, so each finished row should appear before the next one starts.
        std::fflush(stdout);
    }
    return "";
}

// Prints the players' average attributes and the first player's skills in the format of
// tools/dev/difficulty.csv.
void PrintAttributes(const Tries& all) {
    fmt::print("Level");
    for (const auto& [name, attribute] : dev::AttributeColumns) fmt::print(",{}", name);
    fmt::print(",{}", dev::SkillsColumn);
    for (const auto& [level, players] : all) {
        fmt::print("\n{}", level);
        for (const auto& [name, attribute] : dev::AttributeColumns) {
            double sum = 0;
            // Uses only the snapshot before the first match, so that strength gained after a
            // defeat doesn't change the average.
            for (const std::vector<Contender>& tries : players)
                sum += static_cast<double>(tries.front().attributes[attribute]);
            fmt::print(",{:.0f}", sum / static_cast<double>(players.size()));
        }
        // An average of skill IDs would have no meaning, so one player stands for all.
        fmt::print(",{}", fmt::join(players.front().front().skills, " "));
    }
    fmt::print("\n");
}

int Newcomers(const std::vector<std::string>& arguments) {
    int last = 14, players = 3, seed = 1, matches = 100;
    bool printsAttributes = false;
    std::optional<std::size_t> only;
    const auto readKind = [&only](const std::string& name) {
        const auto found = std::ranges::find(KindNames, name);
        // The index in KindNames is later compared with the loop over the kinds. An unknown name
        // returns false.
        if (found != KindNames.end()) only = found - KindNames.begin();
        return only.has_value();
    };
    const std::string error = dev::ReadOptions(arguments, {{"--kind", readKind},
                                                           {"--last", &last},
                                                           {"--players", &players},
                                                           {"--seed", &seed},
                                                           {"--matches", &matches},
                                                           {"--attributes", &printsAttributes}});
    // The averages need at least one player. Zero matches are allowed and leave out the
    // measurement.
    if (!error.empty() || last < 1 || players < 1) return dev::PrintUsage(error, NewcomersUsage);
    fmt::print(
        "kind     level   day  account  power   gold  tries   varies  3   5  follows   3   5\n");
    for (std::size_t kind = 0; kind < KindNames.size(); ++kind) {
        if (only && only != kind) continue;
        Tries tries;
        for (int i = 0; i < players; ++i) {
            // Belongs to one round of the loop, so each player starts with a new engine. It is
            // declared before the player and therefore outlives them.
            const engine::Engine engine;
            engine::Log::SetTerminalLevel(engine::LogLevel::Error);
            // With --seed 5 and three players, the seeds are 5, 6 and 7. They are the same for
            // each kind, so the kinds differ by their behavior and not by their luck.
            engine::Random::Seed(static_cast<std::uint64_t>(seed + i));
            engine::Screen::SetSize(540, 960);
            Newcomer player(static_cast<Kind>(kind), seed + i);
            if (!player.PlayTo(last)) return 1;
            // Only the snapshots survive the round. A player who gave up early adds nothing to
            // later levels, so the averages there include only those who got that far.
            for (auto& [level, each] : player.tries) tries[level].push_back(std::move(each));
        }
        // The engines of the players are gone by now, so the matches and the tables they need get
        // a new one, with the content loaded again.
        const engine::Engine engine;
        std::string error = LoadContent();
        if (error.empty()) error = Print(KindNames[kind], tries, matches);
        if (!error.empty()) return dev::PrintError(error);
        if (printsAttributes) PrintAttributes(tries);
    }
    return 0;
}
DEV_COMMAND("newcomers",
            "[OPTIONS]: measures how strong new players are when they meet each opponent",
            Newcomers);

}  // namespace
