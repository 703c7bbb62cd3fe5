// What the network asks of the rooms above it: to tell the player, and to leave the game server.
// Everything that it shows goes through here.
#pragma once

#include <string>

#include "core/asked_of.h"

class NetworkScreen : public AskedOf<NetworkScreen> {
  public:
    virtual ~NetworkScreen() = default;

    // Not while he plays: the link is then looked for until he has finished.
    virtual bool MayInterrupt() { return true; }

    // The mask that keeps the player from tapping while an answer is late.
    virtual void OpenReqMask() {}
    virtual void CloseReqMask() {}

    virtual void ShowTip(const std::string& /*text*/) {}
    virtual void CloseTip() {}

    virtual void LogoutGameServer(const std::string& /*why*/) {}
    virtual void OpenAnnouncement() {}
    virtual void LatestBulletin() {}
};
