// Runs the steps between a login and the lobby, such as connecting to the game server, one after
// another. Meanwhile, the loading screen shows a progress bar. Steps are grouped into pages: the
// bar is full at the end of each page, and a step's weight is its share of the bar.
//
//   GameInitFlow::Instance().Start(InitSteps);
#pragma once

#include <memory>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/tasks/task.h"

struct InitStep {
    const char* name;      // used in the log
    const char* stepName;  // shown on the loading screen
    int weight, page;
    engine::Task<> (*execute)();
    const char* lateText = nullptr;  // replaces stepName after five seconds; null: it stays
};

// A step throws this to end the login. The player sees the message.
struct InitFailedException : std::runtime_error {
    using runtime_error::runtime_error;
};

// The progress bar and the text of the loading screen.
class ProgressHandler {
  public:
    static void SetTipsText(const std::string& text);
    // Empties the bar if the previous step belongs to another page. Called before each step.
    void StartPage(int page);
    // Sets the estimated progress of the running step. 1 is the length of the whole bar.
    void SetProgressFakeWeight(float fakeWeight);
    // Adds the share of a step that has ended. 1 is the length of the whole bar.
    void AddProgress(float weight);
    void SetProgress(int progress);  // in percent

  private:
    int curPage_ = 0;
    float currentProgress_ = 0, curFakeProgress_ = 0;
};

class GameInitFlow : public engine::Owner {
  public:
    static GameInitFlow& Instance();

    // Runs the steps. Does nothing if steps are already running. If a step fails, skips the
    // remaining ones and shows the reason to the player.
    void Start(std::span<const InitStep> steps);
    // Stops the running step and skips the remaining ones.
    void Cancel() { run_.reset(); }
    bool IsRunning() const { return run_ != nullptr; }

  private:
    engine::Task<> ExecuteAll(std::span<const InitStep> steps);
    engine::Task<> ExecuteOne(const InitStep& step, int pageWeight);

    ProgressHandler progressHandler_;
    std::unique_ptr<engine::CancellationSource> run_;
};
