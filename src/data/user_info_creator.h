// Random names and avatars for robot opponents, which look like real players.
#pragma once

#include <string>
#include <vector>

#include "engine/tasks/life.h"

class UserInfoCreator : public engine::Owner {
  public:
    UserInfoCreator() { Init(); }

    std::string GenRandomName();  // empty until the names are loaded
    static std::string GenRandomAvatarUrl();
    // Returns the first avatar if there is none with this ID.
    static std::string GetAvatarUrl(int avatarId);

  private:
    void Init();

    std::vector<std::string> nameList_;
};
