// Who holds the match, and who holds time itself. Each holder takes a hold and gives it back by
// letting go of it, however he ends; a reset lets go of all.
#pragma once

#include <memory>

class PauseUtils {
  public:
    class Hold {
      public:
        Hold() = default;
        Hold(Hold&&) = default;
        Hold& operator=(Hold&& other) noexcept;
        ~Hold();

      private:
        friend class PauseUtils;
        std::shared_ptr<int> round_;  // of the counts since the last reset
        int pause_ = 0, realtime_ = 0;
    };

    // The match's logic stands still; with the second, the game's whole time does.
    [[nodiscard]] static Hold PauseMatch();
    [[nodiscard]] static Hold PauseMatchAndTime();

    static int PauseCount() { return pauseCount_; }
    static void SetPauseCount(int count) { pauseCount_ = count; }
    static int RealtimePauseCount() { return realtimePauseCount_; }
    static void SetRealtimePauseCount(int count);
    static void Reset();

  private:
    static Hold Take(int pause, int realtime);

    static inline int pauseCount_ = 0;
    static inline int realtimePauseCount_ = 0;
    static inline std::shared_ptr<int> round_ = std::make_shared<int>();
};
