// The coach page: the slots with their coaches, the sum of their attributes, and tabs that improve
// the selected coach.
#include "config/tables/coach_slot.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/anim/animator.h"
#include "engine/tasks/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match_view/maps/map_loader.h"
#include "match_view/scene/rv_game_scene.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lobby_page.h"
#include "ui/growth/coach/coach_card.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/growth/rising_number.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/tabs.h"

namespace {

using Configs::FunctionMark;

// Returns the account level that unlocks a slot, or 0 if it is unlocked.
int UnlockLevelOf(int slotId) {
    const Configs::CoachSlot* const row = CoachSlotManager::Get(slotId);
    // A slot without a row needs level 0 and so counts as unlocked. With UnlockLv 20, account
    // level 19 returns 20 and account level 20 returns 0.
    const int needed = row ? row->UnlockLv : 0;
    return Datas().userData->accountLevel < needed ? needed : 0;
}

// Draws one slot as occupied, free or locked. It keeps no state of its own: the page calls Show
// again after each change, and handles the clicks.
class UICoachSlotItem : public engine::BoundComponent {
  public:
    void Show(int slotId, bool isSelected) {
        const int lock = UnlockLevelOf(slotId);
        // Slot 0 means no slot, as it does for the page's selection, so the coach of a locked slot
        // is never looked up.
        const SlotCoach coach(lock == 0 ? slotId : 0);
        existObj->SetActive(static_cast<bool>(coach));
        addObj->SetActive(lock == 0 && !coach);
        lockObj->SetActive(lock > 0);
        lockText->text = fmt::format("{}级解锁", lock);
        if (coach) card->Show(coach.row->Id, coach.coach->star, coach.slot->coachLv);
        selectedImg->SetActive(isSelected);
        changeBtn->Object().SetActive(coach && isSelected);
        // Shows the red dot if the player has a better coach for this slot. Other slots than the
        // selected one also get it if they are empty or can be upgraded. For the selected slot, the
        // tabs show this with red dots of their own.
        const CoachsData& coaches = *Datas().coachData;
        redDot->Show(coaches.GetSlotRedDot(slotId) ||
                     (!isSelected &&
                      (coaches.GetSlotEmptyRedDot(slotId) || coaches.GetCoachRedDot(slotId))));
    }

    // Public, because UICoachPanel::Bind attaches the click handlers.
    NODES(engine::Button, btn, changeBtn);

  private:
    NODES(engine::SceneObject, existObj, addObj, lockObj, selectedImg);
    NODES(engine::Text, lockText);
    NODES(CoachCard, card);
    NODES(RedPointShowItem, redDot);
};
COMPONENT(UICoachSlotItem);

struct UICoachProperties : UIViewProperties {
    NODES(engine::Text, PowerText, AddPowerText, EnduranceText, AddEnduranceText, StaminaText,
          AddStaminaText);
    NODES(engine::Button, AttributeBtn);
    NODES(engine::SceneObject, nobody, trainLock);
    NODE_LIST(UICoachSlotItem, slots);
    NODES(Tabs, tabs);
    NODES(RedPointShowItem, rpLvUp, rpStarUp, rpTrain);
    NODES(engine::CanvasGroup, canvasGroup);
    NODES(engine::Animator, lvUpAnim);
};

// Keeps the selected slot in the coach UI cache, which the tabs read too. A new selection sends
// ON_COACH_SELECT_CHANGE; a tab based on CoachTab then refreshes, stores its gains in the same
// cache and answers with ON_COACH_TAB_CHANGE, upon which this page redraws the attributes. The
// tabs are separate panels that this page opens and closes.
class UICoachPanel : public TabPage<Tab::Course, UICoach, UICoachProperties> {
  public:
    void SetVisible(bool visible) {
        // Changes only the opacity, so the page stays open and keeps its selection and tab. Does
        // nothing while there is no view.
        if (View()) Nodes().canvasGroup->alpha = visible ? 1.0f : 0.0f;
    }
    void PlayLvUpAnim() {
        PlaySfx("sfx_level_up");
        const int slot = Selected();
        // The sound plays in any case, but the animation needs an open page and a selected slot.
        // Slot 0, no selection, would otherwise become index -1 in the next line.
        if (!View() || slot < 1 || slot > Nodes().slots.Count()) return;
        Nodes().lvUpAnim->Transform().SetPosition(Nodes().slots[slot - 1].Transform().Position());
        Nodes().lvUpAnim->Play("jlk_shengji");
    }
    void Close() override;

  private:
    // Index in Pages, counted from 0, so this is UICoachExercise.
    static constexpr int TrainTab = 3;

    void Bind() override;
    void Internal_Initialize() override;

    // Returns a reference, so that an assignment changes the cache that CoachTab::Selected()
    // reads.
    static int& Selected() { return Datas().coachData->uicache.selectedSlot; }
    static void PlaySfx(const char* sound) { App::Instance->audioManager->PlaySfx(sound); }

    void OnClickSlot(int slotId);
    static void OpenSelection(int slotId) {
        // Kept apart from selectedSlot, so that opening the selection for another slot leaves the
        // current one selected.
        Datas().coachData->uicache.changeSlot = slotId;
        UICoachSelect::Open();
    }
    void OnClickTab(int tab);
    void ShowTab(int tab);
    // Page 1 is UICoachStarUp. A method without parameters is used here as the event handler.
    void ShowStarUp() { ShowTab(1); }

    void RefreshSlots();
    void RefreshAttributes();
    void RefreshPage() {
        RefreshSlots();
        RefreshAttributes();
    }
    void RefreshAll() {
        RefreshPage();
        // Without this event the tab would go on showing the previous coach, and the cache would
        // keep that coach's gains.
        Dispatch(EventsDef::ON_COACH_SELECT_CHANGE);
    }

    // The tab shown now. OnClickTab returns to it when the player may not enter the chosen one.
    int curTab_ = 0;
    RisingNumber power_, endurance_, stamina_;
};
PANEL(UICoachPanel, SetVisible, PlayLvUpAnim);

// The panels of the tabs, in the order of the tabs.
const PanelInfo* const Pages[] = {&UICoachLvUp::Info(), &UICoachStarUp::Info(),
                                  &UICoachSkill::Info(), &UICoachExercise::Info()};

void UICoachPanel::Bind() {
    const UICoachProperties& nodes = Nodes();
    for (int i = 0; i < nodes.slots.Count(); ++i) {
        // No sound is passed here, because OnClickSlot plays it only after it has found the slot
        // unlocked and occupied. Slots count from 1, nodes from 0.
        BindingClick(nodes.slots[i].btn, [this, i] { OnClickSlot(i + 1); });
        BindingClick(nodes.slots[i].changeBtn, Sfx::General, [i] { OpenSelection(i + 1); });
    }
    nodes.tabs->onChosen.Add(GetLife(), [this](int tab) { OnClickTab(tab); });
    BindingClick(nodes.AttributeBtn, Sfx::General, [] { UICoachAttribute::Open(); });
}

void UICoachPanel::Internal_Initialize() {
    Listen(EventsDef::ON_COACH_TAB_CHANGE, &UICoachPanel::RefreshAttributes);
    Listen(EventsDef::ON_COACH_TAB_VAL_CHANGE, &UICoachPanel::RefreshAttributes);
    Listen(EventsDef::ON_COACH_POS_CHANGE_REFRESH, &UICoachPanel::RefreshAll);
    Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UICoachPanel::RefreshPage);
    Listen(EventsDef::ON_COACH_STAR_UP_VIRTUAL_BTN_CLICK, &UICoachPanel::ShowStarUp);
    Dispatch(EventsDef::ON_OPEN_COACH_UI);
    for (RisingNumber* number : {&power_, &endurance_, &stamina_}) number->Reset();

    const auto& slots = Datas().coachData->slotData;
    // Takes the first slot, in the order of slotData, that holds a coach.
    const auto first = std::ranges::find_if(
        slots, [](const auto& entry) { return static_cast<bool>(SlotCoach(entry.first)); });
    const int slot = first == slots.end() ? 1 : first->first;
    engine::Log::Info("Coach", "[Coach] cur active index: {}", slot - 1);
    // With no coach at all, slot is 1 but the selection is 0: no slot is marked, and the click
    // simulated below opens the coach selection for slot 1 if it is unlocked. With the first coach
    // in slot 3, both are 3.
    Selected() = first == slots.end() ? 0 : slot;
    // Needed although OnClickSlot can refresh too, since that method returns before its refresh
    // when the slot is locked or empty.
    RefreshSlots();
    OnClickSlot(slot);
    ShowTab(0);
    CharacterStage::Current().ResetRotation();
}

void UICoachPanel::Close() {
    TabPage::Close();
    UICoachSelect::Close();
    // The tabs are panels of their own and would stay open after the page has closed.
    for (const PanelInfo* page : Pages) Panels::Close(*page);
    if (RVGameScene* const scene = RVGameScene::GetInstance())
        scene->GetMapLoader()->ChangeDefaultScene();
}

void UICoachPanel::OnClickSlot(int slotId) {
    // Must come before the test for a coach; otherwise a locked slot without one would open the
    // selection.
    if (const int lock = UnlockLevelOf(slotId); lock > 0)
        return UITips::Show(fmt::format("达到{}级解锁", lock));
    if (!SlotCoach(slotId)) return OpenSelection(slotId);
    PlaySfx(Sfx::General);
    // The selection may still be open for another slot, so it is closed before this slot becomes
    // the selected one.
    UICoachSelect::Close();
    Selected() = slotId;
    RefreshAll();
}

void UICoachPanel::OnClickTab(int tab) {
    const UserDatas& user = *Datas().userData;
    // curTab_ has not changed yet, so the tab bar goes back to the page that is still open.
    if (tab == TrainTab && !user.IsOpenOrShowHint(FunctionMark::FunctionMarkCoachTrain))
        return Nodes().tabs->Choose(curTab_);
    ShowTab(tab);
}

// Expects an index from 0 to 3, since Pages is read without a check. The other panels are closed
// first, so that one tab at most is open.
void UICoachPanel::ShowTab(int tab) {
    PlaySfx("sfx_tab_btn");
    curTab_ = tab;
    Nodes().tabs->Choose(tab);
    for (int i = 0; i < std::ssize(Pages); ++i)
        if (i != tab) Panels::Close(*Pages[i]);
    // A tab that is already open is not opened a second time.
    if (!Panels::IsOpen(*Pages[tab])) Panels::Open(*Pages[tab], {}, {});
}

void UICoachPanel::RefreshSlots() {
    const UICoachProperties& nodes = Nodes();
    // A selection of 0 matches no slot, because i + 1 starts at 1.
    for (int i = 0; i < nodes.slots.Count(); ++i) nodes.slots[i].Show(i + 1, i + 1 == Selected());
    nodes.nobody->SetActive(!SlotCoach(Selected()));
}

void UICoachPanel::RefreshAttributes() {
    const UICoachProperties& nodes = Nodes();
    const CoachAttributeCollection sum = AttributesOfAll();
    power_.Show(*nodes.PowerText, sum.GetVal(Power));
    endurance_.Show(*nodes.EnduranceText, sum.GetVal(Endurance));
    stamina_.Show(*nodes.StaminaText, sum.GetVal(Stamina));
    const CoachUICache& cache = Datas().coachData->uicache;
    // A gain of 0 hides the text. CoachTab::Refresh sets the gains to 0 before each Show, so a tab
    // that stores none leaves no old number here.
    const auto gain = [](engine::Text& text, int value) {
        text.text = fmt::format("+{}", value);
        text.Object().SetActive(value > 0);
    };
    gain(*nodes.AddPowerText, cache.addPower);
    gain(*nodes.AddEnduranceText, cache.addEndurance);
    gain(*nodes.AddStaminaText, cache.addStamina);

    const CoachsData& coaches = *Datas().coachData;
    // These dots concern the selected slot, for which UICoachSlotItem leaves out its own upgrade
    // dots.
    nodes.rpLvUp->Show(coaches.CanSlotLvUp(Selected()));
    nodes.rpStarUp->Show(coaches.CanCoachSlotStarUp(Selected()));
    nodes.rpTrain->Show(coaches.CanTrainNow(Selected()));
    // Only shows the lock; OnClickTab is what keeps the player out of the tab.
    nodes.trainLock->SetActive(
        !Datas().userData->IsOpenFunction(FunctionMark::FunctionMarkCoachTrain));
}

}  // namespace
