// Creates random names and avatars for robots, so that they look like real players.
#pragma once

#include <string>
#include <vector>

#include "engine/tasks/life.h"

class UserInfoCreator : public engine::Owner {
  public:
    UserInfoCreator() { Init(); }

    std::string GenRandomName();  // returns an empty string until the file with the names is loaded
    static std::string GenRandomAvatarUrl();
    // Returns the path of an avatar's image. If there is no avatar with this ID, returns the
    // portrait of the robot whose AvatarId it is, or else the first avatar.
    static std::string GetAvatarUrl(int avatarId);

  private:
    void Init();

    std::vector<std::string> nameList_;
};
