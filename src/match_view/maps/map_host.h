// What the map loader asks of the loading screen and of the player's data.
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

    virtual bool IsFemale() const { return false; }
    virtual int BattleLevel() const { return 0; }
    virtual std::string TowerMap() const { return {}; }
};
