#include "client/first_scene.h"

#include "core/app.h"
#include "core/utils/input_utils.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match_view/play/prepare_match.h"
#include "ui/framework/ui_mgr.h"

using engine::SceneObject;

namespace {

SceneObject& BuildBackground() {
    SceneObject& background = SceneObject::Create("Background");
    background.AddComponent<engine::Canvas>().sortingOrder = -100;
    auto& color = SceneObject::Create("Color", &background).AddComponent<engine::Image>();
    color.color = {0.23f, 0.65f, 0.59f};
    color.lowerColor = {0.11f, 0.27f, 0.31f};
    auto& all = *engine::Rectangle::Of(color.Object());
    all.anchorMin = {0, 0};
    all.anchorMax = {1, 1};
    all.sizeDelta = {};
    auto& title = SceneObject::Create("Title", &background).AddComponent<engine::Text>();
    title.text = "<b>Plumora</b>\n<size=34>一对一羽毛球</size>";
    title.fontSize = 92;
    title.alignment = engine::TextAlignment::MiddleCenter;
    engine::Rectangle::Of(title.Object())->sizeDelta = {700, 300};
    return background;
}

void BuildUI() {
    SceneObject& ui = SceneObject::Create("UI");
    InputUtils::SetEventSystem(&ui.AddComponent<engine::EventSystem>());
    auto& panels = ui.AddComponent<UIMgr>();
    panels.m_Cam = engine::Camera::Main();
    panels.m_Root = &SceneObject::Create("Panels", &ui);
    panels.m_imgBg = &BuildBackground();
}

}  // namespace

void client::BuildFirstScene() {
    SceneObject::Create("BootStrap").AddComponent<BootStrap>();
    BuildMatchStage();
    BuildUI();
}
