// The button for the chairperson's challenge on the map of the levels. Shows how much attention the
// chairperson pays to the player or, during a challenge, the time left.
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
