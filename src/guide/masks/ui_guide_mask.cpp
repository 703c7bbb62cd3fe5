#include "guide/masks/ui_guide_mask.h"

#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/ui/event_system.h"

COMPONENT(UIGuideMask);

void UIGuideMask::OnCreated() {
    if (!mask) mask = Object().Get<engine::Image>();
    if (mask) mask->material = hole_;
}

// Moves the hole to the target. The material expects positions from 0 to 1, as shares of the screen
// size.
void UIGuideMask::UpdateMask(const engine::Rectangle& target) {
    const engine::Rect rect = target.ScreenRect();
    const engine::Vector2 screen = engine::Screen::Size();
    hole_->SetFloat("_MinX", rect.x / screen.x);
    hole_->SetFloat("_MinY", rect.y / screen.y);
    hole_->SetFloat("_MaxX", rect.Right() / screen.x);
    hole_->SetFloat("_MaxY", rect.Top() / screen.y);
}

void UIGuideMask::OnFrame() {
    if (!engine::Input::MouseWentDown()) return;
    Dispatch(EventsDef::ON_CLICK_GUIDE_MASK);
    const engine::PointerEvent event{.position = engine::Input::MousePosition()};
    const engine::Vector2 screen = engine::Screen::Size();
    const engine::Vector2 part{event.position.x / screen.x, event.position.y / screen.y};
    if (part.x <= hole_->GetFloat("_MinX") || part.x >= hole_->GetFloat("_MaxX") ||
        part.y <= hole_->GetFloat("_MinY") || part.y >= hole_->GetFloat("_MaxY"))
        return;
    for (const engine::Hit& hit : engine::EventSystem::HitsAt(event.position))
        if (hit.object != &Object()) {
            engine::EventSystem::SendUp(hit.object, &engine::PointerClickHandler::OnPointerClick,
                                        event);
            return;
        }
}
