/*
 * Draws attributes as bars that are measured against the best values of the same equipment.
 * UIEquipPropList::Show() finds the current and the highest rows, computes each attribute from
 * both pairs with EquipBonus(), and hands the two results to a UIEquipProp, which moves its bar to
 * the matching width.
 */
#include "ui/growth/equip/ui_equip_prop_list.h"

#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/log.h"
#include "ui/growth/equip/equip_bonus.h"

COMPONENT(UIEquipProp);
COMPONENT(UIEquipPropList);

namespace {

// Returns the table row for the highest level or the most stars that a piece of equipment can
// reach. `now` is the row of its current level or stars. `number` is the column that contains this
// number.
template <class Manager, class Row>
const Row& Highest(const Row& now, int Row::*number) {
    // Starting from the current row means that there is always a result, even if no row is higher.
    const Row* highest = &now;
    Manager::ForEach([&](const Row* row) {
        if (row->Eid == now.Eid && row->*number > highest->*number) highest = row;
    });
    return *highest;
}

}  // namespace

void UIEquipProp::Show(float curValue, float fullValue) {
    // With the default widths, 30 of 60 gives 0.5 and a width of 80 + 100 * 0.5 = 130. A full
    // value of 0 gives an empty bar instead of a division by zero.
    const float part = fullValue > 0 ? curValue / fullValue : 0;
    // An earlier tween would go on setting the width of the same bar.
    engine::KillTweens(this);
    engine::Rectangle& bar = *slider;
    engine::TweenValue<float>(
        this, [&bar] { return bar.Width(); }, [&bar](float width) { bar.SetWidth(width); },
        zeroWidth + (fullWidth - zeroWidth) * part, tweenTime);
    propValue->text = fmt::format("{}", curValue);
}

void UIEquipPropList::Show(int equipId, int level, int star) {
    using Configs::EquipUpgrade1, Configs::EquipUpstar1;
    const EquipUpstar1* const stars = EquipUpstar1Manager::GetByEidStar(equipId, star);
    const EquipUpgrade1* const levels = EquipUpgrade1Manager::GetByEidLv(equipId, level);
    // Both rows are needed below. If one is missing, the bars keep what they showed before.
    if (!stars || !levels)
        return engine::Log::Info("EquipProp",
                                 "[EquipProp] 暂无此装备 ID：{} 等级：{} 星级：{}的升星升级配置",
                                 equipId, level, star);
    const EquipUpstar1& allStars = Highest<EquipUpstar1Manager>(*stars, &EquipUpstar1::Star);
    const EquipUpgrade1& allLevels = Highest<EquipUpgrade1Manager>(*levels, &EquipUpgrade1::Lv);
    int attribute = 0;
    for (const auto* prop : {&prop1, &prop2, &prop3, &prop4, &prop5}) {
        // The number is raised before the cast, so prop1 to prop5 get the attributes numbered 1 to
        // 5.
        const auto type = static_cast<Configs::Attribute>(++attribute);
        (*prop)->Show(static_cast<float>(EquipBonus(*levels, *stars, type)),
                      static_cast<float>(EquipBonus(allLevels, allStars, type)));
    }
}
