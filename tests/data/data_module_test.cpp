#include "data/data_module.h"

#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "support/direct_server.h"
#include "support/engine_test.h"

namespace {

class Letters : public DataModule {
  public:
    void OnLogin() override { OnPush(&Letters::OnPower); }
    bool Fetch() {
        return Ask(
            Server().Mail().MailList(), [this](const Mail::MailListRsp&) { heard += "list "; },
            [this](const Refusal& why) {
                heard += why.isRepeated ? "repeated " : fmt::format("refused:{} ", int(why.code));
            });
    }
    std::string heard;

  private:
    void OnPower(const Player::NotifyPower& push) {
        heard += fmt::format("power:{} ", push.power());
    }
};

class DataModuleTest : public EngineTest {
  protected:
    std::string Heard() { return std::exchange(letters->heard, {}); }

    DirectServer server;
    std::unique_ptr<Letters> letters = std::make_unique<Letters>();
};

TEST_F(DataModuleTest, ARequestAlwaysHasAnEnd) {
    EXPECT_TRUE(letters->Fetch());
    EXPECT_FALSE(letters->Fetch());
    EXPECT_EQ(Heard(), "repeated ");
    server.Answer();
    EXPECT_EQ(Heard(), "list ");

    server.Faults().code = 1;
    letters->Fetch();
    server.Answer();
    EXPECT_EQ(Heard(), "refused:1 ");

    letters->Fetch();
    letters.reset();
    server.Answer();  // the listener is gone
}

TEST_F(DataModuleTest, PushesReachTheModuleThatIsThere) {
    letters->OnLogin();
    Player::NotifyPower push;
    push.set_power(7);
    server.Notify(push);
    EXPECT_EQ(Heard(), "power:7 ");
    letters = std::make_unique<Letters>();
    server.Notify(push);
    EXPECT_EQ(Heard(), "");
    letters->OnLogin();
    server.Notify(push);
    EXPECT_EQ(Heard(), "power:7 ");
}

}  // namespace
