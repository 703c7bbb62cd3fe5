/*
 * Runs the check of the game's tables, first on the real content and then on a copy in which one
 * file at a time is spoiled. A case adds rows to a file or replaces its whole text, and expects an
 * error that names the place and the cause. The folder content is given as a relative path, so the
 * tests depend on the working directory.
 */
#include "config/table_check.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <fstream>
#include <iterator>

#include "config/table.h"
#include "support/temporary_folder.h"

using namespace Configs;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(TableCheckTest, TheGamesTablesHaveNoErrors) {
    EXPECT_THAT(CheckTables("content"), ElementsAre());
}

TEST(TableCheckTest, ReportsEachErrorWithFileAndLine) {
    const TemporaryFolder folder;
    const std::filesystem::path confs = "AssetRaw/DataTable/confs";
    // copy() creates the last folder but not its missing parents, so the path is made first.
    std::filesystem::create_directories(folder.path / confs);
    std::filesystem::copy("content" / confs, folder.path / confs);
    // Checks the game's tables with another text in one file.
    const auto check = [&](const std::string& file, const std::string& text) {
        // The stream is a temporary, so the file is closed and its text written out before
        // CheckTables() reads it.
        std::ofstream(folder.path / confs / file) << text;
        const std::vector<std::string> errors = CheckTables(folder.path);
        // Puts the game's file back once the errors are collected; otherwise the next case would
        // find this error too.
        std::filesystem::copy("content" / confs / file, folder.path / confs / file,
                              std::filesystem::copy_options::overwrite_existing);
        return errors;
    };

    // These rows are added to the file. The error is in the last one.
    const struct {
        const char* file;
        const char* rows;
        // Part of the expected message. In the cases for duplicates, the first row is there for
        // the second to clash with.
        const char* error;
    } wrongRows[] = {
        {"task.csv", "9001,1,1,1,77,1,,0,0,0,",
         "ItemId refers to 77, which does not exist in ItemConf"},
        {"task.csv", "9001,1,1,one,10001,1,,0,0,0,",
         "column StatisticsNum: \"one\" is not a number or out of range"},
        {"chapter_conf.csv", "9001,no_chapter,,,,,,,,,1",
         "ChapterName refers to no_chapter, which does not exist in Language"},
        {"item_conf.csv", "9001,,,4,,1,6999,1",
         "value refers to 6999, which does not exist in Fashion"},
        {"seven_sign_conf.csv", "9001,8,true,50010,1",
         "AwardId is 50010, which players can't wear"},
        {"equip_1.csv", "9001,,1,1,,0,,",
         "Id refers to 9001, which does not exist in EquipUpgrade1"},
        {"consumable.csv", "9001,,1,,0,drink_get_1,10,3",
         "Id refers to 9001, which does not exist in ConsumableUpgrade"},
        {"consumable.csv", "1,,1,,0,drink_get_1,11,3",
         "MaxLv is 11, but level 11 is missing in ConsumableUpgrade"},
        {"consumable_upgrade.csv", "9001,1,11,1,0,0,1,0,0,1,1,,,1",
         "Id refers to 61001, which does not exist in Skill"},
        {"task_activity_award.csv", "9001,1,10003,1,10001,1,\n9001,1,10003,1,10001,1,",
         "duplicate Id 9001"},
        {"coach_skill.csv", "9001,1001,99,1,0,0,10101\n9002,1001,99,1,0,0,10101",
         "duplicate coach_id 1001 with skill_lv 99"},
        {"random_text.csv", "9001,", "Id is 9001, expected "},
        {"rank_score.csv", "9001,99,0,0,-1,false,,0,,5,7,,,[3]",
         "NeedScore is -1, lower than in the previous row"},
        {"ball_machine_conf.csv", "9001,1,30", "3 cells, expected 4"},
        {"guide_talk.csv", "9001,\"", "a quotation mark in this row is never closed"},
        {"guide_talk.csv", "9001,\xD3\xF0,0,", "the file is not UTF-8"},
        {"coach_gacha_pool.csv", "9001,,0,0,20005,[1],[1],1,,,,20001,1,,,1604,3",
         "gacha_num must have at least 2 values"},
        {"coach_gacha_pool.csv", "9001,,0,0,20005,\"[1,1O]\",\"[1,9]\",1,,,,20001,1,,,1604,3",
         "gacha_num contains \"1O\", which is not a whole number"},
    };
    for (const auto& [file, rows, error] : wrongRows) {
        std::ifstream original("content" / confs / file);
        const std::string text =
            std::string(std::istreambuf_iterator<char>(original), {}) + rows + "\n";
        // The text ends with a line break, so the number of breaks is the line of the last row: 3
        // lines and 1 added row give 4. The original must end with a line break too, or the added
        // row would join its last one.
        const auto line = std::ranges::count(text, '\n');
        const std::string place = fmt::format("confs/{}, line {}", file, line);
        // One wrong row can break several rules, so other errors may stand beside the expected
        // one.
        EXPECT_THAT(check(file, text), Contains(AllOf(HasSubstr(place), HasSubstr(error))));
    }

    // Reports only the missing column, not the wrong cells that follow from it.
    EXPECT_THAT(check("guide_talk.csv", "id,position,des\n1,260,low\n"),
                ElementsAre(HasSubstr("line 1: column 2 must be named content")));
    EXPECT_THAT(check("seven_sign_conf.csv", "Id,Day,Luxury,AwardId,AwardCount\n"),
                Contains(HasSubstr("line 1: row 7 is missing")));
    EXPECT_THAT(check("audience_distribution.csv", ""),
                Contains(HasSubstr("the file is missing or empty")));
}
