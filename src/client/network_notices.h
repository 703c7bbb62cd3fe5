// What the player sees of the network: a mask while an answer is late, and short messages. During
// a match nothing takes it from him.
#pragma once

#include "engine/tasks/life.h"
#include "net/network_screen.h"

class NetworkNotices : public NetworkScreen, public engine::Owner {
  public:
    NetworkNotices();

    bool MayInterrupt() override;
    void OpenReqMask() override;
    void CloseReqMask() override;
    void ShowTip(const std::string& text) override;
    void CloseTip() override;
    void LogoutGameServer(const std::string& why) override;
    void OpenAnnouncement() override;
    void LatestBulletin() override;
};
