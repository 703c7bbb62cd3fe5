// What the network needs from the layers above: showing messages, and leaving the game server.
#pragma once

#include <string>

#include "core/pluggable.h"

class NetworkScreen : public Pluggable<NetworkScreen> {
  public:
    virtual ~NetworkScreen() = default;

    // Returns false during a match. Until it is over, the network keeps trying to reconnect.
    virtual bool MayInterrupt() { return true; }

    // The mask that blocks the player's taps while a response is late.
    virtual void OpenReqMask() {}
    virtual void CloseReqMask() {}

    virtual void ShowTip(const std::string& /*text*/) {}
    virtual void CloseTip() {}

    virtual void LogoutGameServer(const std::string& /*why*/) {}
    virtual void OpenAnnouncement() {}
    virtual void LatestBulletin() {}
};
