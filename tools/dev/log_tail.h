// Keeps the last lines of the log, for reports of what went wrong.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <string>
#include <vector>

#include "engine/tasks/log.h"

namespace dev {

class LogTail {
  public:
    // Prints the last taps of an automatic player, and then the last lines of the log.
    void PrintAfter(const std::vector<std::string>& taps) const {
        constexpr std::size_t MaxTaps = 40;
        fmt::print("after these taps:\n");
        for (std::size_t i = taps.size() - std::min(taps.size(), MaxTaps); i < taps.size(); ++i)
            fmt::print("  {}\n", taps[i]);
        fmt::print("and these lines of the log:\n");
        for (const std::string& line : lines_) fmt::print("  {}\n", line);
    }

  private:
    std::deque<std::string> lines_;
    engine::Subscription subscription_ = engine::Log::Listen([this](const engine::LogLine& line) {
        lines_.push_back(fmt::format("[{}] {}", line.tag, line.text));
        if (lines_.size() > 40) lines_.pop_front();
    });
};

}  // namespace dev
