// Makes the figure of an opponent look like his picture: skin, hair, clothes and what he wears. Who
// looks how stands in "AssetRaw/Config/people.json"; whoever is not in there looks like everybody.
#pragma once

#include "engine/scene/scene_object.h"

class BoneCtrl;

// `body` is the part that the skeleton wears as its body.
void DressLikePicture(const BoneCtrl& skeleton, engine::SceneObject& body, int avatarId);
