// The tower page: five floors, with the player's current floor as the second from the bottom, and
// the reward for winning on this floor.
#include "config/tables/robot_numeric_conf.h"
#include "config/tables/tower_conf.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/ui_const.h"
#include "data/match/battle_helper.h"
#include "data/match/challenge_data.h"
#include "data/match/match_starter.h"
#include "data/player_datas.h"
#include "data/ui_utils.h"
#include "gameserver/share.pb.h"
#include "match/battle_manager.h"
#include "ui/framework/lists/ui_virtual_list.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/opponent/challenge_match.h"
#include "ui/panels/lobby.h"
#include "ui/panels/match.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::TowerConf;

// Draws one place of the tower. It keeps no data of its own: ShowItem() gets everything it needs
// and can be called again at each opening.
class UITowerListItem : public engine::BoundComponent {
  public:
    void ShowItem(int index, int floorId, const TowerConf* floor);

  private:
    NODES(engine::Image, floorImage, bossIconImage);
    NODES(engine::SceneObject, floorInfoNode, passNode, challengingNode, nextNode, bossNode,
          bossFire);
    NODES(engine::Text, passNodeText, challengingNodeText, nextNodeText, bossNameText,
          bossNodeText);
};
COMPONENT(UITowerListItem);

// `floor` is null for a place outside the tower. `floorId` is passed separately because such a
// place still needs a number to choose its picture.
void UITowerListItem::ShowItem(int index, int floorId, const TowerConf* floor) {
    constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1}, White{1, 1, 1, 1};
    // Three pictures repeat from floor to floor: floor 6 uses number 3, floor 7 number 4, floor 8
    // number 5 and floor 9 number 3 again.
    UIMgr::SetSprite(*floorImage, fmt::format("{}/ui_textures/ui_infinite/ui_infinite_img_{}.png",
                                              UIConst::TEXTURE_ROOT, 3 + floorId % 3));
    floorInfoNode->SetActive(floor != nullptr);
    // Below the first floor of the tower, the lowest item shows a grey floor without a number.
    // Items above the top floor are empty.
    floorImage->Object().SetActive(floor || index == 0);
    // Also sets the color back to white, which matters if the item was grey at the last opening.
    floorImage->color = !floor && index == 0 ? Grey : White;
    if (!floor) return;
    const int currentFloor = Datas().challengeData->CurrentFloorId();
    const bool isBoss = floor->EnemyType != Configs::EnemyType::Ordinary;
    // Beaten bosses keep their full color, unlike ordinary floors.
    if (floor->LayerId < currentFloor && !isBoss) floorImage->color = Grey;
    // Exactly one of these three nodes is active. If the player is on floor 12, floor 11 counts as
    // passed, 12 as the challenge and 13 as next.
    passNode->SetActive(floor->LayerId < currentFloor);
    challengingNode->SetActive(floor->LayerId == currentFloor);
    nextNode->SetActive(floor->LayerId > currentFloor);
    // Writes the name into all labels, whichever of them is visible, so no further choice is
    // needed.
    passNodeText->text = challengingNodeText->text = nextNodeText->text = bossNodeText->text =
        floor->LayerName;
    bossNode->SetActive(isBoss);
    if (!isBoss) return;
    if (const auto* robot = RobotNumericConfManager::Get(floor->RobotId))
        bossNameText->text = LanguageClientManager::GetInstance().GetText(robot->NicknameId);
    bossFire->SetActive(floor->LayerId == currentFloor);
    UIMgr::SetSprite(*bossIconImage, RobotHelper::GetRobotIconPath(floor->RobotId));
}

struct UIInfiniteProperties : UIViewProperties {
    NODES(UIVirtualList, rewardList);
    NODE_LIST(UITowerListItem, towerList);  // from bottom to top
    NODES(engine::Button, enterBtn, CloseBtn);
    NODES(engine::Rectangle, noNextTip);
    NODES(engine::SceneObject, rewardTitle, onTop);
};

// The page is built completely at each opening from the floors and the current floor of
// ChallengeData. A missing current floor means that the player has reached the top: the reward and
// the button then give way to a text.
class UIInfinitePanel : public LobbyPage<UIInfinite, UIInfiniteProperties> {
  public:
    void Close() override {
        LobbyPage::Close();
        // Undoes what Internal_Initialize() has hidden. The two calls must stay a pair, or the
        // lobby would lose its top bar.
        UIBottomMenu::SetTopInfoActive(true);
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().CloseBtn);
        BindingClick(Nodes().enterBtn, Sfx::General, Enter);
        Nodes().onTop->GetInChildren<engine::Text>(true)->text = ChallengeData::TopReachedText;
        Nodes().rewardList->ItemProvideHandler = [this](engine::SceneObject& row, int index) {
            // `rewards_` must be filled before SetItemCount(), because the list asks for its rows
            // by index.
            ShowAward(*row.GetInChildren<UICommonAwardItem>(), rewards_.at(index));
        };
    }
    void Internal_Initialize() override {
        UIBottomMenu::SetTopInfoActive(false);
        UIUtils::ReportEnterEvent("14、爬塔");
        const std::vector<const TowerConf*>& floors = Datas().challengeData->CurShowFloors();
        int floorId = 0;
        // The page may have fewer places than there are floors, or more. Only pairs that exist are
        // shown.
        for (int i = 0; i < std::min<int>(Nodes().towerList.Count(), std::ssize(floors)); ++i) {
            // Continues the numbers through places without a floor, so that the pictures keep
            // alternating. With the floors 9, 10 and three nulls, the numbers are 9, 10, 11, 12
            // and 13. A null at the very bottom gets 0, and floor 1 follows above it.
            floorId = floors[i] ? floors[i]->LayerId : floorId + (i > 0);
            Nodes().towerList[i].ShowItem(i, floorId, floors[i]);
        }
        const TowerConf* const floor = Datas().challengeData->CurFloorBean();
        rewards_.clear();
        if (floor) rewards_ = Awards(floor->PassId, floor->PassCount);
        Nodes().rewardList->SetItemCount(static_cast<int>(rewards_.size()));
        Nodes().rewardTitle->SetActive(floor != nullptr);
        Nodes().enterBtn->Object().SetActive(floor != nullptr);
        Nodes().onTop->SetActive(floor == nullptr);
        ShowTop(floors);
    }
    // Places a sign above the top floor, if this place is visible.
    void ShowTop(const std::vector<const TowerConf*>& floors) {
        // The first place without a floor. For 9, 10 and three nulls, this is index 2, directly
        // above the top floor. Index 0 doesn't count, because that gap lies below the first floor.
        // Without a null, the result is the number of floors, and the sign stays hidden if that is
        // past the last place.
        const auto emptyIndex = std::ranges::find(floors, nullptr) - floors.begin();
        const bool isVisible = emptyIndex > 0 && emptyIndex < Nodes().towerList.Count();
        Nodes().noNextTip->Object().SetActive(isVisible);
        if (!isVisible) return;
        const engine::Rectangle& emptyFloor =
            *engine::Rectangle::Of(Nodes().towerList[static_cast<int>(emptyIndex)].Object());
        // Takes the anchors and the size from the empty item instead of fixed coordinates, so the
        // sign fits the layout of the tower.
        Nodes().noNextTip->anchorMin = emptyFloor.anchorMin;
        Nodes().noNextTip->anchorMax = emptyFloor.anchorMax;
        Nodes().noNextTip->sizeDelta = emptyFloor.sizeDelta;
    }

    // Static, because the page is closed before the match starts. The callback therefore must not
    // use the panel.
    static void Enter() {
        // The callback keeps the request alive while the server answers. If there is none, the tap
        // has no effect.
        const MatchRequestPtr request = MatchRequest::Begin();
        if (!request) return;
        Datas().challengeData->StartFloor([request](const Share::RobotData& robot) {
            // StartFloor() may first have sent the result of the previous match again. If that
            // was a victory on the top floor, there is no next floor.
            const TowerConf* const floor = Datas().challengeData->CurFloorBean();
            // Leaves the page open. The request ends when the callback is released.
            if (!floor) return;
            if (floor->EnemyType != Configs::EnemyType::Ordinary)
                BattleManager::GetInstance().gameStartShowData = {floor->RobotId,
                                                                  Configs::EnemyType::Elite};
            // Closes the page and the tab only now, so that the player stays here if no floor is
            // left to play.
            UIInfinite::Close();
            UIBottomMenu::CloseSelfAndCurTab();
            const auto lesson = static_cast<int>(floor->BotType);
            // A floor with a lesson starts a training game, which doesn't take the request. The
            // value 0 means an ordinary match against the robot.
            if (lesson != 0) return MatchStarter::Current().StartTrainGame(lesson, robot);
            // Copies the robot, because the reference is only certain to be valid during this
            // callback, while the function may be called later.
            StartChallengeMatch(request, robot,
                                [robot] { MatchStarter::Current().PreLoadTowerGame(robot); });
        });
    }

    std::vector<CommonAwardItem> rewards_;  // for winning on the current floor
};
PANEL(UIInfinitePanel);

}  // namespace
