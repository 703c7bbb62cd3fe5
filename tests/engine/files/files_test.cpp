/*
 * Checks files, background work, preferences, patterns, random numbers, logging and quitting
 * against a real folder. Failures are produced with the means of the system, such as a size limit,
 * a link to /dev/full or a folder in place of a file. Preferences live in preferences.json in the
 * folder that the fixture sets, so tests can damage that file before the first access. Time only
 * passes for them through Step(), which is what triggers a delayed save or delivers background
 * results.
 */
#include "engine/files/files.h"

#include <fcntl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/device/application.h"
#include "engine/files/mapped_file.h"
#include "engine/files/preferences.h"
#include "engine/files/records.h"
#include "engine/tasks/background.h"
#include "engine/tasks/random.h"
#include "engine/text/text_pattern.h"
#include "support/engine_test.h"

using namespace engine;

namespace {

class FilesTest : public EngineTest {
  protected:
    FilesTest() { SetFolders({.player = folder}); }
};

TEST_F(FilesTest, MappedFileKeepsItsBytesAfterItWasReplaced) {
    const std::string path = folder + "/package.bundle";
    EXPECT_EQ(MappedFile::Open(path).error, "cannot read " + path + ": No such file or directory");
    ASSERT_EQ(WriteFile(path, ""), "");
    // mmap() refuses a length of 0, so an empty file is a case of its own.
    EXPECT_EQ((*MappedFile::Open(path))->Bytes(), "");
    ASSERT_EQ(WriteFile(path, "old"), "");
    const auto file = MappedFile::Open(path);
    EXPECT_EQ((*file)->Bytes(), "old");
    // The mapping only survives if WriteFile() puts a new file in the place of the old one.
    // Writing into the same file would change the mapped bytes. After ReleaseMemory(), the bytes
    // have to come from the old file again, which exists as long as it is mapped.
    ASSERT_EQ(WriteFile(path, ""), "");
    (*file)->ReleaseMemory();
    EXPECT_EQ((*file)->Bytes(), "old");
}

TEST_F(FilesTest, KeepsTheOldFileIfWritingFails) {
    const std::string path = folder + "/deep/down/save.txt";
    EXPECT_EQ(WriteFile(path, "old"), "");
    // Limits the size of files to a thousand bytes, so that writing fails as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    // Ignoring the signal above makes the write fail with an error, where SIGXFSZ would end the
    // program.
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. A lowered hard limit could not be raised again without
    // special rights.
    const rlimit small{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const std::string error = WriteFile(path, std::string(5000, 'x'));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(error, "cannot write " + path + ": File too large");
    EXPECT_EQ(ReadFile(path).value, "old");
    // The failed attempt must not leave a temporary file behind.
    EXPECT_EQ(ListFiles(folder), std::vector<std::string>{path});
    EXPECT_EQ(ReadFile(folder + "/none").error,
              "cannot read " + folder + "/none: No such file or directory");
    EXPECT_EQ(ReadFile(folder).error, "cannot read " + folder + ": Is a directory");
    // This file can be opened, but reading it fails.
    EXPECT_EQ(ReadFile("/proc/self/mem").error, "cannot read /proc/self/mem: Input/output error");
}

TEST_F(FilesTest, BackgroundResultsArriveInOrderInALaterFrame) {
    // The first file is much larger than the last, so its reading tends to end later. The results
    // must still arrive in the order of the requests.
    WriteFile(folder + "/a", std::string(1 << 20, 'a'));
    WriteFile(folder + "/b", "b");
    std::string results;
    Owner owner, gone;
    FinishWorkEveryFrame(true);
    const auto read = [&](const char* name, const Owner& reader) {
        // Both functions share this result: the first fills it in the background, and the second
        // reads it in a later frame, when read() has long returned.
        auto file = std::make_shared<Result<std::string>>();
        InBackground(
            reader.GetLife(), [path = folder + name, file] { *file = ReadFile(path); },
            [&results, file] { results += *file ? (*file)->substr(0, 1) : "-"; });
    };
    for (const char* name : {"/a", "/none", "/b"}) read(name, owner);
    read("/b", gone);
    // The request was already made, but its result must be dropped together with its owner.
    // Otherwise the text would end in a second "b".
    gone.EndLife();
    EXPECT_EQ(results, "");
    Step(0);
    EXPECT_EQ(results, "a-b");
}

TEST_F(FilesTest, SavesPreferencesAfterTheLastChange) {
    Preferences::SetInt("count", 3);
    Preferences::SetFloat("volume", 0.5f);
    Preferences::SetText("name", "小羽");
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    const std::string path = folder + "/preferences.json";
    // Each change restarts the wait. The file is still missing after 3 * 0.4 = 1.2 seconds,
    // because the last change was never more than 0.4 seconds ago. The 0.6 seconds after the loop
    // are enough.
    for (int frame = 0; frame < 3; ++frame) {
        Step(0.4);
        EXPECT_FALSE(ReadFile(path));
        Preferences::SetInt("count", frame + 1);
    }
    Step(0.6);
    const std::string stored = ReadFile(path).value;
    EXPECT_NE(stored.find("小羽"), std::string::npos);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.5f);
    EXPECT_EQ(Preferences::GetFloat("count"), 3);
    EXPECT_EQ(Preferences::GetText("gone", "none"), "none");
}

TEST_F(FilesTest, RenamesInvalidPreferencesAndStartsWithDefaults) {
    const std::string path = folder + "/preferences.json";
    // The closing brace is missing, so this can't be parsed. The text is kept under another name,
    // and the first save then creates a new file.
    WriteFile(path, "{\"count\": 3");
    EXPECT_EQ(Preferences::GetInt("count", 7), 7);
    EXPECT_EQ(loggedProblems.size(), 1u);
    EXPECT_EQ(ReadFile(path + ".broken").value, "{\"count\": 3");
    Preferences::SetInt("count", 8);
    Step(1);
    EXPECT_NE(ReadFile(path).value.find("8"), std::string::npos);
}

TEST_F(FilesTest, KeepsPreferencesDespiteInvalidTextAndAFullDisk) {
    // The text ends after two bytes of a character that has three in UTF-8. By default, the JSON
    // library throws an exception when it writes such text.
    Preferences::SetText("name", "cut off \xE5\xB0");
    Step(1);
    const std::string path = folder + "/preferences.json";
    EXPECT_TRUE(ParseJson(ReadFile(path).value, path));
    // Preferences are first written to a temporary file. Here it is a link to a full disk, so the
    // first attempt fails and removes the link. The second attempt succeeds.
    std::filesystem::create_symlink("/dev/full", path + ".new");
    Preferences::SetInt("count", 4);
    Step(1);
    Step(1);
    EXPECT_EQ(loggedProblems.size(), 1u);
    // The failed save is not repeated by itself, even though another second has passed. It takes a
    // call of Save() or another change.
    EXPECT_EQ(ReadFile(path)->find("count"), std::string::npos);
    Preferences::Save();
    EXPECT_NE(ReadFile(path)->find("count"), std::string::npos);
}

TEST_F(FilesTest, DoesNotOverwriteUnreadablePreferences) {
    const std::string path = folder + "/preferences.json";
    std::filesystem::create_directories(path);  // a folder can't be read as a file
    WriteFile(path + "/precious", "x");
    Preferences::SetInt("count", 8);
    Step(1);
    EXPECT_EQ(loggedProblems.size(), 1u);
    EXPECT_EQ(ReadFile(path + ".broken/precious").value, "x");
    EXPECT_TRUE(ReadFile(path));
}

TEST_F(FilesTest, FillsPatternsAndKeepsInvalidPlaceholders) {
    // A doubled brace stands for a single one, and placeholders without a value or an end stay as
    // they are. D3 pads -7 to -007, and ## drops zeros at the end, so 2.0 becomes 2. F0 rounds 2.5
    // to 3, where printf() gives 2. A negative number of digits counts as none. In the case with
    // substr(), the closing brace lies right behind the view and must not be read.
    const std::tuple<std::string, std::string> cases[] = {
        {FillPattern("{0}还差{1:D2}分", {"你", 5}), "你还差05分"},
        {FillPattern("{1}{0}{0}", {1.5, -7}), "-71.51.5"},
        {FillPattern("{0:D3} {0:F1} {1:0.00}", {-7, 2.345}), "-007 -7.0 2.35"},
        {FillPattern("{{0}} {5} {x} {0", {1}), "{0} {5} {x} {0"},
        {FillPattern("}{", {1}), "}{"},
        {FillPattern("{0:0.##} {1:0.##} {2:0.##}", {2.0, 1.5, 12.34}), "2 1.5 12.34"},
        {FillPattern("{0:0.##} {0:F0} {1:F0}", {100, 2.5}), "100 100 3"},
        {FillPattern(std::string_view("{0}").substr(0, 2), {1}), "{0"},
        {FillPattern("{0:D-5} {1:F-1}", {7, 1.5}), "7 2"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST_F(FilesTest, RandomRepeatsWithASeedAndStaysInRange) {
    const auto draw = [] {
        std::vector<int> drawn;
        // The upper limit is excluded: the results go from -2 to 2.
        for (int i = 0; i < 100; ++i) drawn.push_back(Random::Range(-2, 3));
        return drawn;
    };
    Random::Seed(5);
    const auto first = draw();
    EXPECT_EQ(*std::min_element(first.begin(), first.end()), -2);
    EXPECT_EQ(*std::max_element(first.begin(), first.end()), 2);
    Random::Seed(5);
    EXPECT_EQ(draw(), first);
}

TEST_F(FilesTest, LogsEvenIfTheTerminalWasClosed) {
    // Every write to /dev/full fails. The copy of the old descriptor allows the test to restore
    // the error output.
    const int terminal = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY);
    dup2(full, STDERR_FILENO);
    EXPECT_NO_THROW(Log::Warning("Test", "unseen"));
    dup2(terminal, STDERR_FILENO);
    close(terminal);
    close(full);
}

TEST_F(FilesTest, ApplicationQuitsOnceAndOpensOnlyWebAddresses) {
    int quitCalls = 0;
    const Owner owner;
    // This function is called first and throws, which must not keep the next one from being
    // called.
    Application::OnQuit(owner.GetLife(), [] { throw std::runtime_error("broken"); });
    Application::OnQuit(owner.GetLife(), [&] { ++quitCalls; });
    Application::Quit();
    Application::Quit();
    EXPECT_EQ(quitCalls, 1);
    EXPECT_TRUE(Application::IsQuitting());
    EXPECT_FALSE(Application::OpenUrl("file:///etc/passwd; rm"));
    EXPECT_EQ(Application::SetClipboard("羽毛球"), "");
    EXPECT_EQ(Application::Clipboard(), "羽毛球");
}

}  // namespace
