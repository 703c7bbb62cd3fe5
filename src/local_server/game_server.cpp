#include "local_server/game_server.h"

#include "gameserver/account.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/services.h"
#include "net/messages/json.h"

namespace server {
namespace {

std::unique_ptr<IRequest> Read(std::string_view message) {
    if (message.size() < 2) return nullptr;
    const auto number = [&](int index) { return static_cast<std::uint8_t>(message[index]); };
    try {
        auto request = Protocol::Find(Protocol::Stubs::SERVICES, number(0)).NewRequest(number(1));
        const std::string_view body = message.substr(2);
        if (request->Body().ParseFromArray(body.data(), static_cast<int>(body.size())))
            return request;
    } catch (const std::out_of_range&) {  // unknown message
    }
    return nullptr;
}

// Returns whether the notification is sent before the response. The client reads its items and
// stories as soon as the response arrives.
bool ComesBeforeTheAnswer(const std::unique_ptr<IResponse>& push) {
    return push->Identity() == Player::NotifyItems::IDENTITY ||
           push->Identity() == Guide::NotifyPlots::IDENTITY;
}

}  // namespace

bool GameServer::Receive(Peer& peer, std::string_view message) {
    const std::unique_ptr<IRequest> request = Read(message);
    if (!request) return false;
    isConcerned_ = behaviour.request.empty() || behaviour.request == request->Name();
    if (behaviour.silent && isConcerned_) return true;

    const bool isLogin = request->Identity() == Account::LoginReq::IDENTITY;
    const auto known = answered_.find(request->ReqId());
    if (!isLogin && player_ == &peer && known != answered_.end() &&
        known->second.identity == request->Identity()) {
        if (log_) log_(fmt::format("{} {} again", request->Name(), request->ReqId()));
        Answered& given = known->second;
        const bool isNewLink = std::exchange(given.login, logins_) != logins_;
        for (std::size_t i = 0; i < given.messages.size(); ++i)
            if (isNewLink || i == given.answer) peer.Send(given.messages[i]);
        return true;
    }
    std::string answer = Answer(peer, *request);
    std::vector<std::string> messages;
    const auto pushes = std::exchange(account_->pushes, {});
    for (const auto& push : pushes)
        if (ComesBeforeTheAnswer(push)) messages.push_back(WritePush(*push));
    const std::size_t place = messages.size();
    messages.push_back(std::move(answer));
    for (const auto& push : pushes)
        if (!ComesBeforeTheAnswer(push)) messages.push_back(WritePush(*push));
    if (behaviour.lies != 0)
        if (const auto push = fuzzer_.MakePush()) messages.push_back(WritePush(*push));
    // Saved before anything is sent: the player may quit the game as soon as the response arrives,
    // which also ends the built-in server.
    Save();
    for (const std::string& message : messages) peer.Send(message);
    // Not stored if the client has to log in first, because it repeats the request with the same
    // id.
    if (!isLogin && player_ == &peer)
        answered_[request->ReqId()] = {request->Identity(), std::move(messages), place, logins_};
    if (answered_.size() > 200) answered_.erase(answered_.begin());
    return true;
}

std::string GameServer::Answer(Peer& peer, const IRequest& request) {
    const auto answer = Protocol::Find(Protocol::Stubs::SERVICES, request.ServiceID())
                            .NewResponse(request.MessageID());
    try {
        if (request.Identity() == Account::LoginReq::IDENTITY)
            Login(peer, request, *answer);
        else if (player_ != &peer)
            Rules::Refuse(*answer, SESSION_UNAUTHORIZED);
        else if (behaviour.code != SUCCESS && isConcerned_)
            Rules::Refuse(*answer, static_cast<Code>(behaviour.code));
        else
            AnswerPlayer(request, *answer);
    } catch (const std::exception& error) {
        if (log_) log_(fmt::format("{}: {}", request.Name(), error.what()));
        Rules::Refuse(*answer, SERVER_ERROR);
    }
    if (log_)
        log_(fmt::format("{} {} {} -> {}", request.Name(), request.ReqId(), request.ToString(),
                         ToString(answer->Code())));
    return Write(*answer);
}

// Starts a new day first if midnight has passed.
void GameServer::AnswerPlayer(const IRequest& request, IResponse& answer) {
    BeginDay(*account_);
    rules_.Answer(*account_, request, answer);
}

void GameServer::OnPing() {
    if (!player_ || !BeginDay(*account_)) return;
    Rules::TellNews(*account_);
    Save();
    for (const auto& push : std::exchange(account_->pushes, {})) Push(*push);
}

void GameServer::Save() {
    // Reports a failure once, and again after each match, so that the player does not go on playing
    // without knowing that nothing is saved.
    const bool hasPlayed = std::exchange(account_->hasPlayed, false);
    const bool isTold = !account_->IsKept() && !hasPlayed;
    account_->Save();
    if (isTold || account_->IsKept()) return;
    if (log_) log_("What the player gets cannot be kept");
    if (cannotKeep_) cannotKeep_();
}

// A new login, unlike a reconnection, restarts the request ids and logs out any other client.
void GameServer::Login(Peer& peer, const IRequest& request, IResponse& answer) {
    const auto& login = request.As<Account::LoginReq>();
    auto& result = answer.As<Account::LoginRsp>();
    const std::optional<std::string> player = PlayerOf(login.token());
    if (!player) return result.set_code(SESSION_UNAUTHORIZED);
    account_ = &AccountOf(*player);
    if (login.login()) {
        answered_.clear();
        if (player_ && player_ != &peer) {
            Account::NotifyClose kick;
            kick.set_closetype(Account::KICK);
            Push(ResponseOf<Account::NotifyClose>(kick));
        }
    }
    player_ = &peer;
    ++logins_;
    result.set_pid(account_->pid);
    account_->FollowClock();
    result.set_servertime(PlayerAccount::Now());
}

std::optional<std::string> GameServer::PlayerOf(const std::string& token) const {
    if (token == loginToken_) return "";
    if (!token.starts_with(loginToken_ + "_")) return {};
    const std::string player = token.substr(loginToken_.size() + 1);
    const bool isNumber =
        !player.empty() && player.find_first_not_of("0123456789") == std::string::npos;
    return isNumber ? std::optional(player) : std::nullopt;
}

PlayerAccount& GameServer::AccountOf(const std::string& player) {
    const auto known = accounts_.find(player);
    if (known != accounts_.end()) return known->second;
    try {
        return Add(player, accounts_.at("").Of(player));
    } catch (const std::exception&) {  // the player's file can't be read at the moment
        if (cannotKeep_) cannotKeep_();
        throw;
    }
}

PlayerAccount& GameServer::Add(const std::string& player, PlayerAccount account) {
    if (lost_ && !account.Lost().empty()) lost_(account.Lost());
    return accounts_.emplace(player, std::move(account)).first->second;
}

void GameServer::Push(const IResponse& push) {
    if (player_) player_->Send(WritePush(push));
}

std::string GameServer::WritePush(const IResponse& push) {
    if (log_) log_(fmt::format("       {} {}", push.Name(), push.ToString()));
    return Write(push);
}

std::string GameServer::Write(const IMessage& message) {
    std::string bytes{static_cast<char>(message.ServiceID()),
                      static_cast<char>(message.MessageID())};
    if (std::exchange(lies_, behaviour.lies) != behaviour.lies) fuzzer_ = MessageFuzzer(lies_);
    if (lies_ == 0 || !isConcerned_) return bytes + message.Body().SerializeAsString();
    const std::unique_ptr<google::protobuf::Message> said(message.Body().New());
    said->CopyFrom(message.Body());
    fuzzer_.Falsify(*said);
    return bytes + said->SerializeAsString();
}

void GameServer::Forget(const Peer& peer) {
    if (player_ == &peer) player_ = nullptr;
}

}  // namespace server
