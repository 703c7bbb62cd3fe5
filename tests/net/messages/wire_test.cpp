/*
 * Compares the binary form of messages with fixed bytes, in both directions, and checks what the
 * decoder accepts, refuses or keeps. Small helpers turn hex text into bytes and back and create
 * messages by name, so a case is just a name, JSON and hex. Other tests cover how messages are
 * compared and how extreme numbers are clamped. The last test walks the schemas themselves,
 * because encoding, decoding and logging depend on rules that the compiler can't check.
 */
#include "net/messages/wire.h"

#include <fmt/ranges.h>
#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <functional>
#include <limits>
#include <set>

#include "gameserver/battle.pb.h"
#include "gameserver/box.pb.h"
#include "gameserver/equip.pb.h"
#include "gameserver/player.pb.h"
#include "gameserver/rank.pb.h"
#include "gameserver/services.h"
#include "net/messages/json.h"
#include "net/messages/message_lookup.h"

namespace {

// The loop variable is unsigned because a byte such as FF could otherwise become a negative number
// and be printed with a sign.
std::string Hex(std::string_view bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        text += fmt::format("{}{:02X}", text.empty() ? "" : " ", byte);
    return text;
}

// Expects two digits per byte and one space between bytes, hence the step of 3: "08 02" is read at
// 0 and 3. Comparing i + 1 with the size keeps an empty text from wrapping around, as size() - 1
// would.
std::string Bytes(const std::string& hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

// The name has to match exactly one message, so names that occur in several packages are written
// with the package, such as Ballcourt.UseCoachReq. With no match, at() throws, which fails the
// test instead of reading past the end. The caller owns the new message.
std::unique_ptr<google::protobuf::Message> New(const std::string& name) {
    const auto found = FindMessages(name);
    EXPECT_EQ(found.size(), 1u) << name;
    return std::unique_ptr<google::protobuf::Message>(found.at(0)->New());
}

// A function that returns a value can't use ASSERT_TRUE, so a failed decode is reported and the
// message is returned as far as it was filled.
template <class M>
M Decoded(const std::string& hex) {
    M message;
    EXPECT_TRUE(Decode(Bytes(hex), message)) << hex;
    return message;
}

// Compares encoded messages with bytes that the servers really use. Decoding our own bytes again
// would not find wrong field numbers or types.
TEST(MessageEncoding, MatchesTheBytesOfTheServers) {
    // A tag is the field number times 8 plus the wire type: 12 is field 2 with a length. Many
    // integers use zigzag, where 1 becomes 02 and -1 becomes 01; a duration of 65 becomes 130,
    // written as 82 01. Others are plain: in BuyShopGoodReq, -1 takes ten bytes, while NotifyGoods
    // writes it as 01. So the type of a field can't be concluded from a field of the same name
    // elsewhere. Enums and booleans are plain, and floats take four bytes, lowest first.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Account.LoginReq",
         R"({"reqId": 1, "token": "tok-1", "deviceID": "dev-7", "login": true})",
         "08 02 12 05 74 6F 6B 2D 31 1A 05 64 65 76 2D 37 28 01"},
        {"Account.LoginRsp", R"({"pid": 1000001, "serverTime": 1700000000})",
         "18 82 89 7A 28 80 C4 9F D5 0C"},
        {"Account.NotifyClose", R"({"closeType": "KICK"})", "10 03"},
        {"RankProtocol.Account.LoginReq", R"({"token": "t", "pid": 1, "login": true})",
         "12 01 74 18 02 20 01"},
        {"ServerListReq", R"({"reqId": 1, "type": "OTHER", "start": 20})", "08 02 10 01 18 28"},
        {"NotifyBulletin", R"({"ids": [1, 2, 3]})", "12 03 02 04 06"},
        {"Item", R"({"id": 10001, "type": 1, "num": 500, "isNew": true})",
         "08 A2 9C 01 10 02 18 E8 07 28 01"},
        {"Extra", R"({"field6": [1, 2, -3]})", "32 03 02 04 05"},
        {"GoodsGrid",
         R"({"grid": 3, "goodsId": 12, "price": {"id": 10002, "num": 50}, "discount": 0.8,
             "isLock": true})",
         "08 06 10 18 22 06 08 A4 9C 01 18 64 2D CD CC 4C 3F 30 01"},
        {"GoodsGrid", R"({"price": {}})", "22 00"},
        {"ShopData", R"({"shopId": 2, "records": [1, 2, 3]})", "08 04 22 03 02 04 06"},
        {"MissionItem", R"({"do": 3, "get": true})", "10 06 18 01"},
        {"PlayerBox", R"({"lv": 5})", "18 0A"},
        {"PlayerBallCourt", R"({"lv": 1})", "10 02"},
        {"RobotBehaviorData", R"({"targetType": 1, "hitSpeed": 2})", "80 01 02 90 01 04"},
        {"RobotBehaviorData", R"({"targetCoordinates": [{"x": 3, "y": 1}]})",
         "8A 01 04 08 06 10 02"},
        {"RobotBehaviorData", R"({"targetRangeDistance": [1.5]})", "42 04 00 00 C0 3F"},
        {"RobotData", R"({"attribute": {"1": 100}, "equip": {"1": 2001}})",
         "12 07 08 02 15 00 00 C8 42 22 05 08 02 10 A2 1F"},
        {"CoachRewardData", R"({"receive": "9223372036854775808"})",
         "10 80 80 80 80 80 80 80 80 80 01"},
        {"Chairperson", R"({"id": 2, "attention": 5, "endAt": 3600})", "08 04 10 0A 18 A0 38"},
        {"GetShopDataReq", R"({"reqId": 5, "shopId": 17})", "08 0A 10 11"},
        {"BuyShopGoodReq", R"({"shopId": -1})", "10 FF FF FF FF FF FF FF FF FF 01"},
        {"BuyShopGoodWithGoodsIdReq", R"({"reqId": 7, "goodsId": 5001, "num": 1, "adToken": "t9"})",
         "08 0E 10 89 27 18 01 22 02 74 39"},
        {"NotifyGoods", R"({"shopId": -1})", "10 01"},
        {"GetGoodsDataRsp", R"({"goods": [{}]})", "2A 00"},
        {"PayRewardRsp", R"({"reqId": 1, "code": "PARAM_INVALID", "n": 3})", "08 02 10 0C 18 06"},
        {"TestAddItemReq", R"({"reqId": 2, "itemId": 10008, "num": -5})",
         "08 04 10 B0 9C 01 18 09"},
        {"NotifyMuscleCD", R"({"cd": 600})", "10 B0 09"},
        {"BilibiliRewardReq", R"({"reqId": 3, "typ": "REWARD_DESKTOP"})", "08 06 10 01"},
        {"NotifySignData", R"({"data": {"total": 3, "receive": 7}})", "12 04 08 06 10 0E"},
        {"EnterMainViewRsp", R"({"rankRewardRecord": {"1": 32}})", "BA 01 04 08 01 10 20"},
        {"EnterMainViewRsp", R"({"isGetBilibiliReward2": true, "adData": {}})",
         "80 03 01 8A 03 00"},
        {"NotifyNewSystem", R"({"systems": [1, -1, 2]})", "12 03 02 01 04"},
        {"ClaimRankRewardReq", R"({"reqId": -1, "rewardId": 2})", "08 01 10 04"},
        {"GetMissionListRsp", R"({"resetTime": -300, "activity": -1, "activitys": [1, 2]})",
         "10 D7 04 20 01 2A 02 02 04"},
        {"DeleteMailListReq", R"({"reqId": 1, "id": "4294967296"})", "08 02 10 80 80 80 80 10"},
        {"MailPreview", R"({"isAward": true, "sendTime": 1})", "18 01 28 01"},
        {"EndTutorialLevelReq", R"({"hits": [1, 1, 1], "leftHp": 0.5, "result": "Draw"})",
         "12 03 02 02 02 25 00 00 00 3F 28 02"},
        {"Ballcourt.UseCoachReq", R"({"reqId": 1, "coachId": 5, "index": -1})",
         "08 02 10 0A 18 01"},
        {"WearEquipReq", R"({"reqId": 3, "equipId": 150})", "08 06 10 AC 02"},
        {"UpgradeEquipLevelRsp", R"({"equip": {"id": 7, "lv": 5}})", "12 04 08 0E 10 0A"},
        {"LotteryCoachReq", R"({"n": -1, "typ": "CONSUMPTION_AD", "adToken": "a"})",
         "10 01 18 02 22 01 61"},
        {"OpenBoxReq", R"({"reqId": 1, "boxId": 2, "num": 10})", "08 02 10 04 18 14"},
        {"UnlockBoxSlotReq", R"({"reqId": 1, "slotId": 2})", "08 02 18 02"},
        {"SetFashionReq",
         R"({"reqId": 5, "data": {"hair": -1, "cloth": -1, "pants": -1, "shoes": -1, "face": -1,
             "accessory": -1}})",
         "08 0A 12 0C 08 01 10 01 18 01 20 01 28 01 30 01"},
        {"NotifyADData", R"({"adData": {"n": 3, "resetAt": 86400}})", "12 06 08 06 10 80 C6 0A"},
        {"UpgradeLevelRsp", R"({"data": {}})", "12 00"},
        {"StartBattleReq", R"({"reqId": 5, "matchType": 3})", "08 0A 10 06"},
        {"ReportBattle3Rsp", R"({"rankScoreChange": -5, "record": {"3": 2}})",
         "20 09 5A 07 08 06 15 00 00 00 40"},
        {"ReportBattle3Req",
         R"({"reqId": 7, "result": 1, "duration": 65, "selfMatchScore": 11, "rivalMatchScore": 7,
             "bossId": 3, "smash": 4, "keepSmash": 2, "errorNum": 5, "keepReturn": 9, "leftHp": 0.5,
             "juice": 1, "hightBall": 6, "lobBall": 8, "skyKill": 2, "hitNum": 40})",
         "08 0E 10 02 18 82 01 20 16 28 0E 30 06 38 08 40 04 48 0A 50 12 5D 00 00 00 3F 60 02 68 "
         "0C "
         "70 10 78 04 80 01 50"},
        {"EndLevelChallengeReq",
         R"({"reqId": 7, "result": "Lose", "duration": 65, "selfMatchScore": 11, "rivalMatchScore": 7,
             "smash": 4, "keepSmash": 2, "errorNum": 5, "keepReturn": 9, "leftHp": 0.5, "juice": 1,
             "hightBall": 6, "lobBall": 8, "skyKill": 2, "hitNum": 40})",
         "08 0E 10 01 18 82 01 20 16 28 0E 30 08 38 04 40 0A 48 12 55 00 00 00 3F 58 02 60 0C 68 "
         "10 "
         "70 04 78 50"},
    };
    for (const auto& [name, json, hex] : cases) {
        const auto written = New(name);
        EXPECT_EQ(FromJson(json, *written), "") << name;
        // Comparing the text instead of the raw bytes makes a failure readable and shows which
        // field differs.
        EXPECT_EQ(Hex(Encode(*written)), hex) << name;

        // Decodes the expected bytes, not the encoded ones, into a new message. An encoder and a
        // decoder that share a mistake would otherwise agree with each other.
        const auto read = New(name);
        EXPECT_TRUE(Decode(Bytes(hex), *read)) << name;
        EXPECT_TRUE(Equals(*read, *written)) << name << ToJson(*read);
    }
}

// Reads messages that are valid, but encoded in another way than Encode() does it: with fields that
// are repeated, split or unknown.
TEST(MessageEncoding, ReadsOtherValidEncodings) {
    // Lists may mix single and packed values: 30 02 adds 1, then 32 02 04 05 adds 2 and -3. Of a
    // repeated number the last one counts, so matchType is 2, while the two parts of a nested
    // message are merged. A map entry without a key gets the key 0, and a later entry replaces an
    // earlier one with the same key. An enum number without a name is kept, and a written zero
    // equals a missing field.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"Extra", "30 02 32 02 04 05", R"({"field6":[1,2,-3]})"},
        {"RobotBehaviorData", "45 00 00 C0 3F", R"({"targetRangeDistance":[1.5]})"},
        {"StartBattleReq", "10 06 08 0A 10 04", R"({"reqId":5,"matchType":2})"},
        {"UpgradeEquipLevelRsp", "12 02 08 0E 12 02 10 0A", R"({"equip":{"id":7,"lv":5}})"},
        {"RobotData", "22 02 10 04 22 04 08 02 10 02 22 04 08 02 10 06",
         R"({"equip":{"0":2,"1":3}})"},
        {"GetTitlesRsp", "08 00", "{}"},
        {"Account.NotifyClose", "08 0A 10 07", R"({"code":10,"closeType":7})"},
        // 0C, the end of a group, also ends the message.
        {"EquipData", "08 02 0C 10 08", R"({"id":1})"},
    };
    for (const auto& [name, hex, json] : cases) {
        const auto message = New(name);
        EXPECT_TRUE(Decode(Bytes(hex), *message)) << name;
        // The messages are compared as JSON values, because the entries of a map may have any
        // order.
        const auto expected = New(name);
        EXPECT_EQ(FromJson(json, *expected), "");
        EXPECT_TRUE(Equals(*message, *expected)) << ToJson(*message);
    }
}

// 48 07 is field 9, which this message doesn't have. It is kept and written after the code,
// although it came first, and it also counts when messages are compared.
TEST(MessageEncoding, KeepsUnknownFieldsAfterTheKnownOnes) {
    const auto response = Decoded<Box::OpenPointsBoxRsp>("48 07 08 09");
    EXPECT_EQ(response.code(), CommonProtocol::Commonerror::BAN_LOGIN);
    EXPECT_EQ(Hex(Encode(response)), "08 09 48 07");
    EXPECT_FALSE(Equals(response, Decoded<Box::OpenPointsBoxRsp>("08 09")));
}

// The group end 0C is refused inside a nested message, although it ends an outer message without
// an error in the test above.
TEST(MessageEncoding, RefusesInvalidBytes) {
    for (const char* hex : {
             "10",              // a field without a value
             "12 05 08 0E",     // a nested message that is longer than the rest of the bytes
             "12 03 08 0E 0C",  // a nested message that ends with a group
             "08 FF FF FF FF FF FF FF FF FF FF 01",  // a number with more than 10 bytes
             "00 08 02",                             // there is no field 0
             "0F",                                   // 7 is not a type of field
         }) {
        Equip::UpgradeEquipLevelRsp response;
        EXPECT_FALSE(Decode(Bytes(hex), response)) << hex;
    }
}

// The name consists of the bytes 41 FF, which are not valid UTF-8. Neither the decoder nor the
// JSON output may give up because of it: the fields after it still have to be readable. Protobuf
// checks UTF-8 in fields of the type string but not in bytes, which is one use of the schema rule
// below.
TEST(MessageEncoding, ReadsMessagesWithInvalidUtf8) {
    const auto response = Decoded<Rank::GetRankListRsp>("12 06 08 02 12 02 41 FF 20 0A");
    EXPECT_EQ(response.ranks(0).name(), "A\xFF");
    EXPECT_EQ(response.total(), 5);
    EXPECT_NE(ToJson(response).find("total"), std::string::npos);
}

// The encoder treats -0 like the default value and leaves it out, so only the request number
// remains.
TEST(MessageEncoding, LeavesOutNegativeZero) {
    Battle::EndTowerChallengeReq report;
    report.set_reqid(1);
    report.set_lefthp(-0.0f);
    EXPECT_EQ(Hex(Encode(report)), "08 02");

    Battle::EndTowerChallengeReq other = report;
    other.set_lefthp(0);
    // Equals() tells -0 from 0, although the == of floats doesn't and both are encoded alike.
    EXPECT_FALSE(Equals(report, other));

    report.set_lefthp(std::numeric_limits<float>::quiet_NaN());
    // NaN is not zero, so it is written, here as field 10 with four bytes. The message must also
    // equal itself, although NaN == NaN is false.
    EXPECT_EQ(Hex(Encode(report)), "08 02 55 00 00 C0 7F");
    EXPECT_TRUE(Equals(report, report));
}

// Covers the places where a number can stand: directly in the message, in a nested message, in a
// map and in a list. The limits leave room for later arithmetic: a 64-bit number ends up at most
// at a thousandth of its range and an int at a tenth, about 214 million. NaN becomes 0, and a
// small number such as 7 stays as it is.
TEST(MessageEncoding, ClampsNumbersThatAreTooLarge) {
    constexpr auto Most = std::numeric_limits<std::int64_t>::max();
    Player::EnterMainViewRsp snapshot;
    snapshot.set_power(Most);
    snapshot.mutable_playerlv()->set_curlv(std::numeric_limits<int>::min());
    (*snapshot.mutable_attribute())[1] = std::numeric_limits<float>::quiet_NaN();
    snapshot.add_recordboss(std::numeric_limits<int>::max());
    snapshot.add_recordboss(7);
    ClampNumbers(snapshot);
    EXPECT_LE(snapshot.power(), Most / 1000);
    EXPECT_GE(snapshot.playerlv().curlv(), std::numeric_limits<int>::min() / 10);
    EXPECT_EQ(snapshot.attribute().at(1), 0);
    EXPECT_LE(snapshot.recordboss(0), std::numeric_limits<int>::max() / 10);
    EXPECT_EQ(snapshot.recordboss(1), 7);

    // A player's pid is an identifier, not an amount, so even the largest value has to come
    // through unchanged.
    CommonProtocol::Commonshare::RankItem player;
    player.set_pid(Most);
    ClampNumbers(player);
    EXPECT_EQ(player.pid(), Most);
}

// Calls the function for every field of a message and of its nested messages. `isRecord` is true
// for fields of nested messages.
void ForEachField(const google::protobuf::Descriptor* type, bool isRecord,
                  const std::function<void(const google::protobuf::FieldDescriptor&, bool)>& call) {
    // Walks over types, not values, so it also reaches fields that are empty in a message. It ends
    // only if no message type contains itself, directly or through others.
    for (int i = 0; i < type->field_count(); ++i) {
        call(*type->field(i), isRecord);
        // The message type is null for plain fields, which ends the recursion there. For a map it
        // is the type of its entries, so keys and values are visited as fields of a nested
        // message.
        if (const auto* record = type->field(i)->message_type()) ForEachField(record, true, call);
    }
}

// Checks that the .proto files follow some rules. The code that encodes, decodes and logs messages
// relies on them.
TEST(Schemas, FollowTheRulesOfTheProtocol) {
    using google::protobuf::FieldDescriptor;
    // These are the field names that hold secrets. A new secret under another name has to be added
    // here to be covered by this check.
    const std::set<std::string> secrets{"token", "adToken", "deviceID"};
    // Covers the services of the game server; the messages of RankProtocol are not visited here.
    for (const Protocol::Service* service : Protocol::Stubs::SERVICES) {
        for (const auto& row : service->rows) {
            ForEachField(row.newResponse()->Body().GetDescriptor(), false,
                         [&](const FieldDescriptor& field, bool isRecord) {
                             EXPECT_NE(field.type(), FieldDescriptor::TYPE_STRING)
                                 << field.full_name()
                                 << ": strings from the server must be declared as bytes";
                             EXPECT_FALSE(isRecord && secrets.contains(field.name()))
                                 << field.full_name()
                                 << ": secrets in nested messages are not masked in the log";
                         });
            // Notifications have no request, so their function is empty and must not be called.
            if (!row.newRequest) continue;
            ForEachField(row.newRequest()->Body().GetDescriptor(), false,
                         [&](const FieldDescriptor& field, bool isRecord) {
                             // A float directly in a request is allowed, because -0 is left out
                             // there, as the test for negative zero shows.
                             EXPECT_FALSE(isRecord && field.type() == FieldDescriptor::TYPE_FLOAT)
                                 << field.full_name() << ": -0 is not left out in nested messages";
                         });
        }
    }
}

}  // namespace
