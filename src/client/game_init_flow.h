// The steps that run behind the loading screen between a login and the lobby, one after another.
// The progress bar follows their weights. It fills once for each page of steps.
//
//   GameInitFlow::Instance().Start(INIT_STEPS);
#pragma once

#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/tasks/task.h"

struct InitStep {
    const char* name;      // for the log
    const char* stepName;  // shown on the loading screen
    int weight, page;
    engine::Task<> (*execute)();
    const char* lateText = nullptr;  // shown instead when the step takes long
};

// Thrown by a step to show this message to the player.
struct InitFailedException : std::runtime_error {
    using runtime_error::runtime_error;
};

// The progress bar and the text of the loading screen.
class ProgressHandler {
  public:
    static void SetTipsText(const std::string& text);
    // Sets the estimated progress of the running step, in [0, 1] of the bar.
    void SetProgressFakeWeight(float fakeWeight);
    void AddProgress(float weight, int page);
    void SetProgress(int progress);

  private:
    int curPage_ = 0;  // of the last step that ended
    float currentProgress_ = 0, curFakeProgress_ = 0;
};

class GameInitFlow : public engine::Owner {
  public:
    static GameInitFlow& Instance();

    // Runs the steps, unless others are running already. If a step fails, the rest is skipped and
    // the player sees the reason.
    void Start(std::span<const InitStep> steps);
    // Stops the steps where they are waiting.
    void Cancel() { run_.reset(); }
    bool IsRunning() const { return run_ != nullptr; }

  private:
    engine::Task<> ExecuteAll(std::span<const InitStep> steps);
    engine::Task<> ExecuteOne(const InitStep& step, int pageWeight);

    ProgressHandler progressHandler_;
    std::unique_ptr<engine::CancellationSource> run_;
};
