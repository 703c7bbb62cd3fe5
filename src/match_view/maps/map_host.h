// What the map loader tells the loading screen.
#pragma once

#include <string>

#include "core/asked_of.h"

class MapHost : public AskedOf<MapHost> {
  public:
    virtual ~MapHost() = default;

    virtual void OpenLoading() {}
    virtual void CloseLoading() {}
    virtual void Progress(int /*percent*/) {}
    // A match without its map cannot be played: tells the player, and goes back to the lobby.
    virtual void OnMapFailed(const std::string& /*path*/) {}
};
