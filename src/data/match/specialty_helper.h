// The drills, in which a machine throws shuttles to the player: the player's progress in each kind
// of drill, the number of free drills today, and the start and the end of a drill.
//
//   SpecialtyHelper::Instance().OpenUISpecialty();
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/data_module.h"
#include "data/match/match_request.h"
#include "data/match/result_sender.h"
#include "data/rewards/reward_item.h"
#include "match/rally/game_statistics.h"

namespace Configs {
struct SpecializedTrainingConf;
}
namespace Guide {
class EndTutorialLevelReq;
class EndTutorialLevelRsp;
class OpenTutorialLevelViewRsp;
}  // namespace Guide
namespace Share {
enum ConsumptionType : int;
class TutorialLevel;
}  // namespace Share
struct MatchReport;

class SpecialtyHelper : public DataModule {
  public:
    static constexpr int ShopId = 17;

    SpecialtyHelper();
    ~SpecialtyHelper() override;
    static SpecialtyHelper& Instance();

    // Requests the player's progress, then opens the panel.
    void OpenUISpecialty();
    // Requests the progress again, because a new day has begun while the panel is open. Calls
    // `onResponse` if the request succeeds.
    void RefreshForNewDay(std::function<void()> onResponse);
    const Guide::OpenTutorialLevelViewRsp& ServerData() const { return *openTutorialLevelViewRsp_; }

    int GetFreeNum(int type) const;  // returns how many free drills of this kind are left today
    static std::int64_t TrainingVoucherNum();
    int LevelTypeNum() const;
    static std::vector<const Configs::SpecializedTrainingConf*> GetLevelConfigs(int type);
    bool GetLevelIsLock(int levelId) const;
    int GetLevelStar(int levelId) const;
    // Returns how far the player is between the first star (0) and the last star (1).
    float GetFinishNumProgress(int levelId) const;

    int spacialtyId = 0;                    // the ID of the current drill
    int hitNum = 0;                         // shuttles that hit their target in the last drill
    LostBy missedMostBy = LostBy::Nothing;  // why most shuttles of the last drill have not scored
    std::vector<RewardItem> reward;         // the reward for the last drill
    void StarTutorLevel(int levelId, Share::ConsumptionType typ);
    void EndSpecialty(const MatchReport& report);
    // Called if the drill can't be played, for example because its court can't be loaded.
    void CancelSpecialty() const { results_.SendUnplayed(); }
    // Called by BattleLvData, because this object is not in the list of PlayerDatas.
    void OnSnapshot(const Player::EnterMainViewRsp&) override { results_.OnSnapshot(); }
    // Completes several drills at once, without playing them.
    void QuickBattle(int levelId, Share::ConsumptionType typ, int n,
                     std::function<void()> onComplete = {});
    void OpenShopView() const;

  private:
    struct DrillProgress {
        const Configs::SpecializedTrainingConf* level = nullptr;
        // The player's progress in this kind of drill. Null if the server has sent none.
        const Share::TutorialLevel* progress = nullptr;
    };
    DrillProgress Find(int levelId) const;
    engine::Task<> RequestDrill(int levelId, Share::ConsumptionType typ, MatchRequestPtr request);

    const std::unique_ptr<Guide::OpenTutorialLevelViewRsp> openTutorialLevelViewRsp_;
    ResultSender<Guide::EndTutorialLevelReq, Guide::EndTutorialLevelRsp> results_{
        MatchMode::Training, [](const auto&) {}};
};
