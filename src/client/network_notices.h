// Shows the player the state of the network: a mask while a response is late, and short messages.
// During a match, they are postponed or dropped.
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
