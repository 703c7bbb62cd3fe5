// Runs the game together with the local server, which answers in real time. Frames are calculated
// as fast as possible, so much game time could pass before a delayed response arrives, and the
// client would give up. For tools and tests.
#pragma once

#include "local_server/local_server.h"

class ServerPace {
  public:
    // Call this after each frame. Waits until the server has answered the requests of this frame.
    // While the server delays a response, each frame takes its real time.
    void FinishFrame(const server::LocalServer& server);

  private:
    int framesWaited_ = 0;  // frames since a request that has no response yet
};
