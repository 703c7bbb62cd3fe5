// Tells the player that the connection or the account is gone, and what he can do about it. Of the
// connection he hears nothing during a match.
#pragma once

#include <string>

#include "engine/tasks/life.h"

class EventDispatcher;

class AccountDialogs : public engine::Owner {
  public:
    AccountDialogs();

    // Again after each logout, with the new dispatcher.
    void Listen(EventDispatcher& events);

  private:
    void OnMatchBegins();
    void OnNetError(std::string text);
    void OnAccountBan(std::string text);
    void OnAccountOtherLogin(std::string text);

    std::string lost_;  // what he was told last about the link
};
