// Dialogs for a lost connection, a banned account, and a login on another device. A lost connection
// is not reported during a match.
#pragma once

#include <string>

#include "engine/tasks/life.h"

class EventDispatcher;

class AccountDialogs : public engine::Owner {
  public:
    AccountDialogs();

    // To be called again after each logout, with the new dispatcher.
    void Listen(EventDispatcher& events);

  private:
    void OnMatchStart();
    void OnNetError(std::string text);
    void OnAccountBan(std::string text);
    void OnAccountOtherLogin(std::string text);

    std::string connectionError_;  // the last message about a lost connection
};
