// What the player sees while one place takes another's: the loading screen, unless the new place is
// there at once.
#pragma once

#include <memory>

#include "engine/tasks/life.h"
#include "match_view/maps/map_host.h"

class LoadingNotices : public MapHost {
  public:
    void OpenLoading() override;
    void CloseLoading() override;
    void Progress(int percent) override;
    void OnMapFailed(const std::string& path) override;

  private:
    std::unique_ptr<engine::CancellationSource> loading_;
};
