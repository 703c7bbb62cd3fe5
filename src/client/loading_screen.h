// Shows the loading screen while the scene of a match or the lobby is loaded, but only if this
// takes longer than 0.3 seconds.
#pragma once

#include <memory>

#include "engine/tasks/life.h"
#include "match_view/maps/map_loading_screen.h"

class LoadingScreen : public MapLoadingScreen {
  public:
    void OpenLoading() override;
    void CloseLoading() override;
    void Progress(int percent) override;
    void OnMapFailed(const std::string& path) override;

  private:
    std::unique_ptr<engine::CancellationSource> loading_;
};
