// The title of a player. Hidden if the player has none.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class PlayerTitleItem : public engine::BoundComponent, public IWidget {
  public:
    void InitById(int titleId);
    bool InitSelf();  // returns false if the player only has the default title

  private:
    void ShowEffect(const std::string& name);

    NODES(engine::Image, ImgHead);
    engine::Ref<engine::SceneObject> m_EffObject;
    int effects_ = 0;  // number of requested effects; only the last one is shown
};
