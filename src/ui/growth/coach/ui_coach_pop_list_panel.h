// Who can take one of the three worn positions: a list of cards that opens over a page and goes
// when the position has changed. No page shows it yet.
#pragma once

#include "ui/framework/lists/copies.h"
#include "ui/growth/coach/ui_coach_item.h"

class UICoachPopListPanel : public engine::BoundComponent, public IWidget {
  public:
    void OnRegister();
    // Without `needClear` the cards that there are stay, and show whom they stand for now.
    void Show(int position, bool needClear);
    void Close() { Object().SetActive(false); }
    BOOST_DESCRIBE_CLASS(UICoachPopListPanel, (engine::Component, IWidget), (), (), ())

  private:
    NODES(engine::SceneObject, posMainGO, pos1GO, pos2GO, listParent, coachItem);
    NODES(engine::Button, closeBtn);
    Copies<UICoachItem> cards_;
    std::size_t registered_ = 0;  // cards that hear their buttons
};
