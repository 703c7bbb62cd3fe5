// Runs the built-in server within the test, without a connection, for tests of the player's data.
// Responses and notifications arrive during the next Answer().
//
//   DirectServer server;               // logged in
//   datas.shop.OpenGift();
//   server.Answer();
//
// The server needs the tables, so load them first.
#pragma once

#include <deque>
#include <set>

#include "data/data_module.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "local_server/game_server.h"
#include "net/messages/wire.h"

class DirectServer : public ServerProvider, private server::GameServer::Peer {
  public:
    // Without the name of a file, the account is not saved.
    explicit DirectServer(const std::string& accountFile = {})
        : game_(server::PlayerAccount("content/server/game", accountFile), TOKEN, {}) {
        ServerProvider::Use(this);
        proto_->Account().Login(TOKEN, "", "", true, {}, nullptr);
        Answer();
    }
    ~DirectServer() override { ServerProvider::Use(nullptr); }

    // Answers all requests in order, including those that the responses cause.
    void Answer() {
        while (!requests_.empty() || !messages_.empty()) {
            while (!requests_.empty()) {
                const std::string request = std::move(requests_.front());
                requests_.pop_front();
                game_.Receive(*this, request);
            }
            if (messages_.empty()) return;  // a simulated fault: the server does not respond
            const std::string message = std::move(messages_.front());
            messages_.pop_front();
            proto_->OnProcess(ReadResponse(*proto_, message));
        }
    }
    // Delivers a notification, as if the server had sent it.
    template <class Notification>
    void Notify(const Notification& notification) {
        proto_->OnProcess(std::make_shared<ResponseOf<Notification>>(notification));
    }
    // Starts a new day and sends the notifications for it.
    void BeginDay() {
        Player().progress.lastDay = 0;
        game_.OnPing();
    }
    server::SimulatedFaults& Faults() { return game_.faults; }
    server::PlayerAccount& Player() { return game_.Player(); }

    // The names of all requests since the start of the test.
    std::vector<std::string> requestNames;

  private:
    static constexpr const char* TOKEN = "token";

    Protocol::Proto* Server() override { return proto_.get(); }
    void Send(std::string message) override { messages_.push_back(std::move(message)); }
    void Queue(const std::shared_ptr<IRequest>& request) {
        request->SetReqId(++requestId_);
        requestNames.push_back(request->Name());
        requests_.push_back(std::string{static_cast<char>(request->ServiceID()),
                                        static_cast<char>(request->MessageID())} +
                            request->Body().SerializeAsString());
    }

    int requestId_ = 0;
    std::deque<std::string> requests_, messages_;
    server::GameServer game_;
    std::shared_ptr<Protocol::Proto> proto_ = std::make_shared<Protocol::Proto>(
        std::make_shared<Protocol::DataBase>(),
        Protocol::Proto::Handlers{
            .beforeSend = [this](Protocol::Proto&, const auto& request) { Queue(request); }});
};
