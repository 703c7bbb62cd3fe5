// The card of a coach in lists, in the shop and on other panels. uICoachItemType selects the
// variant. The slots of the coach page use a CoachCard instead.
//
//   coachItem->OnRegister();         // once
//   coachItem->Show(1001, false);
#pragma once

#include "config/tables/enums.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/controls/ui_control.h"
#include "ui/widgets/ui_star.h"

enum class UICoachItemType {
    List = 1,
    Pos = 2,      // the coach in the position posTypePart; may be empty
    PosList = 3,  // a coach whom the player can choose for a position
    Desc = 4,
    Buy = 5,
    Book = 6,
    Get = 7,
    Story = 9
};
BOOST_DESCRIBE_ENUM(UICoachItemType, List, Pos, PosList, Desc, Buy, Book, Get, Story)

class UICoachItem : public engine::BoundComponent, public IWidget {
  public:
    UICoachItemType uICoachItemType = UICoachItemType::List;
    Configs::EquipPart posTypePart{};  // Coach1, Coach2 or Coach3; only for the type Pos
    // Colours of the text `lv`. notGetCol: the card is in the shop, and the player does not own the
    // coach. commonCol: all other cases.
    engine::Color notGetCol, commonCol;

    int curID = -1;
    int gridIndex = 0;  // number of the goods in the coach shop

    void OnRegister();
    void Show(int id, bool forceNoMask);
    void ShowID(int id) {
        if (id == curID) Show(id, false);
    }
    void ShowCurPos();
    void PlayUpStar();

    BOOST_DESCRIBE_CLASS(UICoachItem, (engine::Component, IWidget),
                         (uICoachItemType, posTypePart, notGetCol, commonCol), (), ())

  private:
    void OnClick();
    void CheckRedPoint();
    void ShowPosTip();

    NODES(engine::Button, selectedBtn);
    NODES(engine::Image, rareBgImg, icon, attrTypeIcon);
    NODES(engine::Text, rareText, showName, lv, posTip);
    NODES(engine::SceneObject, curPosImg, hornBgGO, rpUpgrade, rpUpstar, rpNew, namePos);
    NODES(UIStar, uIStarFive);
    NODES(engine::CanvasGroup, canvasGroup);
};
