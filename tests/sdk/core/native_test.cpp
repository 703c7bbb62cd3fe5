// The road to the device's own side and back.
#include <sys/stat.h>

#include "engine/files/files.h"
#include "sdk/core/platform_kit.h"
#include "support/engine_test.h"

using namespace sdk;

namespace {

class Native : public EngineTest, public engine::Owner {
  protected:
    Native() { engine::SetFolders({.package = "", .player = testing::TempDir() + "native_test"}); }
};

TEST_F(Native, StorageIsForItsOwnerAlone) {
    IPlatformServiceKit& kit = NativePlatformKit::Service();
    EXPECT_EQ(kit.StorageGet("token", "none"), "");
    kit.StorageSet("token", "secret");
    EXPECT_EQ(kit.StorageGet("token", ""), "secret");
    const std::string folder = engine::GetFolders().player + "/sdk";
    struct stat about {};
    ASSERT_EQ(stat(folder.c_str(), &about), 0);
    EXPECT_EQ(about.st_mode & 0777, 0700u);
    ASSERT_EQ(stat((folder + "/storage.json").c_str(), &about), 0);
    EXPECT_EQ(about.st_mode & 0777, 0600u);
    kit.StorageDeleteKey("token");
    EXPECT_FALSE(kit.StorageHasKey("token"));
}

}  // namespace
