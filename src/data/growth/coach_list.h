// The coaches by position: those who are worn as equipment, and a list of their own that the server
// does not fill any more. Today's coaches stand in slots, see coachs_data.h.
#pragma once

#include <map>
#include <vector>

#include "data/data_module.h"
#include "data/growth/upgrades.h"
#include "gameserver/share.pb.h"

class CoachList : public DataModule {
  public:
    std::map<int, Share::CoachData> allMap;
    std::vector<int> newMap;     // not seen yet
    std::vector<int> recordMap;  // that were asked about by NeedShow
    int PosReqFlag = -1;         // the position that is chosen, 1 to 3, or none

    bool isIDInPosFlag(int id) const;
    bool isIDCurPosFlag(int id) const;
    // Those in positions, then the others by falling quality.
    std::vector<int> GetShowList() const;
    void UseReq(int id);

    bool NeedShow(int id);  // the first time
    void ClickNewMap(int id);
    bool HaveNew() const { return !newMap.empty(); }
    bool IsNew(int id) const;

    bool HaveFreeCoach() const;
    bool CanUpCoach() const { return CanUpCoach(1) || CanUpCoach(2) || CanUpCoach(3); }
    bool CanUpCoach(int position) const;
    bool CanIDUpgradeStronger(int id) const;
    UpgradeCheck CanUpgrade(int id) const;
    UpgradeCheck CanUpstar(int id) const;  // the account level does not count

    bool NeedRedPoint(RPLevel level, int id) const;
};
