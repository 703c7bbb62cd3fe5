// The countdown of a minor's play time, which the device's own side keeps, and the dialogs that it
// shows.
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

    // Starts the countdown or corrects it. Each of the two is called once at most, until the next
    // call of this.
    void Count(std::int64_t seconds, std::function<void()> onTimeUp,
               std::function<void(int secondsLeft)> onTimeLeft);
    void Stop();
    int SecondsLeft() const;
    // Warnings that were shown may come again: another player has come.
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
