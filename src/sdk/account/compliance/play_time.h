// Counts down the remaining play time of a minor and shows dialogs, through a native class.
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

    // Starts or corrects the countdown. Each callback is called at most once; the next call
    // replaces both.
    void Count(std::int64_t seconds, std::function<void()> onTimeUp,
               std::function<void(int secondsLeft)> onTimeLeft);
    void Stop();
    int SecondsLeft() const;
    // Lets warnings that were already shown appear again, for another player.
    void ResetWarnings();

    void OpenAlert(const std::string& title, const std::string& content, const std::string& okText,
                   std::function<void()> onOk);

  private:
    engine::NativeObject native_;
    std::function<void()> onTimeUp_;
    std::function<void(int)> onTimeLeft_;
    std::map<std::string, std::function<void()>> onOk_;  // by the key of the dialog
};

}  // namespace sdk
