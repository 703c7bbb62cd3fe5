#include "assets/pelko_updater.h"

#include <gmock/gmock.h>

#include "stand_ins/pelko_updater.h"
#include "support/engine_test.h"

using testing::ElementsAre;
using testing::IsEmpty;
using FFI = PelkoUpdaterFFI;

namespace {

struct UpdaterTest : EngineTest {
    UpdaterTest() { library = {}; }
    // Whatever the library handed to the wrapper must have been given back by the end of every
    // test, including those that expect exceptions.
    ~UpdaterTest() override { EXPECT_THAT(library.handedOver, IsEmpty()); }

    PelkoStandIn& library = PelkoStandIn::Get();
};

TEST_F(UpdaterTest, PassesAllArgumentsToTheLibrary) {
    UpdaterHandle updater = PelkoUpdaterCS::UpdaterNew("linux");
    // The missing cache folder must reach the library as a null pointer, not as an empty string.
    // Initialize sets the folders and the name before it calls init.
    EXPECT_TRUE(updater.Initialize("pack", "assets", nullptr));
    updater.SetAssetHostInfo("host");
    updater.SetExpectAssetVersion("1.0.0.0");
    updater.SetThreadNum(2);
    // This number is larger than a signed 32-bit integer can hold, so it shows that the value
    // stays unsigned.
    updater.SetTaskNum(4'000'000'000);
    updater.SetMaxWriteRate(5);
    // A rate of 0 is logged and not passed on. The calls below contain just the rate 5, and this
    // is the one logged problem.
    updater.SetMaxWriteRate(0);
    updater.SetWriteRateEnabled(true);
    EXPECT_TRUE(updater.SetInnerAssets("infos"));
    EXPECT_EQ(updater.SetLocalPackVersion("1.0.0.1"), FFI::ExecStatus::Success);
    updater.Tick();
    updater.StopDownload();
    updater.Complete();
    EXPECT_THAT(library.calls,
                ElementsAre("new linux", "asset_dir assets", "cache_dir (null)", "pack_name pack",
                            "init", "asset_host host", "expect_version 1.0.0.0", "thread_num 2",
                            "task_num 4000000000", "max_write_rate 5", "write_rate_enabled 1",
                            "inner_assets infos", "local_version 1.0.0.1", "tick", "stop_download",
                            "complete"));
    EXPECT_EQ(loggedProblems.size(), 1u);
    updater.Dispose();
    // A second Dispose has no effect, so the library frees the updater once.
    updater.Dispose();
    EXPECT_EQ(library.updaters, 0);
}

TEST_F(UpdaterTest, ReturnsTheValuesOfTheLibrary) {
    UpdaterHandle updater = PelkoUpdaterCS::UpdaterNew("");
    EXPECT_EQ(updater.GetCurStatus(), FFI::UpdaterStatus::Done);
    EXPECT_EQ(updater.CompareVersion(), FFI::CompareStatus::Less);
    EXPECT_EQ(PelkoUpdaterCS::CompareVersion("2", "1"), FFI::CompareStatus::Greater);
    // The expected values differ from each other, so a wrapper that calls the wrong function is
    // noticed.
    EXPECT_THAT((std::vector{updater.StartVerify(), updater.StartDownload(),
                             updater.RestartFailedDownload(), updater.StartMigrateFiles()}),
                ElementsAre(FFI::ExecStatus::NotSetAssetHost, FFI::ExecStatus::NotSetAssetHostEnv,
                            FFI::ExecStatus::NotSetCacheDir, FFI::ExecStatus::NotSetAssetDir));
    EXPECT_THAT((std::vector{updater.GetTotalValidationCount(), updater.GetPassedValidationCount(),
                             updater.GetFailedValidationCount(), updater.GetTotalDownloadCount(),
                             updater.GetSuccessDownloadCount(), updater.GetTotalMigrateCount(),
                             updater.GetSuccessMigrateCount()}),
                ElementsAre(1, 2, 3, 4, 5, 6, 7));
    // These sizes need more than 32 bits. Cut to 32 bits, they would all be 0.
    EXPECT_THAT((std::vector{updater.CalcDownloadSize(), updater.GetTotalDownloadSize(),
                             updater.GetReceiveDownloadSize()}),
                ElementsAre(1ull << 40, 1ull << 41, 1ull << 42));
}

TEST_F(UpdaterTest, FreesAllStringsAndListsOfTheLibrary) {
    UpdaterHandle updater = PelkoUpdaterCS::UpdaterNew("linux");
    EXPECT_EQ(updater.GetLocalVersion(), "1.2.3.4");
    EXPECT_EQ(PelkoUpdaterCS::GetUpdaterVersion(), "1.2.3.4");
    // A null entry becomes an empty string, so the other entries keep their positions.
    library.list = {"a", std::nullopt, "c"};
    EXPECT_THAT(updater.GetFailedValidationFiles(), ElementsAre("a", "", "c"));
    EXPECT_THAT(updater.GetAssetPaths(), ElementsAre("a", "", "c"));
    // Two strings were given back, and for each of the two lists the list itself and its two
    // entries that are not null: 2 + 2 * 3 = 8.
    EXPECT_EQ(library.givenBack, 8);
    library.list->clear();
    EXPECT_THAT(updater.GetAssetPaths(), IsEmpty());

    library.text.reset();
    EXPECT_EQ(updater.GetLocalVersion(), std::nullopt);
    // The empty list adds one, and the null text adds nothing.
    EXPECT_EQ(library.givenBack, 9);
    library.list.reset();
    // A null list is an error, unlike an empty one. A null string is an error for
    // GetUpdaterVersion, while GetLocalVersion returns no value.
    EXPECT_THROW(updater.GetAssetPaths(), NativePointerNullException);
    EXPECT_THROW(PelkoUpdaterCS::GetUpdaterVersion(), NativePointerNullException);
}

TEST_F(UpdaterTest, ReportsErrorsOfTheLibrary) {
    library.refusesNew = true;
    EXPECT_THROW(PelkoUpdaterCS::UpdaterNew("linux"), NativePointerNullException);
    library.refusesNew = false;
    UpdaterHandle updater = PelkoUpdaterCS::UpdaterNew("linux");
    library.status = 2;
    EXPECT_FALSE(updater.Initialize("", "", ""));
    // No status has this number, so the message shows the number instead of a name.
    library.status = 99;
    EXPECT_FALSE(updater.SetInnerAssets(""));
    EXPECT_THAT(loggedProblems, ElementsAre("UpdaterHandle: Init failed, status: NotSetAssetHost",
                                            "UpdaterHandle: Set inner assets failed, status: 99"));
    updater.Dispose();
    EXPECT_FALSE(updater.IsValid());
    EXPECT_THROW(updater.Tick(), NativePointerNullException);
    // The value 0 is refused before the handle is used, so this call does not throw even after
    // Dispose.
    updater.SetMaxWriteRate(0);
    EXPECT_THROW(updater.SetMaxWriteRate(1), NativePointerNullException);
    // A function that the library lacks is noticed when it is called.
    EXPECT_THROW(FFI::Call<"pupd_unheard_of">(), std::runtime_error);
}

}  // namespace
