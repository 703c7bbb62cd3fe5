// Counts down the remaining play time of a minor and shows alerts about it. Calls the native class
// in ../native/compliance.cpp.
#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/device/native.h"
#include "engine/tasks/life.h"

namespace sdk {

class PlayTime : public engine::Owner {
  public:
    PlayTime();

    // Starts the countdown. If it is already running, changes the remaining time to `seconds`. If
    // no time is left, the countdown ends at once.
    // Calls `onTimeLeft` at the next warning, which is 5 minutes or 1 minute before the end, and
    // `onTimeUp` at the end. Both replace the callbacks of the previous call.
    void Count(std::int64_t seconds, std::function<void()> onTimeUp,
               std::function<void(int secondsLeft)> onTimeLeft);
    void Stop();
    int SecondsLeft() const;
    // Allows the warnings to appear again. Called when another player logs in.
    void ResetWarnings();

    void OpenAlert(const std::string& title, const std::string& content, const std::string& okText,
                   std::function<void()> onOk);

  private:
    engine::NativeObject native_;
    std::function<void()> onTimeUp_;
    std::function<void(int)> onTimeLeft_;
    std::map<std::string, std::function<void()>> onOk_;  // key: the ID of the alert
};

}  // namespace sdk
