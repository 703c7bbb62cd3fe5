// Level 11 teaches that shots cost stamina, and that the mistakes of an exhausted opponent can be
// smashed.
#include "core/events/match_events.h"
#include "guide/lessons/lv_guide.h"
#include "match/rally/game_logic.h"

namespace {

class LvGuide_11 : public LvGuideBase {
  public:
    LvGuide_11() : LvGuideBase(11) {}

    void Install() override {
        Listen(EventsDef::ON_INGAME_TIPS_POPUP, &LvGuide_11::OnPopupOver);
        Listen(EventsDef::ON_PLAYER_HIT, &LvGuide_11::OnPlayerHit);
        Listen(EventsDef::ON_SINGLE_FINISH, &LvGuide_11::ClearHintsOnly);
    }
    // Both players serve, and coaches' banners can appear between the hints.
    void Init() override {}
    // The only hint about swipes asks for a smash.
    bool IsShotTaught(ShotType shot) const override {
        return isWaitingForSmash_ && ShotTypeHelper::IsSmash(shot);
    }

  private:
    void ClearHintsOnly() { ClearHints(); }

    void OnPopupOver() {
        if (std::exchange(hasBegun_, true)) return;
        if (!StartStory([this] { ExplainStrength(); })) return;
        MatchHud::Current().FadeOutServeTips(true);
        MatchHud::Current().HideServeTips();
        ReportEvent(1, Shown);
        CallAfter(0.01f, [this] { ReportEvent(1, Done); });
    }
    // Called after the story about stamina. Highlights the stamina bars for a moment.
    void ExplainStrength() {
        hold_.emplace();
        UIGuideTips::Show("每次击球都会消耗体力\n体力耗尽则会频繁失误", GuidTipsPosType::Up,
                          GuideTipsMaskParameter{true, GuideTipsMaskType::AllTop});
        CallAfter(3, [this] {
            Resume();
            if (Logic().curState != GameState::READY || !Logic().gameData.isHomeCourtServe) return;
            MatchHud::Current().FadeInServeTips(true);
            MatchHud::Current().ShowServeTips();
        });
    }

    // Explains an exhausted opponent's faults, but not while a coach's banner is shown. The hint
    // then waits for the opponent's next shot. Serves don't count, because most of them are too low
    // for the smash that the hint asks for.
    void OnPlayerHit(HitInfo hit) {
        if (Logic().actorMgr.IsHomeField(hit.hitActorID)) {
            if (std::exchange(isWaitingForSmash_, false))
                Say(ShotTypeHelper::IsSmash(hit.shotType) ? "干得漂亮！" : "试试下滑扣杀");
        } else if (Logic().actorMgr.GetAwayFieldActor()->IsExhausted() && Turns::IsIdle() &&
                   hit.shotType != ShotType::Serve && !std::exchange(hasExplainedFaults_, true)) {
            ExplainFaults();
        }
    }
    void ExplainFaults() {
        hold_ = MatchHold::WithInputBlocked();
        isWaitingForSmash_ = true;
        UIGuideTips::Show("对手体力已耗尽", GuidTipsPosType::Up,
                          GuideTipsMaskParameter{true, GuideTipsMaskType::RightTop});
        ReportEvent(2, Shown);
        CallAfter(2, [this] {
            UIGuideTips::Show("失误时头顶会出现感叹号，针对失误球可以进行扣杀",
                              GuidTipsPosType::MiddleBall,
                              GuideTipsMaskParameter{true, GuideTipsMaskType::Custom,
                                                     UIGuideTips::GetOpponentCavansRect()},
                              false, true);
            ReportEvent(2, Done);
        });
        CallAfter(2 + 3, [this] { Resume(); });
    }

    void Resume() {
        hold_.reset();
        UIGuideTips::Close();
    }

    std::optional<MatchHold> hold_;
    bool hasBegun_ = false, hasExplainedFaults_ = false, isWaitingForSmash_ = false;
};

}  // namespace

std::unique_ptr<LvGuideBase> MakeStaminaGuide() {
    return std::make_unique<LvGuide_11>();
}
