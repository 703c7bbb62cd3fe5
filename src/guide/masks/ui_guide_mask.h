// Covers the whole screen but for a rectangle. It catches every press; what lies under the
// rectangle is clicked all the same.
#pragma once

#include "engine/ui/image.h"

class UIGuideMask : public engine::Component {
  public:
    engine::Ref<engine::Image> mask;  // none: its own

    void UpdateMask(const engine::Rectangle& target);

    void OnCreated() override;
    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIGuideMask, (engine::Component), (mask), (), ())

  private:
    engine::AssetRef<engine::Material> hole_ = std::make_shared<engine::Material>();
};
