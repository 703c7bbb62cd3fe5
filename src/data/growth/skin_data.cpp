/*
 * Tracks which clothes the player owns and wears, and asks the server to change them. The snapshot
 * fills both lists, and later pushes add owned pieces and mark them as new. A change by
 * SendPlayerFashion() enters the piece in equippedSkins first, because the request is built from
 * that map. The server's answer then passes through WearSkins(), which updates the map, the
 * listeners and the character in the lobby. A refusal puts the previous ID back.
 */
#include "data/growth/skin_data.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/tables/fashion.h"
#include "core/events/dispatch.h"
#include "core/events/fashion_events.h"
#include "core/texts/tr.h"
#include "core/utils/ui_const.h"
#include "data/player_helper.h"
#include "engine/tasks/log.h"
#include "gameserver/fashion.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.pb.h"
#include "ui/framework/character_stage.h"
#include "ui/panels/messages.h"

using Configs::FashionPart;

namespace {

bool IsOf(FashionPart part, int id) {
    const Configs::Fashion* const row = FashionManager::Get(id);
    return row && row->Part == part;
}

}  // namespace

bool SkinData::Add(int fashionId) {
    // Keeps haveList free of duplicates. Otherwise, GetSkinTotalProperty() would count the
    // attributes of a piece twice.
    if (IsUnLocked(fashionId)) return false;
    haveList.push_back(fashionId);
    return true;
}

void SkinData::OnLogin() {
    ListenToServer(&SkinData::RefreshFashionData);
}

void SkinData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    if (snapshot.has_playerfashion()) WearSkins(snapshot.playerfashion());
    // Goes past newList, so what the player already owned at login is not marked as new. Nothing
    // is cleared before, so another snapshot can only add pieces.
    for (const Share::FashionData& fashion : snapshot.fashions()) Add(fashion.id());
}

void SkinData::RefreshFashionData(const Fashion::NotifyFashions& push) {
    for (const Share::FashionData& fashion : push.fashions()) {
        // A push may repeat pieces that the player owns. They get no new mark and no event.
        if (!Add(fashion.id())) continue;
        newList.push_back(fashion.id());
        Dispatch(EventsDef::ON_SKIN_NEW);
    }
}

void SkinData::WearSkins(const Share::PlayerFashion& skins) {
    for (const int id :
         {skins.hair(), skins.cloth(), skins.pants(), skins.face(), skins.accessory()})
        EquipSkin(id);
}

void SkinData::EquipSkin(int skinId) {
    const Configs::Fashion* const row = FashionManager::Get(skinId);
    // An ID without a row changes nothing, so the part keeps its old piece.
    if (!row) return;
    // The map comes before the event, so that listeners who ask for the worn piece get the new
    // one.
    equippedSkins[row->Part] = row->Id;
    Dispatch(EventsDef::ON_SKIN_WEAR, row->Part, row->Id);
    CharacterStage::Current().ChangeSkinPart(row->Id);
}

// Leaves equippedSkins alone, so a piece that is only tried on does not get into the next request
// of SendPlayerFashion().
void SkinData::EquipOne(FashionPart, int fashionId) {
    if (FashionManager::Get(fashionId)) CharacterStage::Current().ChangeSkinPart(fashionId);
}

void SkinData::SendPlayerFashion(int fashionId) {
    const Configs::Fashion* const row = FashionManager::Get(fashionId);
    if (!row)
        return engine::Log::Warning("Data", "fashion {} is not in the table Fashion", fashionId);
    // The response contains the whole outfit. SetFashionRsp() needs this to know which piece to
    // select.
    reqPart_ = row->Part;
    // Must be read before the next line overwrites it. If nothing was worn, this is -1, and
    // writing -1 back after a refusal reads the same as no entry.
    const int worn = GetEquippedSkinId(row->Part);
    // Must come before the request is filled from the map. If hair 12 replaces hair 7, the request
    // then has hair 12 and the other parts as they were. For shoes, this also is the update that
    // lasts, because WearSkins() skips them.
    UpdateEquippedSkin(row->Part, fashionId);
    Share::PlayerFashion skins;
    skins.set_face(GetEquippedSkinId(FashionPart::Face));
    skins.set_hair(GetEquippedSkinId(FashionPart::Hair));
    skins.set_cloth(GetEquippedSkinId(FashionPart::Cloth));
    skins.set_pants(GetEquippedSkinId(FashionPart::Pants));
    skins.set_accessory(GetEquippedSkinId(FashionPart::Accessory));
    skins.set_shoes(GetEquippedSkinId(FashionPart::Shoes));
    // After a refusal, restores the previous piece. Otherwise, the next request would contain the
    // refused piece.
    Send(skins, [this, part = row->Part, worn] { UpdateEquippedSkin(part, worn); });
}

void SkinData::SendEquipFashionRequest(const Share::PlayerFashion& skins) {
    // Nothing was changed in advance here, so there is nothing to restore after a refusal.
    Send(skins, [] {});
}

void SkinData::Send(const Share::PlayerFashion& skins, std::function<void()> refused) {
    Ask(
        Server().Fashion().SetFashion(skins),
        [this](const Fashion::SetFashionRsp& response) { SetFashionRsp(response); },
        [refused = std::move(refused)](const Refusal& refusal) {
            // Runs first, so that the map is correct again before the player reads about the
            // refusal.
            refused();
            if (!refusal.isRepeated) engine::Log::Warning("Data", "装备皮肤失败");
            refusal.InformPlayer();
        });
}

void SkinData::SetFashionRsp(const Fashion::SetFashionRsp& response) {
    UITips::Show("已穿戴");
    const Share::PlayerFashion& skins = response.data();
    // Comes before the selection, so that listeners of ON_SKIN_SELECT find the new outfit in
    // place.
    WearSkins(skins);
    const auto select = [](int id) { Dispatch(EventsDef::ON_SKIN_SELECT, id); };
    // Picks the one ID to select out of the whole outfit. After a change of face or accessory, no
    // selection is sent.
    switch (reqPart_) {
        case FashionPart::Hair:
            return select(skins.hair());
        case FashionPart::Cloth:
            return select(skins.cloth());
        case FashionPart::Pants:
            return select(skins.pants());
        case FashionPart::Shoes:
            return select(skins.shoes());
        default:
            return;
    }
}

int SkinData::GetEquippedSkinId(FashionPart part) const {
    const auto found = equippedSkins.find(part);
    return found == equippedSkins.end() ? -1 : found->second;
}

bool SkinData::IsWearing(int fashionId) const {
    return std::ranges::any_of(equippedSkins,
                               [&](const auto& worn) { return worn.second == fashionId; });
}

bool SkinData::IsUnLocked(int fashionId) const {
    return std::ranges::find(haveList, fashionId) != haveList.end();
}

void SkinData::UnlockFashion(int id) {
    // Stays out of haveList, so GetShowList() still lists the piece among those not owned, and it
    // adds nothing to GetSkinTotalProperty().
    allSkins_.insert(id);
    if (const Configs::Fashion* const row = FashionManager::Get(id))
        Dispatch(EventsDef::ON_SKIN_WEAR, row->Part, id);
}

void SkinData::ClickNew(int id) {
    // Only the first click on a new piece sends the event, because the ID is gone afterwards.
    if (std::erase(newList, id) > 0) Dispatch(EventsDef::ON_SKIN_CLICK_NEW);
}

bool SkinData::IsPartHasNew(FashionPart part) const {
    return std::ranges::any_of(newList, [&](int id) { return IsOf(part, id); });
}

bool SkinData::IsPartHasNew() const {
    using enum FashionPart;
    // Faces and accessories don't count here. A new kind of clothes must be added by hand.
    return IsPartHasNew(Hair) || IsPartHasNew(Cloth) || IsPartHasNew(Pants) || IsPartHasNew(Shoes);
}

std::vector<int> SkinData::GetShowList(FashionPart part) const {
    std::vector<int> list, others;
    for (const Configs::Fashion* row : FashionManager::ManyByPart(part))
        (IsUnLocked(row->Id) ? list : others).push_back(row->Id);
    // With 3 and 8 owned, and 2 and 5 not, the result is 8, 3, 2, 5.
    std::ranges::sort(list, std::ranges::greater());
    std::ranges::sort(others);
    list.insert(list.end(), others.begin(), others.end());
    return list;
}

int SkinData::GetSkinTotalProperty(int attribute) const {
    int sum = 0;
    for (const int id : haveList) {
        const Configs::Fashion* const row = FashionManager::Get(id);
        // AttrType and AttrNum belong together by index. The loop ends with the shorter one, and
        // is skipped if the ID has no row.
        for (std::size_t i = 0; row && i < row->AttrType.size() && i < row->AttrNum.size(); ++i)
            if (row->AttrType[i] == attribute) sum += row->AttrNum[i];
    }
    return sum;
}

std::string SkinData::GetSkinIcon(int id) {
    // The suffix depends on the character's sex: skin 105 gives skin_105_1.png for a female
    // character and skin_105_2.png otherwise.
    return fmt::format("{}/ui_textures/ui_skin/skin_{}{}.png", UIConst::TEXTURE_ROOT, id,
                       PlayerHelper::IsPlayerFemaleSex() ? "_1" : "_2");
}

std::string SkinData::GetDressName(int id) {
    const Configs::Fashion* const row = FashionManager::Get(id);
    if (!row) return "";
    return PlayerHelper::IsPlayerFemaleSex() ? row->Name : row->NameMale;
}

std::string SkinData::GetSkinName(int id) {
    const Configs::Fashion* const row = FashionManager::Get(id);
    switch (row ? row->Part : FashionPart{}) {
        case FashionPart::Hair:
            return TR::Value("part_hair");
        case FashionPart::Cloth:
            return TR::Value("part_cloth");
        case FashionPart::Pants:
            return TR::Value("part_pants");
        case FashionPart::Shoes:
            return TR::Value("part_shoes");
        case FashionPart::Face:
            return TR::Value("part_face");
        case FashionPart::Accessory:
            return TR::Value("part_accessory");
        default:
            return {};
    }
}

ActorPart SkinData::GetFashionPartByFashionId(int fashionId) {
    const Configs::Fashion* const row = FashionManager::Get(fashionId);
    return row ? ConvertFashionPartToActorPart(row->Part) : ActorPart::None;
}

std::string SkinData::GetSkinAssetPath(ActorPart part, const std::string& assetName) {
    if (assetName.empty()) return {};
    // The asset name is both folder and file: hair "a" is at actor/Hair/a/a.prefab below the root.
    return fmt::format("{0}/actor/{1}/{2}/{2}.prefab", UIConst::PREFEB_ROOT,
                       GetActorPartResourceSubPath(part), assetName);
}

std::string SkinData::GetActorPartResourceSubPath(ActorPart part) {
    switch (part) {
        case ActorPart::Cloth:
            return "Cloth";
        case ActorPart::Face:
            return "Face";
        case ActorPart::Hair:
            return "Hair";
        case ActorPart::Shoes:
            return "Shoes";
        case ActorPart::Bottom:
            return "Bottom";
        case ActorPart::Racket:
            return "Prop/RacketHead";
        default:
            return {};
    }
}

std::string SkinData::GetHeadAssetPath() {
    return UIConst::PREFEB_ROOT + "/actor/Head/mdl_Head_01/mdl_Head_01.prefab";
}
