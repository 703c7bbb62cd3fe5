// Tests the SDK's native storage, and the callbacks for native methods.
#include <sys/stat.h>

#include "engine/files/files.h"
#include "sdk/core/platform_kit.h"
#include "support/online_test.h"

using namespace sdk;

namespace {

using Native = OnlineTest;

TEST_F(Native, StorageFileIsReadableOnlyByItsOwner) {
    IPlatformServiceKit& kit = NativePlatformKit::Service();
    // For a key that was never saved, an empty text is expected here, not the given default.
    EXPECT_EQ(kit.StorageGet("token", "none"), "");
    kit.StorageSet("token", "secret");
    EXPECT_EQ(kit.StorageGet("token", ""), "secret");
    const std::string folder = engine::GetFolders().player + "/sdk";
    struct stat status {};
    ASSERT_EQ(stat(folder.c_str(), &status), 0);
    // The mask removes the file type from st_mode and leaves the permissions.
    EXPECT_EQ(status.st_mode & 0777, 0700u);
    ASSERT_EQ(stat((folder + "/storage.json").c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    kit.StorageDeleteKey("token");
    EXPECT_FALSE(kit.StorageHasKey("token"));
}

// Creates its own engines instead of using the fixture, because the end of the first one is part
// of the test.
TEST(NativeStorageTest, SavesAtTheEndWhatCouldNotBeSavedBefore) {
    const TemporaryFolder folder;
    // The storage writes to this path before it replaces the real file, so a folder with the same
    // name blocks it.
    const std::string draft = folder.path + "/sdk/storage.json.new";
    std::filesystem::create_directories(draft);  // makes saving fail, as a full disk does
    {
        const engine::Engine engine;
        engine::SetFolders({.player = folder.path});
        // The call reports the failure, but the value stays in memory.
        EXPECT_THROW(NativePlatformKit::Service().StorageSet("token", "secret"),
                     engine::NativeError);
        // Clears the way before the block ends. The engine is destroyed there, and the value is
        // saved at last.
        std::filesystem::remove(draft);
    }
    // Starts with empty memory, so the value can only come from the file.
    const engine::Engine nextStart;
    engine::SetFolders({.player = folder.path});
    EXPECT_EQ(NativePlatformKit::Service().StorageGet("token", ""), "secret");
}

// `calls` records the order of callbacks: "s" for a success, the error code for a failure, and "."
// for OnFinallyCallable.
TEST_F(Native, EachCallbackReportsSuccessOrFailureOnce) {
    std::string calls;
    // Creates a new callable for each call, since each one is meant to report a single result.
    const auto make = [&] {
        return AndroidBridgeCallable<TovikResponse>::New(
            {.OnSuccessCallable =
                 [&](const TovikResponse& response) {
                     calls += "s";
                     if (response.StatusCode == 1) throw std::runtime_error("mine");
                 },
             .OnFailureCallable = [&](const auto& error) { calls += std::to_string(error.Code); },
             .OnFinallyCallable = [&] { calls += "."; }});
    };
    make().Call("InvokeSuccessHandler", "{}");
    make().Call("InvokeSuccessHandler", "nonsense");
    make().Call("InvokeSuccessHandler", R"({"statusCode":1})");
    make().Call("InvokeFailureHandler", 500, "no");
    // The four calls give "s.", "-1.", "s-1." and "500.". Text that isn't JSON counts as a
    // failure. In the third call, the game's own handler throws after the success was recorded, so
    // the failure callback follows. OnFinallyCallable comes last each time.
    EXPECT_EQ(calls, "s.-1.s-1.500.");
    EXPECT_THROW(make().Call("Vanish"), engine::NativeError);
    // The error code must be a number. The text "500" isn't converted, so the call is refused like
    // one to an unknown method.
    EXPECT_THROW(make().Call("InvokeFailureHandler", "500", "no"), engine::NativeError);
    EXPECT_THROW(engine::NativeObject("nobody"), engine::NativeError);
}

}  // namespace
