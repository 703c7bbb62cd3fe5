/*
 * Writes values into the bar and text found under its node, and answers a long press on the icon
 * with a tip filled from the attribute table.
 */
#include "ui/framework/controls/ui_progress.h"

#include "config/tables/attributes_1.h"
#include "core/utils/ui_const.h"
#include "engine/scene/component_type.h"
#include "ui/framework/controls/ui_pop_tips_mgr.h"

COMPONENT(UIProgress);

void UIProgress::OnCreated() {
    // T follows from the member passed in. A missing node leaves that member null, which
    // UpdateValue() tolerates.
    const auto find = [this]<class T>(engine::Ref<T>& part, const char* name) {
        if (const engine::SceneObject* node = Object().Find(name)) part = node->Get<T>();
    };
    find(progress_, "Slider");
    find(valueText_, "data");
    find(icon_, "icon");
    if (!icon_) return;
    icon_->onLongPress = [self = engine::Ref(this)] {
        if (self) self->Explain();
    };
    icon_->onLongPressRelease = UIPopTipsMgr::OnRelease;
}

void UIProgress::UpdateValue(int cur, int max) {
    if (progress_) {
        progress_->maxValue = static_cast<float>(max);
        // A negative value is raised to 0 for the bar only: -5 gives 0 here, but the text shows
        // "-5".
        progress_->value = static_cast<float>(std::max(cur, 0));
    }
    if (valueText_) valueText_->text = std::to_string(cur);
}

void UIProgress::Explain() {
    // The callback holds a copy of the attribute instead of this widget, because it may run later,
    // when the template has loaded.
    UIPopTipsMgr::CreateItem(UIConst::PREFEB_ROOT + "/ui/items/item_tips.prefab", Object(),
                             icon_->Transform().Position(),
                             [attr = static_cast<int>(curAttr_)](engine::SceneObject& tip) {
                                 const auto* row = Attributes1Manager::Get(attr);
                                 const engine::SceneObject* title = tip.Find("title");
                                 if (auto* text = title ? title->Get<engine::Text>() : nullptr)
                                     text->text = row ? row->Desc : "";
                             });
}
