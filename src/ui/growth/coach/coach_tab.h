// Base class of the tabs on the coach page, such as the tab that raises a coach's quality. A tab
// shows the selected coach, and is empty if none is selected. If the player can improve the coach
// on the tab, the tab calls StoreGains(). The page then shows how much the next improvement would
// raise the attributes.
//
//   class UICoachStarUpPanel : public CoachTab<UICoachStarUp, UICoachStarUpProperties> {
//       UICoachStarUpPanel() : CoachTab("2.2、进阶") {}
//       void Show(const SlotCoach& selected) override;
//   };
#pragma once

#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/ui_utils.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/growth/next_upgrade.h"

// Properties must have a node named `content`. It is hidden while no coach is selected.
template <class Declaration, class Properties>
class CoachTab : public UIViewBehaviour<Declaration, Properties> {
  protected:
    explicit CoachTab(const char* page) : page_(page) {}

    virtual void Show(const SlotCoach& selected) = 0;
    // Shows the cost of the next improvement. Also called when the player's items change.
    virtual void ShowCosts(const SlotCoach& /*selected*/) {}
    virtual void OnOpen() {}

    static SlotCoach Selected() { return SlotCoach(Datas().coachData->uicache.selectedSlot); }
    // Stores how much the next improvement would raise power, endurance and stamina. The coach page
    // shows these numbers beside the current values.
    template <class Row>
    static void StoreGains(const NextUpgrade<Row>& upgrade) {
        CoachUICache& cache = Datas().coachData->uicache;
        cache.addPower = upgrade.Gain(Power);
        cache.addEndurance = upgrade.Gain(Endurance);
        cache.addStamina = upgrade.Gain(Stamina);
    }

    void Refresh() {
        const SlotCoach selected = Selected();
        this->Nodes().content->SetActive(static_cast<bool>(selected));
        CoachUICache& cache = Datas().coachData->uicache;
        cache.addPower = cache.addEndurance = cache.addStamina = 0;
        if (selected) Show(selected);
        RefreshCosts();
        Dispatch(EventsDef::ON_COACH_TAB_CHANGE);
    }
    // Call this when the server has improved the coach.
    void OnImproved() {
        if (this->State() == UIState::Open) Refresh();
        Dispatch(EventsDef::ON_COACH_TAB_VAL_CHANGE);
    }

  private:
    void RefreshCosts() {
        if (const SlotCoach selected = Selected()) ShowCosts(selected);
    }
    void Internal_Initialize() override {
        this->Listen(EventsDef::ON_COACH_SELECT_CHANGE, &CoachTab::Refresh);
        this->Listen(EventsDef::ON_SYNC_ITEM_COUNT, &CoachTab::RefreshCosts);
        Refresh();
        OnOpen();
        UIUtils::ReportEnterEvent(page_);
    }

    const char* page_;
};
