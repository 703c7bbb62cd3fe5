// The challenge of the club's president: the reward, the time left, and the button that starts the
// match.
#include "config/tables/challenge_clubchairman_conf.h"
#include "config/tables/item_conf.h"
#include "config/tables/title_conf.h"
#include "core/timers/timer_system.h"
#include "data/match/battle_helper.h"
#include "data/match/chairperson_data.h"
#include "data/match/match_starter.h"
#include "data/player_datas.h"
#include "engine/tasks/log.h"
#include "gameserver/share.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/levels/president_challenge_btn.h"
#include "ui/match/opponent/challenge_match.h"
#include "ui/panels/match.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/title_card.h"

namespace {

struct UIPresidentChallengeProperties : UIViewProperties {
    NODES(engine::Button, closeBtn, cancelBtn, startBtn);
    NODES(UICommonAwardItem, awardItem);
    NODES(TitleCard, titleReward);
    NODES(engine::Text, timeText);
    NODES(engine::Image, portrait);
};

// The window closes in one of three ways: by its buttons, by itself when the time is over, or when
// the server has allowed the match to start.
class UIPresidentChallengePanel
    : public LobbyWindow<UIPresidentChallenge, UIPresidentChallengeProperties> {
    void Bind() override {
        CloseOnClick(Nodes().closeBtn, Nodes().cancelBtn);
        BindingClick(Nodes().startBtn, Sfx::General, StarBattle);
    }
    void Internal_Initialize() override {
        ShowChallenge();
        // Bound to the open window, so the timer can't close or update it afterwards.
        App::Instance->timerSystem->GetTimer(
            WhileOpen(), [this] { TimeUpdate(); }, 0.5f, 0.5f);
        // Fills in the time at once instead of leaving the text from the layout until the timer
        // first runs. This can also close the window immediately.
        TimeUpdate();
    }
    void TimeUpdate() {
        // Returns without writing the text, so the player never sees a time of zero.
        if (ChallengeTimeLeft() < 1) return Close();
        Nodes().timeText->text = ChallengeTimeText();
    }
    void ShowChallenge() {
        const auto* challenge = Datas().chairpersonData->ChallengeBean();
        if (challenge)
            UIMgr::SetSprite(*Nodes().portrait, RobotHelper::GetRobotIconPath(challenge->Robotid));
        // The portrait needs only the challenge, but the reward also needs its item. From here on,
        // an item implies that there is a challenge.
        const auto* item = challenge ? ItemConfManager::Get(challenge->RewardId) : nullptr;
        if (!item) return;
        const bool isTitle = item->ItemType == Configs::SysItemType::Title;
        // A title has its own card, found by the item's `Value`. Other rewards use the common cell
        // with id and number. Only one of the two is visible.
        Nodes().titleReward->Object().SetActive(isTitle);
        Nodes().awardItem->Object().SetActive(!isTitle);
        if (isTitle)
            Nodes().titleReward->InitById(item->Value);
        else
            ShowAward(*Nodes().awardItem, {challenge->RewardId, challenge->RewardNum});
    }

    static void StarBattle() {
        const MatchRequestPtr request = MatchRequest::Begin();
        if (!request) return;
        Datas().chairpersonData->StartChallenge([request](const Share::RobotData& robot) {
            UIPresidentChallenge::Close();
            // Read when the answer arrives, not when the button is pressed. If there is no
            // challenge any more, the match starts with an empty name.
            const auto* challenge = Datas().chairpersonData->ChallengeBean();
            StartChallengeMatch(
                request, robot,
                [robot] { MatchStarter::Current().PreLoadPresidentChallenge(robot); },
                challenge ? challenge->Name : "");
        });
    }
};
PANEL(UIPresidentChallengePanel);

}  // namespace
