// What a player calls himself. It hides for who has no title.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "ui/framework/controls/ui_control.h"

class PlayerTitleItem : public engine::BoundComponent, public IWidget {
  public:
    void InitById(int titleId);
    bool InitSelf();  // false for the title that everybody has

  private:
    void ShowEffect(const std::string& name);

    NODES(engine::Image, ImgHead);
    engine::Ref<engine::SceneObject> m_EffObject;
    int effects_ = 0;  // asked for so far: only the latest stays
};
