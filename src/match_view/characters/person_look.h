// Makes an opponent's character look like the opponent's avatar picture: build, skin, hair, clothes
// and accessories. These looks are listed in "AssetRaw/Config/people.json". Characters without an
// entry keep their default look.
#pragma once

#include <string>
#include <string_view>

class BoneCtrl;

inline constexpr std::string_view PeopleFile = "AssetRaw/Config/people.json";
// Checks the content of people.json. Returns the first error, such as an unknown key or shape, or
// an empty string.
std::string CheckPeopleFile(std::string_view text);

// Loads the character's body and gives it the look of an avatar, before it is visible.
// `bodyTemplate` is the path of the part for ActorPart::Body.
void WearAvatarLook(BoneCtrl& character, const std::string& bodyTemplate, int avatarId);
