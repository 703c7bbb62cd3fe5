// During a drill, shows the remaining time, the hits, and the progress towards three stars.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Configs {
struct SpecializedTrainingConf;
}

class UIGameSpecialty : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> countDownObj, progressObj;
    engine::Ref<engine::Text> countDownText, hitCountText;
    engine::Ref<engine::Image> progressImg;
    // Both lists have three texts with the hits that a star requires. The first list shows earned
    // stars, the second shows missing ones.
    std::vector<engine::Ref<engine::Text>> enabledTextArray, disabledTextArray;

    void OnRegister();    // call once
    void SetOpenState();  // call for each match; hides this node if the match is no drill
    void RefreshScore();

    // Returns the progress from 0 to 1. `stars` lists the hits that each star requires. Each star
    // fills an equal part, however many hits it requires.
    static float Progress(int hits, const std::vector<int>& stars);
    // Returns a text that says which shots count as hits in this drill.
    static const char* WhatCounts(const Configs::SpecializedTrainingConf& drill);

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIGameSpecialty, (engine::Component),
                         (countDownObj, progressObj, countDownText, hitCountText, progressImg,
                          enabledTextArray, disabledTextArray),
                         (), ())

  private:
    void Show();

    std::vector<int> scoresList_;
};
