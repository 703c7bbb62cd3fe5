// Tests the start of the game's services, and logouts within a service or a match.
#include "client/services.h"

#include "config/config_mgr.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/app_events.h"
#include "core/events/event_dispatcher.h"
#include "core/events/match_events.h"
#include "core/events/red_dot_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/texts/tr.h"
#include "core/timers/time_mgr.h"
#include "core/timers/timer_system.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "engine/tasks/background.h"
#include "engine/tasks/clock.h"
#include "engine/ui/input.h"
#include "match/battle_manager.h"
#include "match/match_content.h"
#include "match/tuning/match_tuning.h"
#include "support/engine_test.h"
#include "ui/framework/ui_queue_module.h"

namespace {

// The fixture starts the real services and counts calls in one number, so a test can say how many
// callbacks it expects altogether. Deriving from Owner lets its methods be registered as
// listeners.
struct ServicesTest : EngineTest, engine::Owner {
    ServicesTest() {
        engine::FinishWorkEveryFrame(true);
        // Gives the services time to load their data before a test uses them.
        Run(0.2);
    }
    void Count() { ++calls; }
    void Logout() { app.StartOver(); }
    // Both players are the same and one point wins, which keeps a match short. The ASSERT leaves
    // only this function if the preparation fails, not the test that calls it.
    static void StartMatch() {
        BattleManager& battles = BattleManager::GetInstance();
        battles.myInfo = battles.rivalInfo = MakePlayer(1);
        ASSERT_TRUE(battles.PreloadGame({.victoryScore = 1}));
        battles.StartGame();
    }

    // The App object itself survives a logout, so this reference stays valid. Its services do not,
    // so they must be fetched from it anew each time.
    App& app = client::StartGame();
    int calls = 0;
};

TEST_F(ServicesTest, StartLoadsTablesTuningTextsAndSounds) {
    EXPECT_TRUE(ConfigMgr::GetInstance().configInited);
    ASSERT_TRUE(BattleManager::GetInstance().tuning);
    EXPECT_EQ(BattleManager::GetInstance().tuning->Check(), std::vector<std::string>());
    EXPECT_EQ(TR::Value("part_hair"), "发型");
    app.audioManager->PlaySfx("sfx_general_btn");
    ASSERT_TRUE(app.audioManager->sfxGroup);
    Run(0.2);
    // No frame runs between this call and the check of the counter, so the clip must be handed
    // over at once. It is already loaded because it has just been played.
    app.audioManager->GetClip("sfx_general_btn.wav", [this](const AudioClipRef& clip) {
        ASSERT_TRUE(clip);
        EXPECT_LT(clip->length, 0.3f);
        Count();
    });
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
}

// In each pass, one service calls Logout from within its own callback, while the other services
// still have work waiting. The logout must neither crash the caller nor let any of that old work
// run.
TEST_F(ServicesTest, LogoutCanBeCalledFromWithinAnyService) {
    const auto logout = [this] { Logout(); };
    const std::pair<const char*, std::function<void()>> places[] = {
        {"timer task", [&] { app.timerSystem->GetTimer({}, logout, 0); }},
        {"named timer", [&] { app.timeMgr->AddCountDownTimer({.name = "out"}, 0, logout); }},
        {"event",
         [&] {
             app.globalDispatcher->Register(EventsDef::ON_CLICK_ANY, this, &ServicesTest::Logout);
             engine::Input::Tap({1, 1});
         }},
        {"red dot",
         [&] {
             // The null pointer is cast so that the argument has the type of an item; there is
             // none to show, only a callback to call.
             app.globalDispatcher->Dispatch(
                 EventsDef::ON_REDPOINT_REG, RedPointConst::mail,
                 static_cast<RedPointShowItem*>(nullptr),
                 RedPointModule::OnPointNumChange([&](RedPointNode&) { Logout(); }));
             // The number is changed by a timer rather than directly, so that the logout happens
             // in the next step. If it happened within start(), the pointers below would already
             // refer to the new services.
             app.timerSystem->GetTimer(
                 {}, [] { RedPointModule::redPointSetInvoke(RedPointConst::mail, 1); }, 0);
         }},
    };
    for (const auto& [place, start] : places) {
        SCOPED_TRACE(place);
        start();
        // The logout replaces all services. None of the old ones may be called afterwards.
        const std::weak_ptr<TimerSystem> tasks = app.timerSystem;
        const std::weak_ptr<TimeMgr> timers = app.timeMgr;
        const std::weak_ptr<EventDispatcher> dispatcher = app.globalDispatcher;
        const engine::Ref<engine::SceneObject> sounds = engine::SceneObject::FindActive("Audio");
        app.timerSystem->GetTimer(
            {}, [this] { Count(); }, 0.1f);
        app.timeMgr->AddCycleTimer({.name = "old"}, 0.1f, [this] { Count(); });
        app.uiQueueModule->AddViewToQueue(
            1, [this] { Count(); }, UIQueueDefine::IMMEDIATE_OPEN_VIEW);
        // The step is shorter than the 0.1 seconds of the timers above, so their work is still
        // waiting when the logout happens.
        engine::Step(0.01);
        EXPECT_NE(tasks.lock(), app.timerSystem);
        // Long enough for the old timers to fire several times if they had survived.
        Run(0.5);
        EXPECT_TRUE(tasks.expired() && timers.expired() && dispatcher.expired());
        EXPECT_FALSE(sounds);
        EXPECT_EQ(calls, 0);
    }
    EXPECT_EQ(loggedProblems, std::vector<std::string>());

    app.timerSystem->GetTimer(
        {}, [this] { Count(); }, 0);
    app.timeMgr->AddCountDownTimer({.name = "new"}, 0, [this] { Count(); });
    app.globalDispatcher->Register(EventsDef::ON_CLICK_ANY, this, &ServicesTest::Count);
    // Reaches only the listener registered on the new dispatcher. The Logout registered for the
    // same event in the loop went away with the old one.
    engine::Input::Tap({1, 1});
    engine::Step(0.01);
    // One call each from the timer, the countdown and the tap.
    EXPECT_EQ(calls, 3);
}

// The two handles are still held when the numbers are checked, so it is the logout that resets
// them and not the end of the handles.
TEST_F(ServicesTest, LogoutReleasesPausesAndBlockedInput) {
    const auto pause = PauseUtils::PauseMatchAndTime();
    const auto block = InputUtils::Block();
    Logout();
    EXPECT_EQ(PauseUtils::PauseCount() + InputUtils::InputBlock(), 0);
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
}

TEST_F(ServicesTest, MatchesAfterALogoutNotifyNewListeners) {
    app.globalDispatcher->Register(EventsDef::ON_GAME_START, this, &ServicesTest::Count);
    StartMatch();
    EXPECT_EQ(calls, 1);
    Logout();
    EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
    // The first registration was lost with the old dispatcher, so Count must be registered again.
    // If it had survived, the second match would count twice and the sum would be 3.
    app.globalDispatcher->Register(EventsDef::ON_GAME_START, this, &ServicesTest::Count);
    StartMatch();
    EXPECT_EQ(calls, 2);
}

TEST_F(ServicesTest, LogoutCanBeCalledFromWithinAMatch) {
    for (const EventId event : {EventsDef::ON_GAME_START, EventsDef::ON_ROUND_START}) {
        // Holding the old dispatcher keeps its memory in use, so the new one cannot get the same
        // address and the comparison below is reliable.
        const auto old = app.globalDispatcher;
        app.globalDispatcher->RegisterWithoutArguments(event, this, &ServicesTest::Logout);
        StartMatch();
        // Leaves enough time for the round to begin, as that event comes later than the start of
        // the match.
        Run(60);
        EXPECT_TRUE(app.globalDispatcher != old) << static_cast<int>(event);
        EXPECT_FALSE(BattleManager::GetInstance().isInBattle);
    }
    EXPECT_EQ(loggedProblems, std::vector<std::string>());
}

// An exception in one service's callback must be caught and logged as one problem, and the timers
// of the other service must still run in the same step.
TEST_F(ServicesTest, FailingTimerDoesNotStopOtherServices) {
    app.timerSystem->GetTimer(
        {}, [] { throw std::runtime_error("broken"); }, 0);
    app.timeMgr->AddCountDownTimer({.name = "next"}, 0, [this] { Count(); });
    engine::Step(0.01);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(loggedProblems.size(), 1u);
}

}  // namespace
