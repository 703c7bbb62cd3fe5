// The SDK's modules against the local server.
#include <gmock/gmock.h>

#include "sdk/core/agreement.h"
#include "sdk/core/operations.h"
#include "sdk/core/sdk_test.h"

using namespace sdk;

namespace {

class Services : public SdkTest {
  protected:
    Services() { ServiceHosts::UseOne("http://" + server.Address()); }

    server::LocalServer server;
};

TEST_F(Services, StartFetchesTheConfiguration) {
    TovikInitializer::Start({.AppID = "1001"});
    auto* configuration = ModuleRegister::Find<IRegisterConfiguration>();
    EXPECT_TRUE(WaitFor([&] { return configuration->IsUpdated(); }));
    EXPECT_TRUE(configuration->ServerConfig().EnableNPPA);
    EXPECT_EQ(configuration->ServerConfig().AuthItems.size(), 4u);
    EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST_F(Services, AnnouncementsAreReadOncePerRevision) {
    TovikInitializer::Start({.AppID = "1001"});
    std::optional<AnnouncementGroup> got;
    TovikOperations::FetchData(GetLife(), [&](const AnnouncementGroup* group, const auto* error) {
        ASSERT_EQ(error, nullptr);
        got = *group;
    });
    ASSERT_TRUE(WaitFor([&] { return got.has_value(); }));
    ASSERT_EQ(got->Announcements.size(), 1u);
    Announcement& first = got->Announcements[0];
    EXPECT_EQ(first.KeyID(), "1-1735689600");
    EXPECT_FALSE(first.IsRead());
    first.SetRead(true);
    EXPECT_TRUE(first.IsRead());
    ++first.ModifyAtTimeInterval;
    EXPECT_FALSE(first.IsRead());
}

}  // namespace
