// The time that is left of a drill, the targets that were met, and how far that is to its three
// stars.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UIGameSpecialty : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> countDownObj, progressObj;
    engine::Ref<engine::Text> countDownText, hitCountText;
    engine::Ref<engine::Image> progressImg;
    // Of the three stars, with how many hits each needs.
    std::vector<engine::Ref<engine::Text>> enabledTextArray, disabledTextArray;

    void OnRegister();    // once
    void SetOpenState();  // for each match: it sleeps in others than drills
    void RefreshScore();

    // How much of the way to the third star is done, when each star is a third of it.
    static float Progress(int hits, const std::vector<int>& stars);

    void OnFrame() override;
    BOOST_DESCRIBE_CLASS(UIGameSpecialty, (engine::Component),
                         (countDownObj, progressObj, countDownText, hitCountText, progressImg,
                          enabledTextArray, disabledTextArray),
                         (), ())

  private:
    void Show();

    std::vector<int> scoresList_;
};
