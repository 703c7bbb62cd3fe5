// Marks on the court that show for a moment where a shot in a lesson went wrong. The marks are
// child nodes, which are found by their names.
#pragma once

#include "core/timers/timer_system.h"
#include "engine/scene/scene_object.h"

class GuideAssist : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> inFeatherFieldGo, onFeatherFieldLeftGo, overFeatherFieldGo,
        onFeatherFieldRightGo, onMyFeatherGo, onServeFailField;
    float disappearTime = 0.6f;  // seconds

    void ShowGo(const engine::Ref<engine::SceneObject>& marker);

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(GuideAssist, (engine::Component), (disappearTime), (), ())

  private:
    engine::Ref<engine::SceneObject> currentGo_;
    TimerSystem::Task timer_;
};
