#include "ui/framework/controls/node_helpers.h"

#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/rectangle.h"
#include "ui/panels/guide.h"

using engine::Vector2;

void SafeAreaAdapter::ApplySafeArea() {
    const Vector2 screen = engine::Screen::Size();
    const engine::Rect safe = engine::Screen::SafeArea();
    auto& panel = Object().GetOrAdd<engine::Rectangle>();
    panel.anchorMin = {safe.x / screen.x, safe.y / screen.y};
    panel.anchorMax = {safe.Right() / screen.x, safe.Top() / screen.y};
}

void HideChildren::OnCreated() {
    for (auto& child : Object().Children()) child->SetActive(false);
}

void UIExtraData::OnPointerClick(const engine::PointerEvent&) {
    if (guideId <= 0) return;
    guideId = 0;
    UISystemGuide::Close();
    Destroy();
}

COMPONENT(SafeAreaAdapter);
COMPONENT(HideChildren);
COMPONENT(UIExtraData);
COMPONENT(WXInputFieldAdapter);
