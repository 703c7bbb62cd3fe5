/*
 * Keeps the client's copy of the owned and worn equipment and updates it from the login snapshot,
 * from server pushes and from answers to requests. Requests change nothing locally until the
 * server has answered. Each update writes the maps first and then dispatches events, so that
 * listeners read the new state. The red dots depend on both maps and on the player's items, and
 * are recomputed through EquipHelper.
 */
#include "data/growth/equips_data.h"

#include <fmt/format.h>

#include "config/tables/coach.h"
#include "config/tables/consumable.h"
#include "config/tables/equip_1.h"
#include "config/tables/equip_upstar_1.h"
#include "core/events/coach_events.h"
#include "core/events/dispatch.h"
#include "core/events/equip_events.h"
#include "core/events/fashion_events.h"
#include "core/events/player_events.h"
#include "core/texts/language_client_manager.h"
#include "data/growth/equip_helper.h"
#include "engine/tasks/log.h"
#include "gameserver/equip.h"
#include "gameserver/equip.pb.h"
#include "gameserver/player.pb.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"

using Configs::EquipPart;
using engine::Log;

// The values must follow the order of the fields in EquipData. All are integers, so the compiler
// would not notice a swap.
static EquipData FromServer(const Share::EquipData& equip) {
    return {equip.id(), equip.lv(), equip.star()};
}

void EquipsData::OnLogin() {
    ListenToServer(&EquipsData::OnNotifyPlayerEquip);
    ListenToServer(&EquipsData::OnNotifyEquip);
    // A changed item count can make an upgrade affordable, which affects the red dots.
    Events().Register(EventsDef::ON_SYNC_ITEM_COUNT, this, &EquipsData::RefreshRedDot);
}

// Writes to the map directly instead of through RefreshEquipMap, so that the red dots are computed
// once and not for every piece.
void EquipsData::OnSnapshot(const Player::EnterMainViewRsp& snapshot) {
    for (const Share::EquipData& equip : snapshot.equips())
        allEquipMap[equip.id()] = FromServer(equip);
    RefreshRedDot();
    if (snapshot.has_playerequip()) Wear(snapshot.playerequip());
}

// WearEquip finds the slot of a piece from its table row, so the order of these IDs does not
// select the slot. Coaches need an explicit position. A field that is 0 leaves its slot as it was.
void EquipsData::Wear(const Share::PlayerEquip& worn) {
    for (const int id : {worn.racket(), worn.shoes(), worn.bottle(), worn.powder(),
                         worn.wristband(), worn.grip(), worn.ability(), worn.food(), worn.juice()})
        WearEquip(id);
    WearCoach(worn.coach1(), EquipPart::Coach1);
    Dispatch(EventsDef::ON_EQUIP_RP_CHECK);
    WearCoach(worn.coach2(), EquipPart::Coach2);
    WearCoach(worn.coach3(), EquipPart::Coach3);
}

void EquipsData::OnNotifyPlayerEquip(const Equip::NotifyPlayerEquip& push) {
    if (push.has_equipdata()) Wear(push.equipdata());
    Dispatch(EventsDef::ON_COACH_POS_CHANGE_REFRESH);
}

// Stores all pieces before the first event, so a listener that looks at another piece of the same
// push does not see its old level.
void EquipsData::OnNotifyEquip(const Equip::NotifyEquips& push) {
    for (const Share::EquipData& equip : push.equips()) RefreshEquipMap(FromServer(equip));
    for (const Share::EquipData& equip : push.equips()) {
        Dispatch(EventsDef::ON_SKIN_SELECT_RACKET, equip.id());
        Dispatch(EventsDef::ON_EQUIP_DATA_UPDATE, equip.id());
    }
}

// Replaces the whole entry, so the caller must fill in the star as well as the level.
void EquipsData::RefreshEquipMap(const EquipData& equip) {
    allEquipMap[equip.id] = equip;
    RefreshRedDot();
}

// The first pass resets seen marks where a better piece can be upgraded. The second marks a slot
// as unread whenever a better piece is owned, whether or not the player can upgrade it. These four
// slots are the ones for which EquipHelper has preference keys.
void EquipsData::RefreshRedDot() {
    constexpr EquipPart Parts[] = {EquipPart::Shoes, EquipPart::Racket, EquipPart::Bottle,
                                   EquipPart::ProteinPowder};
    for (const EquipPart part : Parts) EquipHelper::CheckAndResetQualityRedDot(part);
    for (const EquipPart part : Parts)
        if (EquipHelper::HasBetterQualityEquipByPart(part))
            EquipHelper::SetQualityRedDotUnReadDataByPart(part);
}

void EquipsData::WearEquip(int equipId) {
    if (equipId == 0) return;
    const Configs::Equip1* const row = Equip1Manager::Get(equipId);
    if (!row && !ConsumableManager::Get(equipId))  // drinks are in the table Consumable
        return Log::Warning(
            "Data", "worn equipment {} is neither in the table Equip1 nor in Consumable", equipId);
    const EquipPart part = row ? row->Part : EquipPart::Juice;
    // An ID that is in neither table does not get here, so the slot keeps its previous piece.
    equipMap[part] = equipId;
    // Only bottles and protein powders count as consumables here. A drink, in the slot Juice,
    // takes the other branch and sends ON_EQUIP_WEAR.
    if (EquipHelper::IsConsumable(part)) {
        Dispatch(EventsDef::ON_CONSUME_WEAR, part);
        Dispatch(EventsDef::ON_CONSUME_REFRESH_STATE);
    } else {
        Dispatch(EventsDef::ON_EQUIP_WEAR, part);
    }
}

void EquipsData::WearCoach(int id, EquipPart position) {
    if (id == 0) return;
    // The position number relies on the coach slots having consecutive enum values: Coach2 -
    // Coach1 + 1 gives 2.
    Log::Info("Coach", "已装备教练位置 Coach{} ID {}",
              static_cast<int>(position) - static_cast<int>(EquipPart::Coach1) + 1, id);
    // An unknown coach is stored as -1, the value that GetCurEquipId also returns for an empty
    // slot. GenEquipList leaves it out.
    const int worn = CoachManager::Get(id) ? id : -1;
    equipMap[position] = worn;
    Dispatch(EventsDef::ON_COACH_POS_CHANGE);
    Dispatch(EventsDef::ON_COACH_REFRESH_ID, worn);
}

void EquipsData::WearEquipReq(int equipId) {
    Ask(
        Server().Equip().WearEquip(equipId),
        [this](const Equip::WearEquipRsp& response) {
            const int id = response.equipid();
            // Uses the ID from the answer, not the requested one. This must come before
            // RefreshRedDot, which compares the owned pieces with the worn one.
            WearEquip(id);
            RefreshRedDot();
            Dispatch(EventsDef::ON_EQUIP_RP_CHECK);
            // Drinks have no row in Equip1, so no message appears for them here.
            if (const Configs::Equip1* const row = Equip1Manager::Get(id))
                UITips::Show(row->Name + "已装备！");
            Dispatch(EventsDef::ON_SKIN_SELECT_RACKET, id);
        },
        LogAndInform("WearEquipRsp 警报警报"));
}

// Checks locally first, so that a hopeless request is not sent and the player learns whether the
// level or the material is the obstacle.
void EquipsData::UpgradeEquipLevelReq(int equipId) {
    const UpgradeCheck check = EquipHelper::CanUpgrade(equipId);
    if (!check) return UITips::Show(check.levelEnough ? "升级材料不足" : "等级已达到角色等级");
    Ask(
        Server().Equip().UpgradeEquipLevel(equipId),
        [this](const Equip::UpgradeEquipLevelRsp& response) {
            const int id = response.equip().id(), level = response.equip().lv();
            RefreshEquipMap(FromServer(response.equip()));
            // The answer holds the new level, so level 5 is shown as a step from 4 to 5. Both
            // numbers are copied into the callback, which then does not depend on the response.
            UIEquipObtain::Open(
                [id, level] { UIEquipObtain::ShowEquipUpgrade(id, level - 1, level); });
            Dispatch(EventsDef::ON_EQUIP_UPGRADE, id);
            Dispatch(EventsDef::ON_EQUIP_RACKET_SHOW_REFRESH, id);
            Dispatch(EventsDef::ON_EQUIP_RP_CHECK);
        },
        LogAndInform("UpgradeEquipLevelRsp 警报警报"));
}

int EquipsData::GetCurEquipId(EquipPart part) const {
    const auto found = equipMap.find(part);
    return found == equipMap.end() ? -1 : found->second;
}

// The IDs come in the order of the slots, and include coaches and the worn drink.
std::vector<int> EquipsData::GenEquipList() const {
    std::vector<int> list;
    for (const auto& [part, id] : equipMap)
        if (id >= 1) list.push_back(id);
    return list;
}

// The pointer leads into the map. It stays valid when other pieces are added, and shows the new
// values after RefreshEquipMap replaces this entry.
const EquipData* EquipsData::GetEquipData(int equipId) const {
    const auto found = allEquipMap.find(equipId);
    return found == allEquipMap.end() ? nullptr : &found->second;
}

// A piece that is not owned counts as level 1, so its costs and power are those of the first
// level.
int EquipsData::GetEquipLevel(int equipId) const {
    const EquipData* const equip = GetEquipData(equipId);
    return equip ? equip->lv : 1;
}

int EquipsData::GetEquipStar(int equipId) const {
    const EquipData* const equip = GetEquipData(equipId);
    return equip ? equip->star : 0;
}

// Needs two rows: the one of the current star, which holds the price, and the one of the next
// star, which proves that there is one. At star 2, row 2 gives the material and row 3 must exist.
bool EquipsData::canEquipEvolve(int equipId) const {
    if (!Equip1Manager::Get(equipId)) return false;
    const int star = GetEquipStar(equipId);
    const Configs::EquipUpstar1* const row = EquipUpstar1Manager::GetByEidStar(equipId, star);
    if (row && EquipUpstar1Manager::GetByEidStar(equipId, star + 1))
        return row->MaterialId == 0 || PlayerHas(row->MaterialId, row->MaterialNum);
    Log::Info("EquipsData", "ID:{} LV:{} 装备星级配置或下一星级配置不存在！", equipId, star);
    return false;
}

std::string EquipsData::GetPropText(Configs::Attribute attribute) {
    using enum Configs::Attribute;
    // Built once, on the first call. It holds text keys and not texts, which are fetched on each
    // call. Move and reaction share their key with their ratio variants.
    static const std::map<Configs::Attribute, std::string> keys{
        {AttributePower, "attribute_power"},
        {AttributeCrit, "attribute_crit"},
        {AttributeEdmg, "attribute_edmg"},
        {AttributeAccuracy, "attribute_accuracy"},
        {AttributeRepel, "attribute_repel"},
        {AttributeStamina, "attribute_stamina"},
        {AttributeEndurance, "attribute_endurance"},
        {AttributeStaminaRestore, "attribute_stamina_restore"},
        {AttributeMove, "attribute_move_1"},
        {AttributeCritResist, "attribute_crit_resist"},
        {AttributeEdmgResist, "attribute_edmg_resist"},
        {AttributeRepelResist, "attribute_repel_resist"},
        {AttributeAccuracyResist, "attribute_accuracy_resist"},
        {AttributeReaction, "attribute_reaction_1"},
        {AttributeHighBall, "attribute_high_ball"},
        {AttributeDropBall, "attribute_drop_ball"},
        {AttributeSmashBall, "attribute_smash_ball"},
        {AttributeMoveRatio, "attribute_move_1"},
        {AttributeReactionRatio, "attribute_reaction_1"},
    };
    const auto found = keys.find(attribute);
    return found == keys.end() ? "" : LanguageClientManager::GetInstance().GetText(found->second);
}

// The 0 in the name is fixed, not padding: index 3 gives icon_start_03.png.
std::string EquipsData::GetEquipStarPath(int starIndex) {
    return fmt::format("{}/ui_textures/uiequip_tex/uiequip/icon_start_0{}.png",
                       UIConst::TEXTURE_ROOT, starIndex);
}
