// The old list of coaches, for which the server sends no data: it is always empty. In this system,
// the player puts coaches into three positions, like equipment. The coaches that the game uses are
// in coachs_data.h.
#pragma once

#include <map>
#include <vector>

#include "data/data_module.h"
#include "data/growth/upgrades.h"

// A coach that the player owns.
struct CoachData {
    int id = 0;
    int lv = 0;
    int star = 0;
};

class CoachList : public DataModule {
  public:
    std::map<int, CoachData> allMap;
    std::vector<int> newMap;     // new coaches that the player has not seen yet
    std::vector<int> recordMap;  // coaches for whom NeedShow() was called
    int PosReqFlag = -1;         // the selected position, 1 to 3; -1: none

    bool isIDInPosFlag(int id) const;
    bool isIDCurPosFlag(int id) const;
    // Returns the IDs of all coaches: first those in positions, then the others by falling quality.
    std::vector<int> GetShowList() const;
    void UseReq(int id);

    bool NeedShow(int id);  // returns true only in the first call for each coach
    void ClickNewMap(int id);
    bool HaveNew() const { return !newMap.empty(); }
    bool IsNew(int id) const;

    bool HaveFreeCoach() const;
    bool CanUpCoach() const { return CanUpCoach(1) || CanUpCoach(2) || CanUpCoach(3); }
    bool CanUpCoach(int position) const;
    bool CanIDUpgradeStronger(int id) const;
    UpgradeCheck CanUpgrade(int id) const;
    UpgradeCheck CanUpstar(int id) const;  // does not depend on the account level

    bool NeedRedPoint(RPLevel level, int id) const;
};
