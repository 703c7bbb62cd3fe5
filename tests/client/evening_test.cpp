// A new player's first minutes, played by taps and swipes only.
#include "drive/evening.h"

#include "drive/local_game.h"
#include "drive/witness.h"
#include "engine/draw/screen.h"
#include "engine/tasks/random.h"
#include "support/engine_test.h"

namespace {

TEST_F(EngineTest, TheFirstMatchOfTheFirstEveningLeadsToABetterRacket) {
    engine::Log::SetTerminalLevel(engine::LogLevel::Error);
    engine::FinishWorkEveryFrame(true);
    engine::Random::Seed(1);
    engine::Screen::SetSize(540, 960);
    std::vector<EveningStop> stops = FirstEvening();
    constexpr const char* Last = "his racket is better";
    // Keeps the stops up to and including `Last`, which must be in the list.
    stops.erase(std::ranges::find(stops, Last, &EveningStop::name) + 1, stops.end());
    Evening evening(stops);
    LocalGame game({.folder = folder});
    const Witness witness;
    constexpr double Frame = 1 / 60.0;
    // There is no limit on frames: a run without progress ends through IsStuck().
    while (!evening.IsOver() && !evening.IsStuck()) {
        evening.Move(Frame);
        game.Step(Frame);
    }
    EXPECT_TRUE(evening.IsOver()) << "stuck on the way to: " << evening.Next().name;
    // Faults seen on the way fail the test even if the evening has reached its last stop.
    for (const Witness::Fault& fault : witness.Faults()) ADD_FAILURE() << fault.ToString();
}

}  // namespace
