// Shows a piece of equipment. Used in the cells of the equipment page, and in the card that opens
// over the selected cell.
#pragma once

#include "core/red_dots/red_point_module.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"

namespace Configs {
struct Equip1;
}

class UIEquipItem : public engine::BoundComponent, public IWidget {
  public:
    // Colours of the progress bar. notEnoughColor: the player lacks material for the upgrade.
    engine::Color notEnoughColor, enoughColor;
    float racketRotationZ = 0, otherRotationZ = 0;  // rotation of the icon in degrees

    void Init(const Configs::Equip1& row);
    // Shows the equipment in the card: without a progress bar, and without reacting to clicks.
    void InitOnCard(const Configs::Equip1& row);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(UIEquipItem, (engine::Component, IWidget),
                         (notEnoughColor, enoughColor, racketRotationZ, otherRotationZ), (), ())

  private:
    void InnerInit(const Configs::Equip1& row);
    void RefreshLockState();
    void RefreshProgressState();
    void RefreshRedPoint();
    void WatchAd();

    NODES(engine::Image, imgBg, imgEquip, imgProgress);
    NODES(engine::SceneObject, nodeEffect, effectZi, effectCheng, nodeEquiping, nodeArrow,
          nodeLight, nodeLock, nodeUnlockConditions);
    NODES(engine::Text, txtName, txtLv, txtProgress, txtGetWay, adText);
    NODES(engine::Slider, sliderProgress);
    NODES(engine::Button, adBtn, btnItem);
    NODES(RedPointShowItem, redPointShow);

    const Configs::Equip1* equip_ = nullptr;
};
