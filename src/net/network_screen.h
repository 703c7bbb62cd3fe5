// How NetworkSystem shows problems to the player and logs the player out. The client implements
// this interface.
#pragma once

#include <string>

#include "core/pluggable.h"

class NetworkScreen : public Pluggable<NetworkScreen> {
  public:
    virtual ~NetworkScreen() = default;

    // Returns whether messages may interrupt the player. The client returns false during a match.
    // The network then never gives up trying to reconnect.
    virtual bool MayInterrupt() { return true; }

    // Show and remove a mask that blocks the player's input while a response is late.
    virtual void OpenReqMask() {}
    virtual void CloseReqMask() {}

    virtual void ShowTip(const std::string& /*text*/) {}
    virtual void CloseTip() {}

    virtual void LogoutGameServer(const std::string& /*why*/) {}
    virtual void OpenAnnouncement() {}
    virtual void LatestBulletin() {}
};
