// The player's account: name, avatar and title, the features that the account level unlocks, and
// the progress in the tutorial of the lobby. Also requests the snapshot with the player's complete
// state, from which all modules start, and handles the notifications about rewards, power and red
// dots.
//
//   Datas().userData->IsOpenFunction(Configs::FunctionMark::Shop);
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"
#include "engine/scene/math.h"
#include "engine/tasks/task.h"

namespace CommonProtocol::Commonshare {
class AvatarData;
class TitleData;
}  // namespace CommonProtocol::Commonshare
namespace Configs {
struct Title;
}
namespace Player {
class NotifyPower;
class NotifyRedPoint;
class NotifyReward;
class SeasonData;
}  // namespace Player
namespace Share {
class RegionData;
}
namespace System {
class BulletinData;
}

class UserInfoCreator;

struct PlayerInfo {
    std::string nickName;
    std::string avatarUrl;
};

class UserDatas : public DataModule {
  public:
    using AvatarData = CommonProtocol::Commonshare::AvatarData;
    using TitleData = CommonProtocol::Commonshare::TitleData;
    using Done = std::function<void()>;

    UserDatas();
    ~UserDatas() override;

    std::int64_t pid = 0;
    std::string nickName = "匿名玩家";
    std::string avatarUrl;
    int modifyNickNameTimes = 0;
    int sexType = 0;  // 0: female, 1: male, otherwise not chosen yet
    // Null until the server has sent them.
    std::unique_ptr<Share::RegionData> regionData;
    std::unique_ptr<AvatarData> avatarData;
    std::unique_ptr<TitleData> titleData;
    std::unique_ptr<TitleData> rankTitleData;
    std::unique_ptr<Player::SeasonData> seasonData;
    const Configs::Title* rankTitle = nullptr;  // always null, so the lobby shows no rank title
    int accountLevel = 0;
    std::int64_t accountexp = -1;  // -1: unknown
    std::int64_t powerCount = 0;
    // Returns whether this much additional power clearly helps the player: at least 3 % more.
    bool IsMuchPower(float power) const {
        return power > 0 && power >= 0.03f * static_cast<float>(powerCount);
    }
    int initCoachId = 0;
    std::int64_t registerTime = 0;  // seconds since 1970
    int curGuideId = -1;            // the ID of the lobby's next guide
    bool isGuideFinish = false;
    // The IDs of the guides that belong to each save point. The progress in the guides is only
    // saved when the last guide of a save point is completed.
    std::map<int, std::vector<int>> guidePointMaxId;
    bool isGetTiktokReward = false, isGetBilibiliEntryReward = false,
         isGetBilibiliDesktopReward = false;
    bool isCanGetReward = false;
    bool hasEnterView = false;  // the server has sent the player's data
    int opponentPlayerScore = 0;
    int battleLevel = 0;  // the last story level won; set by BattleLvData
    std::vector<System::BulletinData> listBulletin;
    std::shared_ptr<UserInfoCreator> userInfoCreator;  // creates names and avatars for opponents
    static inline bool willEnterView = false;          // always false and never read

    // The positions at which reward animations of the lobby start and end, in world coordinates.
    engine::Vector3 playBtnPos, trophyPos, goldPos, diamondPos, expPos, equipPos, skinPos;

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void EnterMainViewReq();
    void EnterMainViewRsp(const Player::EnterMainViewRsp& snapshot);
    // Calls the function when the server has sent the player's data after the login, or immediately
    // if it has already sent them. Only one function can wait: a second one replaces it.
    void AddLoginEndCallBack(Done callBack);
    // Requests an opponent for a duel, who becomes the current opponent. Returns false if the
    // server refuses or does not respond.
    engine::Task<bool> StartBattleReq(int matchType);

    UserInfoCreator& GetNameMgr();
    static std::string GetAvatarUrl(int avatarId);
    static std::string GenFakeAvatarUrl();

    void SetAccountLevel();
    static int GetAccountLevel(std::int64_t exp);
    // Return whether the player has unlocked a feature. If not, `tips` receives a text that tells
    // the player what is missing.
    bool IsOpenFunctionByLv(Configs::FunctionMark function, std::string& tips) const;
    static bool IsOpenFunctionByBattleLv(Configs::FunctionMark function, std::string& tips);
    bool IsOpenFunction(Configs::FunctionMark function, std::string& tips) const;
    bool IsOpenFunction(Configs::FunctionMark function) const;
    // Returns whether the player has unlocked a feature. If not, shows the player what is missing.
    bool IsOpenOrShowHint(Configs::FunctionMark function) const;
    static std::string GetOpenIcon(Configs::FunctionMark function);
    // Returns the number of days since the registration. The day of the registration is day 1.
    int RegisterDay() const;

    void UpdateUserInfo(const std::string& nickName, const std::string& avatarUrl, bool isInit);
    void SyncWxUserInfo(const std::string& nickName, const std::string& avatar);
    void GetUserInfo(const std::function<void(const PlayerInfo&)>& callback) const;
    void ModifyNickNameReq(const std::string& name);
    void ReqSelectSex(int sexType);

    void SetTitle(const TitleData& title);
    bool CheckTitleOld() const;  // returns whether there is no rank title, or it has expired
    // Set the title and the avatar that the player wears. When they expire, default ones replace
    // them.
    void SetTitleData(const TitleData& title);
    void SetAvatarData(const AvatarData& avatar);

    void CancelSetTitleData() { titleExpiry_.reset(); }
    void CancelSetAvatarData() { avatarExpiry_.reset(); }
    // Request titles and avatars from the server. They throw an exception if the server refuses or
    // does not respond in time.
    engine::Task<int> SetTitleRsp(int titleId);
    engine::Task<int> SetAvatarRsp(int avatarId);
    static engine::Task<std::vector<TitleData>> GetTitlesReq();
    static engine::Task<std::vector<AvatarData>> GetAvatarsReq();

    void Bulletin(Done call);
    void LatestBulletin();

    static int GetCurGuideId(int id) { return id == 0 ? 1001 : id + 1; }
    void SetGuideReq(int guideId, bool isGuideFinish);
    // Called when the player has completed a guide. Notifies the server only if this is the last
    // guide of its save point, because the progress is only saved there.
    void SavePoint(int guideId);
    int GetSavePoint(int guideId) const;  // returns -1 if the guide has no save point

  private:
    void OnNotifyReward(const Player::NotifyReward& push);
    void OnNotifyPower(const Player::NotifyPower& push);
    void OnNotifyRedPoint(const Player::NotifyRedPoint& push);

    void GroupGuidesBySavePoint();

    std::unique_ptr<engine::CancellationSource> titleExpiry_, avatarExpiry_;
    Done onLoginEndCallBack_;
};
