// The break of a match in which the player's character drinks. Shows a close-up of the character,
// the effects of the drink, and how often the player can still drink.
#include "config/tables/attributes_1.h"
#include "config/tables/equip_1.h"
#include "config/tables/skill.h"
#include "config/tables/skill_effect.h"
#include "core/app.h"
#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/match_events.h"
#include "data/growth/attribute_helper.h"
#include "data/growth/equip_helper.h"
#include "data/growth/equips_data.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"
#include "match_view/breaks/feature_camera.h"
#include "match_view/breaks/game_drink_helper.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"
#include "ui/panels/match.h"

namespace {

// One effect of a drink.
class UIGameDrinkAttributeItem : public engine::BoundComponent {
  public:
    NODES(engine::Image, imgIcon, arrow);
    NODES(engine::Text, txtName);

    // The effect's first entry in EffectNum1 names the attribute. If EffectObject is 2, the name
    // gets a prefix for the opponent and the arrow is turned upside down by a vertical scale of
    // -1.
    void Init(const Configs::SkillEffect& skillEffect) {
        constexpr int OnOpponent = 2;
        const bool isOnOpponent = skillEffect.EffectObject == OnOpponent;
        // at() throws if the effect has no entry, so each effect shown here needs at least one.
        const auto attribute = static_cast<Configs::Attribute>(skillEffect.EffectNum1.at(0));
        UIMgr::SetSprite(*imgIcon, AttributeHelper::GetAttributeIconPath(attribute));
        txtName->text = (isOnOpponent ? "对手" : "") + AttributeHelper::GetAttributeName(attribute);
        arrow->Transform().SetLocalScale({1, isOnOpponent ? -1.0f : 1.0f, 1});
    }
};
COMPONENT(UIGameDrinkAttributeItem);

struct UIGameDrinkProperties : UIViewProperties {
    NODES(engine::Rectangle, content, NodeFeature);
    NODES(engine::RawImage, RImgRT);
    NODES(engine::Text, TxtCurNum);
    NODES(engine::SceneObject, NodeEffect, instanceAttrItem);
    float xSpacing = 24;  // distance between the close-up and the edge of the screen
    float rtWidth = 750, rtHeight = 520;  // size of the close-up's texture, in pixels
    BOOST_DESCRIBE_CLASS(UIGameDrinkProperties, (), (xSpacing, rtWidth, rtHeight), (), ())
};

using Drinks = std::vector<DrinkSkillInfo>;

// Plays the drinking break while the match waits. Show() poses both players and starts the timed
// tasks, which are bound to WhileOpen() and so end with the panel. Close() restores the players
// and tells the match that the break is over.
class UIGameDrinkPanel : public MatchPanel<UIGameDrink, UIGameDrinkProperties, DrinkScene> {
  public:
    void Show(const Drinks& drinks);
    void Close() override;

  private:
    void ShowDrinks(const Drinks& drinks, std::function<void()> failed) override {
        // Captures a copy of the drinks, because Show() may run only after the caller's list is
        // gone.
        Open([this, drinks] { Show(drinks); }, std::move(failed));
    }
    void EndDrinks() override { UIGameDrink::Close(); }

    static void ShowStamina();
    void RefreshFeatureCamera(const ActorView& player);
    void ClearFeatureCamera();
    engine::Task<> RefreshSkillUI(ActorInfo player);
    engine::Task<> ShowLeftCount(int leftNum);
    engine::Task<> AsyncClose();

    // The camera of the home player's close-up, or null while there is none.
    engine::Ref<FeatureCamera> homeFeatureCamera_;
    Copies<UIGameDrinkAttributeItem> attributeItems_;
    bool isMatchWaiting_ = false;  // Close() has to notify the match, which waits for this panel
};
PANEL(UIGameDrinkPanel, Show);

// Returns null if there is no current view or if it has no logic, so callers have to check the
// result.
FeatureCameraLogic* CloseUps() {
    const RVGameView* const view = RVGameScene::CurView();
    return view && view->viewLogic ? view->viewLogic->GetViewLogic<FeatureCameraLogic>() : nullptr;
}

// Calls the function for the home player and then for the away player, and leaves out a player
// whose view doesn't exist. Does nothing without a current view.
template <class Function>
void ForEachPlayer(Function function) {
    const RVGameView* const view = RVGameScene::CurView();
    if (!view) return;
    for (ActorView* const player :
         {view->actorViewMgr.GetHomeView(), view->actorViewMgr.GetAwayView()})
        if (player) function(*player, view->gameLogic);
}

void UIGameDrinkPanel::Show(const Drinks& drinks) {
    // From here on, Close() has to restore the players and notify the match.
    isMatchWaiting_ = true;
    ForEachPlayer([&](ActorView& player, const RVGameLogic& logic) {
        const ActorInfo& info = player.GetActorInfo();
        // Only a player with a drink skill gets a bottle, and only if the model's controller
        // exists.
        if (GameDrinkHelper::HasDrinkSkill(drinks, info) && player.RoleShowCtrl())
            player.RoleShowCtrl()->LoadBottlePartEquip();
        player.ShowBadminton(false);  // the hands hold the drink instead of the shuttle
        // Without a transition, because the match is paused and a transition would not advance.
        player.PlayAnimation(GameDrinkHelper::GetDrinkViewAnimationStr(
                                 drinks, info, logic.gameData.animationNameConfig),
                             0);
        // Both players drink, but only the home player gets the close-up and the list of effects.
        if (!player.IsHomeCourt()) return;
        // Puts the close-up at the left edge if the player is the left server, and otherwise at
        // the right edge. With a content width of 1920, a spacing of 24 and a close-up width of
        // 750, x is 24 or 1920 - 24 - 750 = 1146.
        const float rightEdge =
            Nodes().content->Width() - Nodes().xSpacing - Nodes().NodeFeature->Width();
        Nodes().NodeFeature->anchoredPosition.x =
            player.ActorLogic().IsLeftServer() ? Nodes().xSpacing : rightEdge;
        RefreshFeatureCamera(player);
        engine::Detach(RefreshSkillUI(info), "RefreshSkillUI", WhileOpen());
    });
    Dispatch(EventsDef::ON_DRINK_FINISH);
    ShowStamina();
    // The list can be empty, and the counter then keeps its text. Otherwise the first drink
    // supplies the number.
    if (!drinks.empty())
        engine::Detach(ShowLeftCount(drinks[0].leftNum), "ShowLeftCount", WhileOpen());
    engine::Detach(AsyncClose(), "AsyncClose", WhileOpen());
    App::Instance->audioManager->PlaySfx("fight_drink_01");
}

// Shows the restored stamina in the HUD. The match doesn't update the HUD while it is paused.
void UIGameDrinkPanel::ShowStamina() {
    ForEachPlayer([](const ActorView& player, const RVGameLogic&) {
        const Actor& actor = player.ActorLogic();
        MatchHud::Current().UpdateHpRate(player.IsHomeCourt(), static_cast<float>(actor.GetHP()),
                                         static_cast<float>(actor.GetMaxHP()), false);
    });
}

void UIGameDrinkPanel::RefreshFeatureCamera(const ActorView& player) {
    // Releases the camera of an earlier break first, because homeFeatureCamera_ can hold only one.
    ClearFeatureCamera();
    FeatureCameraLogic* const cameras = CloseUps();
    if (!cameras) return;
    // The camera is placed relative to the model. If the model is enlarged, so is the distance.
    const RoleAppearanceCtrl* const model = player.RoleShowCtrl();
    // Uses the player's own transform if there is no model controller.
    homeFeatureCamera_ = &cameras->GetFeatureCamera(
        player.GetActorInfo(), model ? model->actorRoot.Get() : player.Trans());
    const auto pose = GameDrinkHelper::GetDrinkFeatureCameraInfo();
    homeFeatureCamera_->SetFeatureCameraInfo(pose.position, pose.rotation, pose.fieldOfView);
    homeFeatureCamera_->GetReanderTexture(static_cast<int>(Nodes().rtWidth),
                                          static_cast<int>(Nodes().rtHeight), *Nodes().RImgRT);
}

void UIGameDrinkPanel::ClearFeatureCamera() {
    // The nodes can be used only once the panel is initialized. The image lets go of the texture
    // before the camera that draws it is released.
    if (IsInit()) Nodes().RImgRT->texture = nullptr;
    FeatureCameraLogic* const cameras = CloseUps();
    if (cameras && homeFeatureCamera_) cameras->ReleaseFeatureCamera(homeFeatureCamera_->actorInfo);
    // Keeps a second call from releasing the same camera again.
    homeFeatureCamera_ = nullptr;
}

// Takes the player by value, because the task goes on after Show() has returned and a reference
// might no longer be valid.
engine::Task<> UIGameDrinkPanel::RefreshSkillUI(ActorInfo player) {
    std::vector<const Configs::SkillEffect*> skillEffects;
    for (const auto& [part, id] : player.wearEquipDic) {
        // Only consumables count as drinks, so other equipment is left out, as is an id without a
        // row.
        const Configs::Equip1* const equip =
            EquipHelper::IsConsumable(part) ? Equip1Manager::Get(id) : nullptr;
        if (!equip) continue;
        // Counts a level below 1 as 1, so that a skill can still be looked up.
        const int level = std::max(Datas().equipsData->GetEquipLevel(id), 1);
        const Configs::Skill* const skill = SkillManager::Get(EquipHelper::GetSkill(*equip, level));
        if (!skill) continue;
        for (const int effect : skill->SkillEffectId)
            if (const Configs::SkillEffect* const row = SkillEffectManager::Get(effect))
                skillEffects.push_back(row);
    }
    // Creates all items before they are shown, so that their icons are loaded in time.
    attributeItems_.Show(*Nodes().instanceAttrItem, *Nodes().NodeEffect, skillEffects.size(),
                         [&](UIGameDrinkAttributeItem& item, int i) {
                             item.Init(*skillEffects[i]);
                             item.Object().SetActive(false);
                         });
    // Reveals the effects one by one. Three effects appear after about 200, 400 and 600 ms, before
    // AsyncClose() ends the break at 1600 ms.
    for (int i = 0; i < attributeItems_.Count(); ++i) {
        co_await engine::Delay(200);
        attributeItems_[i].Object().SetActive(true);
    }
}

engine::Task<> UIGameDrinkPanel::ShowLeftCount(int leftNum) {
    // `leftNum` already excludes the current drink, so the counter first shows one more. For 2 it
    // shows 3 and changes to 2 after 700 ms.
    Nodes().TxtCurNum->text = std::to_string(leftNum + 1);
    co_await engine::Delay(700);
    Nodes().TxtCurNum->text = std::to_string(leftNum);
}

engine::Task<> UIGameDrinkPanel::AsyncClose() {
    // Sets the length of the break. It has to leave enough time for the counter and the effects,
    // whose tasks stop when the panel closes.
    co_await engine::Delay(1600);
    Close();
}

void UIGameDrinkPanel::Close() {
    IUIViewBehaviour::Close();
    // Clears the flag while reading it. The timer and EndDrinks() can both ask for closing, but
    // the match must be notified only once per break.
    if (!std::exchange(isMatchWaiting_, false)) return;
    ClearFeatureCamera();
    ForEachPlayer([](ActorView& player, const RVGameLogic& logic) {
        if (player.RoleShowCtrl()) player.RoleShowCtrl()->RemoveBottlePartEquip();
        const RVAnimationConfig& names = logic.gameData.animationNameConfig;
        // True for the player whose side serves. If the home court serves, this is true == true
        // for the home player and false == true for the away player.
        const bool serves = player.IsHomeCourt() == logic.gameData.isHomeCourtServe;
        player.PlayAnimation(serves ? names.GetWaitServeAniName() : names.GetWaitBeServeAniName(),
                             0);
        // Only the server holds the shuttle again, which Show() had hidden for both players.
        player.ShowBadminton(serves);
    });
    // Comes last, so that the camera is released and both players are back in their waiting poses
    // when the match is told.
    Dispatch(EventsDef::ON_DRINK_VIEW_LOGIC_END);
}

}  // namespace
