// Lists the player's coaches. The player chooses one for the selected slot.
#include "config/tables/coach.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/events/player_events.h"
#include "core/red_dots/red_point_module.h"
#include "engine/ui/layout.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/coach_card.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/growth.h"
#include "ui/widgets/free_places.h"

namespace {

// Shows one card for each coach the player owns and sorts them anew on every refresh. A refresh
// follows a change of the coaches or of the item counts. The slot being filled is
// uicache.changeSlot, which decides the levels, red dots and arrows shown. A click only stores the
// coach's id in the same cache and opens the detail page; the slot is not changed here.
class UICoachSelectItem : public engine::BoundComponent {
  public:
    int id = 0;

    void Init(const CoachData& coach, int inSlot) {
        id = coach.id;
        const CoachsData& data = *Datas().coachData;
        // Levels belong to slots, not to coaches. A coach without a slot shows the level of the
        // selected slot: if that is 15, the card shows 15. If the slot has no data, the level is
        // 1.
        const int slot = inSlot > 0 ? inSlot : data.uicache.changeSlot;
        const auto found = data.slotData.find(slot);
        card->Show(id, coach.star,
                   std::max(1, found == data.slotData.end() ? 0 : found->second.coachLv));
        inSlotObj->SetActive(inSlot > 0);
        upObj->SetActive(data.CanCoachStarUp(id));
        redDot->Show(inSlot == 0 && data.GetCoachListItemRedDot(data.uicache.changeSlot, id));
    }
    void OnClick(std::function<void(int coachId)> action) {
        // Cards are reused on each refresh. Without the removal, handlers would pile up and one
        // click would run the action several times.
        btn->onClick.RemoveAll();
        btn->onClick.Add(GetLife(), [this, action = std::move(action)] { action(id); });
    }

  private:
    NODES(CoachCard, card);
    NODES(engine::SceneObject, inSlotObj, upObj);
    NODES(engine::Button, btn);
    NODES(RedPointShowItem, redDot);
};
COMPONENT(UICoachSelectItem);

struct UICoachSelectProperties : UIViewProperties {
    NODES(engine::Button, CloseBtn);
    NODES(engine::SceneObject, CoachParent, CoachSelectItem, nobody);
    NODES(FreePlaces, places);
    // One arrow for each slot; only that of the selected slot is visible.
    NODE_LIST(engine::SceneObject, HormTrans);
};

class UICoachSelectPanel : public UIViewBehaviour<UICoachSelect, UICoachSelectProperties> {
  public:
    void Close() override {
        // Read before the base class closes the view, as the state can change there. The event is
        // sent only if the panel was open.
        const bool wasOpen = State() == UIState::Open;
        UIViewBehaviour::Close();
        if (wasOpen) Dispatch(EventsDef::ON_SELECT_COACH_UI_CLOSE);
    }

  private:
    void Bind() override { CloseOnClick(Nodes().CloseBtn); }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_COACH_TAB_VAL_CHANGE, &UICoachSelectPanel::Refresh);
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UICoachSelectPanel::Refresh);
        Listen(EventsDef::ON_TRY_SELECT_TAB, &UICoachSelectPanel::Leave);
        Refresh();
    }

    struct CoachDisplay {
        // Points into the coach data, so the list is built for one refresh and not kept.
        const CoachData* coach;
        int slot;  // the slot that the coach is in; 0: none
    };
    static std::vector<CoachDisplay> Sorted() {
        std::map<int, int> slots;
        // Turns the map around, from slot to coach into coach to slot, for the lookup below.
        for (const auto& [id, slot] : Datas().coachData->slotData) slots[slot.coachId] = id;
        std::vector<CoachDisplay> list;
        for (const auto& [id, coach] : Datas().coachData->coachData)
            list.push_back({&coach, slots.contains(id) ? slots[id] : 0});
        // Descending in all three parts: coaches in a slot come first, then more stars, then the
        // higher id. A coach with 3 stars in a slot precedes one with 5 stars outside.
        std::ranges::sort(list, std::ranges::greater(), [](const CoachDisplay& display) {
            return std::tuple(display.slot > 0, display.coach->star, display.coach->id);
        });
        return list;
    }

    void Leave() { Close(); }
    void Refresh() {
        const std::vector<CoachDisplay> list = Sorted();
        coaches_.Show(*Nodes().CoachSelectItem, *Nodes().CoachParent, list.size(),
                      [&](UICoachSelectItem& item, int i) {
                          const CoachDisplay& display = list[static_cast<std::size_t>(i)];
                          item.Init(*display.coach, display.slot);
                          item.OnClick([](int coachId) { ShowDetail(coachId); });
                      });
        Nodes().nobody->SetActive(list.empty());
        Nodes().places->Show(coaches_.Count(), list.empty() ? 0 : CoachManager::GetLength(),
                             "获取途径\n签约");
        // The list scrolls to the last empty place, too.
        engine::Rectangle& places = *engine::Rectangle::Of(Nodes().places->Object());
        // The height is read just below and would be outdated without this. A height of 600 with
        // paddings of 20 and 20 gives a minHeight of 640.
        engine::RebuildLayout(places);
        const engine::Padding& padding = Nodes().CoachParent->Get<engine::GridLayout>()->padding;
        Nodes().CoachParent->Get<engine::LayoutElement>()->minHeight =
            places.Height() + padding.top + padding.bottom;
        // Slots count from 1, the arrows from 0: for slot 2 the arrow with index 1 is visible.
        for (int i = 0; i < Nodes().HormTrans.Count(); ++i)
            Nodes().HormTrans[i].SetActive(i + 1 == Datas().coachData->uicache.changeSlot);
    }
    static void ShowDetail(int coachId) {
        App::Instance->audioManager->PlaySfx(Sfx::General);
        // Set before the page opens, so that the id is in the cache by then.
        Datas().coachData->uicache.showDetailCoachId = coachId;
        UICoachDetail::Open();
    }

    Copies<UICoachSelectItem> coaches_;
};
PANEL(UICoachSelectPanel);

}  // namespace
