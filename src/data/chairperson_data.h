// The challenges of the chairperson, which are open for a while now and then.
#pragma once

#include <optional>

#include "data/data_module.h"
#include "gameserver/share.pb.h"

namespace Battle {
class NotifychairpersonData;
}
namespace Configs {
struct ChallengeClubchairmanConf;
}

class ChairpersonData : public DataModule {
  public:
    void OnLogin() override;

    const std::optional<Share::Chairperson>& Chairperson() const { return chairpersonData_; }
    const Configs::ChallengeClubchairmanConf* ChallengeBean() const;
    static bool IsOpen();
    bool IsTargetPlot() const;  // one can be challenged now, so his story may be told
    void UpdataChairpersonData(const Share::Chairperson& chairperson);

  private:
    void OnNotify(const Battle::NotifychairpersonData& push);

    std::optional<Share::Chairperson> chairpersonData_;
};
