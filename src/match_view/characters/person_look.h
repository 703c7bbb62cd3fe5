// Makes the figure of an opponent look like the avatar picture: skin, hair, clothes and
// accessories. The looks are in "AssetRaw/Config/people.json". Without an entry there, the figure
// keeps its default look.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/scene_object.h"

class BoneCtrl;

inline constexpr std::string_view PeopleFile = "AssetRaw/Config/people.json";
// Checks the text of that file. Returns the first mistake, such as an unknown key or shape, or an
// empty string.
std::string CheckPeopleFile(std::string_view text);

// Applies the look of an avatar. `body` is the part that the skeleton wears as its body.
void ApplyAvatarLook(const BoneCtrl& skeleton, engine::SceneObject& body, int avatarId);
