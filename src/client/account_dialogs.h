// Shows the dialogs after which the player has to log in again: the connection was lost, the
// account was banned, or the player has logged in on another device. During a match, does not show
// that the connection was lost.
#pragma once

#include <string>

#include "engine/tasks/life.h"

class EventDispatcher;

class AccountDialogs : public engine::Owner {
  public:
    AccountDialogs();

    // Registers for the events that open the dialogs. Must be called again after each logout, which
    // replaces the dispatcher.
    void Listen(EventDispatcher& events);

  private:
    void OnMatchStart();
    void OnNetError(std::string text);
    void OnAccountBan(std::string text);
    void OnAccountOtherLogin(std::string text);

    std::string connectionError_;  // the last message about a lost connection
};
