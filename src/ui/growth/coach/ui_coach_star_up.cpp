// Raises the selected coach to the next quality. This costs cards of the same coach, and gold.
#include "config/tables/item_conf.h"
#include "data/jump_module.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/resizable_view.h"
#include "ui/growth/coach/coach_stars.h"
#include "ui/growth/coach/coach_tab.h"
#include "ui/growth/coach/skill_ladder.h"
#include "ui/growth/upgrade_cost.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachStarUpProperties : ResizableViewProperties {
    NODES(engine::SceneObject, content, StarUpMaxObj);
    NODES(CoachStars, stars);
    NODES(SkillLadder, ladder);
    NODES(UpgradeCost, cost);
    NODES(engine::Button, StarUpBtn, FoldOpenBtn, FoldCloseBtn);
    NODES(engine::Text, StarUpBtnText);
};

class UICoachStarUpPanel : public CoachTab<UICoachStarUp, UICoachStarUpProperties> {
  public:
    UICoachStarUpPanel() : CoachTab("2.2、进阶") {}

  private:
    void Bind() override {
        BindingClick(Nodes().StarUpBtn, Sfx::General, [this] { OnStarUpBtnClick(); });
        BindingClick(Nodes().FoldOpenBtn, Sfx::General, [this] { Fold(false); });
        BindingClick(Nodes().FoldCloseBtn, Sfx::General, [this] { Fold(true); });
        // A new size can move the ladder and the stars apart or over each other, so the overlap is
        // tested again.
        Nodes().onResized.Add(GetLife(), [this] { HideCoveredStars(); });
    }
    // Starts folded on opening, even if the player left the list unfolded.
    void OnOpen() override { Fold(true); }

    void Fold(bool isFolded) {
        Nodes().FoldOpenBtn->Object().SetActive(isFolded);
        Nodes().FoldCloseBtn->Object().SetActive(!isFolded);
        Nodes().ladder->Fold(isFolded);
        // Must come after the buttons are switched, because it reads the fold state from
        // FoldOpenBtn.
        HideCoveredStars();
    }
    // The unfolded list of skill levels may cover the stars.
    void HideCoveredStars() {
        // The fold state has no field of its own: FoldOpenBtn is active exactly while the list is
        // folded.
        const bool isFolded = Nodes().FoldOpenBtn->Object().ActiveSelf();
        const auto place = [](const engine::Component& part) {
            return engine::Rectangle::Of(part.Object())->ScreenRect();
        };
        // When unfolded, the stars stay visible only if the ladder's top does not rise above their
        // y. A ladder top of 300 leaves stars at y 320 visible and hides stars at y 280.
        Nodes().stars->Object().SetActive(isFolded ||
                                          place(*Nodes().ladder).Top() <= place(*Nodes().stars).y);
    }

    void Show(const SlotCoach& selected) override {
        const UICoachStarUpProperties& nodes = Nodes();
        const NextUpgrade upgrade = NextStar(*selected.coach);
        StoreGains(upgrade);
        nodes.stars->Show(*selected.coach);
        nodes.ladder->Show(*selected.coach, LadderSteps::EachSkillOnce);
        nodes.StarUpMaxObj->SetActive(upgrade.IsLast());
        nodes.StarUpBtn->Object().SetActive(!upgrade.IsLast());
        nodes.cost->Object().SetActive(!upgrade.IsLast());
        // Stops before next is read, as the last quality has no following one to name on the
        // button.
        if (upgrade.IsLast()) return;
        nodes.StarUpBtnText->text = "进阶至" + CoachLooks::GetQualityName(upgrade.next->Quality);
    }
    void ShowCosts(const SlotCoach& selected) override {
        const NextUpgrade upgrade = NextStar(*selected.coach);
        if (!upgrade.IsLast()) Nodes().cost->Show(upgrade);
    }

    void OnStarUpBtnClick() {
        const SlotCoach selected = Selected();
        if (!selected) return;
        const int coach = selected.coach->id;
        // UICoachStarUpSucceed takes the coach from this cache when it opens, so the id has to be
        // stored before the request is sent.
        Datas().coachData->uicache.starUpCoachId = coach;
        const NextUpgrade upgrade = NextStar(*selected.coach);
        if (upgrade.IsLast()) return;
        // Cards are checked before gold. A player who lacks both is first told where to get the
        // cards.
        if (!upgrade.HasMaterial()) {
            JumpModule::ShowMore(upgrade.now->MaterialId);
        } else if (!upgrade.HasCoins()) {
            JumpModule::ShowMore(ItemConfManager::coinID);
        } else {
            Datas().coachData->CoachStarUp(coach, [this, life = GetLife()] {
                // The reply can arrive after the panel has gone, so life is tested before anything
                // uses this.
                if (life.Ended()) return;
                OnImproved();
                UICoachStarUpSucceed::Open();
            });
        }
    }
};
PANEL(UICoachStarUpPanel);

}  // namespace
