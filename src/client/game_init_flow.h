// What happens behind the loading screen between a login and the lobby: one step after another. The
// bar shows how far they are, by their weights; each page of them fills it once.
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
    const char* stepName;  // what the player reads meanwhile
    int weight, page;
    engine::Task<> (*execute)();
    const char* whenLate = nullptr;  // what he reads in its place once it takes long
};

// A step that failed may say so to the player.
struct InitFailedException : std::runtime_error {
    using runtime_error::runtime_error;
};

// The bar and the line of the loading screen.
class ProgressHandler {
  public:
    static void SetTipsText(const std::string& text);
    // For the step that runs, by time alone.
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

    // One at a time. A step that fails ends it, and the player hears why.
    void Start(std::span<const InitStep> steps);
    // Wherever it waits, nothing more comes of it.
    void Cancel() { run_.reset(); }
    bool IsRunning() const { return run_ != nullptr; }

  private:
    engine::Task<> ExecuteAll(std::span<const InitStep> steps);
    engine::Task<> ExecuteOne(const InitStep& step, int pageWeight);

    ProgressHandler progressHandler_;
    std::unique_ptr<engine::CancellationSource> run_;
};
