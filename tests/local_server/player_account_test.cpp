// Tests how accounts are saved and loaded, also after the file was damaged.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/tasks/log.h"
#include "gameserver/activity.pb.h"
#include "gameserver/battle.pb.h"
#include "gameserver/box.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/shop.pb.h"
#include "local_server/account_service.h"
#include "local_server/game_server.h"
#include "local_server/rules.h"
#include "support/temporary_folder.h"

using server::PlayerAccount;
using testing::ElementsAre;

namespace {

// The empty braces are the end iterator. If the file can't be opened, the result is an empty text,
// which the JSON parser refuses with an exception.
std::string ReadText(const std::string& path) {
    std::ifstream stream(path);
    return std::string{std::istreambuf_iterator<char>(stream), {}};
}

// saved_account.json was saved by an earlier version of the server. It contains every key that this
// version used in "notes".
TEST(PlayerAccount, LoadsAnAccountOfAnEarlierVersionWithoutLoss) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    // An output stream creates a file but no folders, so the folder must exist before the account
    // is written.
    std::filesystem::create_directories(folder.path);
    auto before = nlohmann::json::parse(ReadText("tests/local_server/saved_account.json"));
    // The unknown field goes only into the copy that is loaded. It must not count as damage, and
    // because the saved file is compared with the text without it, it must be gone after saving.
    auto withUnknownField = before;
    withUnknownField["Player.EnterMainViewRsp"]["unknown"] = 1;
    // The stream is a temporary object, so the file is written and closed at the end of this
    // statement, before the account reads it.
    std::ofstream(file) << withUnknownField;
    PlayerAccount account("content/server/game", file);
    // An empty path means that no damaged file was found.
    EXPECT_EQ(account.DamagedFile(), "");
    EXPECT_EQ(account.Snapshot().playerlv().bestlv(), 17);
    EXPECT_EQ(account.progress.repeatableReward.at(0).count, 128);
    EXPECT_EQ(account.progress.mailItems.at(103).at(1).item, 10001);
    EXPECT_EQ(account.today.actions.at(static_cast<int>(server::PlayerAction::Train)), 2);
    account.Save();
    const auto saved = nlohmann::json::parse(ReadText(file));
    before["notes"].erase("beaten");  // the level that the player has won, now derived from bestlv
    before["notes"].erase("lost");    // the level that the player has lost last, no longer needed
    // Unknown to that version.
    before["notes"]["freeTraining"] = false;
    // Both keys are missing in the loaded file, so they are saved with their initial values.
    before["notes"]["lastDuelRival"] = 0;
    // The difference is a list of changes, which is empty if both are equal. If the test fails,
    // the list names each key that differs.
    EXPECT_EQ(nlohmann::json::diff(before, saved), nlohmann::json::array());
}

// The sanitizers report each number that overflows.
TEST(PlayerAccount, AcceptsAnyNumbersInAnEditedFile) {
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.path);
    const std::string file = folder.path + "/account.json";
    using Int = std::numeric_limits<int>;
    using Int64 = std::numeric_limits<std::int64_t>;
    auto saved = nlohmann::json::parse(ReadText("tests/local_server/saved_account.json"));
    // These three values apply to each round: a new chapter is waiting, the upgrade of a juice
    // ended long ago and can be finished, and one mail already contains the highest number when
    // another mail is edited.
    saved["Player.EnterMainViewRsp"]["playerLv"]["hasNewChapter"] = true;
    saved["Player.EnterMainViewRsp"]["juices"][0]["upgradeAt"] = 1;
    saved["notes"]["presents"]["102"][1][1] = Int::max();
    const server::Rules rules;
    // Each entry has the JSON path of one number and the limits that are tried for it. The limits
    // follow the size of the field, 32 or 64 bits.
    for (const auto& [field, lowest, highest] :
         {std::tuple("/notes/day", Int64::min(), Int64::max()),
          {"/notes/lastMail", Int64::min(), Int64::max()},
          {"/notes/daysPlayed", Int::min(), Int::max()},
          {"/notes/ever/1", Int::min(), Int::max()},
          {"/notes/presents/103/1/1", Int::min(), Int::max()},
          {"/Activity.OpenSignRsp/data/total", Int::min(), Int::max()},
          {"/Activity.OpenSignRsp/data/receive", Int::min(), Int::max()},
          {"/Shop.OpenGiftRsp/data/receive", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/playerLv/bestLv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/playerLv/curLv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/items/0/num", Int64::min(), Int64::max()},
          {"/Player.EnterMainViewRsp/juices/0/lv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/playerBox/score_box", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/playerData/rankScore", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/playerExercise/lv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/slots/0/coachLv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/slots/0/skillLv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/slots/0/trainingLv", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/coachs/0/star", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/Chairperson/id", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/tower", Int::min(), Int::max()},
          {"/Player.EnterMainViewRsp/registTime", Int64::min(), Int64::max()}}) {
        for (const std::int64_t number : {lowest, highest}) {
            SCOPED_TRACE(fmt::format("{} = {}", field, number));
            // Each round starts from a new copy, so only one of the listed fields is extreme at a
            // time and a failure can be traced to it.
            auto edited = saved;
            edited[nlohmann::json::json_pointer(field)] = number;
            std::ofstream(file) << edited;
            PlayerAccount account("content/server/game", file);
            EXPECT_EQ(account.DamagedFile(), "");
            // The following calls make the server calculate with the edited numbers. Most of their
            // results are ignored, because an overflow is reported while they run.
            server::BeginDayIfNew(account);
            server::SendMail(account, "", {}, {});
            account.Give({10001}, {1});
            account.Count(server::PlayerAction::Win);
            server::RepeatNotifications(account);
            // The account is a new one in each round, so the request is answered here for the
            // local account. The type of the request determines the type of the response.
            const auto ask = [&]<class Request>(Request request) {
                ResponseOf<typename Request::Response> response;
                rules.Answer(account, RequestOf<Request>(std::move(request)), response);
                return response.message;
            };
            ask(Box::OpenPointsBoxReq());
            ask(Mail::ReceiveAllMailReq());
            EXPECT_GE(account.DaysSinceRegistration(), 0);
            Equip::FinishJuiceUpgradeReq drink;
            drink.set_juiceid(1);
            ask(drink);
            // This is a reference to the state in the account, so the checks below also see what
            // later requests change.
            const Player::EnterMainViewRsp& player = account.Snapshot();
            // The file can't choose the current level freely: it follows the won level, and is 1
            // if no level was won.
            EXPECT_EQ(player.playerlv().curlv(), std::max(account.WonLevel(), 1));
            // Whatever the file contains, the player must still be able to play, at least the
            // first level.
            Battle::StartLevelChallengeReq firstLevel;
            firstLevel.set_levelid(1);
            EXPECT_EQ(ask(firstLevel).code(), server::SUCCESS);
            EXPECT_EQ(ask(Battle::StartBattleReq()).code(), server::SUCCESS);
            for (const int level :
                 {player.tower(), player.playerexercise().lv(), player.slots(0).coachlv(),
                  player.slots(0).skilllv(), player.slots(0).traininglv(), player.coachs(0).star(),
                  player.chairperson().id()})
                EXPECT_GE(level, 1);
            // Each claimed day is one bit, so seven days use the bits 0 to 6. For example, 127 >>
            // 7 is 0, but 128 >> 7 is 1. A negative number would stay negative and fail too. The
            // next check does the same with three bits.
            EXPECT_EQ(ask(Activity::OpenSignReq()).data().receive() >> 7, 0) << "there are 7 days";
            EXPECT_EQ(ask(Shop::OpenGiftReq()).data().receive() >> 3, 0) << "there are 3 days";
            EXPECT_LE(ask(Player::EnterMainViewReq()).registtime(), server::ServerTime());
            EXPECT_LE(player.tower(), 31) << "there are 30 floors";
            // One second after the start of 1970 makes the account decades old in each round,
            // whatever registration time was edited. The request must then clear the flag that was
            // set in the file above.
            account.Snapshot().set_registtime(1);
            ask(Battle::UnlockNewChapterReq());
            EXPECT_FALSE(player.playerlv().hasnewchapter());
        }
    }
    // The clock belongs to the process and not to an account. Without this call, later tests would
    // run with a wrong date.
    server::CorrectClock(0, 0);  // the clock has followed the edited days
}

TEST(PlayerAccount, SavesAndLoadsItsState) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/account.json";
    // The first round creates the account and the second one loads it. Each round adds 3 items and
    // 1 win, so the numbers of the round follow from the expected items: 3 / 3 = 1 and 6 / 3 = 2
    // wins.
    for (const int expected : {3, 6}) {
        PlayerAccount account("content/server/game", file);
        account.Give({71002}, {3});
        account.Count(server::PlayerAction::Win);
        // The quotation marks and the Chinese character must survive being written as JSON.
        account.Snapshot().set_nick("\"羽\"");
        // The index operator adds the entry with the value 0 if it is missing, as in the first
        // round.
        std::uint64_t& claimed = (*account.Snapshot().mutable_rankrewardrecord())[0];
        // 3 / 6 is 0 and 6 / 6 is 1, so the bit must be unset in the new account and set in the
        // loaded one. A signed or rounded number would not keep it.
        EXPECT_EQ(claimed >> 63, expected / 6) << "the highest bit";
        claimed |= std::uint64_t{1} << 63;
        account.Save();
        EXPECT_EQ(account.CountOf(71002), expected);
        EXPECT_EQ(account.progress.actions[1], expected / 3);
    }
    EXPECT_EQ(PlayerAccount("content/server/game", file).Snapshot().nick(), "\"羽\"");
}

// The server keeps the previous version of the account file. If the current file is damaged, the
// player continues with the previous one.
TEST(PlayerAccount, LoadsThePreviousVersionIfTheFileIsDamagedOrSavingFails) {
    const TemporaryFolder folder;
    // None of these folders exist yet, so saving has to create them.
    const std::string file = folder.path + "/not/yet/there/account.json";
    std::vector<std::string> log;
    // The listener writes to the log, which is declared first and therefore destroyed after the
    // subscription.
    const engine::Subscription listening =
        engine::Log::Listen([&](const engine::LogLine& line) { log.emplace_back(line.text); });
    // Each call stands for a start of the server, which reads the files again.
    const auto open = [&] { return PlayerAccount("content/server/game", file); };
    const auto logInAs = [&](const char* name) {
        auto account = open();
        account.Snapshot().set_nick(name);
        account.Save();
    };
    // Nothing has been saved yet, so this is the name that a new account gets. It shows later that
    // the server has started anew.
    const std::string newName = open().Snapshot().nick();
    // The texts range from an empty or truncated file to valid JSON with a wrong structure, such
    // as a list as the name or a number where the counters belong.
    for (const std::string damage :
         {"", "{", "[]", "{}", R"({"notes": {}, "Player.EnterMainViewRsp": {"nick": []}})",
          R"({"notes": {"ever": 3}})", R"({"notes": {"level": "all"}})"}) {
        // Two saves are needed: the second one turns the file with the first name into the
        // previous version.
        logInAs("first");
        logInAs("second");
        std::ofstream(file) << damage;
        EXPECT_EQ(open().Snapshot().nick(), "first") << damage;
        // The damaged file is kept under another name instead of being overwritten.
        EXPECT_EQ(ReadText(file + ".broken"), damage);
        EXPECT_EQ(open().Snapshot().nick(), "first") << "at the next start";
        // Only one message is expected for the two starts above, because the first one has already
        // put the damaged file aside. The exchange also empties the log for the next check.
        ASSERT_EQ(std::exchange(log, {}).size(), 1u) << damage;
        // If both versions of the file are damaged, the server creates a new account and reports
        // the damaged file.
        std::ofstream(file) << "again" << damage;
        // The different first words show later which file was kept under which name. They also
        // make texts such as {} invalid as JSON.
        std::ofstream(file + ".last") << "copy" << damage;
        std::string lost;
        server::GameServer game(open(), "token", nullptr, nullptr,
                                [&](const std::string& damaged) { lost = damaged; });
        EXPECT_EQ(game.Player().Snapshot().nick(), newName) << damage;
        // The name without a number is still taken by the file from the first damage, which must
        // not be lost. Therefore this one gets the number 2.
        EXPECT_EQ(lost, file + ".broken2");
        EXPECT_EQ(ReadText(lost), "again" + damage);
        EXPECT_EQ(ReadText(file + ".broken"), damage);
        EXPECT_EQ(ReadText(file + ".last.broken"), "copy" + damage);
        // The next round expects to find the first damaged file as .broken again, so the files of
        // this round must go.
        std::filesystem::remove_all(folder.path + "/not");
        EXPECT_EQ(std::exchange(log, {}).size(), 1u) << damage;
    }

    logInAs("first");
    auto account = open();
    // The new content is first written to this path. A folder there can't be opened as a file, so
    // saving fails before the current file is touched.
    std::filesystem::create_directories(file + ".new");  // makes Save() fail
    account.Snapshot().set_nick("second");
    account.Save();
    EXPECT_EQ(open().Snapshot().nick(), "first");
    EXPECT_THAT(std::exchange(log, {}),
                ElementsAre(fmt::format("can't save changes to {}: Is a directory", file)));
    std::filesystem::remove(file + ".new");
    // The failed attempt has not discarded the change in memory, so saving again is enough once
    // the obstacle is gone.
    account.Save();
    EXPECT_EQ(open().Snapshot().nick(), "second");
    EXPECT_EQ(log.size(), 0u);
}

TEST(PlayerAccount, LogsWhyTheProgressOfAPlayerCantBeRead) {
    const TemporaryFolder folder;
    std::vector<std::string> log;
    const engine::Subscription listening =
        engine::Log::Listen([&](const engine::LogLine& line) { log.emplace_back(line.text); });
    int messages = 0;
    // The last callback counts how often the player would see a message about the error.
    server::GameServer game(PlayerAccount("content/server/game", folder.path + "/account.json"),
                            "token", nullptr, [&] { ++messages; });
    const std::string file = folder.path + "/account_100001.json";
    // A folder in place of the file exists but can't be read, which is different from a missing
    // file.
    std::filesystem::create_directories(file);
    // The player must not be taken for a new one here, or the existing progress could be replaced
    // by an empty account.
    EXPECT_THROW(game.IsNewPlayer("100001"), std::runtime_error);
    EXPECT_EQ(messages, 1);
    EXPECT_THAT(log, ElementsAre(fmt::format("cannot read {}: Is a directory", file)));
}

TEST(AccountService, LoadsThePreviousVersionIfTheFileIsDamaged) {
    const TemporaryFolder folder;
    const std::string file = folder.path + "/maker_accounts.json";
    // Each call creates a new service, which has to load the accounts from the file. An unknown
    // guest is registered by the login, so the same guest is new only once as long as the accounts
    // are kept.
    const auto isNew = [&](const char* guest) {
        server::AccountService accounts(file, nullptr);
        const auto response =
            accounts.Serve({.method = "POST",
                            .path = "/account/login_by_guest",
                            .body = fmt::format(R"({{"guest_id":"{}"}})", guest)});
        return nlohmann::json::parse(response->body).at("is_register").get<bool>();
    };
    // The second text is valid JSON, but the entry of its player is incomplete. It has to be
    // treated like an unreadable file.
    for (const char* damage :
         {"", R"({"key": "k", "players": [{"id": 1}], "refreshTokens": {}})"}) {
        // The results are not checked, because the first guest is already known in the second
        // round. Registering the second guest saves once more, so the previous version contains
        // the first one.
        isNew("first");
        isNew("second");
        std::ofstream(file) << damage;
        EXPECT_FALSE(isNew("first")) << damage;
        // Without a previous version nothing is left to load, so the same guest is registered
        // again.
        std::filesystem::remove(file + ".last");
        std::ofstream(file) << damage;
        EXPECT_TRUE(isNew("first")) << damage;
    }
}

}  // namespace
