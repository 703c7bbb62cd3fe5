// The results of a tower floor and of a challenge of the club's president, with their rewards.
#include "config/tables/item_conf.h"
#include "data/match/match_result.h"
#include "ui/framework/ui_queue_module.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/back_to_lobby.h"
#include "ui/match/results/result_rewards.h"
#include "ui/match/results/result_scene.h"
#include "ui/panels/match.h"
#include "ui/widgets/title_card.h"

namespace {

struct UIResultScoreTowerProperties : UIViewProperties {
    NODES(ResultBoard, board);
    NODES(ResultRewards, rewardObj);
    NODES(engine::Button, confirmBtn);
};

// `Page` is the panel to which the player returns.
template <class Declaration, class Properties, class Page>
class ChallengeResultPanel : public UIViewBehaviour<Declaration, Properties> {
  public:
    void ShowView(const ChallengeResult& result) {
        ShowResultScene(result.isWin, ResultMood::Quiet);
        if (result.isShowScore)
            Nodes().board->Show(result.isWin, result.homeScore, result.awayScore,
                                DefeatTextsInMatch(result.lostMostBy));
        else
            Nodes().board->ShowLesson(result.isWin, result.lesson);
        // Must come before ShowEquip(), which searches the rewards that this call stores in
        // `rewardObj`.
        ShowRewards(result);
        // Set before ShowEquip(), because without equipment that calls back at once. In the other
        // order, the block would be set last and the button would never work.
        closeBlock_ = true;
        Nodes().rewardObj->ShowEquip(UIQueueDefine::IMMEDIATE_OPEN_VIEW, this->WhileOpen(),
                                     [this] { closeBlock_ = false; });
    }

  protected:
    using UIViewBehaviour<Declaration, Properties>::Nodes;

    // Must call rewardObj->Show(), with an empty list if need be: both ShowEquip() and
    // FlightToLobby() use the list stored there.
    virtual void ShowRewards(const ChallengeResult& result) = 0;

  private:
    void Bind() override {
        this->BindingClick(Nodes().confirmBtn, Sfx::General, [this] { OnConfirmBtnClick(); });
    }
    void OnConfirmBtnClick() {
        // A click during the block is dropped, not kept for later, so the player has to click
        // again.
        if (closeBlock_) return;
        this->Close();
        // The flight owns a copy of the rewards, so the callback needs nothing from this panel,
        // which is closed by then. The page opens first, and the rewards fly over it.
        BackToLobby([fly = Nodes().rewardObj->FlightToLobby()] {
            Page::Open();
            fly();
        });
    }

    bool closeBlock_ = false;  // the player can't leave until new equipment is shown
};

class UIResultScoreTowerPanel
    : public ChallengeResultPanel<UIResultScoreTower, UIResultScoreTowerProperties, UIInfinite> {
    void ShowRewards(const ChallengeResult& result) override {
        // After a defeat, the empty list hides the rewards, and nothing flies in the lobby.
        Nodes().rewardObj->Show(result.isWin ? result.reward : std::vector<RewardItem>());
    }
};
PANEL(UIResultScoreTowerPanel, ShowView);

struct UIResultPresidentChallengeProperties : UIResultScoreTowerProperties {
    NODES(engine::SceneObject, titleRewardObj);
    NODES(TitleCard, titleCard);
};

class UIResultPresidentChallengePanel
    : public ChallengeResultPanel<UIResultPresidentChallenge, UIResultPresidentChallengeProperties,
                                  UISelectLv> {
    // If a title is the only reward, shows it on a card, not in the list of rewards.
    void ShowRewards(const ChallengeResult& result) override {
        // Null if there are no rewards, if there are several, or if the only one is unknown. A
        // title among several rewards therefore stays in the list.
        const Configs::ItemConf* const only =
            result.reward.size() == 1 ? ItemConfManager::Get(result.reward[0].rewardId) : nullptr;
        const bool isTitle = only && only->ItemType == Configs::SysItemType::Title;
        Nodes().titleRewardObj->SetActive(isTitle);
        // For a title, the stored list is empty, so ShowEquip() ends the block at once and nothing
        // flies to the lobby.
        Nodes().rewardObj->Show(isTitle ? std::vector<RewardItem>() : result.reward);
        // The card takes the item's Value, not the id of the item itself.
        if (isTitle) Nodes().titleCard->InitById(only->Value);
    }
};
PANEL(UIResultPresidentChallengePanel, ShowView);

}  // namespace
