// Lists the coaches that are available for one of three positions. Closes when the coach in
// a position has changed. No page shows this list yet.
#pragma once

#include "ui/framework/lists/copies.h"
#include "ui/growth/coach/ui_coach_item.h"

class UICoachPopListPanel : public engine::BoundComponent, public IWidget {
  public:
    void OnRegister();
    // If `needClear` is false, only updates the existing cards.
    void Show(int position, bool needClear);
    void Close() { Object().SetActive(false); }
    BOOST_DESCRIBE_CLASS(UICoachPopListPanel, (engine::Component, IWidget), (), (), ())

  private:
    NODES(engine::SceneObject, posMainGO, pos1GO, pos2GO, listParent, coachItem);
    NODES(engine::Button, closeBtn);
    Copies<UICoachItem> cards_;
    std::size_t registered_ = 0;  // cards whose OnRegister() was called
};
