// Tests the identifier of the device, with which the account service finds the player's account.
#include "engine/device/system_info.h"

#include "engine/files/preferences.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

constexpr const char* SAVED = "device_hash";

TEST_F(EngineTest, IdentifierIsSavedWithThePlayersFiles) {
    const std::string identifier = SystemInfo::DeviceUniqueIdentifier();
    EXPECT_EQ(identifier.size(), 32u);
    EXPECT_EQ(identifier, Preferences::GetText(SAVED));
}

TEST_F(EngineTest, OtherDeviceWithThePlayersFilesHasTheSameIdentifier) {
    Preferences::SetText(SAVED, "first device");
    EXPECT_EQ(SystemInfo::DeviceUniqueIdentifier(), "first device");
}

}  // namespace
