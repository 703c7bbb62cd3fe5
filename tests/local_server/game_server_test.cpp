// Tests the game server: logins, saving, and invalid requests.
#include <filesystem>
#include <set>

#include "gameserver/account.pb.h"
#include "gameserver/activity.pb.h"
#include "gameserver/bag.pb.h"
#include "gameserver/battle.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/services.h"
#include "gameserver/shop.pb.h"
#include "local_server/game_server.h"
#include "support/temporary_folder.h"

using namespace CommonProtocol::Commonerror;

namespace {

// Keeps the messages of the server in the order in which they were sent.
struct Client : server::GameServer::Peer {
    void Send(std::string message) override { messages.push_back(std::move(message)); }
    std::vector<std::string> messages;
};

// Responses have no ids. So the client would take a second response for that to its next request.
TEST(GameServer, RepeatsAResponseOnlyAfterANewLogin) {
    Client client;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token", nullptr);
    // Sends one request and returns all that the server sends back. A message starts with two
    // bytes, the number of the service and that of the message type, which are the high and the
    // low byte of `IDENTITY`. The serialized request follows them.
    const auto send = [&]<class Request>(Request request, int id) {
        request.set_reqid(id);
        client.messages.clear();
        game.Receive(client, std::string{Request::IDENTITY / 256, Request::IDENTITY % 256} +
                                 request.SerializeAsString());
        return client.messages;
    };
    Account::LoginReq login;
    login.set_token("token");
    send(login, 1);
    const auto response = send(Mail::MailListReq(), 2);
    EXPECT_FALSE(response.empty());
    // The same id again on the same connection gets no answer at all.
    EXPECT_TRUE(send(Mail::MailListReq(), 2).empty());
    send(login, 3);
    // After a new login, the client may have missed the response, so the old id now brings the
    // same messages as before.
    EXPECT_EQ(send(Mail::MailListReq(), 2), response);
}

// The connection can break when the client has received a response, but not the notifications after
// it. The client then does not repeat the request.
TEST(GameServer, SendsNotificationsAgainAfterAReconnection) {
    Client client;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token", nullptr);
    int id = 0;
    // Returns the names of the notifications that the server sends after the response.
    const auto send = [&]<class Request>(Request request) {
        request.set_reqid(++id);
        client.messages.clear();
        const std::string number{Request::IDENTITY / 256, Request::IDENTITY % 256};
        game.Receive(client, number + request.SerializeAsString());
        std::set<std::string> names;
        // The response has the same two bytes as its request. All that comes before it is skipped,
        // and the loop starts with `++` to skip the response, too.
        auto message = std::ranges::find_if(
            client.messages, [&](const std::string& text) { return text.starts_with(number); });
        while (++message != client.messages.end()) {
            // `char` can be signed, so without the cast a byte above 127 would become a negative
            // number and no service or type would be found.
            const int service = static_cast<std::uint8_t>((*message)[0]);
            const int type = static_cast<std::uint8_t>((*message)[1]);
            names.insert(
                Protocol::Find(Protocol::Stubs::SERVICES, service).NewResponse(type)->Name());
        }
        return names;
    };
    Account::LoginReq login;
    login.set_token("token");
    // Marks a fresh start of the client. For the reconnections further down, it is set to false.
    login.set_login(true);
    send(login);
    std::set<std::string> sent = send(Player::EnterMainViewReq());
    game.Player().Snapshot().mutable_playerlv()->set_bestlv(7);  // unlocks the daily sign-in
    // Items of different kinds, so that they cause different notifications.
    constexpr int Fragment = 34001, Outfit = 50005, Drink = 62002, Title = 63002, Coach = 70002;
    const auto give = [&send](int item) {
        Bag::TestAddItemReq gift;
        gift.set_itemid(item);
        gift.set_num(1);
        return send(gift);
    };
    for (const int item : {Fragment, Outfit, Drink, Title, Coach}) sent.merge(give(item));
    Battle::StartLevelChallengeReq match;  // costs stamina, which begins to recover
    match.set_levelid(7);
    match.set_leveltype(Share::MAIN_LEVEL);
    sent.merge(send(match));
    // Makes sure that enough different notifications were collected. With an empty set, the loop
    // that compares them below would check nothing.
    EXPECT_GE(sent.size(), 11u);
    // On a slow network, the new connection sends pings before the login.
    game.Disconnect(client);
    // Two pings normally confirm that everything has arrived. These come before the login, so they
    // must not make the server forget what it has to repeat.
    for (int i = 0; i < 2; ++i) game.OnPing();
    login.set_login(false);
    const std::set<std::string> again = send(login);
    for (const std::string& name : sent) EXPECT_TRUE(again.contains(name)) << name;
    // The client sends the second ping after the response to the first one, so it has received all
    // notifications.
    for (int i = 0; i < 2; ++i) game.OnPing();
    EXPECT_TRUE(send(login).empty());
    // Others would only disturb the player: the sign-in would open again.
    const std::set<std::string> latest = give(Drink + 1), repeated = send(login);
    EXPECT_FALSE(repeated.empty());
    for (const std::string& name : repeated) EXPECT_TRUE(latest.contains(name)) << name;
    // Confirms the notifications so far, so that they cannot be mistaken for those of the next
    // step.
    for (int i = 0; i < 2; ++i) game.OnPing();
    Share::GiftData& gift = *game.Player().State<Shop::OpenGiftRsp>().mutable_data();
    gift.set_total(3);
    // Two of the three gifts are marked as taken, one bit for each. The request below takes the
    // third.
    gift.set_receive(0b011);
    send(Shop::ReceiveGiftRewardReq());
    EXPECT_TRUE(send(login).contains("NotifyGift")) << "the player has taken the last gift";
    for (int i = 0; i < 2; ++i) game.OnPing();
    // The end lies far in the past, so the login itself has to notice it. Exactly one kind of
    // notification is expected, which is why everything older had to be confirmed first.
    game.Player().Snapshot().mutable_chairperson()->set_end_at(1);
    EXPECT_EQ(send(login).size(), 1u) << "a challenge has ended while there was no connection";
}

// Invalid numbers in a request must not crash the server.
TEST(GameServer, AnswersRequestsWithAnyNumbers) {
    Client client;
    std::string log;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token",
                            [&](const std::string& line) { log += line + "\n"; });
    Account::LoginReq login;
    login.set_reqid(1);
    login.set_token("token");
    login.set_login(true);
    // The length has to be given, because the text starts with a zero byte and would otherwise
    // count as empty.
    ASSERT_TRUE(game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString()));
    int requests = 1;
    // The value of the second field, which is often an id, and that of the fields after it.
    const std::string None, One = "\x02", Many = "\xFF\xFF\x03", Max = "\xFE\xFF\xFF\xFF\x0F",
                            Min = "\xFF\xFF\xFF\xFF\x0F";
    for (const auto& [id, other] : {std::pair(None, None),
                                    {One, One},
                                    {Many, Many},
                                    {One, Max},
                                    {Max, Max},
                                    {One, Min},
                                    {Min, Min}}) {
        // In the protobuf format, a field starts with its number shifted left by 3 bits, plus a
        // type that is 0 for plain integers. So field 2 starts with 2 * 8 = 16, or 0x10.
        std::string numbers = id.empty() ? "" : "\x10" + id;
        // Stops at field 15, whose key 15 * 8 = 120 is the last that fits into one byte. A message
        // that lacks some of these fields can still be parsed.
        for (char field = 3; field < 16 && !other.empty(); ++field)
            numbers += static_cast<char>(field << 3) + other;
        for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
            for (const Protocol::Service::Row& row : service->rows) {
                // Skips the rows that are not requests, and service 0, which the login belongs to.
                if (!row.newRequest || service->number == 0) continue;
                const auto request = row.newRequest();
                request->Body().ParseFromString(numbers);
                // Must come after the parsing, which clears the message first. Each request needs
                // a new id, or the server would take it for a repetition and not answer.
                request->SetReqId(++requests);
                const std::string head{static_cast<char>(service->number),
                                       static_cast<char>(row.messageID)};
                client.messages.clear();
                ASSERT_TRUE(game.Receive(client, head + request->Body().SerializeAsString()));
                // Even a request that makes no sense needs a response of its own type, because the
                // client waits for it.
                EXPECT_TRUE(std::ranges::any_of(client.messages, [&](const std::string& message) {
                    return message.starts_with(head);
                })) << request->Name();
            }
        }
    }
    EXPECT_EQ(log.find("ServerError"), std::string::npos)
        << log.substr(log.find("ServerError") - 300, 320);
    EXPECT_FALSE(game.Receive(client, "\2\1"));
    // Too short for the two bytes at the start. `Receive` reports this by returning false.
    EXPECT_FALSE(game.Receive(client, "x"));
}

TEST(GameServer, ReportsFailedSavingOnceAndAfterEachMatch) {
    // This test looks only at the reports, so its client drops all messages.
    struct Client : server::GameServer::Peer {
        void Send(std::string) override {}
    } client;
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    int reports = 0, names = 0;
    server::GameServer game(server::PlayerAccount("content/server/game", file), "token", nullptr,
                            [&] { ++reports; });
    const auto ask = [&]<class Request>(const Request& request) {
        game.Receive(client, std::string{Request::IDENTITY / 256, Request::IDENTITY % 256} +
                                 request.SerializeAsString());
    };
    // The new name makes the account differ from the saved one, so that each login has something
    // to save.
    const auto logInWithNewName = [&] {
        Account::LoginReq login;
        login.set_token("token");
        game.Player().Snapshot().set_nick(fmt::format("player {}", ++names));
        ask(login);
    };
    logInWithNewName();
    EXPECT_EQ(reports, 0);
    for (const int times : {1, 2}) {
        // A folder with the name of the temporary file makes the server fail to save the account.
        std::filesystem::create_directories(file + ".new");
        logInWithNewName();
        // The second failure in a row must not be reported again.
        logInWithNewName();
        EXPECT_EQ(reports, times);
        std::filesystem::remove(file + ".new");
        // This login can save again, which ends the series of failures. The next failure is
        // therefore reported anew, and the count goes from 1 to 2.
        logInWithNewName();
    }
    std::filesystem::create_directories(file + ".new");
    // Makes the ping find a new day, which changes the account without any request.
    game.Player().progress.lastDay = 0;
    game.OnPing();
    EXPECT_EQ(reports, 3) << "a new day is saved, too";
    Battle::StartLevelChallengeReq match;
    match.set_levelid(1);
    // Saving fails throughout both matches. The start stays silent so as not to disturb the match,
    // and the end reports each time: from 3 to 4, then from 4 to 5.
    for (const int times : {4, 5}) {
        ask(match);  // changes the account, because the match costs stamina
        EXPECT_EQ(reports, times - 1);
        ask(Battle::EndLevelChallengeReq());
        EXPECT_EQ(reports, times);
    }
    std::filesystem::remove(file + ".new");
    game.OnPing();
    EXPECT_TRUE(game.Player().IsSaved()) << "the player may quit without another request";
}

// The player has logged out and frees space on the disk before closing the game.
TEST(GameServer, SavesAtTheEndWhatCouldNotBeSavedBefore) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    // Each call reads the file anew, so the call at the end sees only what has reached the disk.
    const auto open = [&] { return server::PlayerAccount("content/server/game", file); };
    {
        Client client;
        server::GameServer game(open(), "token", nullptr);
        std::filesystem::create_directories(file + ".new");  // prevents that the account is saved
        game.Player().Snapshot().set_nick("late");
        Account::LoginReq login;
        login.set_token("token");
        game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
        // Disconnecting does not get the account onto the disk while the obstacle is there. The
        // destructor of the game, at the end of this block, has to do it.
        game.Disconnect(client);
        EXPECT_FALSE(game.Player().IsSaved());
        std::filesystem::remove(file + ".new");
    }
    EXPECT_EQ(open().Snapshot().nick(), "late");
}

TEST(GameServer, SendsTheNotificationsOfANewDayWithoutARequest) {
    struct Client : server::GameServer::Peer {
        void Send(std::string message) override {
            constexpr int Sign = Activity::NotifySignData::IDENTITY;
            // Braces refuse a constant that does not fit into a `char`. Where `char` is signed,
            // the cast is needed as soon as the low byte is above 127.
            isListed |= message.starts_with(std::string{Sign / 256, static_cast<char>(Sign % 256)});
        }
        bool isListed = false;
    } client;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token", nullptr);
    // This level unlocks the daily sign-in.
    game.Player().Snapshot().mutable_playerlv()->set_bestlv(6);
    // The last week the account knows is long over, so the next update closes it and sends mails
    // about the ranks, for which the player needs a score.
    game.Player().progress.lastWeek = 1;
    game.Player().Snapshot().mutable_playerdata()->set_rankscore(5000);
    // The new day begins while nobody is listening. Its notification must not be lost: the first
    // ping after the login has to deliver it.
    game.OnPing();
    EXPECT_FALSE(client.isListed) << "no client is logged in";
    Account::LoginReq login;
    login.set_token("token");
    game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
    for (const bool isNewDay : {true, false}) {
        game.OnPing();
        // `exchange` also resets the flag, so the second round sees only its own ping. By then the
        // day is no longer new, and nothing may be sent.
        EXPECT_EQ(std::exchange(client.isListed, false), isNewDay);
        // The number is the same in both rounds, so the mails of the week are not sent twice.
        EXPECT_EQ(game.Player().State<Mail::MailListRsp>().mailpreview_size(), 3 + 3)
            << "mails for last week's ranks: country, province, city";
    }
}

// The player watches the countdown of the challenge on the map.
TEST(GameServer, EndsAMissedChallengeWithoutARequest) {
    Client client;
    server::GameServer game(server::PlayerAccount("content/server/game", ""), "token", nullptr);
    Account::LoginReq login;
    login.set_token("token");
    game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
    game.OnPing();  // sends the notifications of a new day
    // With 60 seconds left, the ping must send nothing and keep the attention of 10. One second
    // after the end, it sends one message and sets the attention to 0.
    for (const int secondsLeft : {60, -1}) {
        Share::Chairperson& challenge = *game.Player().Snapshot().mutable_chairperson();
        challenge.set_attention(10);
        challenge.set_end_at(server::ServerTime() + secondsLeft);
        // Removes the messages of the login or of the previous round, so that only those of this
        // ping are counted.
        client.messages.clear();
        game.OnPing();
        EXPECT_EQ(client.messages.size(), secondsLeft < 0 ? 1u : 0u);
        EXPECT_EQ(challenge.attention(), secondsLeft < 0 ? 0 : 10);
    }
}

TEST(GameServer, RefusesTheLoginWhileTheAccountCantBeRead) {
    struct Client : server::GameServer::Peer {
        // Cuts off the two bytes at the start, which are not part of the protobuf message.
        void Send(std::string message) override { response.ParseFromString(message.substr(2)); }
        Account::LoginRsp response;
    } client;
    const TemporaryFolder folder;
    // The server finds this file next to `account.json` by the player's number at the end of the
    // token.
    const std::string file = folder.path + "/account_100001.json";
    {
        server::PlayerAccount saved("content/server/game", file);
        saved.Snapshot().set_nick("first");
        saved.Save();
    }
    int reports = 0;
    server::GameServer game(
        server::PlayerAccount("content/server/game", folder.path + "/account.json"), "token",
        nullptr, [&] { ++reports; });
    const auto logIn = [&] {
        Account::LoginReq login;
        login.set_token("token_100001");
        game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
        return client.response.code();
    };
    // The file must not just be missing, since that would look like a new player. It has to exist
    // and be unreadable.
    std::filesystem::rename(file, file + ".away");
    std::filesystem::create_directory(file);  // a folder can't be read as a file
    // Starting with an empty account instead would endanger the progress that is still on the
    // disk.
    EXPECT_NE(logIn(), SUCCESS);
    EXPECT_EQ(reports, 1);
    std::filesystem::remove(file);
    std::filesystem::rename(file + ".away", file);
    // The same server has to read the file again. The failure before must not be remembered.
    EXPECT_EQ(logIn(), SUCCESS);
    EXPECT_EQ(game.Player().Snapshot().nick(), "first");
}

// The program can be open for so long that the account that logged in last is deleted.
TEST(GameServer, ForgetsADeletedPlayerWhoIsLoggedIn) {
    const TemporaryFolder folder;
    Client client;
    server::GameServer game(
        server::PlayerAccount("content/server/game", folder.path + "/account.json"), "token",
        nullptr);
    Account::LoginReq login;
    login.set_token("token_100001");
    const auto logIn = [&] {
        game.Receive(client, std::string("\0\1", 2) + login.SerializeAsString());
    };
    // This login switches the game to player 100001, so it must come before the name is set. The
    // second login then saves the name.
    logIn();
    game.Player().Snapshot().set_nick("deleted");
    logIn();
    const std::string file = folder.path + "/account_100001.json";
    // Makes sure that there is a file to delete, as the check below would otherwise prove nothing.
    EXPECT_TRUE(std::filesystem::exists(file));
    game.DeletePlayer("100001");
    // A ping can save the account. It must not bring the files of the deleted player back.
    game.OnPing();
    EXPECT_NE(game.Player().Snapshot().nick(), "deleted");
    EXPECT_FALSE(std::filesystem::exists(file) || std::filesystem::exists(file + ".last"));
    // The old token still allows a login here, but it has to lead to new progress.
    logIn();
    EXPECT_NE(game.Player().Snapshot().nick(), "deleted");
}

}  // namespace
