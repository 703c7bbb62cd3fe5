// The player's tasks: main tasks, daily tasks with their activity points, and achievements.
#include <set>

#include "config/tables/task.h"
#include "config/tables/task_activity_award.h"
#include "core/audio/audio_manager.h"
#include "core/automatic_action.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/player_datas.h"
#include "data/rewards/task_data.h"
#include "data/ui_utils.h"
#include "engine/anim/tween_values.h"
#include "engine/ui/image.h"
#include "gameserver/mission.pb.h"
#include "ui/framework/guide_view_binding.h"
#include "ui/framework/lists/ui_virtual_list.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/rewards.h"
#include "ui/rewards/tasks/task_rows.h"
#include "ui/widgets/tabs.h"

namespace {

using CommonProtocol::Commonshare::MISSION_ACHIEVEMENT, CommonProtocol::Commonshare::MISSION_DAY,
    CommonProtocol::Commonshare::MISSION_MAIN, CommonProtocol::Commonshare::MissionType;

enum class TaskPanel { Growth, Day, Achievements };

constexpr struct {
    const char *page, *title;
    MissionType type;
} Pages[] = {{"8.2、主线任务", "主线任务", MISSION_MAIN},
             {"8.1、每日任务", "每日任务", MISSION_DAY},
             {"8.3、成就", "成就", MISSION_ACHIEVEMENT}};

struct UITaskProperties : UIViewProperties {
    NODES(engine::SceneObject, dayWeekPanel, growthPanel, achievementsPanel, dayWeekTaskParent,
          growthTaskParent, dayScoreFlyParent, dayScoreFlyPrefab, taskPrefab, rewardParent,
          rewardPrefab);
    NODES(Tabs, tabs);
    NODES(engine::Button, closeBtn);
    NODES(engine::Text, titleText, curActivityText);
    NODES(engine::Rectangle, dayWeekActivityFillTrans);
    NODES(engine::Image, dayActivityIconImg);
    // The game has no weekly tasks: weekRedPoint marks the achievements.
    NODES(RedPointShowItem, mainRedPoint, dayRedPoint, weekRedPoint);
    NODES(UIVirtualList, achievementsList);
};

class UITaskPanel : public LobbyPage<UITask, UITaskProperties> {
  public:
    UITaskPanel() { ListenAlways(EventsDef::ON_RECEIVE_DAY_TASK, &UITaskPanel::OnDayTaskReceive); }
    void ShowDailyTasks() { SetPanel(TaskPanel::Day); }

  private:
    void Bind() override;
    void Internal_Initialize() override;

    void SetPanel(TaskPanel panel);
    void RefreshCurPanel() {
        if (State() == UIState::Open) SetPanel(curPanel_);
    }
    // Shows what the player has claimed before the new list arrives. Otherwise, the player could
    // claim it again meanwhile, and the server would refuse.
    void OnClaimed() {
        if (State() == UIState::Open) ShowList();
        RefreshCurPanel();
    }
    void OnClaimed(MissionType type, const Mission::ReceiveMissionRewardRsp& response) {
        for (const int id : response.missions()) claimed_.emplace(type, id);
        OnClaimed();
    }
    std::vector<MissionItem> Missions() const;
    // A new day only resets the daily tasks.
    void OnNewDay() {
        std::erase_if(claimed_, [](const auto& task) { return task.first == MISSION_DAY; });
        if (curPanel_ == TaskPanel::Day) RefreshCurPanel();
    }
    void ShowList();
    void ShowTasks(engine::SceneObject& parent, Copies<UITaskItem>& rows);
    void ShowActivity();
    void Claim(MissionType type, int mission) {
        Datas().taskData->ReceiveMissionReward(
            type, mission, [this, type](const auto& response) { OnClaimed(type, response); });
    }
    void ClaimActivity() {
        Datas().taskData->ReceiveActivityReward(MISSION_DAY, [this] { OnClaimed(); });
    }
    void OnDayTaskReceive();
    void FlyIconAnim(int count);

    TaskPanel curPanel_ = TaskPanel::Growth;
    std::vector<MissionItem> missions_;  // what the current tab shows
    // What the player has claimed since this page was opened. A new day removes the daily tasks.
    std::set<std::pair<MissionType, int>> claimed_;
    Copies<UITaskItem> mainTasks_, dayTasks_;
    Copies<UITaskActivityRewardItem> boxes_;
    Copies<engine::SceneObject> flyIcons_;
    engine::Sequence flight_;
};
PANEL(UITaskPanel, ShowDailyTasks);

void UITaskPanel::Bind() {
    BindingClick(Nodes().closeBtn, Sfx::Back, [this] {
        Dispatch(EventsDef::ON_CLICK_CLOSE_TASK_BTN);
        Dispatch(EventsDef::ON_CLOSE_TASK_UI);
        Close();
    });
    Nodes().tabs->onChosen.Add(GetLife(), [this](int tab) {
        App::Instance->audioManager->PlaySfx("sfx_tab_btn");
        SetPanel(static_cast<TaskPanel>(tab));
    });
    Nodes().mainRedPoint->ShowStateOf(RedPointConst::taskMain);
    Nodes().dayRedPoint->ShowStateOf(RedPointConst::taskDay);
    Nodes().weekRedPoint->ShowStateOf(RedPointConst::taskWeek);
    Nodes().achievementsList->ItemProvideHandler = [this](engine::SceneObject& row, int index) {
        // Claims all achievements at once, so that one window shows all rewards.
        row.Get<UITaskAchievementsListItem>()->Show(missions_.at(index),
                                                    [this] { Claim(MISSION_ACHIEVEMENT, 0); });
    };
}

void UITaskPanel::Internal_Initialize() {
    claimed_.clear();
    Listen(EventsDef::ON_NEW_DAY, &UITaskPanel::OnNewDay);
    UIUtils::ReportEnterEvent("8、任务");
    Nodes().dayScoreFlyPrefab->SetActive(false);
    for (engine::SceneObject* rows :
         {Nodes().growthTaskParent.Get(), Nodes().dayWeekTaskParent.Get()})
        engine::Rectangle::Of(*rows)->anchoredPosition = {};  // scroll to the top
    SetPanel(TaskPanel::Growth);
    Dispatch(EventsDef::ON_OPEN_TASK_UI);
}

// Shows a tab and requests its list. Until the server responds, the tab shows its previous tasks.
// The list of achievements is emptied when the tab changes, so that it begins at its first row
// again.
void UITaskPanel::SetPanel(TaskPanel panel) {
    const bool isNewPanel = curPanel_ != panel;
    curPanel_ = panel;
    const auto& page = Pages[static_cast<int>(panel)];
    UIUtils::ReportEnterEvent(page.page);
    Nodes().growthPanel->SetActive(panel == TaskPanel::Growth);
    Nodes().dayWeekPanel->SetActive(panel == TaskPanel::Day);
    Nodes().achievementsPanel->SetActive(panel == TaskPanel::Achievements);
    Nodes().tabs->Choose(static_cast<int>(panel));
    Nodes().titleText->text = page.title;
    if (isNewPanel) Nodes().achievementsList->SetItemCount(0);
    Datas().taskData->GetMissionList(page.type, [this, open = WhileOpen()] {
        if (!open.Ended()) ShowList();
    });
}

// Returns the missions of the last list. Those that the player has claimed since then are marked.
std::vector<MissionItem> UITaskPanel::Missions() const {
    const TaskData& tasks = *Datas().taskData;
    std::vector<MissionItem> missions = tasks.missionItems;
    for (MissionItem& mission : missions)
        if (tasks.listed && claimed_.contains({*tasks.listed, mission.id})) mission.get = true;
    return missions;
}

// Shows the list that was received last, if it belongs to the current panel.
void UITaskPanel::ShowList() {
    if (Datas().taskData->listed != Pages[static_cast<int>(curPanel_)].type) return;
    missions_ = Missions();
    switch (curPanel_) {
        case TaskPanel::Growth:
            return ShowTasks(*Nodes().growthTaskParent, mainTasks_);
        case TaskPanel::Day:
            ShowTasks(*Nodes().dayWeekTaskParent, dayTasks_);
            return ShowActivity();
        case TaskPanel::Achievements: {
            UIVirtualList& list = *Nodes().achievementsList;
            const int count = static_cast<int>(missions_.size());
            // Only a new list begins at its first row. After a claim, the player stays at the same
            // place.
            count == list.ItemCount() ? list.Refresh() : list.SetItemCount(count);
        }
    }
}

void UITaskPanel::ShowTasks(engine::SceneObject& parent, Copies<UITaskItem>& rows) {
    std::erase_if(missions_,
                  [](const MissionItem& mission) { return !TaskManager::Get(mission.id); });
    std::vector<UITaskItem*> sorted;
    // A guide points at the button of the task to buy something. It leads to the store.
    engine::Button* wayToStore = nullptr;
    rows.Show(*Nodes().taskPrefab, parent, missions_.size(), [&](UITaskItem& row, int i) {
        row.Init(missions_[static_cast<std::size_t>(i)]);
        row.OnReceive([this](const Configs::Task& task) {
            if (task.TaskType == MISSION_DAY)
                Dispatch(EventsDef::ON_RECEIVE_DAY_TASK);
            else
                Claim(static_cast<MissionType>(task.TaskType), task.Id);
        });
        sorted.push_back(&row);
        if (TaskManager::Get(row.id)->StatisticsType == Configs::PlayerAction::Buy)
            wayToStore = row.GotoButton();
    });
    View()->Object().Get<GuideViewBinding>()->SetButton("wayToStore", wayToStore);
    std::ranges::sort(sorted, [](auto* left, auto* right) { return left->ComesBefore(*right); });
    for (UITaskItem* row : sorted) row->Object().SetAsLastSibling();
}

void UITaskPanel::ShowActivity() {
    const auto& awards = TaskActivityAwardManager::ManyByActivityType(MISSION_DAY);
    int maxPoints = 0;
    for (const Configs::TaskActivityAward* award : awards)
        maxPoints = std::max(maxPoints, award->ActivityNum);
    const auto partOf = [maxPoints](int points) {
        return maxPoints > 0
                   ? std::clamp(static_cast<float>(points) / static_cast<float>(maxPoints), 0.0f,
                                1.0f)
                   : 0;
    };
    constexpr float MinWidth = 13.8f, Width = 469.2f, FirstBox = -270, BoxesWidth = 464;
    const int points = Datas().taskData->activity;
    Nodes().dayWeekActivityFillTrans->SetWidth(MinWidth + Width * partOf(points));
    Nodes().curActivityText->text = std::to_string(points);
    boxes_.Show(*Nodes().rewardPrefab, *Nodes().rewardParent, awards.size(),
                [&](UITaskActivityRewardItem& box, int i) {
                    const Configs::TaskActivityAward& award = *awards[static_cast<std::size_t>(i)];
                    box.Init(award, [this] { ClaimActivity(); });
                    box.SetState(
                        points >= award.ActivityNum,
                        std::ranges::count(Datas().taskData->receivedActivities, award.Id) > 0);
                    box.Object().Get<engine::Rectangle>()->anchoredPosition = {
                        FirstBox + BoxesWidth * partOf(award.ActivityNum), 0};
                });
}

// Claims all daily tasks at once. Their activity points fly to the bar.
void UITaskPanel::OnDayTaskReceive() {
    Datas().taskData->ReceiveMissionReward(
        MISSION_DAY, 0, [this](const Mission::ReceiveMissionRewardRsp& response) {
            OnClaimed(MISSION_DAY, response);
            if (State() == UIState::Open) FlyIconAnim(response.missions_size());
        });
}

void UITaskPanel::FlyIconAnim(int count) {
    // Nothing was claimed. An earlier animation may still be running and must not be stopped.
    if (count == 0) return;
    flight_.Kill();
    flight_ = engine::Sequence(View());
    flyIcons_.Show(*Nodes().dayScoreFlyPrefab, *Nodes().dayScoreFlyParent,
                   static_cast<std::size_t>(count), [this](engine::SceneObject& icon, int i) {
                       constexpr int InRow = 5;
                       const float start = 0.2f * static_cast<float>(i);
                       icon.Transform().SetLocalScale({0, 0, 1});
                       icon.Get<engine::Rectangle>()->anchoredPosition = {
                           static_cast<float>(i % InRow) * 125 - 250,
                           130 - 140 * static_cast<float>(i / InRow)};
                       const engine::Vector3 bar =
                           Nodes().dayActivityIconImg->Transform().Position();
                       flight_.Insert(start, TweenScale(&icon, 2, 0.2f));
                       flight_.Insert(start + 0.2f, TweenScale(&icon, 1.5f, 0.1f));
                       flight_.Insert(start + 0.6f, TweenPosition(&icon, bar, 0.5f));
                       flight_.Insert(start + 0.6f, TweenScale(&icon, 0.5f, 0.5f));
                       flight_.Insert(start + 1.1f, [&icon] { icon.SetActive(false); });
                   });
    // The server refuses if no activity box is due.
    flight_.OnComplete([this] {
        const AutomaticAction action;
        ClaimActivity();
    });
}

}  // namespace
