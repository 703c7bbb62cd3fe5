// The rows of the task panel: tasks, rewards for activity points, and achievements.
#pragma once

#include <functional>

#include "engine/ui/button.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/widgets/award_cells.h"

namespace Configs {
struct AchievementConf;
struct Task;
struct TaskActivityAward;
}  // namespace Configs
struct MissionItem;

// A main task or a daily task.
class UITaskItem : public engine::BoundComponent {
  public:
    int id = 0;
    bool received = false, finished = false;

    void Init(const MissionItem& mission);
    // Sorts claimable tasks first, then unfinished ones, then claimed ones.
    bool ComesBefore(const UITaskItem& other) const;
    void OnReceive(std::function<void(const Configs::Task&)> receive);
    // Returns the button that leads to where the player can work on the task.
    engine::Button* GotoButton() const { return gotoBtn.Get(); }

  private:
    NODES(UICommonAwardItem, reward);
    NODES(engine::Text, nameText);
    NODES(engine::Rectangle, processTrans);
    NODES(engine::Button, gotoBtn, receiveBtn);
    NODES(engine::SceneObject, receivedObj);
};

// A reward on the bar of the daily activity points.
class UITaskActivityRewardItem : public engine::BoundComponent {
  public:
    int taskType = 0;
    bool rewardEnabled = false, received = false;

    void Init(const Configs::TaskActivityAward& award, std::function<void()> claim);
    void SetState(bool enabled, bool isReceived);

  private:
    NODES(engine::SceneObject, enabledObj, disabledObj, receivedObj, redDot);
    NODES(engine::Image, iconImg);
    NODES(engine::Text, countText, activityText);
    NODES(engine::Button, btn);
};

// The current step of a series of achievements, with the progress of the whole series.
class UITaskAchievementsListItem : public engine::BoundComponent {
  public:
    void Show(const MissionItem& mission, std::function<void()> claim);

  private:
    void ShowSeries(const Configs::AchievementConf& achievement, std::int64_t done);

    NODES(engine::Text, achievementName, receiveText);
    NODES(engine::SceneObject, rewardParent, rewardPrefab, ProgressList, ProgressNode, receivedObj);
    NODES(engine::Button, receiveBtn);

    AwardCells rewards_;
    Copies<engine::SceneObject> steps_;
};
