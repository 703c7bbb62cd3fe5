// What the player sees of the network: a mask while an answer is late, and short messages.
#pragma once

#include "net/network_screen.h"

class NetworkNotices : public NetworkScreen {
  public:
    void OpenReqMask() override;
    void CloseReqMask() override;
    void ShowTip(const std::string& text) override;
    void CloseTip() override;
    void LogoutGameServer() override;
    void OpenAnnouncement() override;
    void LatestBulletin() override;
};
