// Runs the start of the game: shows the splash screen, waits for the network, fetches the game's
// settings and opens the entry screen, where the player logs in. After the login, opens the loading
// screen.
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

    // Sets all services to one address, for example that of the built-in server. `pages` is the
    // address of the web pages that the browser opens. The built-in server's address contains a
    // secret key, but `pages` must not, because other users of the machine can see which addresses
    // a browser opens.
    static void UseServer(const std::string& address, const std::string& pages);
    void Begin();

    void CreateUIAppEntry() override;
    void CreateUIMiniAppEntry() override;
    void EnterLoading() override;

    std::string error;  // why the game has quit; empty if the player has closed it

  private:
    using Entry = engine::Ref<engine::SceneObject> App::*;

    engine::Task<> WaitForNetworkAuthorizationAndInit();
    engine::Task<> InitBeforeLogin();
    // Shows why a step has failed, with a button that repeats the step.
    void OfferRetry(const std::string& reason, engine::Task<> (StartUp::*step)());

    void CreateEntry(const char* path, Entry entry);
    static void OpenLoading();
};
