// The interface through which the map loader shows the loading screen and reports errors.
#pragma once

#include <string>

#include "core/pluggable.h"

class MapLoadingScreen : public Pluggable<MapLoadingScreen> {
  public:
    virtual ~MapLoadingScreen() = default;

    virtual void OpenLoading() {}
    virtual void CloseLoading() {}
    virtual void Progress(int /*percent*/) {}
    // Called if the map of a match can't be loaded. Informs the player and returns to the lobby.
    virtual void OnMapFailed(const std::string& /*path*/) {}
};
