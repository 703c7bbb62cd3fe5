// Opponents are robots that look like players: here are their pictures, and names for them.
#pragma once

#include <string>
#include <vector>

#include "engine/tasks/life.h"

class UserInfoCreator : public engine::Owner {
  public:
    UserInfoCreator() { Init(); }

    std::string GenRandomName();  // empty until the names are loaded
    static std::string GenRandomAvatarUrl();
    // Of the first picture, when there is none of that number.
    static std::string GetAvatarUrl(int avatarId);

  private:
    void Init();

    std::vector<std::string> nameList_;
};
