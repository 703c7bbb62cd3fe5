// A drink in the list of all drinks, with its level and a button to select, buy or find it.
#pragma once

#include "core/red_dots/red_point_module.h"
#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIConsumablesItem : public engine::BoundComponent {
  public:
    void Show(int consumableId, bool isSelected);
    // Call this once a second while the drink is being upgraded.
    void RefreshCountDown();
    int Id() const { return curConsumableId_; }

    void OnCreated() override;

  private:
    enum class ConsumeType { Equiped, Equip, Buy, Jump };

    void ShowState(ConsumeType type);
    void RefreshRedPoints();
    void Interact() const;

    NODES(engine::SceneObject, selectedGo, maskGo);
    NODES(engine::Button, selectedBtn, interactBtn);
    NODES(engine::Image, rareImg, icon);
    NODES(engine::Text, countDownTime, showName, lv, tip);
    NODES(RedPointShowItem, redPointShowItem_Common, redPointShowItem_New);

    int curConsumableId_ = 0;
    ConsumeType consumeType_{};
};
