// Connects the matches with everything that guides new players: the guides of the first story
// levels, the tutorial, and the stories that are told during a match.
#pragma once

#include "match/match_guide.h"

class LvGuideBase;

class LvGuideUtil : public MatchGuide {
  public:
    LvGuideUtil();
    ~LvGuideUtil() override;

    void TryAddLvGuide() override;
    void BattleEnd() override;
    void CloseGuideTips() override;
    bool IsInGuide_1() const override;
    bool IsInGuide_5() const override;
    bool IsSwipeIgnored(bool isSmash) const override;
    void OnIgnoredSwipe() override;
    bool IsTimingTaught() const override;
    bool IsSmashWanted() const override;
    bool IsShotTaught(ShotType shot) const override;
    bool GuideAwayScoreIsAdd() const override;
    void GuideHitHandling(HitInfo& hit) override;

    bool IsInGuide() const override;
    void LoadGuide() override;
    int CurGuideId() const override;
    GuideBaseTask* CurGuideTask() const override;

    void TriggerPlot(Configs::ViceControl viceControl, int parameter) override;

  private:
    // Returns whether the hints of one of the first levels ask for swipes up.
    bool AsksForSwipeUp() const;

    std::unique_ptr<LvGuideBase> curGuide_;  // the guide of the current match, or null
};
