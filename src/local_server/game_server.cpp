#include "local_server/game_server.h"

#include "engine/tasks/log.h"
#include "gameserver/account.pb.h"
#include "gameserver/guide.pb.h"
#include "gameserver/player.pb.h"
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

// Returns whether the notification must be sent before the response. This is so for new items and
// stories, because the client uses them as soon as the response arrives.
bool IsSentFirst(const std::unique_ptr<IResponse>& notification) {
    return notification->Identity() == Player::NotifyItems::IDENTITY ||
           notification->Identity() == Guide::NotifyPlots::IDENTITY;
}

}  // namespace

// The disk may have been full until the player logged out, and may have space again since.
GameServer::~GameServer() {
    for (auto& [player, account] : accounts_)
        if (!account.IsSaved()) account.Save();
}

bool GameServer::Receive(Peer& peer, std::string_view message) {
    const std::unique_ptr<IRequest> request = Read(message);
    if (!request) return false;
    isAffected_ = faults.request.empty() || faults.request == request->Name();
    if (faults.silent && isAffected_) return true;

    const bool isLogin = request->Identity() == Account::LoginReq::IDENTITY;
    const auto known = sentResponses_.find(request->ReqId());
    if (!isLogin && client_ == &peer && known != sentResponses_.end() &&
        known->second.identity == request->Identity()) {
        if (log_) log_(fmt::format("{} {} again", request->Name(), request->ReqId()));
        SentResponse& sent = known->second;
        // On the same connection, the response is still on its way. The client could take a second
        // one for the response to its next request of this kind, because responses have no ids.
        if (std::exchange(sent.login, logins_) != logins_)
            for (const std::string& sentMessage : sent.messages) peer.Send(sentMessage);
        return true;
    }
    std::string response = Answer(peer, *request);
    std::vector<std::string> messages;
    const auto notifications = std::exchange(account_->notifications, {});
    for (const auto& notification : notifications) pingsSince_[notification->Identity()] = 0;
    for (const auto& notification : notifications)
        if (IsSentFirst(notification)) messages.push_back(WriteNotification(*notification));
    messages.push_back(std::move(response));
    for (const auto& notification : notifications)
        if (!IsSentFirst(notification)) messages.push_back(WriteNotification(*notification));
    if (faults.fuzz != 0)
        if (const auto notification = fuzzer_.CreateNotification())
            messages.push_back(WriteNotification(*notification));
    // Saves the account before sending the response. When the response arrives, the player may quit
    // the game at once, which also ends the built-in server.
    Save();
    for (const std::string& message : messages) peer.Send(message);
    // Stores the messages in case the client repeats the request. If the client has to log in
    // first, it repeats the request with the same id after the login and needs a new response, so
    // nothing is stored.
    if (!isLogin && client_ == &peer)
        sentResponses_[request->ReqId()] = {request->Identity(), std::move(messages), logins_};
    if (sentResponses_.size() > 200) sentResponses_.erase(sentResponses_.begin());
    return true;
}

std::string GameServer::Answer(Peer& peer, const IRequest& request) {
    const auto response = Protocol::Find(Protocol::Stubs::SERVICES, request.ServiceID())
                              .NewResponse(request.MessageID());
    try {
        if (request.Identity() == Account::LoginReq::IDENTITY)
            Login(peer, request, *response);
        else if (client_ != &peer)
            Rules::Refuse(*response, SESSION_UNAUTHORIZED);
        else if (faults.code != SUCCESS && isAffected_)
            Rules::Refuse(*response, static_cast<Code>(faults.code));
        else
            AnswerPlayer(request, *response);
    } catch (const std::exception& error) {
        if (log_) log_(fmt::format("{}: {}", request.Name(), error.what()));
        Rules::Refuse(*response, SERVER_ERROR);
    }
    if (log_)
        log_(fmt::format("{} {} {} -> {}", request.Name(), request.ReqId(), request.ToString(),
                         ToString(response->Code())));
    return Write(*response);
}

void GameServer::AnswerPlayer(const IRequest& request, IResponse& response) {
    BeginDayIfNew(*account_);
    rules_.Answer(*account_, request, response);
}

void GameServer::OnPing() {
    // The player may have freed space on the disk since the last attempt, and may quit without
    // sending another request.
    if (!account_->IsSaved()) Save();
    if (!client_) return;
    for (auto& [kind, pings] : pingsSince_) ++pings;
    EndMissedChallenge(*account_);
    if (BeginDayIfNew(*account_)) Rules::NotifyChanges(*account_);
    if (account_->notifications.empty()) return;
    Save();
    for (const auto& notification : std::exchange(account_->notifications, {})) {
        pingsSince_[notification->Identity()] = 0;
        Notify(*notification);
    }
}

void GameServer::Save() {
    const bool hasFinishedMatch = std::exchange(account_->hasFinishedMatch, false);
    const bool wasReported = !account_->IsSaved() && !hasFinishedMatch;
    account_->Save();
    if (wasReported || account_->IsSaved()) return;
    if (log_) log_("The account can't be saved");
    if (onSaveFailed_) onSaveFailed_();
}

// Logs a player in. A new login restarts the request ids and logs out any other client. A login
// after a reconnection does neither.
void GameServer::Login(Peer& peer, const IRequest& request, IResponse& response) {
    const auto& login = request.As<Account::LoginReq>();
    auto& result = response.As<Account::LoginRsp>();
    const std::optional<std::string> player = PlayerIdOf(login.token());
    if (!player) return result.set_code(SESSION_UNAUTHORIZED);
    account_ = &AccountOf(*player);
    if (login.login()) {
        sentResponses_.clear();
        if (client_ && client_ != &peer) {
            Account::NotifyClose notification;
            notification.set_closetype(Account::KICK);
            Notify(ResponseOf<Account::NotifyClose>(notification));
        }
    } else {
        // These changes happened without a request, so the client does not know them yet.
        Rules::NotifyChanges(*account_);
        auto& notifications = account_->notifications;
        const std::size_t changes = notifications.size();
        RepeatNotifications(*account_);
        // Removes the repeated ones of which the client has received the latest one.
        const auto isReceived = [this](const auto& notification) {
            const auto sent = pingsSince_.find(notification->Identity());
            return sent == pingsSince_.end() || sent->second >= 2;
        };
        notifications.erase(
            std::remove_if(notifications.begin() + changes, notifications.end(), isReceived),
            notifications.end());
    }
    SetClient(&peer, *player);
    ++logins_;
    result.set_pid(account_->pid);
    account_->CorrectClock();
    result.set_servertime(ServerTime());
}

std::optional<std::string> GameServer::PlayerIdOf(const std::string& token) const {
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
        return Add(player, accounts_.at("").OpenOther(player));
    } catch (const std::exception& error) {  // the player's file can't be read at the moment
        engine::Log::Warning("Server", "{}", error.what());
        if (onSaveFailed_) onSaveFailed_();
        throw;
    }
}

PlayerAccount& GameServer::Add(const std::string& player, PlayerAccount account) {
    if (onAccountReset_ && !account.DamagedFile().empty()) onAccountReset_(account.DamagedFile());
    return accounts_.emplace(player, std::move(account)).first->second;
}

bool GameServer::IsNewPlayer(const std::string& player) {
    return AccountOf(player).Snapshot().sex() > 1;
}

void GameServer::DeletePlayer(const std::string& player) {
    PlayerAccount& first = accounts_.at("");
    const auto known = accounts_.find(player);
    if (known != accounts_.end()) {
        if (account_ == &known->second) {
            account_ = &first;
            SetClient(nullptr, "");
        }
        accounts_.erase(known);
    }
    first.DeleteOther(player);
}

void GameServer::Notify(const IResponse& notification) {
    if (client_) client_->Send(WriteNotification(notification));
}

std::string GameServer::WriteNotification(const IResponse& notification) {
    if (log_) log_(fmt::format("       {} {}", notification.Name(), notification.ToString()));
    return Write(notification);
}

std::string GameServer::Write(const IMessage& message) {
    std::string bytes{static_cast<char>(message.ServiceID()),
                      static_cast<char>(message.MessageID())};
    if (std::exchange(fuzzSeed_, faults.fuzz) != faults.fuzz) fuzzer_ = MessageFuzzer(fuzzSeed_);
    if (fuzzSeed_ == 0 || !isAffected_) return bytes + message.Body().SerializeAsString();
    const std::unique_ptr<google::protobuf::Message> copy(message.Body().New());
    copy->CopyFrom(message.Body());
    fuzzer_.Fuzz(*copy);
    return bytes + copy->SerializeAsString();
}

void GameServer::Disconnect(const Peer& peer) {
    if (client_ == &peer) SetClient(nullptr, "");
}

void GameServer::SetClient(Peer* client, const std::string& player) {
    if (client_ && onPlaying) onPlaying(player_, false);
    client_ = client;
    player_ = player;
    if (client_ && onPlaying) onPlaying(player_, true);
}

}  // namespace server
