// The avatar of a player: one of the game's avatars, any texture of the game, or a web image.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "ui/framework/controls/ui_raw_image.h"

struct ActorInfo;
struct AvatarData;

class PlayerHeadItem : public engine::BoundComponent, public IWidget {
  public:
    void Init(const AvatarData& avatar);
    void InitPlayer(const ActorInfo& player);  // `player` takes part in a match
    void InitSelf();
    void InitById(int avatarId);
    void InitByUrl(const std::string& url);

  private:
    NODES(engine::Image, ImgHead, ImgQuality);
    NODES(::UIRawImage, UIRawImage);
};
