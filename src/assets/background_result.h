#pragma once

#include <functional>
#include <memory>

#include "engine/files/files.h"
#include "engine/tasks/background.h"

// Runs a function in the background and stores its result. The caller checks in each frame with
// Get() whether the result is ready.
template <class T>
class BackgroundResult {
  public:
    BackgroundResult() = default;
    explicit BackgroundResult(std::function<T()> work) : state_(std::make_shared<State>()) {
        engine::InBackground(
            {}, [state = state_, work = std::move(work)] { state->result = work(); },
            [state = state_] { state->isDone = true; });
    }

    bool Started() const { return state_ != nullptr; }
    // Returns the result, or null until the function has finished.
    T* Get() const { return state_ && state_->isDone ? &state_->result : nullptr; }

  private:
    struct State {
        T result;
        bool isDone = false;
    };
    std::shared_ptr<State> state_;
};

using FileRead = BackgroundResult<engine::Result<std::string>>;

inline FileRead ReadInBackground(const std::string& path) {
    return FileRead([path] { return engine::ReadFile(path); });
}
