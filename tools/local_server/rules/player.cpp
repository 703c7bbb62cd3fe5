// The player: snapshot, profile, bag and stamina.
#include <boost/beast/core/detail/base64.hpp>

#include "config/tables/normal_const_parameter.h"
#include "gameserver/bag.pb.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

// The item that ModifyNick charges for a new name.
constexpr int DIAMOND = 10002;

Code EnterMainView(PlayerAccount& account, const Player::EnterMainViewReq&,
                   Player::EnterMainViewRsp& answer) {
    // A reference to the stored state, not a copy: what the calls below change in the snapshot is
    // in the answer as well, because it is copied only at the end.
    Player::EnterMainViewRsp& player = account.Snapshot();
    // Zero means that no time was set yet, so only the first entry sets it and later ones keep it.
    if (player.registtime() == 0) player.set_registtime(PlayerAccount::Now());
    account.Recover();
    account.Measure();
    TellStories(account);
    account.pushes.clear();  // the snapshot says it all, but for three things
    account.leadMission.clear();
    account.knowsSign = false;
    // Has to follow the clearing of the pushes above, or anything it adds to them would be lost.
    TellOfGift(account);
    answer = player;
    return SUCCESS;
}

Code SetTitle(PlayerAccount& account, const Player::SetTitleReq& request,
              Player::SetTitleRsp& answer) {
    // Only a title from the account's stored list can be worn. The whole entry is copied, not just
    // its id, and an unknown id leaves the old title in place.
    for (const auto& title : account.The<Bag::GetTitlesRsp>().titles()) {
        if (title.title() != request.titleid()) continue;
        *account.Snapshot().mutable_title() = title;
        *answer.mutable_title() = title;
        return SUCCESS;
    }
    return MISS_DATA;
}

Code SetAvatar(PlayerAccount& account, const Player::SetAvatarReq& request,
               Player::SetAvatarRsp& answer) {
    // Works like SetTitle: the stored list decides, and the snapshot gets a copy of the full
    // entry.
    for (const auto& avatar : account.The<Bag::GetAvatarsRsp>().avatars()) {
        if (avatar.avatarid() != request.avatarid()) continue;
        *account.Snapshot().mutable_avatar() = avatar;
        *answer.mutable_avatar() = avatar;
        return SUCCESS;
    }
    return MISS_DATA;
}

Code SetGuide(PlayerAccount& account, const Player::SetGuideReq& request, Player::SetGuideRsp&) {
    account.Snapshot().set_guideid(request.guideid());
    account.Snapshot().set_isguidefinished(request.isguidefinished());
    return SUCCESS;
}

Code ChangeRegion(PlayerAccount& account, const Player::ChangeRegionReq&,
                  Player::ChangeRegionRsp& answer) {
    *answer.mutable_regiondata() = account.Snapshot().regiondata();
    return SUCCESS;
}

Code SelectSex(PlayerAccount& account, const Player::SelectSexReq& request,
               Player::SelectSexRsp& answer) {
    // Other values are refused before anything is stored.
    if (request.sex() != 0 && request.sex() != 1) return PARAM_INVALID;
    account.Snapshot().set_sex(request.sex());
    answer.set_sex(request.sex());
    *answer.mutable_avatar() = account.Snapshot().avatar();
    return SUCCESS;
}

std::string Base64(const std::string& text) {
    namespace base64 = boost::beast::detail::base64;
    // The buffer gets the full encoded length first, four characters for each three bytes begun: a
    // text of 4 bytes needs 8. The resize then keeps as many as encode() reports to have written.
    std::string encoded(base64::encoded_size(text.size()), '\0');
    encoded.resize(base64::encode(encoded.data(), text.data(), text.size()));
    return encoded;
}

Code ModifyNick(PlayerAccount& account, const Player::ModifyNickReq& request,
                Player::ModifyNickRsp& answer) {
    Player::EnterMainViewRsp& player = account.Snapshot();
    // Refused before the payment, so an empty name costs nothing.
    if (request.nick().empty()) return PARAM_INVALID;
    const std::vector<int>& costs = Row<NormalConstParameterManager>(1)->ChangenameCost;
    const std::size_t times = player.modifynicknum();
    // The price depends on how many changes came before, and the last price holds for the rest.
    // With costs 0, 100 and 200, the first change takes 0, the second 100, the third and later
    // ones 200. The test for an empty list comes first because size() - 1 would wrap around to a
    // huge index; without prices, the change is free.
    if (!costs.empty() && !account.Pay({{DIAMOND, costs[std::min(times, costs.size() - 1)]}}))
        return ITEM_NOT_ENOUGH;
    // Reached only when the payment went through, so a refused change leaves both the name and the
    // count as they were. The name is kept encoded, and the answer returns it in that form too,
    // not as it was typed.
    player.set_nick(Base64(request.nick()));
    player.set_modifynicknum(player.modifynicknum() + 1);
    answer.set_nick(player.nick());
    answer.set_modifynicknum(player.modifynicknum());
    return SUCCESS;
}

Code GetItems(PlayerAccount& account, const Bag::GetItemsReq&, Bag::GetItemsRsp& answer) {
    *answer.mutable_items() = account.Snapshot().items();
    return SUCCESS;
}

Code TestAddItem(PlayerAccount& account, const Bag::TestAddItemReq& request, Bag::TestAddItemRsp&) {
    // Without this, a negative number would reach Give(), which is meant for adding.
    if (request.num() <= 0) return PARAM_INVALID;
    account.Give({request.itemid()}, {request.num()});
    return SUCCESS;
}

Code TestCostItem(PlayerAccount& account, const Bag::TestCostItemReq& request,
                  Bag::TestCostItemRsp&) {
    return account.Pay({{request.itemid(), request.num()}}) ? SUCCESS : ITEM_NOT_ENOUGH;
}

Code ResumeMuscle(PlayerAccount& account, const Bag::ResumeMuscleReq&,
                  Bag::ResumeMuscleRsp& answer) {
    // Brings the stamina up to date before it is counted; otherwise the answer would show the
    // amount from the last update.
    account.Recover();
    answer.set_num(static_cast<int>(account.CountOf(PlayerAccount::STAMINA)));
    return SUCCESS;
}

Code SetFashion(PlayerAccount& account, const Fashion::SetFashionReq& request,
                Fashion::SetFashionRsp& answer) {
    const Share::PlayerFashion& wanted = request.data();
    Player::EnterMainViewRsp& player = account.Snapshot();
    // All five pieces are checked before any is stored, so one missing piece keeps the whole old
    // outfit. An id of 0 or less stands for an empty place and needs no entry among the player's
    // fashions.
    for (const int id :
         {wanted.hair(), wanted.cloth(), wanted.pants(), wanted.face(), wanted.accessory()})
        if (id > 0 && !With(player.mutable_fashions(), id)) return MISS_DATA;
    *player.mutable_playerfashion() = wanted;
    *answer.mutable_data() = wanted;
    return SUCCESS;
}

}  // namespace

void Rules::AddPlayer() {
    On(EnterMainView);
    On(SetTitle);
    On(SetAvatar);
    On(SetGuide);
    On(ChangeRegion);
    On(SelectSex);
    On(ModifyNick);
    On(GetItems);
    On(TestAddItem);
    On(TestCostItem);
    On(ResumeMuscle);
    On(SetFashion);
}

}  // namespace server
