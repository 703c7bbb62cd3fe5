// The player's outfits: what he owns, and what his character wears.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "config/tables/enums.h"
#include "data/data_module.h"
#include "match/actors/actor_part.h"

namespace Fashion {
class NotifyFashions;
class SetFashionRsp;
}  // namespace Fashion
namespace Share {
class PlayerFashion;
}

class SkinData : public DataModule {
  public:
    using Part = Configs::FashionPart;

    std::map<Part, int> equippedSkins;
    std::vector<int> haveList;  // in the order in which he got them
    std::vector<int> newList;   // not seen yet

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshFashionData(const Fashion::NotifyFashions& push);
    // All but the shoes; 0 leaves a part as it is.
    void WearSkins(const Share::PlayerFashion& skins);
    void EquipSkin(int skinId);
    void EquipOne(Part part, int fashionId);  // only tried on, on the lobby's stage
    void UpdateEquippedSkin(Part part, int fashionId) { equippedSkins[part] = fashionId; }

    void SendPlayerFashion(int fashionId);
    void SendEquipFashionRequest(const Share::PlayerFashion& skins);

    int GetEquippedSkinId(Part part) const;  // -1: none
    std::map<Part, int> GetCurEquipedSkins() const { return equippedSkins; }
    const std::map<Part, int>& GenerateEquippedSkinList() const { return equippedSkins; }
    bool IsWearing(int fashionId) const;
    bool IsUnLocked(int fashionId) const;

    // Outfits that this device unlocks without the server. IsUnLocked tells of those that the
    // player owns.
    void UnlockFashion(int id);
    bool IsOwnSkin(int skinId) const { return allSkins_.contains(skinId); }
    int GetUnlockScore(int /*id*/) const { return 0; }  // nothing is unlocked by a score

    void ClickNew(int id);
    bool IsPartHasNew(Part part) const;
    bool IsPartHasNew() const;
    // His own, the latest rows first, then what he could get.
    std::vector<int> GetShowList(Part part) const;
    int GetSkinTotalProperty(int attribute) const;  // what he owns counts, worn or not

    static std::string GetSkinIcon(int id);
    static std::string GetSkinName(int id);   // that of its part
    static std::string GetDressName(int id);  // its own, hers or his
    static ActorPart GetFashionPartByFashionId(int fashionId);
    static std::string GetSkinAssetPath(ActorPart part, const std::string& assetName);
    static std::string GetActorPartResourceSubPath(ActorPart part);
    static std::string GetHeadAssetPath();

  private:
    void Send(const Share::PlayerFashion& skins, std::function<void()> refused);
    void SetFashionRsp(const Fashion::SetFashionRsp& answer);
    bool Add(int fashionId);  // whether he did not own it

    std::set<int> allSkins_;
    Part reqPart_{};  // that was changed last
};
