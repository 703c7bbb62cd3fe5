/*
 * Checks what happens to requests that get no response. The first handler receives each request
 * that is to be sent, and the tests only record it, so the requests stay pending until the Proto
 * is disposed or destroyed. Two protocols are covered, each with its own Proto and DataBase types.
 */
#include "net/rpc/proto.h"

#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "rankserver/account.h"
#include "rankserver/account.pb.h"
#include "support/engine_test.h"

namespace {

using ProtoTest = EngineTest;

TEST_F(ProtoTest, WithoutAConnectionRequestsStayPendingAndDuplicatesAreRefused) {
    std::vector<std::string> sent;
    Protocol::Proto root(
        std::make_shared<Protocol::DataBase>(),
        {[&](auto&, const auto& request) { sent.push_back(request->Name()); }, {}, {}});
    root.Mail().MailList({}, [](const auto&) {});
    // Dropped, because the first MailList request is still pending. ReadMail is another request
    // and goes out.
    root.Mail().MailList({}, [](const auto&) {});
    root.Mail().ReadMail(1, {}, [](const auto&) {});
    EXPECT_EQ(sent, (std::vector<std::string>{"MailListReq", "ReadMailReq"}));
    EXPECT_TRUE(root.IsInOnceEvent(Mail::MailListReq::IDENTITY));
    root.Dispose();
    EXPECT_FALSE(root.IsInOnceEvent(Mail::MailListReq::IDENTITY));
}

TEST_F(ProtoTest, AnAwaitedRequestIsCancelledWithItsProto) {
    auto root = std::make_unique<Protocol::Proto>(std::make_shared<Protocol::DataBase>(),
                                                  Protocol::Proto::Handlers());
    const auto asking = root->Mail().MailListAsync();
    root.reset();
    Run(0.1);
    ASSERT_TRUE(asking.Done());
    // The awaiting code gets a normal response with an error text, not an exception, and the task
    // outlives its Proto.
    EXPECT_EQ(asking.Promise().Result().Error, "cancelled");
}

TEST_F(ProtoTest, TheRankServerHasItsOwnProto) {
    std::int16_t identity = 0;
    RankProtocol::Proto root(
        std::make_shared<RankProtocol::DataBase>(),
        {[&](auto&, const auto& request) { identity = request->Identity(); }, {}, {}});
    root.Account().Login("token", 7, true, {}, [](const auto&) {});
    EXPECT_EQ(identity, 257);
    EXPECT_THROW(root.NewResponse(0, 1), std::out_of_range);
}

}  // namespace
