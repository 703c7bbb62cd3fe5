// That shots cost strength, and that whoever has none left can be smashed: level 11.
#include "core/events/guide_events.h"
#include "core/events/lobby_events.h"
#include "core/events/match_events.h"
#include "guide/lessons/lv_guide.h"
#include "match/rally/game_logic.h"

namespace {

class LvGuide_11 : public LvGuideBase {
  public:
    LvGuide_11() : LvGuideBase(11) {}

    void Install() override {
        Listen(EventsDef::ON_INGAME_TIPS_POPUP, &LvGuide_11::OnPopupOver);
        Listen(EventsDef::ON_STORY_FINISH, &LvGuide_11::OnStoryFinish);
        Listen(EventsDef::MESSAGE_VIEW_CLOSE, &LvGuide_11::OnViewClose);
        Listen(EventsDef::ON_PLAYER_HIT, &LvGuide_11::OnPlayerHit);
        Listen(EventsDef::ON_SINGLE_FINISH, &LvGuide_11::ClearHintsOnly);
    }
    void Init() override {}

  private:
    void ClearHintsOnly() { ClearHints(); }

    void OnPopupOver() {
        if (std::exchange(hasBegun_, true)) return;
        MatchHud::Current().FadeOutServeTips(true);
        if (!TellStory()) return;
        isWaitingForStory_ = true;
        ReportEvent(1, Shown);
        After(0.01f, [this] {
            if (isWaitingForStory_) hold_.emplace();
            ReportEvent(1, Done);
        });
    }
    // The server may be late with the end of the story, or out of reach.
    void OnViewClose(int uid, std::string) {
        if (uid == UIStory::Uid) OnStoryFinish(0);
    }
    void OnStoryFinish(int) {
        if (!std::exchange(isWaitingForStory_, false)) return;
        // What the story spoke of lies open for a moment.
        UIGuideTips::Show("每次击球都会消耗体力\n体力耗尽则会频繁失误", GuidTipsPosType::Up,
                          GuideTipsMaskParameter{true, GuideTipsMaskType::AllTop});
        After(3, [this] { GoOn(); });
    }

    void OnPlayerHit(HitInfo hit) {
        if (Logic().actorMgr.IsHomeField(hit.hitActorID)) {
            if (std::exchange(isWaitingForSmash_, false))
                Say(ShotTypeHelper::IsSmash(hit.shotType) ? "干得漂亮！" : "试试下滑扣杀");
        } else if (Logic().actorMgr.GetAwayFieldActor()->IsExhausted() &&
                   !std::exchange(hasExplainedFaults_, true)) {
            ExplainFaults();
        }
    }
    void ExplainFaults() {
        hold_ = MatchHold::AndFingers();
        isWaitingForSmash_ = true;
        UIGuideTips::Show("对手体力已耗尽", GuidTipsPosType::Up,
                          GuideTipsMaskParameter{true, GuideTipsMaskType::RightTop});
        ReportEvent(2, Shown);
        After(2, [this] {
            UIGuideTips::Show("失误时头顶会出现感叹号针对失误球可以进行扣杀",
                              GuidTipsPosType::MiddleBall,
                              GuideTipsMaskParameter{true, GuideTipsMaskType::Custom,
                                                     UIGuideTips::GetOpponentCavansRect()},
                              false, true);
            ReportEvent(2, Done);
        });
        After(2 + 3, [this] { GoOn(); });
    }

    void GoOn() {
        hold_.reset();
        UIGuideTips::Close();
    }

    std::optional<MatchHold> hold_;
    bool hasBegun_ = false, isWaitingForStory_ = false;
    bool hasExplainedFaults_ = false, isWaitingForSmash_ = false;
};

}  // namespace

std::unique_ptr<LvGuideBase> MakeStaminaGuide() {
    return std::make_unique<LvGuide_11>();
}
