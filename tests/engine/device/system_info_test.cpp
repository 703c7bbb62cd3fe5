/*
 * Checks that the device identifier is saved in the preferences and that a saved one takes
 * precedence, and that graphics cards are recognised by the names of device files.
 */
#include "engine/device/system_info.h"

#include "engine/files/preferences.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

// The key under which the identifier is saved. With another key, the identifiers that players
// already have would not be found.
constexpr const char* SAVED = "device_hash";

// The account service finds the player's account by this identifier.
TEST_F(EngineTest, IdentifierIsSavedWithThePlayersFiles) {
    const std::string identifier = SystemInfo::DeviceUniqueIdentifier();
    EXPECT_EQ(identifier.size(), 32u);
    EXPECT_EQ(identifier, Preferences::GetText(SAVED));
}

TEST_F(EngineTest, OtherDeviceWithThePlayersFilesHasTheSameIdentifier) {
    // The saved text is returned unchanged, even though it does not have the usual 32 characters.
    Preferences::SetText(SAVED, "first device");
    EXPECT_EQ(SystemInfo::DeviceUniqueIdentifier(), "first device");
}

TEST_F(EngineTest, FindsGraphicsCardsByTheirDevices) {
    const struct {
        std::string device;
        bool isCard;
    } cases[] = {
        {"tty", false},           {"dri/card0", false},  // a card that can only show images
        {"dri/renderD128", true}, {"dri/renderD129", true}, {"nvidiactl", true}, {"dxg", true}};
    int computer = 0;
    for (const auto& [device, isCard] : cases) {
        // Each case gets its own directory, so a card from an earlier case cannot affect the
        // result.
        const std::string devices = fmt::format("{}/{}", folder, ++computer);
        ASSERT_EQ(WriteFile(devices + "/" + device, ""), "");
        EXPECT_EQ(SystemInfo::HasGraphicsCard(devices), isCard) << device;
    }
    // A directory that does not exist counts as having no card.
    EXPECT_FALSE(SystemInfo::HasGraphicsCard(folder + "/missing"));
}

}  // namespace
