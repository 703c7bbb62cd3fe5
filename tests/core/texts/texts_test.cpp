/*
 * Checks the two sources of translated texts: string files loaded by TR and the language table
 * read by LanguageClientManager. Both return the key itself if they have no text for it. TR loads
 * its file over several frames, so the test runs frames between adding a file and reading from it.
 */
#include "assets/package_test.h"
#include "config/tables/language.h"
#include "core/texts/language_client_manager.h"
#include "core/texts/tr.h"

namespace {

using TextsTest = PackageTest;

TEST_F(TextsTest, ReturnsTheKeyUntilItsStringFileIsLoaded) {
    AddFile("ui.xml", R"(<?xml version="1.0"?>
<International>
    <CN>
        <T Key="left" Value="还剩{0:D2}分"/>
        <!-- left -->
        <T Key="left" Value="other"/>
        <Other Key="other" Value="other"/>
    </CN>
    <EN><T Key="left" Value="{0} left"/></EN>
</International>)");
    Start();
    TR::Add("ui.xml", TR::CN);
    TR::SetCurrent(TR::CN);
    // The file is not requested until here, because Add() needs frames to finish. The lookup logs
    // a problem instead of failing.
    EXPECT_EQ(TR::Value("left", 5), "left");
    EXPECT_EQ(loggedProblems, std::vector<std::string>{"TR: TR can not find key:left"});
    Frames(10);
    TR::Add("ui.xml", TR::CN);  // has no effect: the file is loaded already
    Frames(10);
    EXPECT_EQ(loggedProblems.size(), 2u);
    // The first value of a repeated key wins.
    EXPECT_EQ(loggedProblems.back(), "TR: initialize tr data error!! key:left repeated!!");
    // D2 pads the number to two digits. Without arguments, the placeholder stays in the text.
    EXPECT_EQ(TR::Value("left", 5), "还剩05分");
    EXPECT_EQ(TR::Value("left"), "还剩{0:D2}分");
    EXPECT_EQ(TR::Value(""), "");
    // Only T elements count as texts.
    EXPECT_FALSE(TR::HasKey("other"));

    EXPECT_FALSE(TR::IsValid(TR::EN));
    TR::SetCurrent(TR::EN);
    EXPECT_EQ(TR::Value("left"), "left");
    TR::SetCurrent(TR::CN);
    TR::Remove(TR::CN);
    // Removing a language drops its strings, but it still counts as valid.
    EXPECT_TRUE(TR::IsValid(TR::CN));
    EXPECT_FALSE(TR::HasKey("left"));
}

TEST_F(TextsTest, TranslatesTableTextsIntoTheSelectedLanguage) {
    ASSERT_EQ(LanguageManager::Load("\n1,chapter_1,社区球馆,The Hall,0\n"), "");
    LanguageClientManager& texts = LanguageClientManager::GetInstance();
    EXPECT_EQ(texts.GetText("chapter_1"), "社区球馆");
    texts.SetLanType(LanType::en);
    EXPECT_EQ(texts.GetText("chapter_1"), "The Hall");
    EXPECT_EQ(texts.GetText("chapter_9"), "chapter_9");
    EXPECT_EQ(texts.GetText(""), "");
}

}  // namespace
