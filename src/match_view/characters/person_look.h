// Makes the figure of an opponent look like his picture: skin, hair, clothes and what he wears. Who
// looks how stands in "AssetRaw/Config/people.json"; whoever is not in there looks like everybody.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/scene_object.h"

class BoneCtrl;

inline constexpr std::string_view PeopleFile = "AssetRaw/Config/people.json";
// Returns the first mistake in the text of that file, unknown keys and shapes included; empty if
// there is none.
std::string CheckPeople(std::string_view text);

// `body` is the part that the skeleton wears as its body.
void DressLikePicture(const BoneCtrl& skeleton, engine::SceneObject& body, int avatarId);
