// Shows the chests from a duel, then opens the trophy road.
#include "data/match/battle_result_datas.h"
#include "data/player_datas.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/results/after_duel.h"
#include "ui/match/results/result_rewards.h"
#include "ui/panels/match.h"

namespace {

struct UIResultBoxProperties : UIViewProperties {
    NODES(engine::Button, maskCloseBtn);
    NODES(engine::SceneObject, parent);
    NODES(UIResultBoxItem, boxItem);
};

class UIResultBoxPanel : public UIViewBehaviour<UIResultBox, UIResultBoxProperties> {
    void Bind() override {
        BindingClick(Nodes().maskCloseBtn, Sfx::General, [this] { Continue(); });
    }
    void Internal_Initialize() override {
        const std::vector<RewardItem> chests = ChestsOf(Datas().battleResultDatas->resultInfo);
        // ContinueAfterDuel() opens this panel only if there are chests. If it opens without any,
        // it goes on at once instead of showing an empty box.
        if (chests.empty()) return Continue();
        boxes_.Show(Nodes().boxItem->Object(), *Nodes().parent, chests.size(),
                    [&](UIResultBoxItem& box, int i) {
                        // `chests` is local and captured by reference, so this function must not
                        // be kept after Show() returns.
                        box.Show(chests[i].rewardId, static_cast<int>(chests[i].rewardCount));
                    });
    }
    // Opens the trophy road even if the tier is unchanged. Without chests, ContinueAfterDuel()
    // opens it only for a rise.
    void Continue() {
        Close();
        UIRankShow::Open({}, BackToRankPage);
    }

    Copies<UIResultBoxItem> boxes_;
};
PANEL(UIResultBoxPanel);

}  // namespace
