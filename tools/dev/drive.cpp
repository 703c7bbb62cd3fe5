// Plays the game without a window, with touches from a script or from the built-in player. It runs
// as fast as possible and gives the same result each time.
#include <fmt/format.h>

#include "client/first_scene.h"
#include "client/services.h"
#include "command.h"
#include "drive/offline_matches.h"
#include "drive/swipe_player.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/files/files.h"
#include "engine/tasks/background.h"
#include "engine/tasks/log.h"
#include "engine/tasks/random.h"
#include "engine/tasks/step.h"
#include "engine/ui/input.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "options.h"

namespace {

// Runs the real game in steps of 1/60 second of game time, however long each step takes to
// compute. Drive prepares the engine for repeatable runs, starts the game and an offline match,
// and hands over to PlayFrames. There, touches come either from a TouchScript or from a
// SwipePlayer, while a Recorder can write down the touch events in the format of a script. The
// exit code is 0 only if a match has begun and the recording and the last picture, if requested,
// were saved.
const char* DriveUsage =
    R"(./dev drive [SCRIPT] [OPTIONS]: plays a level without a window, by touches on the screen
  SCRIPT            a file of touches (tools/drive/touch_script.h); without it, an automatic
                    player plays the match
  --level N         the story level (1); 0 is the tutorial
  --seconds N       stops after this time at the latest (600)
  --picture FILE    saves a screenshot of the last frame
  --every SECONDS   also saves one at this interval: FILE-0.png and so on
  --record FILE     saves the touches as a script
  --seed N          random seed of the automatic player (1)
)";

struct DriveOptions {
    // An empty string turns the feature off. Without a script, the automatic player takes over.
    std::string script, picture, record;
    int level = 1, seed = 1;
    double seconds = 600, every = 0;
};

// Returns an error message, empty on success.
std::string Read(const std::vector<std::string>& arguments, DriveOptions& options) {
    std::vector<std::string> scripts;
    const std::string error = dev::ReadOptions(arguments,
                                               {{"--picture", &options.picture},
                                                {"--record", &options.record},
                                                {"--level", &options.level},
                                                {"--seed", &options.seed},
                                                {"--seconds", &options.seconds},
                                                {"--every", &options.every}},
                                               &scripts);
    if (scripts.size() > 1) return scripts[1] + ": only one script is allowed";
    // The pictures at intervals get their names from the --picture file, with a number added.
    if (options.every > 0 && options.picture.empty()) return "--every needs --picture FILE";
    if (!scripts.empty()) options.script = scripts[0];
    return error;
}

// Turns touch events into lines of a script. The time of a line is whatever `time` holds when the
// event arrives, so PlayFrames must set it before it causes touches. After Start, the recorder
// must stay where it is, because the callback keeps its address.
class Recorder {
  public:
    void Start() {
        listening_ = engine::Input::Events().Add([this](const engine::WindowEvent& event) {
            using Kind = engine::WindowEvent::Kind;
            if (event.kind != Kind::Down && event.kind != Kind::Move && event.kind != Kind::Up)
                return;
            const auto kind = event.kind == Kind::Down   ? TouchAction::Kind::Down
                              : event.kind == Kind::Move ? TouchAction::Kind::Move
                                                         : TouchAction::Kind::Up;
            text += TouchAction{time, kind, event.position, {}}.ToString() + "\n";
        });
    }

    double time = 0;
    std::string text;

  private:
    engine::Subscription listening_;
};

// Reads the touches from a file. Without a file, the script is empty.
TouchScript ReadScript(const std::string& path) {
    if (path.empty()) return {};
    const engine::Result<std::string> text = engine::ReadFile(path);
    TouchScript script = TouchScript::Parse(*text);
    if (!script.error.empty()) script.error = path + ", " + script.error;
    // Comes last, so that the reason why the file couldn't be read replaces any message from
    // parsing.
    if (!text) script.error = text.error;
    return script;
}

// Plays until the match or the script is over, and prints the score. Returns false if no match has
// started, or if a screenshot of the script can't be saved.
bool PlayFrames(const DriveOptions& options, TouchScript& script, Recorder& recorder) {
    const BattleManager& manager = BattleManager::GetInstance();
    SwipePlayer player(options.seed);
    int pictures = 0;
    // isInBattle is false both before and after a match. This flag stays true once a match has
    // begun, which tells the two cases apart.
    bool hasBegun = false;
    std::string score;
    constexpr double HalfFrame = 0.5 / 60;  // tolerance, because recorded times are rounded
    double time = 0;
    for (int frame = 0; time < options.seconds; ++frame) {
        // Computed from the frame number rather than added up, so rounding errors don't grow
        // during long runs.
        time = frame / 60.0;
        recorder.time = time;
        // A touch made in frame 1, at 0.0167 s, is still due in that frame if its time was rounded
        // to 0.02, because the limit is 0.025 s.
        if (!script.DoUntil(time + HalfFrame)) return false;
        if (options.script.empty()) player.Update(time);
        engine::Step(1 / 60.0);
        hasBegun |= manager.isInBattle;
        if (const RVGameLogic* logic = manager.Logic(); logic && hasBegun) {
            const std::string now = fmt::format("{}:{}", logic->statisticsMgr.homeCourtScore,
                                                logic->statisticsMgr.awayCourtScore);
            // exchange stores the new score and returns the old one, so a line appears only when
            // the score changes. The first score is printed too, because `score` starts empty.
            if (now != std::exchange(score, now)) fmt::print("{:7.2f} s  {}\n", time, now);
        }
        // Picture number n is due at n times the interval: with --every 2, at 0, 2 and 4 seconds.
        // At most one is saved per frame.
        if (options.every > 0 && time >= pictures * options.every)
            engine::Screen::SaveFrame(dev::Numbered(options.picture, pictures++));
        const bool isOver = hasBegun && !manager.isInBattle;
        // With a script, the end of the match doesn't stop the run, so a script can also touch
        // what comes after it. Without one, the run ends with the match.
        if (options.script.empty() ? isOver : script.IsOver()) break;
    }
    fmt::print("ended after {:.2f} s at {}\n", time, score);
    if (!hasBegun) fmt::print(stderr, "no match has started\n");
    return hasBegun;
}

int Drive(const std::vector<std::string>& arguments) {
    DriveOptions options;
    if (const std::string error = Read(arguments, options); !error.empty())
        return dev::PrintUsage(error, DriveUsage);
    engine::Engine engine;
    engine::Log::SetTerminalLevel(engine::LogLevel::Warning);
    // Work in the background would otherwise finish in a different frame on a slower computer. The
    // fixed step and the seed serve the same goal of equal results.
    engine::FinishWorkEveryFrame(true);
    engine::Random::Seed(options.seed);
    engine::Screen::SetSize(540, 960);
    // Read before the game starts, so that a mistake in the script is reported at once.
    TouchScript script = ReadScript(options.script);
    if (!script.error.empty()) {
        fmt::print(stderr, "{}\n", script.error);
        return 1;
    }

    client::StartGame();
    client::BuildFirstScene();
    OfflineMatches match;
    match.Play(options.level);
    Recorder recorder;
    if (!options.record.empty()) recorder.Start();
    const bool hasPlayed = PlayFrames(options, script, recorder);
    // Marks the time of the last frame, which can be long after the last touch.
    recorder.text += TouchAction{recorder.time, TouchAction::Kind::End, {}, {}}.ToString() + "\n";
    if (!options.record.empty())
        if (const std::string error = engine::WriteFile(options.record, recorder.text);
            !error.empty()) {
            fmt::print(stderr, "{}\n", error);
            return 1;
        }
    // The picture is saved even if no match has started, and then shows where the game got stuck.
    const bool isSaved = options.picture.empty() || engine::Screen::SaveFrame(options.picture);
    return hasPlayed && isSaved ? 0 : 1;
}
DEV_COMMAND("drive", "[SCRIPT] [OPTIONS]: plays a level by touches on the screen, without a window",
            Drive);

}  // namespace
