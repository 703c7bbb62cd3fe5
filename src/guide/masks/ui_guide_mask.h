// Covers the whole screen except for a rectangle. All touches are blocked, but a press inside the
// rectangle clicks the node behind it.
#pragma once

#include "engine/ui/image.h"

class UIGuideMask : public engine::Component {
  public:
    engine::Ref<engine::Image> mask;  // null: uses the image on this node

    void UpdateMask(const engine::Rectangle& target);

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIGuideMask, (engine::Component), (mask), (), ())

  private:
    engine::AssetRef<engine::Material> hole_ = std::make_shared<engine::Material>();
};
