// What panels of the lobby ask of whoever logged the player in.
#pragma once

#include "core/asked_of.h"

class LoginServices : public AskedOf<LoginServices> {
  public:
    virtual ~LoginServices() = default;
    virtual void Logout() {}  // back to the title screen
    virtual void OpenUserCenter() {}
    virtual void OpenCustomerUI() {}
    virtual void OpenAnnouncement() {}
};
