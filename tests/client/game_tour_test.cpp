// Plays the first minutes of a new player, by taps and swipes only.
#include "drive/game_tour.h"

#include "drive/local_game.h"
#include "drive/screen_monitor.h"
#include "engine/draw/screen.h"
#include "engine/tasks/random.h"
#include "support/engine_test.h"

namespace {

// Advances a new player's tour and a local game together, one sixtieth of a second at a time,
// until the tour is over or stuck, then reports the stop it missed and the faults the monitor
// collected.
TEST_F(EngineTest, NewPlayerPlaysUntilTheRacketIsUpgraded) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::Random::Seed(1);
    engine::Screen::SetSize(540, 960);
    std::vector<TourStop> stops = NewPlayerTour();
    constexpr const char* Last = "the racket is upgraded";
    // The + 1 keeps the stop called Last itself. The tour must contain that name, because end() +
    // 1 is no valid iterator.
    stops.erase(std::ranges::find(stops, Last, &TourStop::name) + 1, stops.end());
    GameTour tour(stops);
    LocalGame game({.folder = folder, .seed = 1});
    const ScreenMonitor monitor;
    constexpr double Frame = 1 / 60.0;
    while (!tour.IsOver() && !tour.IsStuck()) {
        tour.Update(Frame);
        game.Step(Frame);
    }
    EXPECT_TRUE(tour.IsOver()) << "the tour did not reach: " << tour.Next().name;
    for (const ScreenMonitor::Fault& fault : monitor.Faults()) ADD_FAILURE() << fault.ToString();
}

}  // namespace
