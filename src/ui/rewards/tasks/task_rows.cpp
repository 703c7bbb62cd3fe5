/*
 * Fills the rows of the task panel from a mission, which holds the player's progress, and a config
 * row, which holds the goal and the reward. Each row derives from these which controls are visible
 * and what a click does: claim, go to the place where the action can be done, or show the item.
 * Claiming itself is left to callbacks from the panel. Rows can be filled repeatedly, so their
 * click handlers are replaced rather than added.
 */
#include "ui/rewards/tasks/task_rows.h"

#include "config/achievements_config_tool.h"
#include "config/tables/achievement_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/task.h"
#include "config/tables/task_activity_award.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/reward_events.h"
#include "data/items_data.h"
#include "data/rewards/task_data.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "match/actors/actor_part.h"
#include "ui/panels/lobby.h"
#include "ui/panels/rewards.h"
#include "ui/widgets/button_look.h"

using Configs::PlayerAction;

COMPONENT(UITaskItem);
COMPONENT(UITaskActivityRewardItem);
COMPONENT(UITaskAchievementsListItem);

static void OnClick(const engine::Ref<engine::Button>& button, std::function<void()> action) {
    // A row is filled again at each refresh. Without this, one click would also run the actions of
    // earlier fillings, such as a second claim.
    button->onClick.RemoveAll();
    button->onClick.Add(button->GetLife(), [action = std::move(action)] {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        action();
    });
}

// Opens the tab on which the player can do this action.
static void GoToTask(PlayerAction action) {
    using enum PlayerAction;
    Dispatch(EventsDef::ON_CLOSE_TASK_UI);
    UITask::Close();
    // Relies on the order of the enum: a value declared before UpgradeCoach leads to the game tab.
    // An action that matches no branch only closes the task panel.
    if (action < UpgradeCoach || action == Train || action == Other) {
        UIBottomMenu::OnClickGameTab();
    } else if (action == UpgradeCoach) {
        Dispatch(EventsDef::ON_JUMP_COACH);
    } else if (action == UpgradeEquipment) {
        UIBottomMenu::OnClickPrepareTab(Configs::EquipPart::Racket);
    } else if (action == Buy) {
        UIBottomMenu::OnClickShopTab();
    }
}

void UITaskItem::Init(const MissionItem& mission) {
    id = mission.id;
    received = mission.get;
    const Configs::Task* const task = TaskManager::Get(id);
    // By now id and received are already new, while the texts and buttons are still old.
    // ShowTasks() avoids this by removing missions without a config row beforehand.
    if (!task) return;
    ShowAward(*reward, {task->ItemId, task->ItemNum}, received);
    const int required = task->StatisticsNum;
    // A claimed task counts as complete whatever progress the mission holds: with 3 of 5 done and
    // the reward claimed, the row shows 5/5. It is therefore finished too, which ComesBefore()
    // relies on.
    const std::int64_t done = received ? required : mission.do_;
    nameText->text =
        fmt::format("{}<color=#5B6C74>({}/{})</color>", task->TaskDesc, done, required);
    // A goal of 0 gives a full bar instead of a division by zero. At 7 of 5 the part is 1.4, which
    // the next line cuts to 1, while the text still shows 7/5.
    const float part = required > 0 ? static_cast<float>(done) / static_cast<float>(required) : 1;
    processTrans->anchorMax.x = std::clamp(part, 0.0f, 1.0f);
    finished = done >= required;
    // Exactly one of the mark and the two buttons is visible: the mark once claimed, otherwise the
    // claim button if finished, otherwise the button that leads to the action.
    receivedObj->SetActive(received);
    gotoBtn->Object().SetActive(!received && !finished);
    receiveBtn->Object().SetActive(!received && finished);
    OnClick(gotoBtn, [action = task->StatisticsType] { GoToTask(action); });
}

bool UITaskItem::ComesBefore(const UITaskItem& other) const {
    const auto rank = [](const UITaskItem& row) {
        // false sorts before true, so a claimable task is (false, false, id), an unfinished one
        // (false, true, id) and a claimed one (true, false, id). Claimable task 9 thus comes
        // before unfinished task 2. Within a group, the lower id comes first.
        return std::tuple(row.received, !row.finished, row.id);
    };
    return rank(*this) < rank(other);
}

void UITaskItem::OnReceive(std::function<void(const Configs::Task&)> receive) {
    OnClick(receiveBtn, [this, receive = std::move(receive)] {
        // Looks the task up at the click, by the id the row has then.
        if (const Configs::Task* task = TaskManager::Get(id)) receive(*task);
    });
}

void UITaskActivityRewardItem::Init(const Configs::TaskActivityAward& award,
                                    std::function<void()> claim) {
    taskType = award.ActivityType;
    if (const Configs::ItemConf* const item = ItemConfManager::Get(award.ItemId))
        ItemsData::SetIconSprite(*iconImg, *item);
    countText->text = std::to_string(award.ItemNum);
    activityText->text = std::to_string(award.ActivityNum);
    // Copies the item id, so the handler doesn't depend on the award staying alive. The two flags
    // are read at the click, so SetState() can change them later without another Init().
    OnClick(btn, [this, itemId = award.ItemId, claim = std::move(claim)] {
        if (rewardEnabled && !received)
            claim();
        else
            UiGeneralItemTips::OpenTips(itemId, &Object());
    });
}

void UITaskActivityRewardItem::SetState(bool enabled, bool isReceived) {
    rewardEnabled = enabled;
    received = isReceived;
    enabledObj->SetActive(enabled);
    disabledObj->SetActive(!enabled);
    // The dot marks a reward that can be claimed: the points are reached, but it hasn't been taken
    // yet.
    redDot->SetActive(enabled && !received);
    receivedObj->SetActive(received);
}

void UITaskAchievementsListItem::Show(const MissionItem& mission, std::function<void()> claim) {
    const Configs::AchievementConf* const achievement = AchievementConfManager::Get(mission.id);
    if (!achievement) return;
    achievementName->text =
        fmt::format("{} {}/{}", achievement->Description, mission.do_, achievement->StatisticsNum);
    rewards_.Show(*rewardPrefab, *rewardParent,
                  Awards(achievement->RewardId, achievement->RewardQuantity), mission.get);
    const bool isDone = mission.do_ >= achievement->StatisticsNum;
    receiveBtn->Object().SetActive(!mission.get);
    receivedObj->SetActive(mission.get);
    // One button serves both cases, so its text, look and action must all follow isDone.
    receiveText->text = isDone ? "领取" : "前往";
    SetButtonLook(*receiveBtn, isDone ? "gain" : "quiet");
    if (isDone)
        OnClick(receiveBtn, std::move(claim));
    else
        OnClick(receiveBtn, [action = achievement->StatisticsType] { GoToTask(action); });
    ShowSeries(*achievement, mission.do_);
}

// Each part of the bar shows the progress from one step of the series to the next.
void UITaskAchievementsListItem::ShowSeries(const Configs::AchievementConf& achievement,
                                            std::int64_t done) {
    const int length = AchievementsConfigTool::GetCurTaskIndex(achievement).second;
    const auto known = AchievementsConfigTool::GetCurShowProgress(achievement, length);
    // With steps at 10, 30 and 60 and 25 done, the parts are 25/10, cut to 1, then 15/20 = 0.75,
    // then -5/30, raised to 0.
    std::int64_t from = 0;
    steps_.Show(*ProgressNode, *ProgressList, static_cast<std::size_t>(length),
                [&](engine::SceneObject& node, int i) {
                    float part = 0;
                    // A step without a known goal gets an empty part.
                    if (i < std::ssize(known)) {
                        const int to = known[static_cast<std::size_t>(i)]->StatisticsNum;
                        // The lower bound of 1 prevents a division by zero if two steps have the
                        // same goal.
                        part = static_cast<float>(done - from) /
                               static_cast<float>(std::max<std::int64_t>(to - from, 1));
                        // The next part starts where this one ends, so the nodes must be filled in
                        // order.
                        from = to;
                    }
                    engine::Rectangle::Of(*node.Find("gone"))->anchorMax.x =
                        std::clamp(part, 0.0f, 1.0f);
                });
}
