// The way from the first frame to the entry screen, and from there behind the loading screen: the
// splash, the network, the game's settings, the agreement, the login.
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

    // All services at that address, such as the server that is built in. All users of the machine
    // can see what a browser opens: its pages may stand elsewhere.
    static void UseServer(const std::string& address, const std::string& pages);
    void Begin();

    void CreateUIAppEntry() override;
    void CreateUIMiniAppEntry() override;
    void EnterLoading() override;

  private:
    using Entry = engine::Ref<engine::SceneObject> App::*;

    engine::Task<> WaitForNetworkAuthorizationAndInit();
    engine::Task<> InitBeforeLogin();
    // Where there is no way on, the player may try again.
    void OfferRetry(const std::string& why, engine::Task<> (StartUp::*step)());

    void CreateEntry(const char* path, Entry entry);
    static void OpenLoading();
};
