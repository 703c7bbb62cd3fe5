// Shows the player problems of the connection to the game server: a mask with a spinner while a
// response is late, and short messages. A match needs no connection, so during a match the mask
// waits until the end, and short messages are not shown.
#pragma once

#include "engine/tasks/life.h"
#include "net/network_screen.h"

class NetworkMessages : public NetworkScreen, public engine::Owner {
  public:
    NetworkMessages();

    bool MayInterrupt() override;
    void OpenReqMask() override;
    void CloseReqMask() override;
    void ShowTip(const std::string& text) override;
    void CloseTip() override;
    void LogoutGameServer(const std::string& reason) override;
    void OpenAnnouncement() override;
    void LatestBulletin() override;
};
