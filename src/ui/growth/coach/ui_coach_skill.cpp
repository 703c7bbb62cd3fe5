// Lists the skills of the selected coach, including those still to be learned.
#include "ui/growth/coach/coach_tab.h"
#include "ui/growth/coach/skill_ladder.h"
#include "ui/panels/growth.h"

namespace {

struct UICoachSkillProperties : UIViewProperties {
    NODES(engine::SceneObject, content);
    NODES(SkillLadder, ladder);
};

class UICoachSkillPanel : public CoachTab<UICoachSkill, UICoachSkillProperties> {
  public:
    UICoachSkillPanel() : CoachTab("2.3、技能") {}

  private:
    void Show(const SlotCoach& selected) override {
        Nodes().ladder->Show(*selected.coach, LadderSteps::EveryQuality);
    }
};
PANEL(UICoachSkillPanel);

}  // namespace
