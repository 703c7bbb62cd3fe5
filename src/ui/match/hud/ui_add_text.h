// Shows a "+1" that rises from the shuttle whenever the player hits a target in a drill.
#pragma once

#include "engine/ui/rectangle.h"

class UIAddText : public engine::Component {
  public:
    engine::Ref<engine::Rectangle> source;  // the text to copy

    void Show();

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(UIAddText, (engine::Component), (source, Show), (), ())

  private:
    std::vector<engine::Ref<engine::Rectangle>> pool_;
};
