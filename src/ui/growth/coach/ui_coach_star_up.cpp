// Raises the selected coach to the next quality. This costs cards of the same coach, and gold.
#include "config/tables/item_conf.h"
#include "data/jump_module.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/growth/coach/coach_stars.h"
#include "ui/growth/coach/coach_tab.h"
#include "ui/growth/coach/skill_ladder.h"
#include "ui/growth/step_cost.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachStarUpProperties : UIViewProperties {
    NODES(engine::SceneObject, content, StarUpMaxObj);
    NODES(CoachStars, stars);
    NODES(SkillLadder, ladder);
    NODES(StepCost, cost);
    NODES(engine::Button, StarUpBtn, FoldOpenBtn, FoldCloseBtn);
    NODES(engine::Text, StarUpBtnText);
};

class UICoachStarUpPanel : public CoachTab<UICoachStarUp, UICoachStarUpProperties> {
  public:
    UICoachStarUpPanel() : CoachTab("2.2、进阶") {}

  private:
    void Bind() override {
        BindingClick(
            Nodes().StarUpBtn, [this] { OnStarUpBtnClick(); }, Sfx::General);
        BindingClick(
            Nodes().FoldOpenBtn, [this] { Fold(false); }, Sfx::General);
        BindingClick(
            Nodes().FoldCloseBtn, [this] { Fold(true); }, Sfx::General);
    }
    void OnOpen() override { Fold(true); }

    void Fold(bool isFolded) {
        Nodes().FoldOpenBtn->Object().SetActive(isFolded);
        Nodes().FoldCloseBtn->Object().SetActive(!isFolded);
        Nodes().ladder->Fold(isFolded);
        // The unfolded list of skill levels may cover the stars. Then the stars are hidden.
        const auto place = [](const engine::Component& part) {
            return engine::Rectangle::Of(part.Object())->ScreenRect();
        };
        Nodes().stars->Object().SetActive(isFolded ||
                                          place(*Nodes().ladder).Top() <= place(*Nodes().stars).y);
    }

    void Show(const SlotCoach& selected) override {
        const UICoachStarUpProperties& nodes = Nodes();
        const NextStep step = NextStar(*selected.coach);
        StoreGains(step);
        nodes.stars->Show(*selected.coach);
        nodes.ladder->Show(*selected.coach, LadderSteps::EachSkillOnce);
        nodes.StarUpMaxObj->SetActive(step.IsLast());
        nodes.StarUpBtn->Object().SetActive(!step.IsLast());
        nodes.cost->Object().SetActive(!step.IsLast());
        if (step.IsLast()) return;
        nodes.StarUpBtnText->text = "进阶至" + CoachLooks::GetQualityName(step.next->Quality);
    }
    void ShowCosts(const SlotCoach& selected) override {
        const NextStep step = NextStar(*selected.coach);
        if (!step.IsLast()) Nodes().cost->Show(step);
    }

    void OnStarUpBtnClick() {
        const SlotCoach selected = Selected();
        if (!selected) return;
        const int coach = selected.coach->id();
        Coaches().uicache.starUpCoachId = coach;
        const NextStep step = NextStar(*selected.coach);
        if (step.IsLast()) return;
        if (!step.HasMaterial()) {
            JumpModule::ShowMore(step.now->MaterialId);
        } else if (!step.HasCoins()) {
            JumpModule::ShowMore(ItemConfManager::coinID);
        } else {
            Coaches().CoachStarUp(coach, [this, life = GetLife()] {
                if (life.Ended()) return;
                OnImproved();
                UICoachStarUpSucceed::Open();
            });
        }
    }
};
PANEL(UICoachStarUpPanel);

}  // namespace
