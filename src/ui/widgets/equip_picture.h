// What a piece of equipment looks like: its model, or the picture of a powder, which has none.
#pragma once

#include "engine/ui/image.h"
#include "ui/framework/studio/camera_model_system.h"

namespace Configs {
struct Equip1;
}

class EquipPicture {
  public:
    void Show(engine::RawImage& model, engine::Image& icon, const Configs::Equip1& equip);
    void GiveBack() { photo_.GiveBack(); }

  private:
    ModelPhoto photo_;
};
