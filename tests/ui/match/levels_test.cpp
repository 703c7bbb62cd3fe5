/*
 * Drives the map of levels and the pages around it the way a player would, and checks what the
 * nodes, texts and server requests show afterwards. A test typically writes progress into the
 * client's data, opens a page, lets simulated time pass with Run, and then reads the result;
 * without Run, animations and answers have had no time to happen. The client's data and the
 * server's snapshot are separate, so a test that needs the server's consent has to change both.
 * Requests, failures and panel calls are collected until a Take function empties them, which is
 * why tests drain them before the step they want to observe.
 */
#include <boost/algorithm/string/replace.hpp>

#include "config/tables/chapter_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_conf.h"
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/tower_conf.h"
#include "core/events/dispatch.h"
#include "core/events/event_dispatcher.h"
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "core/events/reward_events.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/input_utils.h"
#include "core/utils/time_util.h"
#include "data/growth/coachs_data.h"
#include "data/growth/equips_data.h"
#include "data/growth/exercise_data.h"
#include "data/guide/plot_data.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/match/chairperson_data.h"
#include "data/match/challenge_data.h"
#include "data/match/match_starter.h"
#include "data/match/specialty_helper.h"
#include "data/user_datas.h"
#include "engine/draw/screen.h"
#include "engine/draw/shapes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_view.h"
#include "gameserver/player.pb.h"
#include "match/battle_manager.h"
#include "match_view/characters/bone_ctrl.h"
#include "support/lobby_test.h"
#include "ui/framework/turns.h"
#include "ui/match/levels/chapters.h"
#include "ui/match/levels/select_lv_item.h"
#include "ui/match/opponent/ui_match_vs_tip_item.h"
#include "ui/panels/guide.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"
#include "ui/panels/rewards.h"

using engine::SceneObject;

namespace {

// Fixture for the map of the levels. No match is played: `callLog` records when one would start.
class LevelsTest : public LobbyTest, public MatchStarter {
  protected:
    // The starter is set before any page opens, so a match that a page begins ends up in
    // PreloadGame and StartGame below. The map's event is registered here too, because the
    // position has to be noted during the opening itself.
    LevelsTest() {
        MatchStarter::Use(this);
        Events().Register(EventsDef::On_OPEN_SELECTLV, this, &LevelsTest::OnMapOpened);
        RemoveChests();
    }
    // The starter keeps a plain pointer to this fixture, so it is cleared before the object goes
    // away.
    ~LevelsTest() override { MatchStarter::Use(nullptr); }
    // Entries end with a space, so a match that gets through both steps reads "prepared started ".
    // An accepted request leads to the first entry, and the loaded hall to the second.
    void PreloadGame() override { callLog += "prepared "; }
    void StartGame() override { callLog += "started "; }
    // Lets the player win all levels before this one, the first of a chapter. The chapter has not
    // been unlocked yet.
    void ReachChapter(int firstLevel, int daysSinceRegistration) {
        // bestLv is the first level that has not been won, and curLv stays one behind it while the
        // chapter is locked. For the second chapter this gives bestLv 8 and curLv 7.
        levels.data->bestLv = firstLevel;
        levels.data->curLv = firstLevel - 1;
        levels.data->hasNewChapter = true;
        // The server judges unlock requests by its own copy, so it gets the same three values as
        // the client.
        Share::PlayerLv& known = *server->Player().Snapshot().mutable_playerlv();
        known.set_bestlv(firstLevel);
        known.set_curlv(firstLevel - 1);
        known.set_hasnewchapter(true);
        SetRegistration(daysSinceRegistration);
    }
    // Moves the registration by whole days from the present moment, on both sides. With 0, the
    // player has registered right now, so a chapter that needs one more day stays locked until
    // tomorrow.
    void SetRegistration(int daysAgo) {
        player.userData->registerTime = player.GetServerTime() - daysAgo * TimeUtil::OneDay;
        server->Player().Snapshot().set_registtime(player.userData->registerTime);
    }
    // Lets the player win the first chapter. The second chapter can be unlocked today.
    void ReachSecondChapter() { ReachChapter(8, 30); }
    // Lets a player lose who has much less power than the boss, and plays as the hint recommends.
    void LoseToBoss() const {
        // The boss is the current level, the level of the last match and the next one to win, so
        // the advice appears at the same node as the opponent's comment.
        levels.data->bestLv = Boss;
        levels.data->curLv = Boss;
        levels.curLvId = Boss;
        player.userData->powerCount = LevelConfManager::Get(Boss)->RecommendFight / 2;
        levels.TakeResult({.result = MatchResult::Lose,
                           .rivalMatchScore = 7,
                           .lostMostBy = LostBy::Exhausted,
                           .returns = {.bySwipeTime = {0, 0, 9, 0}}});
        // Tells the map that the player comes straight from a result. The opponent then comments
        // first, and the advice follows; with false, the advice appears without the comment.
        levels.CloseResult = true;
    }
    // Returns what the opponent's speech bubble contains. Empty if it is hidden.
    static std::string ReadBubble(int level) {
        // The level must belong to the chapter on the map, because the result of the search is
        // dereferenced at once.
        const auto nodes = Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>();
        const auto* const node = *std::ranges::find(nodes, level, &UISelectLvListItem::LevelId);
        // An opponent stands on the left or on the right of the path, and the bubble has to be
        // read on the side that is in use.
        const bool isLeft = node->Object().Find("LeftObj")->ActiveSelf();
        const auto* bubble = node->Object().Find(isLeft ? "LeftObj/TipsObj" : "RightObj/TipsObj");
        // Checks the parents as well, since a bubble can be active itself and still be hidden
        // along with its side.
        if (!bubble->ActiveInHierarchy()) return "";
        return bubble->Find("TipsText")->Get<engine::Text>()->text;
    }
    // Polls in steps of 0.1 seconds for up to 4 seconds and stops as soon as the introduction is
    // there, so callers can act while it is still playing. Returns false if it does not open in
    // that time.
    static bool OpensIntroduction() {
        UISelectLv::Open();
        for (int i = 0; i < 40 && !UIUnLockChapterShow::IsOpen(); ++i) Run(0.1);
        return UIUnLockChapterShow::IsOpen();
    }

    // Notes the position at the moment of the event. A position read later could not tell a map
    // that opened in the right place from one that scrolled there.
    void OnMapOpened() {
        openedAt = Node<UISelectLv>("lvScroll").Get<engine::ScrollView>()->VerticalPosition();
    }

    // The boss is the last level of the first chapter, so both values are 7. The first level of
    // chapter n is ChapterLevels * (n - 1) + 1, for example 15 for chapter 3.
    static constexpr int Boss = 7, ChapterLevels = 7;
    // Starts at a value that no scroll position has, so a test fails if the event never arrives.
    float openedAt = -1;  // 0: at the lowest level, 1: at the highest one
    // Refers to the player's own data, so a change made here is what the pages read.
    BattleLvData& levels = *player.battleLvData;
};

// Goes through the three states of a level: the next one can be started, a beaten one offers quick
// matches at its price, and a locked one shows its condition.
TEST_F(LevelsTest, OnlyTheNextLevelCanBeStarted) {
    levels.data->bestLv = 3;
    levels.data->curLv = 3;
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(UISelectLv::CurSelectedId(), 3);
    EXPECT_TRUE(Node<UISelectLv>("startBtn").ActiveSelf());
    // Calls the handler directly instead of tapping the screen, so the level does not have to be
    // scrolled into view.
    const auto tapLevel = [](int level) {
        const auto& map = Node<UISelectLv>("lvParent");
        for (auto* node : map.GetAllInChildren<UISelectLvListItem>())
            if (node->LevelId() == level) node->onClick(level);
    };
    // Returns a character for each reward that the page shows: "1" if only the first victory gives
    // it, otherwise "-".
    const auto rewards = [] {
        std::string marks;
        for (const auto& cell : Node<UISelectLv>("rewardParent").Children())
            if (cell->ActiveSelf()) marks += cell->Find("first")->ActiveSelf() ? '1' : '-';
        return marks;
    };
    // Level 3 has not been won yet, so five rewards for the first victory follow the three regular
    // ones. For level 2, which is beaten, only the three regular ones are left.
    EXPECT_EQ(rewards(), "---11111");
    tapLevel(2);
    EXPECT_EQ(rewards(), "---");
    EXPECT_TRUE(Node<UISelectLv>("clearedObj").ActiveSelf());
    EXPECT_EQ(Text<UISelectLv>("quickCostText"),
              std::to_string(LevelConfManager::Get(2)->Consumption));
    EXPECT_FALSE(Node<UISelectLv>("startBtn").ActiveSelf());
    tapLevel(4);
    EXPECT_TRUE(Node<UISelectLv>("conditionText").ActiveSelf());
    EXPECT_FALSE(Node<UISelectLv>("startBtn").ActiveSelf());
}

TEST_F(LevelsTest, OpensAtTheNextLevelWithoutScrolling) {
    levels.data->bestLv = 1;
    levels.data->curLv = 1;
    UISelectLv::Open();
    Run(0.5);
    // The next level of a new player is the lowest one, so the map has to be at the bottom already
    // when the event arrives, before any scrolling could bring it there.
    EXPECT_NEAR(openedAt, 0, 0.01);
}

TEST_F(LevelsTest, ChapterImageIsAsWideAsTheWindow) {
    UISelectLv::Open();
    Run(0.5);
    const engine::SceneObject& image = Node<UISelectLv>("ChapterImg");
    // The page stays open while the window changes from 3:4 to 9:16, so the image has to follow
    // the new size and not just the one at opening.
    for (const int width : {720, 540}) {
        engine::Screen::SetSize(width, 960);
        Run(0.1);
        EXPECT_EQ(engine::Rectangle::Of(image)->ScreenRect().width, static_cast<float>(width));
    }
}

// The map is laid out in a narrow, tall window first and then gets a wide, low one. A scroll
// position that was right for the first shape can leave the selected level outside the second.
TEST_F(LevelsTest, SelectedLevelStaysVisibleInAFlatterWindow) {
    levels.data->bestLv = levels.data->curLv = 2;
    engine::Screen::SetSize(420, 1000);
    UISelectLv::Open();
    Run(0.5);
    engine::Screen::SetSize(1000, 700);
    Run(0.1);
    const auto nodes = Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>();
    const auto* const selected = *std::ranges::find(nodes, 2, &UISelectLvListItem::LevelId);
    const auto place = [](const SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect();
    };
    // Only the centre of the node has to be inside the scroll area; its edges may be cut off.
    EXPECT_TRUE(place(Node<UISelectLv>("lvScroll")).Contains(place(selected->Object()).Center()));
}

TEST_F(LevelsTest, ShowsNothingBetweenTheSignsAtTheTopAndNoHintThatTheyCover) {
    levels.data->bestLv = levels.data->curLv = 1;
    UISelectLv::Open();
    Run(0.5);
    const auto place = [](const SceneObject& node) {
        return engine::Rectangle::Of(node)->ScreenRect();
    };
    // Screen coordinates grow upwards, so y is the lower edge of a rectangle and Top() the upper
    // one. The scroll area must end below the button for changing chapters, with half a pixel of
    // tolerance for rounding.
    const float top = place(Node<UISelectLv>("lvScroll")).Top();
    EXPECT_LE(top, place(Node<UISelectLv>("changeChapterBtn")).y + 0.5f);
    int covered = 0;
    // Scrolls through the map in steps of 5 percent, so that hints pass under the upper edge in
    // many positions. The short run after each step lets the page adjust their opacity.
    for (float position = 0; position <= 1; position += 0.05f) {
        Node<UISelectLv>("lvScroll").Get<engine::ScrollView>()->SetVerticalPosition(position);
        Run(0.02);
        for (const auto* level :
             Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>()) {
            const SceneObject& hint = *level->Object().Find("guideBubbleObj");
            const float alpha = hint.Get<engine::CanvasGroup>()->alpha;
            // A hint that lies entirely below the edge must be opaque, and one whose centre is
            // above the edge must be invisible. In between, when less than half is covered, any
            // opacity is accepted, which leaves room for fading.
            const bool isWhole = place(hint).Top() <= top, isHalf = place(hint).Center().y > top;
            EXPECT_TRUE(!isWhole || alpha == 1) << level->LevelId();
            EXPECT_TRUE(!isHalf || alpha == 0) << level->LevelId();
            covered += isHalf;
        }
    }
    // Without a single covered hint, the checks above would pass without having tested the fading
    // at all.
    EXPECT_GT(covered, 0);
}

// In some window sizes, rounding to whole pixels makes characters wider in relation to their
// bubble.
TEST_F(LevelsTest, OpponentsCommentsAndHintsFitInTheirBubbleInAllWindows) {
    levels.data->bestLv = levels.curLvId = 35;  // the player is too weak for it
    player.userData->accountLevel = 20;
    UISelectLv::Open();
    Run(0.5);
    // One node is reused for the texts of all levels, which avoids opening the map once per
    // chapter. Its side stays the same throughout, so the pointer to the bubble's text stays
    // valid.
    UISelectLvListItem& node =
        *Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>().front();
    const bool isLeft = node.Object().Find("LeftObj")->ActiveSelf();
    auto* const bubble =
        node.Object().Find(isLeft ? "LeftObj/TipsObj/TipsText" : "RightObj/TipsObj/TipsText");
    for (const int width : {360, 540, 720, 800, 1080}) {
        engine::Screen::SetSize(width, width * 16 / 9);
        // Lets a short time pass so that the new text is laid out, and then counts the rectangles
        // that the text occupies, one for each line.
        const auto countLines = [&] {
            Run(0.02);
            return bubble->Get<engine::Text>()->RectsOf(0, 99).size();
        };
        LevelConfManager::ForEach([&](const Configs::LevelConf* level) {
            // The table holds keys, not texts, so they go through the language manager before they
            // are measured. Comments may take two lines, while advice may take four.
            for (const std::string& key : {level->VictoryLines, level->FailureLines}) {
                const std::string comment = LanguageClientManager::GetInstance().GetText(key);
                node.ShowTips(comment);
                EXPECT_LE(countLines(), 2) << comment << " in a window of width " << width;
            }
            node.Init(*level, isLeft, false);
            node.RefreshState(level->LevelId);
            // The longest errands are to repeat old levels, and to buy several levels.
            for (const auto& [gold, errand] : {std::pair(0, "攒经验"), {1'000'000, "9次"}}) {
                // The player's gold decides on the errand: without any, the advice is to repeat
                // old levels, and with a million, it is to buy nine levels at once.
                SetItemCount(ItemConfManager::coinID, gold);
                levels.TakeResult({.result = MatchResult::Lose, .lostMostBy = LostBy::Early});
                node.ShowAdvice();
                const std::string& advice = bubble->Get<engine::Text>()->text;
                // Makes sure that the long errand is really in the text, since a shorter advice
                // would fit in four lines without proving anything.
                EXPECT_NE(advice.find(errand), std::string::npos);
                EXPECT_LE(countLines(), 4) << advice << " in a window of width " << width;
            }
        });
    }
}

// Replays the return from each victory before the boss. The player has just beaten one level and
// the next one is selected, so the comment must not end up behind the controls around the map.
TEST_F(LevelsTest, ShowsTheWholeCommentOfEachBeatenOpponent) {
    levels.resultInfo.isHomeWin = true;
    for (int beaten = 1; beaten < Boss; ++beaten) {
        // The next level is one above the beaten one, while curLvId stays at the beaten one,
        // because it names the match that was just played.
        levels.data->bestLv = levels.data->curLv = beaten + 1;
        levels.curLvId = beaten;
        levels.CloseResult = true;
        UISelectLv::Open();
        Run(0.5);
        const SceneObject* bubble = nullptr;
        for (const auto* level :
             Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>())
            for (const char* path : {"LeftObj/TipsObj", "RightObj/TipsObj"})
                if (const SceneObject* const node = level->Object().Find(path);
                    node->ActiveInHierarchy())
                    bubble = node;
        ASSERT_TRUE(bubble) << beaten;
        const engine::Rect comment = engine::Rectangle::Of(*bubble)->ScreenRect();
        const SceneObject& rewards = *Node<UISelectLv>("startBtn").Parent();
        // The lower edge of the bubble must be at or above the upper edge of the panel with the
        // start button, and its left edge, checked next, must be to the right of the button for
        // drills.
        EXPECT_GE(comment.y, engine::Rectangle::Of(rewards)->ScreenRect().Top()) << beaten;
        const SceneObject& drills = Node<UISelectLv>("trainBtn");
        EXPECT_GE(comment.x, engine::Rectangle::Of(drills)->ScreenRect().Right()) << beaten;
        // The map is closed so that the next round opens it anew, with a new comment.
        UISelectLv::Close();
    }
}

TEST_F(LevelsTest, ShowsAfterADefeatWhatWinsAndTheMostUsefulAdvice) {
    LoseToBoss();
    const Configs::LevelConf& level = *LevelConfManager::Get(Boss);
    // The comment breaks after its comma, because it is too long for one line.
    std::string comment = LanguageClientManager::GetInstance().GetText(level.VictoryLines);
    boost::replace_first(comment, "，", "，\n");
    // The table stores a line break as a backslash and an n, which the map turns into a real one.
    const std::string hint = boost::replace_all_copy(level.PreviewText, "\\n", "\n");
    // Removes the first pair of marks, so that the cases compare words only and not which part is
    // emphasised.
    const auto read = [] {
        std::string text = ReadBubble(Boss);
        for (const char* mark : {"<color=#C2410C><b>", "</b></color>"})
            boost::replace_first(text, mark, "");
        return text;
    };
    // Splits the hint after its first line break, which stays with the first part: "ab\ncd" gives
    // "ab\n" and "cd". Without a break, npos + 1 is 0, so the first part is empty and the second
    // is the whole hint.
    const std::size_t lineBreak = hint.find('\n') + 1;
    const std::string habit = hint.substr(0, lineBreak), way = hint.substr(lineBreak);
    // The recommended power itself is enough, and one point less is already too low. The cases use
    // these two values to test the exact border.
    const int enough = level.RecommendFight, low = enough - 1;
    player.userData->accountLevel = 3;
    constexpr int Patient = 9;  // returns as the hint recommends
    const std::string exercise = "\n去装备页，锻炼2次";
    // The rule behind the cases: players who do not yet return patiently get the whole hint, and
    // those who do get only its second part, because they already follow the first. The latter
    // also get an errand, even with enough power. Running out of stamina gets its own line only
    // for patient players; for others, the hint already covers it.
    const struct {
        int gold, power;
        LostBy lostMostBy;
        int patientReturns;
        std::string text;
    } cases[] = {
        {5000, enough, LostBy::SlightlyEarly, 0, hint + "\n上次输在“早了一点”：\n光圈快合拢再划"},
        {5000, enough, LostBy::Exhausted, 0, hint},
        {5000, enough, LostBy::Exhausted, Patient,
         way + "\n上次输在“体力不足”：\n划短一点，别变成吊球" + exercise},
        {0, enough, LostBy::Exhausted, Patient,
         way + "\n上次输在“体力不足”：\n划短一点，别变成吊球\n去旧关快速比赛，攒经验"},
        {5000, low, LostBy::Exhausted, 0, hint + exercise},
        {5000, low, LostBy::SlightlyEarly, Patient,
         way + "\n上次输在“早了一点”：\n光圈快合拢再划" + exercise}};
    for (const auto& [gold, power, lostMostBy, patientReturns, text] : cases) {
        SetItemCount(ItemConfManager::coinID, gold);
        player.userData->powerCount = power;
        // Both numbers are set together, so the player either follows the hint in every respect (9
        // and 9) or in none (0 and 0).
        levels.TakeResult(
            {.result = MatchResult::Lose,
             .lostMostBy = lostMostBy,
             .returns = {.bySwipeTime = {0, 0, patientReturns, 0}, .longClears = patientReturns}});
        levels.CloseResult = true;
        UISelectLv::Open();
        Run(0.5);
        BeginDay();  // the player may still be reading
        // The opponent's comment comes first, and the advice replaces it within the next two
        // seconds.
        EXPECT_EQ(read(), comment);
        Run(2);
        EXPECT_EQ(read(), text);
        UISelectLv::Close();
    }
    // The map is no longer opened straight from a result, so the comment is left out and the
    // advice appears alone.
    levels.CloseResult = false;
    levels.TakeResult({.result = MatchResult::Lose});  // the player has left the next match
    // The player returns from another page, or from the list of chapters. First, the map shows the
    // rewards of another match.
    for (const bool choosesChapter : {false, true}) {
        // Holds the turn that notices wait for, in the way a list of rewards would. Until it ends,
        // the bubble must stay empty, since the player could not read it behind the rewards.
        Turns::Turn rewards = Turns::HoldNotices();
        UISelectLv::Open();
        if (choosesChapter) UISelectLv::SetChapter(level.ChapterId);
        Run(0.5);
        EXPECT_EQ(read(), "");
        rewards.End();
        Run(0.5);
        // The report of the match that was left names no cause, so the advice is still that of the
        // last case in the table.
        EXPECT_EQ(read(), std::rbegin(cases)->text);
        UISelectLv::Close();
    }
    // After the errand, the map does not name another one, although the player can pay for it.
    player.exericeData->data->lv += 2;
    SetItemCount(20006, 50);                           // strings for the racket
    levels.TakeResult({.result = MatchResult::Lose});  // the player has left the next match
    UISelectLv::Open();
    Run(0.5);
    // The advice asked for two exercises and the level has risen by two, so the errand is done.
    // Its line disappears, and the first part of the hint, which had made room for it, is back.
    EXPECT_EQ(read(), hint + "\n上次输在“早了一点”：\n光圈快合拢再划");
    UISelectLv::Close();
    // Players who were always late keep their own hint, also after their errand.
    for (const LostBy mistake : {LostBy::Late, LostBy::Late, LostBy::Exhausted})
        levels.TakeResult({.result = MatchResult::Lose,
                           .lostMostBy = mistake,
                           .returns = {.bySwipeTime = {0, Patient, 0, 0}, .longClears = Patient}});
    // Drops the open errand, so that only the hint and the last mistake are left to show.
    levels.errand = {};
    UISelectLv::Open();
    Run(0.5);
    // The second part of the hint is replaced by advice against being late, which was the cause of
    // two of the three defeats. The last line still names the latest mistake, the lack of stamina.
    EXPECT_EQ(read(), habit + "往中间划快些\n上次输在“体力不足”：\n划短一点，别变成吊球");
    UISelectLv::Close();
}

// The last match says nothing about players who have left it early.
TEST_F(LevelsTest, KeepsTheAdviceOfTheLastDefeatWhenThePlayerLeavesAMatchEarly) {
    // This is an ordinary level, not the boss, so its hint differs from the one in the tests
    // above.
    constexpr int Level = 4;
    levels.data->bestLv = levels.data->curLv = levels.curLvId = Level;
    // Exactly the recommended power keeps the errand out of the texts, as the player is not too
    // weak.
    player.userData->powerCount = LevelConfManager::Get(Level)->RecommendFight;
    const std::string habit = "这回漏接会丢分\n", hint = "不快不慢，往对面中间划";
    const auto bold = [](const std::string& text) {
        return "<color=#C2410C><b>" + text + "</b></color>";
    };
    // A match that the player has left has no cause of defeat, unlike a match that was played to
    // the end. That difference decides whether the stored advice is replaced.
    const MatchReport left{.result = MatchResult::Lose, .rivalMatchScore = 1},
        won{.result = MatchResult::Win, .selfMatchScore = 5};
    const auto lost = [](LostBy mostBy) {
        return MatchReport{.result = MatchResult::Lose, .rivalMatchScore = 5, .lostMostBy = mostBy};
    };
    const std::string early = habit + hint + "\n" + bold("上次输在“太早了”：\n光圈快合拢再划");
    // The rounds build on each other, so their order matters. A mistake survives the matches that
    // are left after it, is replaced by the next real defeat, and is gone after the victory: the
    // last round shows the plain hint again. Lack of stamina adds no line here, but puts the hint
    // itself in bold.
    const struct {
        const char* match;
        MatchReport report;
        std::string text;
    } cases[] = {{"left the first match", left, habit + hint},
                 {"swiped too early", lost(LostBy::Early), early},
                 {"left the next match", left, early},
                 {"left another match", left, early},
                 {"lost without stamina", lost(LostBy::Exhausted), habit + bold(hint)},
                 {"aimed aside", lost(LostBy::Aside),
                  habit + hint + "\n" + bold("上次输在“打偏了”：\n每一拍都打到对面中间")},
                 {"won", won, ""},
                 {"left the first match of the next level", left, habit + hint}};
    for (const auto& [match, report, text] : cases) {
        levels.EndLv(report);
        Run(0.5);
        // The result page judges just the match that has ended, while the map remembers earlier
        // ones.
        EXPECT_EQ(Node<UIResultScoreLv>("board").Find("reasonObj")->ActiveSelf(),
                  report.lostMostBy != LostBy::Nothing)
            << match << ": the result says nothing about earlier matches";
        UIResultScoreLv::Close();
        // After the victory there is no advice to compare, so the map stays closed in that round.
        if (text.empty()) continue;
        levels.data->bestLv = levels.data->curLv = Level;  // the server knows nothing of this
        levels.CloseResult = true;
        UISelectLv::Open();
        // Five seconds are enough for the opponent's comment to give way to the advice.
        Run(5);
        EXPECT_EQ(ReadBubble(Level), text) << match;
        UISelectLv::Close();
    }
}

TEST_F(LevelsTest, RenewsTheAdviceAfterOldLevelsWereRepeated) {
    player.userData->accountLevel = 3;
    SetItemCount(ItemConfManager::coinID, 0);
    LoseToBoss();
    // Searches every text on the map, so the test does not depend on the side on which the bubble
    // appears.
    const auto advises = [](const char* advice) {
        return std::ranges::any_of(
            Node<UISelectLv>("lvParent").GetAllInChildren<engine::Text>(),
            [&](const engine::Text* text) { return text->text.find(advice) != std::string::npos; });
    };
    UISelectLv::Open();
    Run(2);
    EXPECT_TRUE(advises("去旧关"));
    UIQuickBattle::Open();
    Run(0.5);
    // The gold arrives while the page for quick matches covers the map. The map was not reopened,
    // so closing that page has to be what renews the advice.
    SetItemCount(ItemConfManager::coinID, 5000);
    UIQuickBattle::Close();
    Run(0.5);
    EXPECT_TRUE(advises("锻炼"));
    EXPECT_FALSE(advises("去旧关"));
}

TEST_F(LevelsTest, ShowsRewardsButNoOtherWindowsWhileAdviceIsRead) {
    LoseToBoss();
    UISelectLv::Open();
    Run(0.5);
    // Two windows ask for a turn while the advice is read. The sign-in page has to wait for at
    // least three seconds after the map has opened, but the reward, which asks later, gets its
    // turn almost at once.
    const auto signIn = Turns::Take(uisignin::Info().name, GetLife());
    Run(2.5);
    EXPECT_FALSE(signIn.Done()) << "the comment and the advice take longer to read";
    engine::Input::Tap({1, 1});
    const auto reward = Turns::Take(UIRewardList::Info().name, GetLife());
    Run(0.1);
    EXPECT_TRUE(reward.Done());
}

TEST_F(LevelsTest, StartsALevelOnlyIfTheServerAccepts) {
    levels.data->bestLv = 2;  // at level 1, the lobby would start the first match at once
    UIBottomMenu::Open();
    Run(0.5);
    levels.data->bestLv = 1;
    // Drops the requests that the lobby sent while opening, so that the next call returns just
    // those of the start button.
    TakeRequests();
    UISelectLv::Open();
    Run(0.5);
    SimulateFaults("code 102 for StartLevelChallengeReq");
    Tap<UISelectLv>("startBtn");
    // The request went out and was refused, so the page must stay as it was and nothing may be
    // prepared.
    EXPECT_EQ(TakeRequests(), "StartLevelChallengeReq ");
    EXPECT_TRUE(UISelectLv::IsOpen());
    EXPECT_EQ(callLog, "");
    SimulateFaults("");
    // An unusual value, set just before the match, shows whether the next page reads the current
    // attributes.
    player.actorData->attribute[Configs::Attribute::AttributeMove] = 7;
    Tap<UISelectLv>("startBtn");
    EXPECT_EQ(callLog, "prepared ");
    // The game shows the opponent for some seconds. If the hall has not loaded by then, the page
    // stays open.
    Run(5);
    EXPECT_TRUE(UIMatchGameLevel::IsOpen());
    // The player's attributes must have the same values as on the player's own page.
    std::string values;
    const engine::SceneObject& page = Panels::Find(UIMatchGameLevel::Info()).View()->Object();
    // Joins each name with its value and a space. The space matters in the search below: "移动7 "
    // does not match a value such as 70.
    for (const auto* row : page.GetAllInChildren<UIMatchVSTipItem>())
        values += row->vsName->text + row->leftValueText->text + " ";
    EXPECT_NE(values.find("移动7 "), std::string::npos) << values;
    const auto* characters = page.Find("WaitingPanel/middle/players")->Get<engine::RawImage>();
    EXPECT_TRUE(characters->texture);
    // Reports that the hall has loaded, which is what the start was waiting for. The time that has
    // passed does not start the match by itself.
    Dispatch(EventsDef::ON_MAP_LOAD_FINISH);
    Run(0.5);
    EXPECT_EQ(callLog, "prepared started ");
    EXPECT_FALSE(UIMatchGameLevel::IsOpen());
    // The picture of the characters has to be released with the page, or it would stay in memory
    // during the match.
    EXPECT_FALSE(characters->texture);
    EXPECT_FALSE(UISelectLv::IsOpen());
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

TEST_F(LevelsTest, QuickMatchesCountEachTapAndArePaidOnce) {
    // Enough stamina for many matches, so that the number is not limited by what the player can
    // pay for.
    GiveItem(ItemConfManager::staminaID, 200);
    levels.data->bestLv = 3;
    levels.data->curLv = 3;
    UISelectLv::Open();
    Run(0.5);
    UIQuickBattle::Open();
    Run(0.5);
    const auto tap = [](std::string_view name, int times) {
        const auto* button = Node<UIQuickBattle>(name).Get<engine::Rectangle>();
        // Taps follow each other after 0.05 seconds. The number starts at 1, so five taps lead to
        // 6 only if none of them is dropped.
        for (int i = 0; i < times; ++i) {
            engine::Input::Tap(button->ScreenRect().Center());
            Run(0.05);
        }
        Run(0.5);
    };
    tap("addTrigger", 5);
    EXPECT_EQ(Text<UIQuickBattle>("quickBattleText"), "快速比赛x6");
    const auto* plus = Node<UIQuickBattle>("addTrigger").Get<engine::Rectangle>();
    // One tap would give 7. The button is held for a second, so reaching 9 shows that holding it
    // repeats the step.
    engine::Input::Down(plus->ScreenRect().Center());
    Run(1);
    engine::Input::Up(plus->ScreenRect().Center());
    Run(1);
    EXPECT_EQ(Text<UIQuickBattle>("quickBattleText"), "快速比赛x9") << "after holding the button";
    SetItemCount(ItemConfManager::staminaID, 10);
    // One step down from 9 would be 8, but 10 stamina pays for two matches, so the number has to
    // drop to 2.
    tap("reduceTrigger", 1);
    EXPECT_EQ(Text<UIQuickBattle>("quickBattleText"), "快速比赛x2") << "the player can pay for two";
    TakeRequests();
    // Three quick taps must send a single request, otherwise the player would pay more than once.
    tap("quickBattleBtn", 3);
    EXPECT_EQ(TakeRequests(), "SweepLevelReq ");
}

TEST_F(LevelsTest, OpponentsAreOnlyVisibleInTheirOwnClothes) {
    Share::RobotData robot;
    robot.set_avatarid(10001);
    player.actorData->GenRobotInfo(robot);
    UIMatchGameLevel::Open([] { UIMatchGameLevel::StartFakeMatch(nullptr, nullptr); });
    Run(0.1);
    const auto& page = Node<UIMatchGameLevel>("WaitingPanel");
    const auto* const characters = page.Find("middle/players")->Get<engine::RawImage>();
    int emptyFrames = 0;
    // Runs whenever the screen is drawn, and counts the frames in which the page is visible while
    // the picture of the characters is still missing.
    const engine::Subscription drawing = engine::Screen::Overlay().Add(
        [&](engine::Batch&) { emptyFrames += page.ActiveInHierarchy() && !characters->texture; });
    // Waits for up to 60 frames, about a second, and stops at the first one with a picture. Each
    // frame is drawn explicitly, because the counter above works only during drawing.
    for (int frame = 0; frame < 60 && !characters->texture; ++frame) {
        Run(1 / 60.0);
        engine::Screen::Draw();
    }
    ASSERT_TRUE(characters->texture);
    EXPECT_EQ(emptyFrames, 0) << "the player would see the page without characters";
    const SceneObject* const stage = SceneObject::FindActive("VersusStage(Clone)");
    const auto& opponent = *stage->Find("right")->GetInChildren<BoneCtrl>();
    const SceneObject* const shirt = opponent.GetPart(ActorPart::Body)->Find("parts/shirt");
    // Compares the exact colour of the shirt, so another outfit on the same figure would be
    // noticed.
    EXPECT_EQ(shirt->Get<engine::SkinnedShape>()->color,
              engine::Color(0xEF / 255.0f, 0x71 / 255.0f, 0x56 / 255.0f));
    UIMatchGameLevel::Close();
    Run(0.1);
    // The stage is an object of its own, outside the page, so closing the page has to remove it as
    // well.
    EXPECT_FALSE(SceneObject::FindActive("VersusStage(Clone)"));
}

TEST_F(LevelsTest, OpponentsAppearWithTheirOwnAvatar) {
    // The type of the page is passed in as a value, because a lambda's template parameter is
    // awkward to name in a call. Both pages then go through the same checks.
    const auto expectOwnAvatar = [this]<class Page>(std::type_identity<Page>) {
        ActorInfo& rival = player.actorData->curFakeInfo;
        // Two opponents follow each other, so an avatar left over from the first one would be
        // noticed with the second.
        for (const int id : {10001, 10002}) {
            rival.nickName = fmt::format("opponent {}", id);
            rival.headUrl = fmt::format("AssetRaw/Texture/ui_textures/robot_icon/icon-{}.png", id);
            Page::Open([] { Page::StartFakeMatch(nullptr, nullptr); });
            int frames = 0;
            // Covers five seconds frame by frame. Time advances in the loop's own step, so the
            // frames that are skipped by continue still pass.
            for (int frame = 0; frame < 60 * 5; ++frame, Run(1 / 60.0)) {
                if (!Page::IsOpen()) continue;
                const SceneObject& page = Panels::Find(Page::Info()).View()->Object();
                const auto isName = [&](const engine::Text* text) {
                    return text->Object().ActiveInHierarchy() && text->text == rival.nickName;
                };
                const auto isAvatar = [&](const engine::Image* image) {
                    return image->Object().ActiveInHierarchy() && image->sprite &&
                           image->sprite->name == rival.headUrl;
                };
                // Frames without the opponent's name are ignored. Once the name is visible, the
                // matching avatar has to be visible in the same frame, so there is no moment with
                // a wrong or empty picture.
                if (std::ranges::none_of(page.GetAllInChildren<engine::Text>(), isName)) continue;
                ++frames;
                EXPECT_TRUE(std::ranges::any_of(page.GetAllInChildren<engine::Image>(), isAvatar))
                    << rival.nickName << ", frame " << frames;
            }
            // If the name never appeared, the loop would have checked nothing.
            EXPECT_GT(frames, 0);
            Page::Close();
        }
    };
    expectOwnAvatar(std::type_identity<UIMatchGame>());
    expectOwnAvatar(std::type_identity<UIMatchGameLevel>());
}

// Both callbacks of the search count up, so a complete search gives 2 and a cancelled one has to
// stay at 0.
TEST_F(LevelsTest, ClosingTheSearchCancelsTheDuel) {
    int found = 0;
    UIMatchGame::Open([&] { UIMatchGame::StartFakeMatch([&] { ++found; }, [&] { ++found; }); });
    Run(0.5);
    UIMatchGame::Close();
    Run(20);
    EXPECT_EQ(found, 0);
    // The same search without closing it. It shows that 20 seconds are long enough, and so that
    // the 0 above comes from the cancellation.
    UIMatchGame::Open([&] { UIMatchGame::StartFakeMatch([&] { ++found; }, [&] { ++found; }); });
    Run(20);
    EXPECT_EQ(found, 2);
}

TEST_F(LevelsTest, SearchGoesOnAfterThePlayerHasSeenTheOpponent) {
    UIMatchGame::Open([] { UIMatchGame::StartFakeMatch(nullptr, nullptr); });
    Run(0.2);
    Tap<UIMatchGame>("btnCancel");
    std::set<std::string> shown;
    // Takes three samples half a second apart. A set is compared, because it does not matter with
    // which number of dots the animation begins, only that each of the three appears.
    for (int i = 0; i < 3; ++i, Run(0.5)) shown.insert(Text<UIMatchGame>("findingText"));
    EXPECT_EQ(shown, (std::set<std::string>{"搜索对手中.", "搜索对手中..", "搜索对手中..."}));
}

TEST_F(LevelsTest, WarnsAWeakerPlayerBeforeTheMatch) {
    levels.data->bestLv = Boss;
    levels.data->curLv = Boss;
    // The server needs the same progress, since the match is really requested once the player
    // confirms the warning.
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(Boss);
    UISelectLv::Open();
    Run(0.5);
    const Configs::LevelConf& level = *LevelConfManager::Get(Boss);
    // One point below the recommendation is enough for the warning. The warning itself names the
    // opponent's power, which comes from a different table.
    const int power = level.RecommendFight - 1;
    const auto opponent = static_cast<int>(RobotNumericConfManager::Get(level.RobotId)->Power());
    player.userData->powerCount = power;
    Tap<UISelectLv>("startBtn");
    EXPECT_EQ(Text<UIPopupTip>("contentInfo"),
              fmt::format("对手战斗力({})大幅高于我方战斗力({})，强行挑战有可能失败，是否继续？",
                          opponent, power));
    // Cancelling must not prepare anything, and the next tap has to ask again instead of
    // remembering the answer.
    Tap<UIPopupTip>("cancle");
    EXPECT_EQ(callLog, "");
    Tap<UISelectLv>("startBtn");
    Tap<UIPopupTip>("confirm");
    Run(0.5);
    EXPECT_EQ(callLog, "prepared ");
    ASSERT_TRUE(BattleManager::GetInstance().gameStartShowData);
    EXPECT_EQ(BattleManager::GetInstance().gameStartShowData->power, opponent)
        << "the boss is presented with the same power";
}

TEST_F(LevelsTest, OffersStaminaInsteadOfStartingWithoutIt) {
    SetItemCount(ItemConfManager::staminaID, 0);
    UISelectLv::Open();
    Run(0.5);
    Tap<UISelectLv>("startBtn");
    // Other requests may be in the list, so the test only looks for the one that must be absent.
    EXPECT_EQ(TakeRequests().find("StartLevelChallengeReq"), std::string::npos);
    EXPECT_EQ(player.itemDatas->uiCache.getMoreItemId, ItemConfManager::staminaID);
}

// The player has won all levels of chapter 2, and chapter 3 can be unlocked today. A drill in
// between must not change this.
TEST_F(LevelsTest, ChapterEndRequestsTheRewardThenUnlocksTheNextChapter) {
    levels.challengingLvId = 1;
    levels.isCurCptFinished = true;
    // Level 15 would be the first of chapter 3, since 2 * 7 + 1 = 15, and curLv still stands on
    // the last level of chapter 2.
    levels.data->bestLv = 15;
    levels.data->curLv = 14;
    levels.data->hasNewChapter = true;
    player.userData->registerTime -= 30 * 86400;
    std::string prizes;
    // Replaces the display of rewards by a recorder. The string stays empty unless the game wants
    // to show a reward, even one with an empty list, which would give "0".
    UIRewardList::ShowPrizeList.Use(
        [&](const std::vector<RewardItem>& rewards, const std::string&) {
            prizes = std::to_string(rewards.size());
        });
    UIChapterSelection::Open();
    Run(6);
    // For the server, the player has not won this chapter, so it refuses the reward. The game then
    // shows no reward.
    EXPECT_EQ(TakeRequests(), "ReceiveChapterRewardReq UnlockNewChapterReq ");
    EXPECT_EQ(prizes, "");
    // After the refused reward and the unlocking, no block may remain, or the player could not tap
    // anything.
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

// After the chapter's last story, the player is on the home page and does not have the reward yet.
TEST_F(LevelsTest, MarksTheChaptersRewardOnceThePlayerHasIt) {
    constexpr int ItsStory = 119;
    levels.data->bestLv = Boss + 1;
    levels.data->curLv = Boss;
    levels.isCurCptFinished = true;
    player.plotData->UpdatePlotIds(std::vector{ItsStory});
    UISelectLv::Open();
    Run(0.5);
    const engine::SceneObject& mark = *Node<UISelectLv>("TipsRewardItem").Find("maskGO");
    EXPECT_FALSE(mark.ActiveSelf());
    UIChapterSelection::Open();
    Run(0.5);
    // Clears the flag while the list of chapters covers the map, as if the reward had been
    // received there. The mark must then appear when the list closes, without reopening the map.
    levels.isCurCptFinished = false;
    UIChapterSelection::Close();
    EXPECT_TRUE(mark.ActiveSelf());
}

TEST_F(LevelsTest, UnlocksTheNextChapterAfterTheRewardIsClosed) {
    ReachSecondChapter();
    levels.isCurCptFinished = true;
    server->Player().Snapshot().mutable_playerlv()->set_bestlv(8);
    // Keeps the turn of the simulated reward beyond the callback, so the test decides when the
    // player closes it.
    Turns::Turn reward;
    UIRewardList::ShowPrizeList.Use(
        [&](const std::vector<RewardItem>&, const std::string&) { reward = Turns::HoldNotices(); });
    UIChapterSelection::Open();
    Run(6);
    // Six seconds have passed and the reward is still open, so the unlocking must not have been
    // requested yet. Input has to be free meanwhile, otherwise the reward could not be closed.
    EXPECT_EQ(TakeRequests(), "ReceiveChapterRewardReq ");
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    reward.End();
    Run(0.2);
    EXPECT_EQ(TakeRequests(), "UnlockNewChapterReq ");
    // This time the block is expected, because the chapter is being unlocked and the player should
    // not tap in between.
    EXPECT_EQ(InputUtils::InputBlock(), 1);
}

TEST_F(LevelsTest, LastChapterEndsWithItsReward) {
    const int last = LevelConfManager::GetLength();
    levels.isCurCptFinished = true;
    // There is no level with this number; it only says that the last one has been won. The map has
    // to fall back to the last level, as the selection below shows.
    levels.data->bestLv = last + 1;
    levels.data->curLv = last + 1;
    player.userData->registerTime -= 30 * 86400;
    UISelectLv::Open();
    Run(6);
    EXPECT_EQ(UISelectLv::CurSelectedId(), last);
    EXPECT_TRUE(Node<UISelectLv>("clearedObj").ActiveSelf());
    // The reward is requested as usual, but no request to unlock a chapter follows, because none
    // is left.
    EXPECT_EQ(TakeRequests(), "ReceiveChapterRewardReq ");
    UIChapterSelection::Close();
    UIChapterSelection::Open();
    Run(0.5);
    int open = 0;
    // Counts the visible cards that lack the mark of a completed chapter. Hidden ones are ignored.
    for (const auto& card : Node<UIChapterSelection>("ChapterList").Find("cards")->Children())
        open += card->ActiveSelf() && !card->Find("allCompleteImg")->ActiveSelf();
    EXPECT_EQ(open, 0) << "all chapters are won";
}

TEST_F(LevelsTest, ShowsTheTimeForTheChallengeInTwoDigitsEach) {
    Share::Chairperson president;
    president.set_id(1);
    // 65 seconds are one minute and five seconds. The test expects the prefix "01:0", so it
    // tolerates a clock that has already moved on by a second or two.
    president.set_end_at(player.GetServerTime() + 65);
    player.chairpersonData->UpdataChairpersonData(president);
    UIPresidentChallenge::Open();
    Run(0.1);
    EXPECT_TRUE(Text<UIPresidentChallenge>("timeText").starts_with("01:0"))
        << Text<UIPresidentChallenge>("timeText");
}

// Later, the challenge would cover the opponent's comment on the next match.
TEST_F(LevelsTest, OpensThePresidentsChallengeAfterItsStoryUnlessThePlayerLeavesTheMap) {
    constexpr int ItsStory = 601;
    Share::Chairperson president;
    president.set_id(1);
    president.set_end_at(player.GetServerTime() + 3600);
    player.chairpersonData->UpdataChairpersonData(president);
    // The player leaves in the first round and stays in the second. Both rounds open the map again
    // afterwards, so the only difference is whether it was closed after the story.
    for (const bool leaves : {true, false}) {
        UISelectLv::Open();
        Run(0.5);
        Dispatch(EventsDef::ON_STORY_FINISH, ItsStory);
        // Closing the map drops the challenge that the story has announced, so it must not appear
        // on the next visit.
        if (leaves) UISelectLv::Close();
        UISelectLv::Open();
        Run(2);
        EXPECT_EQ(UIPresidentChallenge::IsOpen(), !leaves);
        UIPresidentChallenge::Close();
    }
}

TEST_F(LevelsTest, HidesTheStartButtonAboveTheLastFloor) {
    const int last = TowerConfManager::GetLength();
    for (const bool isOnTop : {false, true}) {
        // A true value adds 1 and leads to the floor after the last one. On the last floor itself,
        // there is still a match to play.
        player.challengeData->SetCurrentFloorId(last + isOnTop);
        UIInfinite::Open();
        Run(0.5);
        EXPECT_EQ(Node<UIInfinite>("enterBtn").ActiveSelf(), !isOnTop);
        EXPECT_EQ(Node<UIInfinite>("rewardTitle").ActiveSelf(), !isOnTop);
        EXPECT_EQ(Node<UIInfinite>("onTop").ActiveSelf(), isOnTop);
        // The argument makes the search include hidden objects, which is needed in the first
        // round, where the message is not shown.
        EXPECT_EQ(Node<UIInfinite>("onTop").GetInChildren<engine::Text>(true)->text,
                  "你已站在塔顶，没有更高的楼层了");
    }
}

// A new chapter has an introduction and a story. The story must wait, because its bubble would
// cover the introduction.
TEST_F(LevelsTest, IntroducesAChapterBeforeItsStory) {
    constexpr int ItsStory = 201;
    ReachSecondChapter();
    player.plotData->UpdatePlotIds(std::vector{ItsStory});
    // Reading the calls also empties them, so each use tells whether the story has begun since the
    // previous one.
    const auto hasStoryBegun = [this] {
        return TakePanelCalls().find("UIStory::Show ") != std::string::npos;
    };
    // The result is not needed here; the call drops what was recorded before the map opens.
    hasStoryBegun();
    ASSERT_TRUE(OpensIntroduction());
    Run(2);
    EXPECT_FALSE(hasStoryBegun());
    // Skipping does not end the introduction at once but asks a question, and the story has to
    // wait for the answer as well.
    Tap<UIUnLockChapterShow>("skipBtn");
    Run(3);
    EXPECT_TRUE(UISelectConfirm::IsOpen()) << "the question stays until the player answers it";
    EXPECT_EQ(Node<UIUnLockChapterShow>("openAnimation").Get<engine::CanvasGroup>()->alpha, 1)
        << "the chapter stays visible behind the question";
    Tap<UISelectConfirm>("BtnCancel");
    Run(0.5);
    EXPECT_FALSE(UIUnLockChapterShow::IsOpen() || UISelectConfirm::IsOpen());
    // With both windows gone, nothing covers the bubble any more, so the story may begin now.
    EXPECT_TRUE(hasStoryBegun());
}

TEST_F(LevelsTest, TheStartButtonShowsTheNextLevelIfAVictoryWasCountedLate) {
    levels.data->bestLv = 3;
    levels.data->curLv = 3;
    UISelectLv::Open();
    Run(0.5);
    // The victory is counted while the map still shows level 3 as the next one. The tap must move
    // the selection to level 4 and leave the start to a second tap.
    levels.data->bestLv = 4;
    levels.data->curLv = 4;
    Tap<UISelectLv>("startBtn");
    EXPECT_EQ(UISelectLv::CurSelectedId(), 4);
    EXPECT_EQ(callLog, "") << "the player has not chosen this level";
}

// If the server refuses a result at first, the victory counts when the player starts the next
// match.
TEST_F(LevelsTest, TellsTheStoryOfAVictoryThatIsCountedWhileTheMapIsOpen) {
    constexpr int Level = 10, ItsStory = 202;
    levels.data->bestLv = Level - 1;
    levels.data->curLv = Level - 1;
    player.plotData->UpdatePlotIds(std::vector{ItsStory});
    UISelectLv::Open();
    Run(0.5);
    levels.data->bestLv = Level;
    levels.data->curLv = Level;
    UISelectLv::Open();
    Run(0.5);
    // Drops the calls made so far, so a story found below must have been started by the tap.
    TakePanelCalls();
    Tap<UISelectLv>("startBtn");
    EXPECT_NE(TakePanelCalls().find("UIStory::Show "), std::string::npos);
}

TEST_F(LevelsTest, ShowsALevelUpAfterTheChapterIntroduction) {
    ReachSecondChapter();
    UIChapterSelection::Open();
    Run(0.5);
    ASSERT_EQ(TakeRequests(), "UnlockNewChapterReq ");
    // Asks for the window in the middle of the unlocking. It has to wait, so that the introduction
    // opens first and is not covered.
    UIFuncUnlock::OpenUI(true);
    for (int i = 0; i < 40 && !UIUnLockChapterShow::IsOpen(); ++i) Run(0.1);
    EXPECT_TRUE(UIUnLockChapterShow::IsOpen());
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    UIUnLockChapterShow::Close();
    // The introduction is closed and the player is back on the main page, where the window that
    // has waited may finally open.
    UIMain::Open();
    Run(0.5);
    EXPECT_TRUE(UIFuncUnlock::IsOpen());
}

TEST_F(LevelsTest, IntroducesAnUnlockedChapterAfterARestart) {
    ReachSecondChapter();
    // Unlocks the chapter without any page, which leaves the same state as a game that ended
    // before the introduction was shown.
    levels.UnlockNewChapter(Share::MAIN_LEVEL, [](bool) {});
    Run(0.1);
    EXPECT_FALSE(levels.data->hasNewChapter);
    TakeRequests();
    // The introduction has to open although hasNewChapter is already false, and no second unlock
    // request may be sent, as the last check shows.
    EXPECT_TRUE(OpensIntroduction());
    Run(5);
    EXPECT_FALSE(UIUnLockChapterShow::IsOpen());
    UISelectLv::Close();
    // The introduction has been shown once, so the next visit to the map must not repeat it.
    EXPECT_FALSE(OpensIntroduction());
    EXPECT_EQ(TakeRequests().find("UnlockNewChapterReq"), std::string::npos);
}

TEST_F(LevelsTest, ATapUnlocksAChapterThatTheServerHasRefused) {
    ReachSecondChapter();
    // Sets the registration to the present and keeps the old time for later. Chapter 2 cannot be
    // unlocked before tomorrow, until the old time is restored.
    const std::int64_t registered =
        std::exchange(player.userData->registerTime, player.GetServerTime());
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(Text<UISelectLv>("nextGoalText"), "明天可解锁下一章，先去挑战塔");
    // Levels that the player has won have a mark, and no bubble with advice.
    for (const auto& node : Node<UISelectLv>("lvParent").Children()) {
        if (!node->ActiveSelf()) continue;
        EXPECT_TRUE(node->Find("LevelInfoObj/CompleteObj")->ActiveSelf());
        EXPECT_FALSE(node->Find("guideBubbleObj")->ActiveSelf());
    }
    UIChapterSelection::Open();
    Run(0.5);
    TakeRequests();
    // Now the day has come on which the chapter can be unlocked.
    player.userData->registerTime = registered;
    // The cards are named from 0, so "1" is the card of chapter 2.
    const auto* card = Node<UIChapterSelection>("ChapterList").Find("cards/1/lockObj");
    const auto tap = [card] {
        engine::Input::Tap(card->Get<engine::Rectangle>()->ScreenRect().Center());
        Run(5);
    };
    // The server refuses once. The player gets a message, and the same tap has to work when the
    // server accepts again.
    SimulateFaults("code 102 for UnlockNewChapterReq");
    tap();
    EXPECT_EQ(TakeFailures(), "没有成功，请稍后再试");
    TakeRequests();
    SimulateFaults("");
    tap();
    // The unlock request must come first; what the game asks for afterwards is left open.
    EXPECT_EQ(TakeRequests().find("UnlockNewChapterReq"), 0u);
    EXPECT_EQ(levels.CurLv(), 8);
    EXPECT_EQ(UISelectLv::CurSelectedId(), 8);
    EXPECT_EQ(Text<UISelectLv>("nextGoalText"), "");
}

// Active players win a chapter on each of their first three evenings.
TEST_F(LevelsTest, EachOfTheFirstThreeEveningsHasANewChapter) {
    // Evening 2 begins with the first chapter won and registration today: firstLevel is 8 and the
    // chapter waits for tomorrow. Evening 3 uses level 15 and a registration one day ago.
    for (const int evening : {2, 3}) {
        const int firstLevel = ChapterLevels * (evening - 1) + 1;
        ReachChapter(firstLevel, evening - 2);
        UISelectLv::Open();
        Run(0.5);
        EXPECT_EQ(Text<UISelectLv>("nextGoalText"), "明天可解锁下一章，先去挑战塔");
        // Moves the registration one day further back and then signals the new day, which together
        // act like midnight while the map is open.
        SetRegistration(evening - 1);
        BeginDay();
        for (int i = 0; i < 60 && !UIUnLockChapterShow::IsOpen(); ++i) Run(0.1);
        UIUnLockChapterShow::Close();
        Run(0.5);
        // After chapter 2 has opened, chapter 3 follows tomorrow, and the map says so right away.
        // After chapter 3, the next one takes longer, so that text must be absent.
        const bool isNextTomorrow = evening == 2;
        EXPECT_EQ(Text<UISelectLv>("nextGoalText") == "明天可解锁下一章", isNextTomorrow)
            << "players learn it before they have won all levels of this chapter";
        EXPECT_EQ(UISelectLv::CurSelectedId(), firstLevel);
        EXPECT_TRUE(Node<UISelectLv>("startBtn").ActiveSelf());
        UISelectLv::Close();
    }
    constexpr int NextChapter = 4;
    // The first level here is 7 * 3 + 1 = 22. Chapter 4 is more than a day away, so the map names
    // its date instead of tomorrow.
    ReachChapter(ChapterLevels * (NextChapter - 1) + 1, 2);
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(Text<UISelectLv>("nextGoalText"),
              fmt::format("可在{}解锁下一章，先去挑战塔",
                          UnlockDate(*ChapterConfManager::Get(NextChapter))));
}

TEST_F(LevelsTest, NamesOtherMatchesToPlayersWhoHaveWonAllOpenLevels) {
    const int lastLevel = LevelConfManager::GetLength(), lastFloor = TowerConfManager::GetLength();
    const auto goal = [] { return Text<UISelectLv>("nextGoalText"); };
    SetRegistration(30);
    // The last level is still to be won, so there is no need to send the player elsewhere.
    levels.data->bestLv = levels.data->curLv = lastLevel;
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(goal(), "");
    UISelectLv::Close();
    levels.data->bestLv = levels.data->curLv = lastLevel + 1;
    player.challengeData->SetCurrentFloorId(lastFloor);
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(goal(), "全部通关！接着去挑战塔");
    UIInfinite::Open();
    Run(0.5);
    // The last floor is won while the tower covers the map, so closing the tower has to update the
    // goal from the tower to the masters' tournament.
    player.challengeData->SetCurrentFloorId(lastFloor + 1);
    UIInfinite::Close();
    Run(0.5);
    EXPECT_EQ(goal(), "全部通关！接着去大师赛") << "no floor is left";
    UISelectLv::Close();
    // The tower is still finished, so the choice of other matches also holds for players who wait
    // for a chapter.
    ReachChapter(ChapterLevels + 1, 0);
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(goal(), "明天可解锁下一章，先去大师赛");
}

TEST_F(LevelsTest, ShowsAChapterWhoseDateBeginsWhileTheMapIsOpen) {
    ReachSecondChapter();
    const std::int64_t registered =
        std::exchange(player.userData->registerTime, player.GetServerTime());
    UISelectLv::Open();
    Run(0.5);
    const auto nodes = Node<UISelectLv>("lvParent").GetAllInChildren<UISelectLvListItem>();
    (*std::ranges::find(nodes, 3, &UISelectLvListItem::LevelId))->onClick(3);
    // The registration still counts as today, so this new day unlocks nothing and must leave the
    // player's selection alone. The second one below comes after the old registration is restored,
    // and then the list opens.
    BeginDay();
    EXPECT_FALSE(UIChapterSelection::IsOpen());
    EXPECT_EQ(UISelectLv::CurSelectedId(), 3) << "the player has chosen this level";
    player.userData->registerTime = registered;
    BeginDay();
    EXPECT_TRUE(UIChapterSelection::IsOpen());
}

TEST_F(LevelsTest, UnlocksAChapterWhoseDateBeginsWhileTheListOfChaptersIsOpen) {
    ReachSecondChapter();
    const std::int64_t registered =
        std::exchange(player.userData->registerTime, player.GetServerTime());
    UISelectLv::Open();
    Run(0.5);
    UIChapterSelection::Open();
    Run(0.5);
    // The card of chapter 2 shows its date until the day arrives. It must vanish without reopening
    // the list.
    const SceneObject& date = *Node<UIChapterSelection>("ChapterList").Find("cards/1/lockTipsText");
    EXPECT_TRUE(date.ActiveSelf());
    player.userData->registerTime = registered;
    BeginDay();
    EXPECT_FALSE(date.ActiveSelf());
    for (int i = 0; i < 60 && !UIUnLockChapterShow::IsOpen(); ++i) Run(0.1);
    EXPECT_TRUE(UIUnLockChapterShow::IsOpen());
    UIUnLockChapterShow::Close();
    Run(2);
    // The list closes by itself after the introduction, which brings the player back to the map.
    EXPECT_FALSE(UIChapterSelection::IsOpen());
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

TEST_F(LevelsTest, IntroducesANewChapterOnTheMapAndNotOnOtherPages) {
    ReachSecondChapter();
    const std::int64_t registered =
        std::exchange(player.userData->registerTime, player.GetServerTime());
    UISelectLv::Open();
    Run(0.5);
    SpecialtyHelper::Instance().OpenUISpecialty();
    Run(0.5);
    ASSERT_TRUE(UISpecialty::IsOpen());
    player.userData->registerTime = registered;
    BeginDay();
    // Two days begin while the page for drills is open. They must lead to one introduction, not to
    // one for each day.
    BeginDay();
    EXPECT_FALSE(UIChapterSelection::IsOpen()) << "would cover the drills";
    UISpecialty::Close();
    for (int i = 0; i < 40 && !UIUnLockChapterShow::IsOpen(); ++i) Run(0.1);
    EXPECT_TRUE(UIUnLockChapterShow::IsOpen());
    UIUnLockChapterShow::Close();
    Run(2);
    EXPECT_FALSE(UIChapterSelection::IsOpen()) << "the second day brought no other chapter";
}

// In another time zone, fewer midnights may have passed since the registration.
TEST_F(LevelsTest, AnOpenChapterStaysOpenInAnotherTimeZone) {
    // Level 9 belongs to chapter 2, so the chapter is open although the registration, which is set
    // to now, would not allow it by date.
    levels.data->bestLv = 9;
    levels.data->curLv = 9;
    player.userData->registerTime = player.GetServerTime();
    UISelectLv::Open();
    Run(0.5);
    EXPECT_EQ(Text<UISelectLv>("nextGoalText"),
              fmt::format("可在{}解锁下一章", UnlockDate(*ChapterConfManager::Get(3))));
    UIChapterSelection::Open();
    Run(0.5);
    const SceneObject& cards = *Node<UIChapterSelection>("ChapterList").Find("cards");
    EXPECT_FALSE(cards.Find("1/lockTipsText")->ActiveSelf());
    EXPECT_TRUE(cards.Find("2/lockTipsText")->ActiveSelf());
    // A tap on the card must take the player into chapter 2, which is visible in the list closing.
    engine::Input::Tap(cards.Find("1/btn")->Get<engine::Rectangle>()->ScreenRect().Center());
    Run(0.5);
    EXPECT_FALSE(UIChapterSelection::IsOpen());
}

// In this time zone, 1 November has 25 hours, because the clocks are set back. For players who have
// registered just after midnight, adding 24 hours for each day would lead to a wrong date.
TEST_F(LevelsTest, UnlockDateIgnoresClockChanges) {
    // The old value is copied, because the pointer from getenv may become invalid once the
    // variable is changed.
    const char* const zone = getenv("TZ");
    const std::string before = zone ? zone : "";
    setenv("TZ", "EST5EDT,M3.2.0,M11.1.0", 1);
    // The C library keeps the zone it has read, so it has to be told about the change.
    tzset();
    player.userData->registerTime = 1793421000;  // 31 October 2026, 00:30 local time
    EXPECT_EQ(UnlockDate(*ChapterConfManager::Get(2)), "11月1日");
    // Two times 24 hours after 00:30 would be 23:30 on the next day, since that day has 25 hours,
    // and the date would be one day too early. Counting calendar days gives the right one.
    EXPECT_EQ(UnlockDate(*ChapterConfManager::Get(3)), "11月2日");
    // An unset variable is removed again instead of being set to an empty text, which would mean
    // something else to the C library.
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST_F(LevelsTest, ClosingTheListUnblocksInputDuringAnUnlockRequest) {
    ReachSecondChapter();
    // The server never answers this request, so the block can only end by closing the list.
    SimulateFaults("silent for UnlockNewChapterReq");
    UIChapterSelection::Open();
    Run(0.5);
    EXPECT_EQ(InputUtils::InputBlock(), 1);
    UIChapterSelection::Close();
    EXPECT_EQ(InputUtils::InputBlock(), 0);
    UIChapterSelection::Open();
    Run(0.5);
    // The request is still unanswered, but opening the list again must not block the player a
    // second time.
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

}  // namespace
