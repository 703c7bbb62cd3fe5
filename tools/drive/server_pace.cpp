/*
 * Holds the game back after a frame until the local server is idle, and longer while a response is
 * pending.
 */
#include "drive/server_pace.h"

#include <chrono>
#include <thread>

#include "core/app.h"
#include "net/network_system.h"

void ServerPace::FinishFrame(const server::LocalServer& server) {
    server.WaitUntilIdle();
    const auto& network = App::Instance->networkSystem;
    framesWaited_ = network && network->HasPendingRequests() ? framesWaited_ + 1 : 0;
    constexpr int LateFrames = 20, LostFrames = 600;
    // Only frames 21 to 599 of a wait sleep; after that, frames run at full speed again.
    if (framesWaited_ > LateFrames && framesWaited_ < LostFrames)
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
}
