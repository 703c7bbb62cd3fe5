/*
 * Covers helpers of the UI framework that work without any open panel: finding classes, handling
 * files and calling optional hooks. Failed class lookups are checked through the logged problems,
 * and the file functions through files that the test writes into the fixture's folder.
 */
#include <filesystem>

#include "support/engine_test.h"
#include "ui/framework/assembly_utility.h"
#include "ui/framework/file_util.h"
#include "ui/framework/ui_feature_registry.h"
#include "ui/framework/ui_view.h"

namespace {

class UtilitiesTest : public EngineTest {};

TEST_F(UtilitiesTest, FindsClassesByNameAndByBaseClass) {
    const auto* view = AssemblyUtility::FindClassByName("UIView");
    ASSERT_TRUE(view);
    EXPECT_TRUE(dynamic_cast<UIView*>(AssemblyUtility::CreateInstance(*view).get()));
    EXPECT_EQ(AssemblyUtility::FindClassByClass<UIView>(), view);
    EXPECT_FALSE(AssemblyUtility::FindClassByName("UIVeiw"));
    // A local class, so no registered class can derive from it.
    struct Unimplemented {
        virtual ~Unimplemented() = default;
    };
    EXPECT_TRUE(AssemblyUtility::FindClassesByInterface<Unimplemented>().empty());
    AssemblyUtility::FindClassByInterface<Unimplemented>(AssemblyUtility::DefaultErrorFormat);
    // Two of the lookups log a problem: the misspelt name and the search with an error format.
    // FindClassesByInterface reports nothing and returns an empty list.
    EXPECT_EQ(loggedProblems, (std::vector<std::string>{"UI: 未找到对应实现<UIVeiw>!!!",
                                                        "UI: 未找到对应实现<Unimplemented>!!!"}));
}

TEST_F(UtilitiesTest, ListsFilesWithoutMetaAndTpsheetFiles) {
    for (const char* name : {"/a.png", "/a.png.meta", "/deep/b.tpsheet"})
        FileUtil::WriteAllText(folder + name, "abc");
    EXPECT_EQ(FileUtil::GetFileSystemEntries(folder), std::vector{folder + "/a.png"});
    EXPECT_EQ(FileUtil::GetFiles(folder, "*.tpsheet", true).size(), 1u);
    EXPECT_EQ(FileUtil::GetFiles(folder, "*.tpsheet", false).size(), 0u);
    // Returns false because the folder already exists. The backslash must count as a separator for
    // it to be found.
    EXPECT_FALSE(FileUtil::CreateDirectory(folder + "\\deep"));
    // This is the MD5 digest of "abc". A file that does not exist gives an empty string.
    EXPECT_EQ(FileUtil::ToMd5(folder + "/a.png"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(FileUtil::ToMd5(folder + "/none"), "");
    EXPECT_FALSE(FileUtil::ReadAllText(folder + "/none"));
}

TEST_F(UtilitiesTest, CallsTheHooksOnlyWhileTheyAreRegistered) {
    std::string callLog;
    // The brackets make even an empty argument visible in the log.
    const auto record = [&](const std::string& what) { callLog += "<" + what + ">"; };
    UIFeatureRegistry::LoadAsync("deps", record);
    UIFeatureRegistry::Regist(
        nullptr, [](const auto& deps, auto done) { done(deps); }, record);
    UIFeatureRegistry::UnRegist();
    UIFeatureRegistry::OnDependFixOnEditor("nobody");
    UIFeatureRegistry::LoadAsync("deps", record);
    EXPECT_EQ(callLog, "<><deps>");
}

}  // namespace
