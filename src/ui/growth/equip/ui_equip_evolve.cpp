// Shows one of the player's rackets when it is new or has gained a star. No code opens this panel
// yet.
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/tween_values.h"
#include "engine/ui/text.h"
#include "ui/framework/studio/camera_model_system.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/equip/equip_bonus.h"
#include "ui/growth/equip/ui_star_evolve.h"
#include "ui/panels/growth.h"

namespace {

using Configs::Attribute;

// Shows an attribute of the racket. If the racket has a new star, the number counts up from the old
// value to the new one.
class UIEquipEvolveProp : public engine::BoundComponent {
  public:
    // A new racket has no earlier value to compare with, so the gain is hidden and the value does
    // not count up.
    void ShowGetProp(int equipId, Attribute attribute) {
        equipAddValue->Object().SetActive(false);
        ShowValue(ValueOf(equipId, attribute, 0));
    }
    // Shows the old value and the gain first, then moves the gain into the value. From 10 to 14 it
    // shows "10" and "+4", waits for one second, and in the next half second counts up to 14 while
    // the gain falls to 0. Both tweens need the same duration, delay and easing to stay in step.
    void ShowEvolveProp(int equipId, Attribute attribute) {
        const int before = ValueOf(equipId, attribute, -1), now = ValueOf(equipId, attribute, 0);
        ShowValue(before);
        ShowGain(now - before);
        equipAddValue->Object().SetActive(true);
        constexpr float Seconds = 0.5f, Delay = 1;
        // Stops the tweens of an earlier call, which would write to the same two texts. It has to
        // come before both new tweens, because they also belong to `this`.
        engine::KillTweens(this);
        TweenNumber(this, now - before, 0, Seconds,
                    [this](int gain) {
                        ShowGain(gain);
                        // The gain disappears when it has counted down to 0. If the star brought
                        // no gain, this happens at the first step.
                        if (gain < 1) equipAddValue->Object().SetActive(false);
                    })
            .Eased(engine::Ease::InOutQuad)
            .Delayed(Delay);
        TweenNumber(this, before, now, Seconds, [this](int value) { ShowValue(value); })
            .Eased(engine::Ease::InOutQuad)
            .Delayed(Delay);
    }

  private:
    void ShowValue(int value) { equipValue->text = std::to_string(value); }
    void ShowGain(int gain) { equipAddValue->text = fmt::format("+{}", gain); }
    // Computes an attribute for the current level, with the number of stars shifted by
    // `starOffset`: 0 for now, -1 for the time before the new star. The level is the same in both
    // cases, so the difference comes from the star alone.
    static int ValueOf(int equipId, Attribute attribute, int starOffset) {
        const EquipsData& equips = *Datas().equipsData;
        const auto* const level =
            EquipUpgrade1Manager::GetByEidLv(equipId, equips.GetEquipLevel(equipId));
        // If the table has no row for a star, the previous star's row is used.
        int stars = equips.GetEquipStar(equipId) + starOffset;
        const Configs::EquipUpstar1* star = nullptr;
        // With 3 stars and an offset of -1, this tries 2, then 1, then 0. With 0 stars and an
        // offset of -1 the loop does not run, and `star` stays null. `stars` is decremented once
        // more after a hit, so do not use it below.
        for (; !star && stars >= 0; --stars)
            star = EquipUpstar1Manager::GetByEidStar(equipId, stars);
        // Without a row for the level or for the stars there is nothing to compute from, and the
        // attribute counts as 0.
        return level && star ? EquipBonus(*level, *star, attribute) : 0;
    }

    NODES(engine::Text, equipValue, equipAddValue);
};
COMPONENT(UIEquipEvolveProp);

struct UIEquipEvolveProperties : UIViewProperties {
    NODES(engine::Button, ContinueBtn);
    NODES(engine::SceneObject, evolveTitle, newgetTitle);
    NODES(engine::RawImage, model);
    NODES(UIParticleImageParent, newGetEffectParent);
    NODES(UIStarEvolve, starEvolve);
    // EachProp() gives each of these a fixed attribute.
    NODES(UIEquipEvolveProp, evolveProp1, evolveProp2, evolveProp3, evolveProp4, evolveProp5);
};

// ShowEvolveData() and ShowGetData() are the two ways to fill the panel. Both start with Show(),
// which sets the titles and the model, and then fill the stars and the five attributes in their
// own way.
class UIEquipEvolvePanel : public UIViewBehaviour<UIEquipEvolve, UIEquipEvolveProperties> {
  public:
    // The player's data must already contain the new star, because the old values are found by
    // going back one star from it.
    void ShowEvolveData(int racketId) {
        Show(racketId, true);
        Nodes().starEvolve->ShowEvolve(StarsOf(racketId));
        EachProp([&](UIEquipEvolveProp& prop, Attribute attribute) {
            prop.ShowEvolveProp(racketId, attribute);
        });
    }
    void ShowGetData(int racketId) {
        Show(racketId, false);
        Nodes().starEvolve->HideEvolve();
        Nodes().starEvolve->Show(StarsOf(racketId));
        // Show() has to come first, because it activates the object of this effect.
        Nodes().newGetEffectParent->Play();
        EachProp([&](UIEquipEvolveProp& prop, Attribute attribute) {
            prop.ShowGetProp(racketId, attribute);
        });
    }
    void Close() override {
        // The state is read before the base class closes the panel. A call while the panel is not
        // open still releases the photo, but sends no events.
        const bool wasOpen = State() == UIState::Open;
        UIViewBehaviour::Close();
        photo_.Release();
        if (!wasOpen) return;
        EventDispatcher& events = Events();
        events.Dispatch(EventsDef::ON_EQUIP_RACKET_SHOW_REFRESH, racketId_);
        events.Dispatch(EventsDef::ON_CLOSE_EQUIP_EVOLVE);
    }

  private:
    void Bind() override { CloseOnClick(Nodes().ContinueBtn); }
    void Show(int racketId, bool isNewStar) {
        racketId_ = racketId;
        Nodes().evolveTitle->SetActive(isNewStar);
        Nodes().newgetTitle->SetActive(!isNewStar);
        Nodes().newGetEffectParent->Object().SetActive(!isNewStar);
        photo_.Show(*Nodes().model,
                    EquipHelper::GetEquipModelPath(racketId, false, Datas().userData->sexType),
                    RTActorType::RacketEvolve);
    }
    static int StarsOf(int racketId) { return Datas().equipsData->GetEquipStar(racketId); }
    // Calls `function` for the five pairs of node and attribute. Both ways to fill the panel use
    // it, so a node has the same attribute in both.
    template <class Function>
    void EachProp(Function&& function) {
        const UIEquipEvolveProperties& nodes = Nodes();
        function(*nodes.evolveProp1, Attribute::AttributePower);
        function(*nodes.evolveProp2, Attribute::AttributeCrit);
        function(*nodes.evolveProp3, Attribute::AttributeEdmg);
        function(*nodes.evolveProp4, Attribute::AttributeAccuracy);
        function(*nodes.evolveProp5, Attribute::AttributeRepel);
    }

    int racketId_ = 0;
    ModelPhoto photo_;
};
PANEL(UIEquipEvolvePanel, ShowEvolveData, ShowGetData);

}  // namespace
