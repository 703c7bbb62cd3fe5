// Rules for the player: the snapshot after the login, the profile, the bag, stamina and outfits.
#include <algorithm>

#include "config/player_name.h"
#include "config/tables/item_conf.h"
#include "config/tables/normal_const_parameter.h"
#include "config/tables/tower_conf.h"
#include "engine/files/digest.h"
#include "gameserver/bag.pb.h"
#include "gameserver/battle.pb.h"
#include "gameserver/coach.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/external.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

using CommonProtocol::Commonshare::AvatarData;
using CommonProtocol::Commonshare::TitleData;

// Sends the offers that are not in the snapshot: the gift for new players now, and the daily
// sign-in with the next call of NotifyChanges().
void SendDailyOffers(PlayerAccount& account) {
    account.isSignInSent = false;
    if (!HasClaimedGift(account)) SendGift(account);
}

// Replaces a title or avatar that has expired with the one with id 1, which never expires.
template <class Record>
void ReplaceIfExpired(const google::protobuf::RepeatedPtrField<Record>& owned, Record& worn,
                      int (Record::*idOf)() const, void (Record::*setId)(int)) {
    const auto found = std::ranges::find(owned, (worn.*idOf)(), idOf);
    const bool isValid = found != owned.end() && !HasExpired(*found);
    if (!isValid) (worn.*setId)(1);
    worn.set_expireat(isValid ? found->expireat() : 0);
}

// Corrects numbers of an edited account with which the player could not go on.
void CorrectProgress(Player::EnterMainViewRsp& player) {
    // The next chapter opens some days after the registration.
    player.set_registtime(std::min(player.registtime(), ServerTime()));
    // If the player has won the last floor of the tower, this is the number after it. The client
    // does not know higher ones.
    const auto floors = Rows<TowerConfManager>();
    player.set_tower(std::min(player.tower(), floors[floors.size() - 1]->LayerId + 1));
}

Code EnterMainView(PlayerAccount& account, const Player::EnterMainViewReq&,
                   Player::EnterMainViewRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    if (player.registtime() == 0) player.set_registtime(ServerTime());
    CorrectProgress(player);
    ReplaceIfExpired(account.State<Bag::GetTitlesRsp>().titles(), *player.mutable_title(),
                     &TitleData::title, &TitleData::set_title);
    ReplaceIfExpired(account.State<Bag::GetAvatarsRsp>().avatars(), *player.mutable_avatar(),
                     &AvatarData::avatarid, &AvatarData::set_avatarid);
    account.RestoreStamina();
    GiveKeepsakes(account);
    account.UpdatePower();
    UpdateStories(account);
    // The waiting notifications are dropped, because the snapshot already contains the changes that
    // they report. It does not contain the main mission, the red dots and the daily offers, so
    // these are sent again.
    account.notifications.clear();
    account.sentLeadMission.clear();
    account.sentRedPoints.clear();
    SendDailyOffers(account);
    response = player;
    return SUCCESS;
}

// Equips a title or avatar, if the player owns it and it has not expired.
template <class Record>
Code Wear(google::protobuf::RepeatedPtrField<Record>& owned, int id, int (Record::*idOf)() const,
          Record& worn, Record& response) {
    const auto found = std::ranges::find(owned, id, idOf);
    if (found == owned.end() || HasExpired(*found)) return MISS_DATA;
    found->set_isnew(false);
    worn = response = *found;
    return SUCCESS;
}

Code SetTitle(PlayerAccount& account, const Player::SetTitleReq& request,
              Player::SetTitleRsp& response) {
    return Wear(*account.State<Bag::GetTitlesRsp>().mutable_titles(), request.titleid(),
                &TitleData::title, *account.Snapshot().mutable_title(), *response.mutable_title());
}

Code SetAvatar(PlayerAccount& account, const Player::SetAvatarReq& request,
               Player::SetAvatarRsp& response) {
    return Wear(*account.State<Bag::GetAvatarsRsp>().mutable_avatars(), request.avatarid(),
                &AvatarData::avatarid, *account.Snapshot().mutable_avatar(),
                *response.mutable_avatar());
}

// Returns the titles or avatars. After this, they are no longer marked as new.
template <class Response, class Record>
void ListAndMarkSeen(PlayerAccount& account, Response& response,
                     google::protobuf::RepeatedPtrField<Record>* (Response::*records)()) {
    Response& state = account.State<Response>();
    response = state;
    for (Record& record : *(state.*records)()) record.set_isnew(false);
}

Code GetTitles(PlayerAccount& account, const Bag::GetTitlesReq&, Bag::GetTitlesRsp& response) {
    ListAndMarkSeen(account, response, &Bag::GetTitlesRsp::mutable_titles);
    return SUCCESS;
}

Code GetAvatars(PlayerAccount& account, const Bag::GetAvatarsReq&, Bag::GetAvatarsRsp& response) {
    ListAndMarkSeen(account, response, &Bag::GetAvatarsRsp::mutable_avatars);
    return SUCCESS;
}

// Refuses to end a season: there is only one, which never ends.
Code SeasonSettled(PlayerAccount&, const Player::SeasonSettledReq&, Player::SeasonSettledRsp&) {
    return OPERATE_REPEAT;
}

Code SetGuide(PlayerAccount& account, const Player::SetGuideReq& request, Player::SetGuideRsp&) {
    account.Snapshot().set_guideid(request.guideid());
    account.Snapshot().set_isguidefinished(request.isguidefinished());
    return SUCCESS;
}

Code ChangeRegion(PlayerAccount& account, const Player::ChangeRegionReq&,
                  Player::ChangeRegionRsp& response) {
    *response.mutable_regiondata() = account.Snapshot().regiondata();
    return SUCCESS;
}

Code SelectSex(PlayerAccount& account, const Player::SelectSexReq& request,
               Player::SelectSexRsp& response) {
    if (request.sex() != 0 && request.sex() != 1) return PARAM_INVALID;
    if (account.Snapshot().sex() == 0 || account.Snapshot().sex() == 1) return OPERATE_REPEAT;
    account.Snapshot().set_sex(request.sex());
    response.set_sex(request.sex());
    *response.mutable_avatar() = account.Snapshot().avatar();
    return SUCCESS;
}

bool HasMaskedWord(const std::string& name) {
    constexpr const char* Masked[] = {"敏感词", "管理员", "客服"};
    return std::ranges::any_of(Masked,
                               [&](const char* word) { return name.find(word) != name.npos; });
}

Code SyncWxUserInfo(PlayerAccount& account, const Player::SyncWxUserInfoReq& request,
                    Player::SyncWxUserInfoRsp& response) {
    if (HasMaskedWord(request.nick())) return MASK_WORD;
    Player::EnterMainViewRsp& player = account.Snapshot();
    player.set_nick(engine::ToBase64(request.nick()));
    player.mutable_avatar()->set_avatar(request.avatar());
    *response.mutable_avatar() = player.avatar();
    return SUCCESS;
}

Code ModifyNick(PlayerAccount& account, const Player::ModifyNickReq& request,
                Player::ModifyNickRsp& response) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    if (const auto fault = Configs::FindNameFault(request.nick());
        fault != Configs::NameFault::None)
        return fault == Configs::NameFault::InvalidCharacters ? SPECIAL_CHAR : PARAM_INVALID;
    if (HasMaskedWord(request.nick())) return MASK_WORD;
    const std::vector<int>& costs = Row<NormalConstParameterManager>(1)->ChangenameCost;
    const std::size_t times = player.modifynicknum();
    if (!costs.empty() &&
        !account.Pay({{ItemConfManager::diamondID, costs[std::min(times, costs.size() - 1)]}}))
        return ITEM_NOT_ENOUGH;
    player.set_nick(engine::ToBase64(request.nick()));
    player.set_modifynicknum(player.modifynicknum() + 1);
    response.set_nick(player.nick());
    response.set_modifynicknum(player.modifynicknum());
    return SUCCESS;
}

Code GetItems(PlayerAccount& account, const Bag::GetItemsReq&, Bag::GetItemsRsp& response) {
    *response.mutable_items() = account.Snapshot().items();
    return SUCCESS;
}

Code TestAddItem(PlayerAccount& account, const Bag::TestAddItemReq& request, Bag::TestAddItemRsp&) {
    if (request.num() <= 0) return PARAM_INVALID;
    account.Give({request.itemid()}, {request.num()});
    return SUCCESS;
}

Code TestCostItem(PlayerAccount& account, const Bag::TestCostItemReq& request,
                  Bag::TestCostItemRsp&) {
    return account.Pay({{request.itemid(), request.num()}}) ? SUCCESS : ITEM_NOT_ENOUGH;
}

Code ResumeMuscle(PlayerAccount& account, const Bag::ResumeMuscleReq&,
                  Bag::ResumeMuscleRsp& response) {
    account.RestoreStamina();
    // Without this notification, the client would repeat the request endlessly.
    Bag::NotifyMuscleCD period;
    period.set_cd(account.Snapshot().musclecd());
    account.Notify(period);
    response.set_num(static_cast<int>(account.CountOf(ItemConfManager::staminaID)));
    return SUCCESS;
}

Code SetFashion(PlayerAccount& account, const Fashion::SetFashionReq& request,
                Fashion::SetFashionRsp& response) {
    const Share::PlayerFashion& wanted = request.data();
    Player::EnterMainViewRsp& player = account.Snapshot();
    for (const int id :
         {wanted.hair(), wanted.cloth(), wanted.pants(), wanted.face(), wanted.accessory()})
        if (id > 0 && !FindById(player.mutable_fashions(), id)) return MISS_DATA;
    *player.mutable_playerfashion() = wanted;
    *response.mutable_data() = wanted;
    return SUCCESS;
}

}  // namespace

bool BeginDayIfNew(PlayerAccount& account) {
    if (!account.ResetOnNewDay()) return false;
    RewardRanks(account);
    SendDailyOffers(account);
    // The client refreshes its open pages when it receives this notification.
    External::NotifyADData ads;
    *ads.mutable_ad_data() = account.Snapshot().addata();
    account.Notify(ads);
    return true;
}

void RepeatNotifications(PlayerAccount& account) {
    const Player::EnterMainViewRsp& player = account.Snapshot();
    const auto repeat = [&]<class Notification, class Records>(Records* (Notification::*records)(),
                                                               const Records& known) {
        Notification notification;
        *(notification.*records)() = known;
        account.Notify(notification);
    };
    repeat(&Equip::NotifyEquips::mutable_equips, player.equips());
    repeat(&Equip::NotifyPlayerEquip::mutable_equipdata, player.playerequip());
    repeat(&Equip::NotifyJuices::mutable_juices, player.juices());
    repeat(&Fashion::NotifyFashions::mutable_fashions, player.fashions());
    repeat(&Coach::NotifyCoachs::mutable_coachs, player.coachs());
    repeat(&Player::NotifySkills::mutable_skills, player.skills());
    repeat(&Player::NotifyAttribute::mutable_attribute, player.attribute());
    repeat(&Guide::NotifyGuides::mutable_guides, player.guides());
    repeat(&External::NotifyADData::mutable_ad_data, player.addata());
    if (player.has_chairperson())
        repeat(&Battle::NotifychairpersonData::mutable_data, player.chairperson());
    Player::NotifyPower power;
    power.set_power(player.power());
    account.Notify(power);
    Bag::NotifyMuscleCD period;
    period.set_cd(player.musclecd());
    account.Notify(period);
    SendGift(account);  // also if the lost notification was about its last reward
    account.isSignInSent = false;
    account.sentLeadMission.clear();
    account.sentRedPoints.clear();
    Rules::NotifyChanges(account);
}

void Rules::AddPlayer() {
    Register(EnterMainView);
    Register(SyncWxUserInfo);
    Register(SeasonSettled);
    Register(SetTitle);
    Register(SetAvatar);
    Register(GetTitles);
    Register(GetAvatars);
    Register(SetGuide);
    Register(ChangeRegion);
    Register(SelectSex);
    Register(ModifyNick);
    Register(GetItems);
    Register(TestAddItem);
    Register(TestCostItem);
    Register(ResumeMuscle);
    Register(SetFashion);
}

}  // namespace server
