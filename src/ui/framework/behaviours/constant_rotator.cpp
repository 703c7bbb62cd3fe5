#include "ui/framework/behaviours/constant_rotator.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/tasks/clock.h"

COMPONENT(ConstantRotator);

void ConstantRotator::OnFrame() {
    const float degrees = rotateSpeed * engine::Clock::DeltaTime();
    Transform().SetLocalRotation(Transform().LocalRotation() *
                                 engine::Quaternion::AngleAxis(degrees, {0, 0, 1}));
}
