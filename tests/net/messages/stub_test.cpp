/*
 * Follows messages through the stubs without a network: a service call builds a request, the
 * recorder keeps it with its callback, and a later answer runs that callback or resumes a waiting
 * coroutine. The fixture holds one recorder and one owner, whose life decides whether an answer
 * still reaches its listener. The recorder remembers just the latest request, so an answer has to
 * be given before the next call replaces it. Further tests pin message numbers to a written list,
 * pass messages to hooks by number, and check the JSON form that the logs and the expected texts
 * use.
 */
#include "net/messages/stub.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "engine/tasks/wait.h"
#include "gameserver/account.h"
#include "gameserver/account.pb.h"
#include "gameserver/battle.h"
#include "gameserver/battle.pb.h"
#include "gameserver/coach.h"
#include "gameserver/coach.pb.h"
#include "gameserver/external.pb.h"
#include "gameserver/fashion.h"
#include "gameserver/fashion.pb.h"
#include "gameserver/guide.h"
#include "gameserver/guide.pb.h"
#include "gameserver/services.h"
#include "gameserver/shop.h"
#include "gameserver/shop.pb.h"
#include "net/messages/json.h"
#include "rankserver/account.h"
#include "rankserver/services.h"
#include "support/engine_test.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;
using testing::ThrowsMessage;

namespace {

// Stores the last request instead of sending it. Answer() passes a response to the request's
// callback.
template <class Stubs>
class Recorder : public Stubs {
  public:
    // Needs an earlier call, because the pointer is null until the first request is recorded.
    std::string Sent() const { return sent->Name() + " " + sent->ToString(); }

    // The callback takes a base pointer, so the compiler can't check that M is the response type
    // of the last request. The callback stays stored afterwards, and a second Answer() would run
    // it again.
    template <class M>
    void Answer(M message) {
        answer(std::make_shared<ResponseOf<M>>(std::move(message)));
    }

    std::shared_ptr<IRequest> sent;
    std::function<void(const Protocol::IProto::ResponsePtr&)> answer;

  protected:
    // Reports success without running the handler, so a test can look at the state between the
    // request and its answer.
    bool SendRequest(std::shared_ptr<IRequest> request,
                     std::function<void(const Protocol::IProto::ResponsePtr&)> handler) override {
        sent = std::move(request);
        answer = std::move(handler);
        return true;
    }
    // Goes through SendRequest(), so Answer() completes awaited calls in the same way as calls
    // with a callback. The result is always a success; failed sends are not simulated here.
    engine::Task<Protocol::AsyncResult<Protocol::IProto::ResponsePtr>> SendRequestAsync(
        std::shared_ptr<IRequest> request) override {
        using Result = Protocol::AsyncResult<Protocol::IProto::ResponsePtr>;
        // The lambda keeps a copy of the source, while this coroutine waits on its own. Setting
        // the result through the copy has to wake the waiting one.
        const engine::CompletionSource<Result> source;
        SendRequest(std::move(request),
                    [source](const auto& answer) { source.SetResult(Result::Success(answer)); });
        co_return co_await source.Wait();
    }
};

// GoogleTest creates a new fixture for each test, so recorded requests and ended lives don't carry
// over from one test to another.
class StubTest : public EngineTest {
  protected:
    Recorder<Protocol::Stubs> proto;
    engine::Owner owner;
};

TEST_F(StubTest, FunctionsCreateRequestsWithTheirArguments) {
    const engine::Life life = owner.GetLife();
    // The expected texts also fix the JSON rules: an empty string is left out, but an empty nested
    // message stays as {}. Zeros inside a list are kept, as in [3,0,5], and so are duplicates and
    // their order. Map keys and 64-bit numbers are written as strings, and enums by name.
    // ReportBattle3 gets a different number for each argument, so two swapped arguments would show
    // up.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { proto.Shop().BuyShopGoodWithGoodsId2(5001, 3, "", life, {}); },
         R"(BuyShopGoodWithGoodsId2Req {"goodsId":5001,"num":3})"},
        {[&] {
             proto.Shop().GetGoodsData({3, 1, 3}, life, {});
         },
         R"(GetGoodsDataReq {"goodsIds":[3,1,3]})"},
        {[&] { proto.Shop().PayReward(true, life, {}); }, R"(PayRewardReq {"isWait":true})"},
        {[&] {
             proto.Coach().UpgradeCoachLevel(2, {{101, 3}}, life, {});
         },
         R"(UpgradeCoachLevelReq {"slotId":2,"resource":{"101":3}})"},
        {[&] {
             proto.Guide().EndTutorialLevel({3, 0, 5}, 60, 0.5f, Battle::Draw, life, {});
         },
         R"(EndTutorialLevelReq {"hits":[3,0,5],"duration":60,"leftHp":0.5,"result":"Draw"})"},
        {[&] { proto.Fashion().SetFashion({}, life, {}); }, R"(SetFashionReq {"data":{}})"},
        {[&] {
             proto.Battle().ReportBattle3(1, 2, 3, 4, 5, 6, 7, 8, 9, 0.5f, 11, 12, 13, 14, 15, life,
                                          {});
         },
         R"(ReportBattle3Req {"result":1,"duration":"2","selfMatchScore":3,"rivalMatchScore":4,)"
         R"("bossId":5,"smash":6,"keepSmash":7,"errorNum":8,"keepReturn":9,"leftHp":0.5,)"
         R"("juice":11,"hightBall":12,"lobBall":13,"skyKill":14,"hitNum":15})"},
    };
    // Each call replaces the recorded request, so the text has to be compared before the next
    // call.
    for (const auto& [call, expected] : cases) {
        call();
        EXPECT_EQ(proto.Sent(), expected);
    }

    // Some functions also take a filled message instead of single arguments. Only the field that
    // was set appears in the text.
    Battle::EndLevelChallengeReq report;
    report.set_hitnum(7);
    proto.Battle().EndLevelChallenge(report, life, {});
    EXPECT_EQ(proto.Sent(), R"(EndLevelChallengeReq {"hitNum":7})");
}

// The first answer arrives while the owner lives and is received. The second request is sent with
// a valid life too, but that life ends before the answer, so 2 must not be added.
TEST_F(StubTest, ResponsesAreIgnoredAfterTheOwnerHasEnded) {
    std::vector<int> received;
    const auto listen = [&](const Shop::PayRewardRsp& answer) { received.push_back(answer.n()); };
    Shop::PayRewardRsp answer;

    proto.Shop().PayReward(false, owner.GetLife(), listen);
    answer.set_n(1);
    proto.Answer(answer);

    proto.Shop().PayReward(false, owner.GetLife(), listen);
    // Has to stand between the request and the answer: this tests that the life is checked on
    // delivery, not just when sending.
    owner.EndLife();
    answer.set_n(2);
    proto.Answer(answer);
    EXPECT_THAT(received, ElementsAre(1));
}

// Detach() runs the coroutine up to its first wait, so the request is already recorded when it
// returns. Answer() resumes the coroutine before returning, which is why the result can be checked
// without running a loop.
TEST_F(StubTest, ResponsesCanBeAwaited) {
    std::string received;
    engine::Detach(
        [&]() -> engine::Task<> {
            const auto login = co_await proto.Account().LoginAsync("token", "device", "", true);
            received = login.IsSuccess ? ToJson(login.Result) : login.Error;
        },
        "test");
    EXPECT_EQ(proto.sent->As<Account::LoginReq>().deviceid(), "device");
    // Still empty, because the coroutine is suspended until the answer arrives.
    EXPECT_EQ(received, "");

    Account::LoginRsp answer;
    answer.set_pid(7);
    proto.Answer(answer);
    EXPECT_EQ(received, R"({"pid":"7"})");
}

TEST_F(StubTest, TheRankServerHasItsOwnAccountService) {
    Recorder<RankProtocol::Stubs> rank;
    rank.Account().Login("t", 7, false, {}, {});
    // An identity is the service number times 256 plus the message number, here 1 * 256 + 1.
    // Account is service 0 on the game server, so the same message has the identity 1 there.
    EXPECT_EQ(rank.sent->Identity(), 257);
    EXPECT_EQ(rank.Sent(), R"(LoginReq {"token":"***","pid":"7"})");
    // The rank server's stubs have no service 0, although the game server's stubs do.
    EXPECT_THROW(rank.NewResponse(0, 1), std::out_of_range);
}

// Each text holds the service number, the service name and its messages in the order of the rows.
// Requests count from 1 and notifications from 128, so PayReward, the eleventh request of service
// 11, has the identity 11 * 256 + 11 = 2827. The numbers 2, 13 and 14 are not used by any service.
TEST(Services, MessageNumbersFollowTheOrderOfTheSchema) {
    // The servers number the messages in this order.
    const char* const services[] = {
        "0 Account: Login NotifyClose",
        "1 System: Bulletin LatestBulletin ServerList NotifyBulletin",
        "3 Player: EnterMainView SyncWxUserInfo SeasonSettled SetTitle SetAvatar SetGuide "
        "ChangeRegion SelectSex ModifyNick NotifyReward NotifyItems NotifyRedPoint "
        "NotifyAttribute NotifyPower NotifyNewSystem NotifySkills",
        "4 Bag: GetItems GetTitles TestAddItem TestCostItem ResumeMuscle GetAvatars "
        "GetCollects NotifyMuscleCD",
        "5 Equip: WearEquip UpgradeEquip UpgradeEquipLevel UpgradeEquipStar UseJuice "
        "UpgradeJuiceLevel FinishJuiceUpgrade JuiceUpgradeEnd UpgradeTalent NotifyPlayerEquip "
        "NotifyEquips NotifyJuices NotifyTalents",
        "6 Battle: StartBattle DoubleReward ReportBattle3 StartLevelChallenge "
        "EndLevelChallenge SweepLevel ReceiveChapterReward StartTowerChallenge "
        "EndTowerChallenge UnlockNewChapter StartchairpersonChallenge EndchairpersonChallenge "
        "NotifychairpersonData",
        "7 Box: GetBoxes StartBoxOpen FinishBoxOpen SpeedUpBoxOpen MoveTempBox UnlockBoxSlot "
        "ClaimRemindRewards ActiveTempBox OpenBox OpenPointsBox",
        "8 Rank: ClaimRankReward GetRankRewardRecord ClaimAllRankReward GetRankList GetHonors "
        "GetRankList2",
        "9 Fashion: SetFashion NotifyPlayerFashion NotifyFashions",
        "10 External: GetAdToken NotifyADData",
        "11 Shop: GetShopData BuyShopGood BuyShopGoodWithGoodsId RefreshShop OpenGift "
        "ReceiveGiftReward ReceiveIAAGiftReward RefreshCoachShop GetGoodsData "
        "BuyShopGoodWithGoodsId2 PayReward NotifyGift NotifyGoods",
        "12 Mail: MailList DeleteMailList DeleteAllReadMail ReadMail ReceiveMail "
        "ReceiveAllMail",
        "15 Mission: GetMissionList ReceiveMissionReward ReceiveActivityReward "
        "TestFinishMission NotifyLeadMission",
        "16 Ballcourt: UpgradeBallCourtLevel FinishBallCourtUpgrade BallCourtUpgradeEnd "
        "UseCoach UpgradeCoachLevel UpgradeCoachStar GetCoachList GetCoachRewardRecord "
        "ReceiveCoachReward NotifyCoachs",
        "17 Exercise: UpgradeLevel",
        "18 Activity: OpenLevelActivity OpenSign Sign DoubleSignReward TiktokReward "
        "BilibiliReward NotifySignData",
        "19 Guide: PlotEnd SelectCoach StartTutorialLevel EndTutorialLevel StartGuide "
        "EndGuide OpenTutorialLevelView SweepTutorialLevel NotifyPlots NotifyGuides",
        "20 Coach: UseCoach UpgradeCoachLevel UpgradeCoachStar UpgradeCoachSkill "
        "UpgradeCoachTraining GetLotteryCoachData LotteryCoach NotifySlots NotifyCoachs",
    };
    // Stops the test when the counts differ, because the loop uses the same index for both arrays.
    ASSERT_EQ(std::size(services), std::size(Protocol::Stubs::SERVICES));
    for (std::size_t i = 0; i < std::size(services); ++i) {
        const Protocol::Service& service = *Protocol::Stubs::SERVICES[i];
        std::istringstream expected(services[i]);
        std::string word;
        EXPECT_TRUE(expected >> word && word == std::to_string(service.number)) << services[i];
        EXPECT_TRUE(expected >> word && word == fmt::format("{}:", service.name)) << services[i];
        for (const auto& row : service.rows) {
            const auto response = service.NewResponse(row.messageID);
            EXPECT_EQ(response->Identity(), service.number * 256 + row.messageID);
            std::string name = response->Name();
            if (!response->IsNotify()) {
                // Removes the "Rsp" at the end, so LoginRsp is compared as Login. Notifications
                // have no such ending and no request, so they skip this block.
                name.resize(name.size() - 3);
                const auto request = service.NewRequest(row.messageID);
                EXPECT_EQ(request->Identity(), response->Identity());
                request->SetReqId(5);
                EXPECT_EQ(request->ReqId(), 5);
            }
            // A failed read at the end of the text leaves the word unchanged. Without clearing it,
            // a row missing from the list would be compared with the name before it.
            word.clear();
            expected >> word;
            ASSERT_EQ(name, word)
                << "in the service " << service.name
                << ". Add a new request after the last request of its file, a new notification "
                   "after the last notification, and both to this list. Anywhere else, they would "
                   "change the numbers of the messages after them.";
        }
        // A word left over here is a listed message that has no row in the service.
        EXPECT_FALSE(expected >> word) << service.name << " has no message " << word;
    }
    EXPECT_EQ(Shop::PayRewardReq::IDENTITY, 11 * 256 + 11);
    EXPECT_EQ(Shop::NotifyGoods::IDENTITY, 11 * 256 + 129);
}

// The numbers lie just outside the valid ones: services 2, 13 and 14 are gaps and 21 follows the
// last. Shop has the messages 1 to 11 and 128 to 129. Message 128 exists there, but as a
// notification it can't be created as a request.
TEST_F(StubTest, RefusesUnknownServiceAndMessageNumbers) {
    for (const int service : {2, 13, 14, 21})
        EXPECT_THAT([&] { proto.NewResponse(service, 1); },
                    ThrowsMessage<std::out_of_range>("Unknown Service ID"));
    for (const int message : {0, 12, 127, 130})
        EXPECT_THAT([&] { proto.Shop().NewResponse(message); },
                    ThrowsMessage<std::out_of_range>("Unknown Message ID"));
    EXPECT_THAT([&] { proto.NewRequest(11, 128); },
                ThrowsMessage<std::out_of_range>("Unknown Message ID"));
}

// The code is read through the common response interface, without naming the message class. A code
// without a name is printed as its number.
TEST_F(StubTest, ReadsTheCodeOfAnyResponse) {
    const auto answer = proto.NewResponse(11, 11);
    answer->As<Shop::PayRewardRsp>().set_code(Code::ITEM_NOT_ENOUGH);
    EXPECT_EQ(answer->Code(), Code::ITEM_NOT_ENOUGH);
    EXPECT_EQ(ToString(answer->Code()), "ItemNotEnough");
    EXPECT_EQ(ToString(Code(10)), "10");
}

// Writes down each hook call in order, so that one string shows which hooks ran and with which
// values.
class LoginWatcher : public Account::AccountDataBase {
  public:
    using AccountDataBase::AccountDataBase;
    std::string seen;

  protected:
    void LoginHook(const Account::LoginReq& req, const Account::LoginRsp& rsp) override {
        seen += fmt::format("{} {};", req.login(), rsp.pid());
    }
    void NotifyCloseHook(const Account::NotifyClose& push) override {
        seen += fmt::format("closed {};", static_cast<int>(push.closetype()));
    }
};

TEST(Hooks, AreCalledForResponsesAndNotifications) {
    using Protocol::ClassMismatch;
    Protocol::DataBase data;
    LoginWatcher watcher(data);
    RequestOf<Account::LoginReq> request;
    ResponseOf<Account::LoginRsp> answer;
    ResponseOf<Account::NotifyClose> push;
    answer.message.set_pid(7);
    push.message.set_closetype(Account::KICK);

    // Number 1 leads to the login hook and 128 to the notification hook. The third call passes a
    // notification where a login response belongs; it is skipped and adds nothing to the text.
    watcher.InvokeHook(1, request, answer, ClassMismatch::Throws);
    watcher.InvokeHook(128, push, ClassMismatch::Throws);
    watcher.InvokeHook(1, request, push, ClassMismatch::IsSkipped);
    EXPECT_EQ(watcher.seen, "false 7;closed 3;");

    EXPECT_THROW(watcher.InvokeHook(1, request, push, ClassMismatch::Throws), std::bad_cast);
    // Skipping covers only a wrong class. An unknown number throws in this mode too, and the error
    // contains the message as JSON.
    EXPECT_THAT([&] { watcher.InvokeHook(129, push, ClassMismatch::IsSkipped); },
                ThrowsMessage<std::out_of_range>(R"(Unknown Message ID: {"closeType":"KICK"})"));
}

TEST(Hooks, AreFoundByTheirServiceNumber) {
    Protocol::DataBase data;
    ResponseOf<Account::NotifyClose> push;
    data.InvokeHook(0, 128, push);
    // Service 1 has a message 128 as well, but of another class, so this fails with a bad cast
    // instead of an unknown number.
    EXPECT_THROW(data.InvokeHook(1, 128, push), std::bad_cast);
    EXPECT_THAT([&] { data.InvokeHook(2, 128, push); },
                ThrowsMessage<std::out_of_range>(StartsWith("Unknown Message ID: ")));
    // Repeated calls must return the same object, or state kept in it would be lost between
    // messages.
    EXPECT_EQ(&data.Account(), &data.Account());
}

TEST(MessageJson, MasksSecrets) {
    External::GetAdTokenRsp token;
    token.set_token("secret");
    Coach::LotteryCoachReq draw;
    draw.set_adtoken("secret");
    Account::LoginReq login;
    login.set_token("secret");
    login.set_deviceid("secret");
    for (const google::protobuf::Message* message :
         std::initializer_list<const google::protobuf::Message*>{&token, &draw, &login})
        EXPECT_THAT(ToJson(*message), Not(HasSubstr("secret")));
}

// FromJson() returns the error as text, and an empty text means success. An error about a field
// has to name that field.
TEST(MessageJson, ReportsErrorsInJson) {
    Shop::OpenGiftReq request;
    EXPECT_THAT(FromJson(R"({"boxId": 2})", request), HasSubstr("boxId"));
    EXPECT_NE(FromJson("{", request), "");
}

}  // namespace
