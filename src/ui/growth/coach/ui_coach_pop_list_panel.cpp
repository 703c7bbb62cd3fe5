/*
 * Fills a list with one card for each coach of GetShowList() and marks the position it was opened
 * for. Cards are reused between calls of Show().
 */
#include "ui/growth/coach/ui_coach_pop_list_panel.h"

#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "engine/scene/component_type.h"
#include "ui/growth/coach/slot_coach.h"

COMPONENT(UICoachPopListPanel);

void UICoachPopListPanel::OnRegister() {
    // This is the template that Show() copies, not a card itself.
    coachItem->SetActive(false);
    closeBtn->onClick.Add(GetLife(), [this] { Close(); });
    Events().Register(EventsDef::ON_COACH_POS_CHANGE, this, &UICoachPopListPanel::Close);
}

void UICoachPopListPanel::Show(int position, bool needClear) {
    Object().SetActive(true);
    posMainGO->SetActive(position == 1);
    pos1GO->SetActive(position == 2);
    pos2GO->SetActive(position == 3);
    const std::vector<int> coaches = Datas().coachData->GetShowList();
    const auto known = static_cast<std::size_t>(cards_.Count());
    const std::size_t count = needClear ? coaches.size() : std::min(coaches.size(), known);
    cards_.Show(*coachItem, *listParent, count, [&](UICoachItem& card, int i) {
        // Registers a card only once. After lists of 5 and then 3, a list of 7 registers just the
        // cards 5 and 6.
        if (needClear && static_cast<std::size_t>(i) >= registered_) card.OnRegister();
        card.Show(coaches[static_cast<std::size_t>(i)], false);
    });
    registered_ = std::max(registered_, count);
    Dispatch(EventsDef::ON_OPEN_COACH_POPUP);
}
