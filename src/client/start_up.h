// The start of the game: the splash screen, the network, the game's settings, the agreement and the
// entry screen. After the login, it opens the loading screen.
//
//   StartUp start;
//   start.Begin();
#pragma once

#include <string>

#include "engine/tasks/task.h"
#include "login/game_entry.h"

namespace engine {
class SceneObject;
}
class App;

class StartUp : public GameEntry, public engine::Owner {
  public:
    StartUp();
    ~StartUp() override;

    // Uses this address for all services, such as the one of the built-in server. Web pages can
    // have another address, because other users of the machine can see what a browser opens.
    static void UseServer(const std::string& address, const std::string& pages);
    void Begin();

    void CreateUIAppEntry() override;
    void CreateUIMiniAppEntry() override;
    void EnterLoading() override;

  private:
    using Entry = engine::Ref<engine::SceneObject> App::*;

    engine::Task<> WaitForNetworkAuthorizationAndInit();
    engine::Task<> InitBeforeLogin();
    // Shows the reason of a failure, with a button that repeats the step.
    void OfferRetry(const std::string& reason, engine::Task<> (StartUp::*step)());

    void CreateEntry(const char* path, Entry entry);
    static void OpenLoading();
};
