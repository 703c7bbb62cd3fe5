/*
 * Tests when skills activate, which actors their effects change and how long those effects last.
 * The fixture loads small skill and effect tables from text, starts a match with them and then
 * turns a string of letters into hits and finished rallies. Two listeners collect the IDs of
 * skills that became active or inactive, and the tests compare these lists, the power or the
 * stamina with expected values. StartWithSkill must run before PlayEvents, because it loads the
 * tables and starts the match.
 */
#include "match/skills/actor_skills.h"

#include "config/tables/skill.h"
#include "config/tables/skill_effect.h"
#include "core/events/match_events.h"
#include "engine/tasks/random.h"
#include "match/match_guide.h"
#include "support/match_test.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum Configs::Attribute;

class ActorSkillsTest : public MatchTest {
  protected:
    ActorSkillsTest() {
        dispatcher->Register(EventsDef::ON_SKILL_ACTIVE, this, &ActorSkillsTest::OnActive);
        dispatcher->Register(EventsDef::ON_SKILL_INACTIVE, this, &ActorSkillsTest::OnInactive);
    }

    // Starts a match in which the player has only skill 1. `skill` contains the columns of its row
    // in the skill table from JudgeObject on. `effect` contains the columns of its effect from
    // EffectType on.
    void StartWithSkill(const std::string& skill,
                        const std::string& effect = "[1],[1],[5],0,0,1,0,1") {
        // A fixed seed makes skills with a chance below 100 percent behave the same in each run.
        engine::Random::Seed(1);
        const std::string row = "\n1,10,1,name,0,icon,0,0,text,0,";
        ASSERT_THAT(SkillManager::Load(row + skill), IsEmpty());
        // The effect gets the ID 7, so a skill row has to name [7] to use it. A failed ASSERT
        // leaves only this function, and the calling test goes on.
        ASSERT_THAT(SkillEffectManager::Load("\n7," + effect + ","), IsEmpty());
        // The base values differ so that a result shows whose power was read or changed. An effect
        // of 5 turns them into 25 and 35.
        home.attribute[AttributePower] = 20;
        away.attribute[AttributePower] = 30;
        home.InitSkill({1});
        // The lists are cleared before Start, not after it, because a skill can activate at the
        // start of the match and the tests count that activation.
        active.clear();
        inactive.clear();
        Start();
    }
    void OnActive(int id) { active.push_back(id); }
    void OnInactive(int id) { inactive.push_back(id); }

    // Simulates events that can activate skills, one for each character. "c" and "s" are a clear
    // and a smash of the player, "C" and "S" of the opponent. With "w" the player wins a rally,
    // with "l" the opponent.
    void PlayEvents(std::string_view events) {
        for (const char c : events) {
            if (c == 'w' || c == 'l') {
                Shuttle().lastFinishState.isHomeFieldWin = c == 'w';
                // Each rally is put into normal play before it is finished, since a string can
                // contain several results in a row.
                logic->SetState(GameState::SINGLE_NORMAL);
                logic->FinishSingle(c == 'w', {}, 1);
                continue;
            }
            // The hit goes straight to the skills, without a flight of the shuttle. Any letter
            // other than the two for smashes and the two for results counts as a clear.
            HitInfo hit;
            hit.hitActorID = std::islower(c) ? Home().id : Away().id;
            hit.shotType = std::tolower(c) == 's' ? ShotType::Stand_Smash : ShotType::Drop_Far;
            logic->skills.OnPlayerHit(hit);
        }
    }
    int Power() { return Home().actorInfo.attribute[AttributePower]; }

    std::vector<int> active, inactive;
};

TEST_F(ActorSkillsTest, EachTriggerReactsToItsEvents) {
    // Judge 1 looks at the player, 2 at the opponent and 0 at both: for type 10, "wlw" gives 2, 1
    // and 3 activations. Type 12 with the number 2 needs a lead of at least two points, so "wwwl"
    // activates at 2:0, 3:0 and 3:1. Types 17 to 20 compare an attribute strictly: the player's
    // power of 20 is above 19 but not above 20, and the opponent's 30 is not below 30.
    const struct {
        int judge, type, num1, num2;
        const char* events;
        int times;  // how often the skill is activated, including the start of the match
    } cases[] = {
        {1, 1, 0, 0, "cCw", 1},   {0, 2, 0, 0, "cSsC", 4},  {1, 2, 0, 0, "cSsC", 2},
        {2, 3, 0, 0, "cSsC", 1},  {0, 4, 0, 0, "cSsC", 0},  {3, 5, 0, 0, "cC", 0},
        {1, 5, 0, 0, "cC", 1},    {1, 6, 2, 0, "cCcC", 3},  {1, 7, 1, 0, "cCcCw", 2},
        {0, 7, 1, 0, "CCwC", 1},  {2, 9, 1, 0, "CCwC", 3},  {1, 8, 1, 0, "wc", 2},
        {0, 10, 0, 0, "wlw", 3},  {1, 10, 0, 0, "wlw", 2},  {2, 10, 0, 0, "wlw", 1},
        {1, 11, 0, 0, "wlw", 1},  {1, 12, 2, 0, "wwwl", 3}, {1, 13, 0, 0, "wlcw", 1},
        {1, 14, 2, 0, "lllw", 3}, {2, 12, 1, 0, "lw", 1},   {1, 15, 1, 0, "cw", 1},
        {1, 16, 1, 0, "cw", 0},   {2, 16, 1, 0, "cw", 1},   {1, 17, 1, 19, "", 1},
        {1, 17, 1, 20, "", 0},    {1, 18, 1, 21, "", 1},    {1, 19, 1, 29, "", 1},
        {1, 20, 1, 30, "", 0},    {1, 21, 0, 0, "cw", 3},   {1, 21, 1, 0, "cw", 0},
        {1, 22, 0, 0, "cwl", 2},  {1, 23, 50, 0, "wl", 0},  {1, 23, 101, 0, "cwl", 2},
    };
    for (const auto& [judge, type, num1, num2, events, times] : cases) {
        // A chance of 100 percent and a limit of 99 keep the other restrictions out of the way, so
        // the count depends on the trigger alone.
        StartWithSkill(fmt::format("{},[{}],[{}],[{}],100,99,[7],1,0,0", judge, type, num1, num2));
        PlayEvents(events);
        EXPECT_EQ(std::ssize(active), times) << "type " << type << " judging " << judge;
    }
}

TEST_F(ActorSkillsTest, ActivatesOnlyIfAllTriggersAreTrue) {
    StartWithSkill(R"(1,"[10,12]","[0,2]","[0,0]",100,99,[7],1,0,0)");
    // The score runs 1:0, 1:1, 2:1, 3:1, 4:1. The lead reaches two points after the fourth and
    // fifth rally, which gives two activations.
    PlayEvents("wlwww");
    EXPECT_THAT(active, ElementsAre(1, 1)) << "only when the player wins and leads by two points";
}

TEST_F(ActorSkillsTest, ComparesOnlyPointsThatCount) {
    struct : MatchGuide {
        bool GuideAwayScoreIsAdd() const override { return true; }
    } lesson;
    // The guide applies outside this match too, and it is a local object, so it must be replaced
    // by a null pointer before the test ends.
    MatchGuide::Use(&lesson);
    StartWithSkill("1,[13],[0],[0],100,99,[7],1,0,0");
    // If the second rally counted, the score would be 1:1 and the trigger for a tie would activate
    // the skill.
    PlayEvents("wl");
    EXPECT_THAT(active, IsEmpty()) << "the score is 1:0";
    MatchGuide::Use(nullptr);
}

TEST_F(ActorSkillsTest, IntervalLimitAndChanceRestrictTheActivation) {
    const struct {
        // The columns of the skill table from TriggerPro on: the chance in percent, the maximum
        // number of activations, the effect and the interval.
        const char *gate, *events;
        int times;
    } cases[] = {{"100,2,[7],1,0,0", "ccccc", 2},
                 {"100,0,[7],1,0,0", "ccccc", 0},
                 {"0,99,[7],1,0,0", "ccccc", 0},
                 {"100,99,[7],1,1,3", "cCcCcCcC", 2},
                 {"100,99,[7],1,0,1", "cccwc", 2}};
    // In the last case the first clear activates the skill, the next two fall into the same rally
    // and are blocked, and the clear after the finished rally activates it again.
    for (const auto& [gate, events, times] : cases) {
        StartWithSkill(fmt::format("1,[5],[0],[0],{}", gate));
        PlayEvents(events);
        EXPECT_EQ(std::ssize(active), times) << gate;
    }
    // With 30 percent, 200 clears should give about 60 activations. The bounds of 30 and 90 leave
    // wide room for chance, and the limit of 999 cannot be reached.
    StartWithSkill("1,[5],[0],[0],30,999,[7],1,0,0");
    PlayEvents(std::string(200, 'c'));
    EXPECT_GT(active.size(), 30u);
    EXPECT_LT(active.size(), 90u);
}

TEST_F(ActorSkillsTest, EffectsLastForTheirConfiguredDuration) {
    // The skill activates when the player wins. With "2,2" the effect survives one further rally
    // and ends with the second. A maximum of -1 lets effects add up without a limit, so three wins
    // give 20 + 3 * 5 = 35. The last column matters when effects overlap: after "wwl", 0 keeps
    // both active, while 1 lets the older one end by itself and leaves 25.
    const struct {
        // The columns of the table of effects from DurationType on: how long the effect lasts, and
        // how often it can be active at the same time.
        const char *effect, *events;
        int power, ended;
    } cases[] = {
        {"0,0,1,0", "wwwwlccC", 25, 0}, {"2,2,1,0", "wl", 25, 0},    {"2,2,1,0", "wll", 20, 1},
        {"3,2,1,0", "wcCc", 25, 0},     {"3,2,1,0", "wcCcC", 20, 1}, {"0,0,-1,0", "www", 35, 0},
        {"0,0,2,0", "www", 30, 0},      {"2,2,2,0", "wwl", 30, 0},   {"2,2,2,1", "wwl", 25, 1},
        {"2,2,2,1", "wwll", 20, 2},
    };
    for (const auto& [effect, events, power, ended] : cases) {
        StartWithSkill("1,[10],[0],[0],100,99,[7],1,0,0", fmt::format("[1],[1],[5],{},1", effect));
        PlayEvents(events);
        EXPECT_EQ(Power(), power) << effect << " after " << events;
        EXPECT_EQ(std::ssize(inactive), ended) << effect << " after " << events;
    }
}

TEST_F(ActorSkillsTest, EffectsApplyToTheConfiguredActors) {
    // Only the first element names its type, and the other two are converted to it. Object 0
    // changes both actors, 1 the owner of the skill and 2 the opponent.
    for (const auto& [object, own, other] : {std::tuple(0, 25, 35), {1, 25, 30}, {2, 20, 35}}) {
        StartWithSkill("1,[10],[0],[0],100,99,[7],1,0,0",
                       fmt::format("[1],[1],[5],0,0,1,0,{}", object));
        PlayEvents("w");
        EXPECT_EQ(Power(), own);
        EXPECT_EQ(Away().actorInfo.attribute[AttributePower], other);
    }
}

TEST_F(ActorSkillsTest, SkillCanRemoveAndDisableTheOpponentsSkills) {
    // The opponent's skill 1 is activated by each clear. When the player smashes, the player's
    // skill 2 disables the opponent's skill.
    const std::string skills =
        "\n1,10,1,,0,,0,0,,0,1,[5],[0],[0],100,99,[7],4,0,0"
        "\n2,20,1,,0,,0,0,,0,1,[3],[0],[0],100,99,[8],5,0,0";
    // The numbers 4 and 10 also appear in the row of skill 1, where skill 2 has 5 and 20. So both
    // variants hit the opponent's skill and spare the one that disables it.
    for (const char* forbidding : {"[5],[4]", "[6],[10]"}) {
        StartWithSkill("1,[1],[0],[0],100,99,[7],1,0,0");
        ASSERT_THAT(SkillManager::Load(skills), IsEmpty());
        ASSERT_THAT(SkillEffectManager::Load(fmt::format(
                        "\n7,[1],[1],[5],0,0,-1,0,1,\n8,{},[0],2,1,1,0,1,", forbidding)),
                    IsEmpty());
        home.InitSkill({2});
        Start();
        logic->skills.AddSkill(Away(), 1);
        // This is a reference, so it shows the current power whenever it is read.
        const int& power = Away().actorInfo.attribute[AttributePower];
        const auto powerAfter = [&](const char* events) {
            PlayEvents(events);
            return Away().actorInfo.attribute[AttributePower];
        };
        EXPECT_EQ(power, 30);
        // The effect of skill 1 has no maximum, so two clears add 5 each to 30.
        EXPECT_EQ(powerAfter("CC"), 40);
        EXPECT_EQ(powerAfter("s"), 30) << "the effects of the removed skill must end";
        EXPECT_EQ(powerAfter("C"), 30);
        // The finished rally ends the ban, and the clear after it adds 5 once.
        EXPECT_EQ(powerAfter("wC"), 35) << "the skill was disabled for one rally";
    }
}

TEST_F(ActorSkillsTest, DrinkRestoresStaminaAfterItsAnimation) {
    struct Drinks : engine::Owner {
        void OnDrink(Actor*, int, int left) { lefts.push_back(left); }
        std::vector<int> lefts;
    } drinks;
    const auto drink = [&] {
        home.attribute[AttributeRecover] = 15;
        StartWithSkill("1,[10],[0],[0],100,3,[7],1,0,0", "[7],[0],[0],0,0,-1,0,1");
        // The stamina is set after the start and before the rally that triggers the drink, so the
        // result shows only what the drink restored: 50 + 15 = 65.
        Home().props.hp = 50;
        PlayEvents("w");
        return Home().props.hp;
    };
    EXPECT_EQ(drink(), 65) << "no view shows the drink, so it takes effect at once";
    dispatcher->Register(EventsDef::ON_DRINK_TRIGGER_SKILL, &drinks, &Drinks::OnDrink);
    // Now a listener is registered, so the stamina stays at 50 until the end of the animation is
    // reported.
    EXPECT_EQ(drink(), 50);
    // The skill may activate three times, and one use leaves two.
    EXPECT_THAT(drinks.lefts, ElementsAre(2));
    dispatcher->Dispatch(EventsDef::ON_DRINK_FINISH);
    // The second report finds no waiting drink. If it restored stamina again, the result would be
    // 80.
    dispatcher->Dispatch(EventsDef::ON_DRINK_FINISH);
    EXPECT_EQ(Home().props.hp, 65);

    // This drink is left waiting while the match ends.
    drink();
    logic->SetState(GameState::INIT);
    logic->actorMgr.OnAllFinish();
    Run(0.1);
    // A drink after the match must have no effect.
    dispatcher->Dispatch(EventsDef::ON_DRINK_FINISH);
}

TEST_F(ActorSkillsTest, EachOfTwoDrinksRestoresItsOwnAmount) {
    StartWithSkill("1,[22],[0],[0],100,1,[7],1,0,0", R"("[1,7]","[19,0]","[20,0]",2,1,1,0,1)");
    ASSERT_THAT(SkillManager::Load("\n2,20,1,,0,,0,0,,0,1,[22],[0],[0],100,1,[8],1,0,0"),
                IsEmpty());
    ASSERT_THAT(SkillEffectManager::Load("\n8,\"[1,7]\",\"[19,0]\",\"[30,0]\",2,1,1,0,1,"),
                IsEmpty());
    // Skill 2 joins the running match, so the same rally triggers both drinks.
    logic->skills.AddSkill(Home(), 2);
    Home().props.hp = 10;
    PlayEvents("w");
    // The drinks restore 20 and 30, so 10 becomes 60. Each must use its own amount and not the sum
    // of both.
    EXPECT_EQ(Home().props.hp, 60);
}

TEST_F(ActorSkillsTest, TriggersThatNeedNoNumbersCanLeaveTheirCellsEmpty) {
    StartWithSkill("1,[1],,,100,99,[7],1,0,0");
    // The list contains skill IDs, so this means one activation of skill 1, at the start of the
    // match.
    EXPECT_THAT(active, ElementsAre(1));
}

TEST_F(ActorSkillsTest, LeavesOutSkillsWithInvalidTableRows) {
    // Each start breaks one thing: an unknown trigger type, an unknown attribute, an effect ID
    // without a row and an unknown effect type. The problems are checked together afterwards, so
    // the log has to keep them across the starts.
    StartWithSkill("1,[24],[0],[0],100,99,[7],1,0,0");
    StartWithSkill("1,[15],[41],[0],100,99,[7],1,0,0");
    StartWithSkill("1,[1],[0],[0],100,99,[9],1,0,0");
    StartWithSkill("1,[1],[0],[0],100,99,[7],1,0,0", "[10],[0],[0],0,0,1,0,1");
    logic->skills.AddSkill(Home(), 5);
    for (const char* error :
         {"trigger type: 24", "attribute 41", "effect 9", "effect: 10", "skill 5"})
        EXPECT_THAT(loggedProblems, Contains(HasSubstr(error)));
    EXPECT_THAT(logic->skills.Of(Home()).skills, IsEmpty());
    EXPECT_EQ(logic->curState, GameState::READY)
        << "the match must start without the invalid skills";
}
