// Shows a piece of equipment: its 3D model, or an icon for protein powder, which has no model.
#pragma once

#include "engine/ui/image.h"
#include "ui/framework/studio/camera_model_system.h"

namespace Configs {
struct Equip1;
}

class EquipPicture {
  public:
    void Show(engine::RawImage& model, engine::Image& icon, const Configs::Equip1& equip);
    void Release() { photo_.Release(); }

  private:
    ModelPhoto photo_;
};
