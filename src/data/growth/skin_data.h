// The clothes that the player owns, and which of them the character wears. The code calls clothes
// skins or fashion.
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
    std::vector<int> haveList;  // the IDs of owned clothes, the newest last
    std::vector<int> newList;   // new clothes that the player has not seen yet

    void OnLogin() override;
    void OnSnapshot(const Player::EnterMainViewRsp& snapshot) override;
    void RefreshFashionData(const Fashion::NotifyFashions& push);
    // Puts on all clothes in `skins` except the shoes. Where an ID is 0, the character keeps the
    // old piece.
    void WearSkins(const Share::PlayerFashion& skins);
    void EquipSkin(int skinId);
    void EquipOne(Part part, int fashionId);  // only changes the character in the lobby
    void UpdateEquippedSkin(Part part, int fashionId) { equippedSkins[part] = fashionId; }

    void SendPlayerFashion(int fashionId);
    void SendEquipFashionRequest(const Share::PlayerFashion& skins);

    int GetEquippedSkinId(Part part) const;  // returns -1 if nothing is worn
    std::map<Part, int> GetCurEquipedSkins() const { return equippedSkins; }
    const std::map<Part, int>& GenerateEquippedSkinList() const { return equippedSkins; }
    bool IsWearing(int fashionId) const;
    bool IsUnLocked(int fashionId) const;

    // Unlock clothes until the logout, without notifying the server. These clothes are stored
    // separately. For the clothes that the player really owns, use IsUnLocked().
    void UnlockFashion(int id);
    bool IsOwnSkin(int skinId) const { return allSkins_.contains(skinId); }
    // Always returns 0, because no clothes are unlocked by a score.
    int GetUnlockScore(int /*id*/) const { return 0; }

    void ClickNew(int id);
    bool IsPartHasNew(Part part) const;
    bool IsPartHasNew() const;
    // Returns the clothes of one kind, such as hair, in the order in which the panel shows them:
    // first the owned ones by falling ID, then the others by rising ID.
    std::vector<int> GetShowList(Part part) const;
    int GetSkinTotalProperty(int attribute) const;  // the sum over all owned clothes, worn or not

    static std::string GetSkinIcon(int id);
    // Returns the name for this kind of clothes, such as "hair".
    static std::string GetSkinName(int id);
    // Returns the name of this piece of clothing, which depends on the character's sex.
    static std::string GetDressName(int id);
    static ActorPart GetFashionPartByFashionId(int fashionId);
    static std::string GetSkinAssetPath(ActorPart part, const std::string& assetName);
    static std::string GetActorPartResourceSubPath(ActorPart part);
    static std::string GetHeadAssetPath();

  private:
    void Send(const Share::PlayerFashion& skins, std::function<void()> refused);
    void SetFashionRsp(const Fashion::SetFashionRsp& response);
    bool Add(int fashionId);  // returns false if the player already owned the piece

    std::set<int> allSkins_;
    Part reqPart_{};  // the kind of clothes that was changed last
};
