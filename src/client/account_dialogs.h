// Tells the player that the connection or the account is gone, and what he can do about it.
#pragma once

#include <string>

#include "engine/tasks/life.h"

class EventDispatcher;

class AccountDialogs : public engine::Owner {
  public:
    // Again after each logout, with the new dispatcher.
    void Listen(EventDispatcher& events);

  private:
    void OnNetError(std::string text);
    void OnAccountBan(std::string text);
    void OnAccountOtherLogin(std::string text);
};
