// Makes an opponent's character look like the opponent's avatar picture: build, skin, hair, clothes
// and accessories. These looks are listed in "AssetRaw/Config/people.json". Characters without an
// entry keep their default look.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/scene_object.h"

class BoneCtrl;

inline constexpr std::string_view PeopleFile = "AssetRaw/Config/people.json";
// Checks the content of people.json. Returns the first error, such as an unknown key or shape, or
// an empty string.
std::string CheckPeopleFile(std::string_view text);

// Applies the look of an avatar. `body` is the character's part of the type ActorPart::Body.
void ApplyAvatarLook(const BoneCtrl& skeleton, engine::SceneObject& body, int avatarId);
