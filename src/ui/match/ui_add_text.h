// Lets a "+1" rise from the shuttle for each target that was met in a drill.
#pragma once

#include "engine/ui/rectangle.h"

class UIAddText : public engine::Component {
  public:
    engine::Ref<engine::Rectangle> source;  // is copied

    void Show();

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(UIAddText, (engine::Component), (source, Show), (), ())

  private:
    std::vector<engine::Ref<engine::Rectangle>> pool_;
};
