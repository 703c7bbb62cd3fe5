// The button on the level map that opens the challenge of the club's president, a special match.
// Before the challenge, shows the president's attention from 1 to 10, which rises with each match.
// During the challenge, shows the time left.
#pragma once

#include "engine/scene/bound_nodes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

// Returns the seconds left for the challenge. Negative when it is over.
std::int64_t ChallengeTimeLeft();
std::string ChallengeTimeText();

class UIPresidentChallengeBtn : public engine::BoundComponent {
  public:
    void OnStarBtnClick();  // opens the challenge, or explains how to get one

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { countdown_.reset(); }

  private:
    void TimeUpdate();
    void ShowAttention(int attention, bool isTime);
    void ShowTime(bool show);
    void ShowFace();

    NODES(engine::Button, m_StarBtn);
    NODES(engine::Image, m_Image, face);
    NODES(engine::Text, m_Title, m_TimeText);

    std::string shownImage_;
    int shownRobot_ = 0;  // the challenger whose face is visible
    std::unique_ptr<engine::CancellationSource> countdown_;
};
