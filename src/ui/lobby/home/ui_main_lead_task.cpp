// The current main mission on the home page, with its progress and reward. A click claims the
// reward once the mission is complete.
#include "config/tables/item_conf.h"
#include "config/tables/task.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "data/rewards/task_data.h"
#include "engine/scene/bound_nodes.h"
#include "engine/scene/component_type.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

// Shows the current main mission, or hides its panel if there is none, and claims the reward at a
// click. Refresh reads the state anew from taskData, both when the component is enabled and when
// ON_RECEIVE_LEAD_MISSION arrives while it is. No copy of the mission is kept here, so Claim looks
// it up and checks it again.
class UIMainLeadTask : public engine::BoundComponent {
  public:
    void OnCreated() override {
        btn->onClick.Add(GetLife(), [this] { Claim(); });
    }
    void OnEnabled() override {
        // Catches up on changes made while the component was disabled and not registered for the
        // event.
        Refresh();
        Events().Register(EventsDef::ON_RECEIVE_LEAD_MISSION, this, &UIMainLeadTask::Refresh);
    }
    void OnDisabled() override {
        Events().Unregister(EventsDef::ON_RECEIVE_LEAD_MISSION, this, &UIMainLeadTask::Refresh);
    }

  private:
    static const Configs::Task* Row() {
        // Null if there is no mission or if its id has no table row; both callers treat the two
        // cases alike.
        return Datas().taskData->leadMission ? TaskManager::Get(Datas().taskData->leadMission->id)
                                             : nullptr;
    }

    void Refresh() {
        const Configs::Task* const task = Row();
        leadTaskPanel->SetActive(task != nullptr);
        if (!task) return;
        const bool isDone = Datas().taskData->IsLeadMissionDone();
        // With a StatisticsNum of 10 and a do_ of 3, the text ends in a red (3/10). Once done it
        // ends in (10/10) without the red, whatever do_ says.
        const std::string progress = fmt::format(
            "({}/{})", isDone ? task->StatisticsNum : Datas().taskData->leadMission->do_,
            task->StatisticsNum);
        nameText->text =
            task->TaskDesc + (isDone ? progress : "<color=#ff616f>" + progress + "</color>");
        if (const Configs::ItemConf* item = ItemConfManager::Get(task->ItemId))
            ItemsData::SetIconSprite(*iconImg, *item);
        countText->text = fmt::format("x{}", task->ItemNum);
        completeObj->SetActive(isDone);
    }

    void Claim() {
        App::Instance->audioManager->PlaySfx("sfx_general_btn");
        const Configs::Task* const task = Row();
        if (!task || !Datas().taskData->IsLeadMissionDone()) return;
        Datas().taskData->ReceiveMissionReward(static_cast<TaskData::MissionType>(task->TaskType),
                                               task->Id, nullptr);
        // Does not wait for an answer. The next Refresh shows the panel again if there is a
        // mission.
        leadTaskPanel->SetActive(false);
    }

    NODES(engine::SceneObject, leadTaskPanel, completeObj);
    NODES(engine::Text, nameText, countText);
    NODES(engine::Button, btn);
    NODES(engine::Image, iconImg);
};
COMPONENT(UIMainLeadTask);

}  // namespace
