// Lists the effects of a piece of equipment, at its current and at its next level.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"
#include "ui/framework/lists/copies.h"

struct EquipEffect {
    // Icon and name of the attribute. Both are empty if `now` and `next` are whole sentences.
    std::string icon, name;
    std::string now, next;
};
std::vector<EquipEffect> EffectsOf(int equipId, int level, int nextLevel);

class UIEquipAttributeItem : public engine::BoundComponent, public IWidget {
  public:
    std::string wordColor = "grey";

    void Show(const EquipEffect& effect, bool isUpgrade);
    BOOST_DESCRIBE_CLASS(UIEquipAttributeItem, (engine::Component, IWidget), (wordColor), (), ())

  private:
    NODES(engine::Image, imgAttr);
    NODES(engine::Text, txtCur, txtNext);
    NODES(engine::SceneObject, arrow);
};

class UIEquipAttribute : public engine::BoundComponent, public IWidget {
  public:
    void Init(int equipId, int level, bool isUpgrade);

  private:
    NODES(engine::SceneObject, attributeItem);
    Copies<UIEquipAttributeItem> attributeItems_;
};
