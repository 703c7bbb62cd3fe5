// Shows a "+1" that rises from the shuttle whenever the player hits a target in a drill.
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "engine/anim/tween_values.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/rectangle.h"
#include "match_view/hud/hud_place.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/rv_game_view.h"

using engine::Rectangle;

// Reacts to the score event only while it is enabled. Several texts can rise at the same time,
// each one a separate copy of `source`.
class UIAddText : public engine::Component {
  public:
    engine::Ref<Rectangle> source;  // the text to copy

    void Show();

    void OnEnabled() override;
    void OnDisabled() override;
    BOOST_DESCRIBE_CLASS(UIAddText, (engine::Component), (source, Show), (), ())

  private:
    // Hidden copies whose animation has ended. A copy that is still rising is not in here.
    std::vector<engine::Ref<Rectangle>> pool_;
};
COMPONENT(UIAddText);

void UIAddText::OnEnabled() {
    Events().Register(EventsDef::ON_SPECIALTY_GET_SCORE, this, &UIAddText::Show);
}

void UIAddText::OnDisabled() {
    Events().Unregister(EventsDef::ON_SPECIALTY_GET_SCORE, this, &UIAddText::Show);
}

void UIAddText::Show() {
    const RVGameView* const view = RVGameScene::CurView();
    // The position of the shuttle comes from the current view, so nothing is shown without one.
    if (!view || !source) return;
    engine::Ref<Rectangle> text;
    // Makes a new copy only if no finished one is left. Two quick hits need two copies, and a
    // later hit reuses one of them.
    if (pool_.empty()) {
        text = Rectangle::Of(engine::Instantiate(source->Object(), &Object()));
    } else {
        text = pool_.back();
        pool_.pop_back();
    }
    text->Object().SetActive(true);
    PutOnHud(*text, view->badmintonView.GetPosition());
    // Must come after PutOnHud(), because the text's current position is the start of the path,
    // which ends 100 units higher.
    TweenAnchoredPosition(text, text->anchoredPosition + engine::Vector2{0, 100}, 1)
        .Eased(engine::Ease::OutCubic)
        .OnComplete([this, text] {
            text->Object().SetActive(false);
            pool_.push_back(text);
        });
}
