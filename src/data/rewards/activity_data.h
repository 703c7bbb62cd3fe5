// The rewards for signing in on seven days, and the rewards for starting the game from certain
// platforms.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/events/event.h"
#include "data/data_module.h"
#include "engine/tasks/task.h"

namespace Activity {
class NotifySignData;
}
namespace Protocol {
template <class T>
struct AsyncResult;
}
class UserDatas;

struct SignData {
    int total = 0;    // the day of the sign-in, 1 to 7
    int receive = 0;  // the claimed rewards; bit 0 stands for the first day
    bool isGetDouble = false;
};

class ActivityData : public DataModule {
  public:
    using Done = std::function<void()>;

    std::optional<SignData> data;
    bool toOpenSign = false;  // the lobby has to open the panel for signing in

    void OnLogin() override;

    void OpenSign(Done onRsp);
    void Sign(Done onRsp);
    void SignAgain(const std::string& adToken, Done onRsp);

    // Return whether and how the lobby shows its button for signing in.
    bool IsBtnActive() const;
    std::string GetBtnName() const;
    std::string GetBtnSpritePath() const;
    bool GetRedPoint() const;  // returns whether today's reward is not claimed yet

    // Claim the rewards of platforms. The rewards arrive as a notification.
    void GetTiktokReward();
    void GetBilibiliEntryReward();
    void GetBilibiliDesktopReward();

  private:
    struct PlatformReward {
        const char* tag;
        const char* name;
        bool UserDatas::*isGiven;
        const Event<>& event;
    };

    void OnNotifySignData(const Activity::NotifySignData& push);
    template <class Call>
    void AskForSign(const Call& call, Done onRsp, Refused refused = &Refusal::InformPlayer);
    template <class Answer>
    engine::Task<> Claim(PlatformReward reward, engine::Task<Protocol::AsyncResult<Answer>> pending,
                         bool (Answer::*isGiven)() const);
    int NextLuxuryDay() const;  // returns the next day with a large reward; 0: all are claimed
};
