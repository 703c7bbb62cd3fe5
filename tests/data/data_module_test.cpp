/*
 * Checks how a data module sends requests and receives notifications, with a server that answers
 * only when the test says so. TestModule writes each result into a log: a list, a repetition, a
 * refusal or a push. The tests take the log after each step, which also clears it, and replace the
 * module to see whether callbacks outlive it.
 */
#include "data/data_module.h"

#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "support/direct_server.h"
#include "support/engine_test.h"

namespace {

class TestModule : public DataModule {
  public:
    // Notifications arrive only after this call; a module that was merely created hears nothing.
    void OnLogin() override { ListenToServer(&TestModule::OnPower); }
    bool Fetch() {
        return Ask(
            Server().Mail().MailList(), [this](const Mail::MailListRsp&) { log += "list "; },
            [this](const Refusal& why) {
                log += why.isRepeated ? "repeated " : fmt::format("refused:{} ", int(why.code));
            });
    }
    std::string log;

  private:
    void OnPower(const Player::NotifyPower& push) { log += fmt::format("power:{} ", push.power()); }
};

class DataModuleTest : public EngineTest {
  protected:
    std::string TakeLog() { return std::exchange(testModule->log, {}); }

    DirectServer server;
    std::unique_ptr<TestModule> testModule = std::make_unique<TestModule>();
};

TEST_F(DataModuleTest, RequestReportsASuccessARefusalOrARepetition) {
    EXPECT_TRUE(testModule->Fetch());
    // The first request has no answer yet, so the second is not sent, and its refusal is reported
    // at once.
    EXPECT_FALSE(testModule->Fetch());
    EXPECT_EQ(TakeLog(), "repeated ");
    server.Answer();
    EXPECT_EQ(TakeLog(), "list ");

    server.Faults().code = 1;
    testModule->Fetch();
    server.Answer();
    EXPECT_EQ(TakeLog(), "refused:1 ");

    // The destroyed module leaves an open request behind.
    testModule->Fetch();
    testModule.reset();
    server.Answer();  // must not call the callback of the destroyed module
}

TEST_F(DataModuleTest, NotificationsReachOnlyTheCurrentModule) {
    testModule->OnLogin();
    Player::NotifyPower push;
    push.set_power(7);
    server.Notify(push);
    EXPECT_EQ(TakeLog(), "power:7 ");
    testModule = std::make_unique<TestModule>();
    server.Notify(push);
    // The old module and its subscription are gone, and the new one has not logged in.
    EXPECT_EQ(TakeLog(), "");
    testModule->OnLogin();
    server.Notify(push);
    EXPECT_EQ(TakeLog(), "power:7 ");
}

}  // namespace
