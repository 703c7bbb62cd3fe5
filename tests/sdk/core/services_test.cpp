// Tests the SDK's configuration, announcements and agreement together with the built-in server.
#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "local_server/local_server.h"
#include "sdk/core/agreement.h"
#include "sdk/core/operations.h"
#include "sdk/core/sdk_test.h"
#include "sdk/core/service_hosts.h"

using namespace sdk;

namespace {

class Services : public SdkTest {
  protected:
    Services() { ServiceHosts::UseServer("http://" + server.Address()); }

    server::LocalServer server;
};

TEST_F(Services, StartFetchesTheServerConfiguration) {
    StartSdk();
    const auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    EXPECT_TRUE(WaitFor([&] { return configuration->IsUpdated(); }));
    EXPECT_FALSE(configuration->ServerConfig().AuthItems.empty());
    EXPECT_THAT(loggedProblems, testing::IsEmpty());
}

// Pages show the error's message to the player, so it must not contain technical details.
TEST_F(Services, ConnectionErrorIsReadableForPlayers) {
    ServiceHosts::UseServer("http://127.0.0.1:1");
    StartSdk();
    std::string message;
    TovikOperations::FetchData(
        GetLife(), [&](const auto*, const ServiceError* error) { message = error->Message; });
    EXPECT_TRUE(WaitFor([&] { return !message.empty(); }));
    EXPECT_EQ(message, "暂时连接不上服务器，请稍后再试");
}

TEST_F(Services, ChangedAnnouncementIsUnreadAgain) {
    StartSdk();
    std::optional<AnnouncementGroup> announcements;
    TovikOperations::FetchData(GetLife(), [&](const AnnouncementGroup* group, const auto* error) {
        ASSERT_EQ(error, nullptr);
        announcements = *group;
    });
    ASSERT_TRUE(WaitFor([&] { return announcements.has_value(); }));
    ASSERT_FALSE(announcements->Announcements.empty());
    Announcement& first = announcements->Announcements[0];
    EXPECT_EQ(first.KeyID(), fmt::format("{}-{}", first.ID, first.ModifyAtTimeInterval));
    EXPECT_FALSE(first.IsRead());
    first.SetRead(true);
    EXPECT_TRUE(first.IsRead());
    ++first.ModifyAtTimeInterval;
    EXPECT_FALSE(first.IsRead());
}

struct FakeAgreementUI : IAgreementUI {
    explicit FakeAgreementUI(bool agrees) : agrees(agrees) {}
    void Open(std::function<void()> onAgree, std::function<void()> onDisagree) override {
        agrees ? onAgree() : onDisagree();
    }
    void Close() override {}
    bool agrees;
};

// The server's agreement has version 1. The game does not contain this version yet.
TEST_F(Services, NewAgreementVersionMustBeAcceptedAtTheNextStart) {
    std::filesystem::copy("content/server", folder, std::filesystem::copy_options::recursive);
    engine::WriteFile(folder + "/sdk/app/new_agreement.json",
                      R"({"version": 1, "used_url": "https://new.terms"})");
    const server::LocalServer newServer{server::LocalServer::Options{.contentFolder = folder}};
    ServiceHosts::UseServer("http://" + newServer.Address());
    AgreementService& agreement = AgreementService::Service();
    EXPECT_THROW(TovikPrivacy::Agreement(), std::logic_error);
    TovikPrivacy::Initialize({"1001", "official"});
    const auto stored = [](const std::string& key) {
        return engine::Preferences::GetText("toviksdk." + key + "_official_1001", "none");
    };
    int answerCount = 0;
    agreement.OpenUI([&] { ++answerCount; });  // without a page, the callback is called at once
    EXPECT_EQ(answerCount, 1);
    agreement.SetTermsOfUseURL("https://built.in/terms");
    agreement.UseUI(std::make_unique<FakeAgreementUI>(false));
    agreement.OpenUI();
    EXPECT_FALSE(agreement.IsAgreementAccepted());
    EXPECT_EQ(stored("protocol.agreement"), "none");
    EXPECT_EQ(agreement.GetTermsOfUseURL(), "https://built.in/terms");

    agreement.UseUI(std::make_unique<FakeAgreementUI>(true));
    agreement.OpenUI([&] { ++answerCount; });
    EXPECT_EQ(answerCount, 2);
    EXPECT_TRUE(agreement.IsAgreementAccepted());
    // The server reports a newer agreement. The player has to accept it at the next start, not now.
    ASSERT_TRUE(WaitFor([&] { return stored("agreement.version.remote") == "1"; }));
    EXPECT_EQ(stored("protocol.agreement"), "false");
    EXPECT_TRUE(agreement.IsAgreementAccepted());
    EXPECT_EQ(agreement.GetTermsOfUseURL(), "https://new.terms");

    // Simulates the next start, after an update of the game. The game itself now contains the new
    // agreement, so it counts as accepted.
    agreement.SetAgreementAccepted(false);
    agreement.SetVersion(1);
    EXPECT_TRUE(agreement.IsAgreementAccepted());
    EXPECT_EQ(stored("agreement.version.local"), "1");
}

}  // namespace
