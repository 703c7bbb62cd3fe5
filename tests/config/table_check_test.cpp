#include "config/table_check.h"

#include <gmock/gmock.h>

#include <fstream>
#include <iterator>

#include "config/table.h"
#include "support/temporary_folder.h"

using namespace Configs;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(TableCheckTest, TheGamesTablesHaveNoErrors) {
    EXPECT_THAT(CheckTables("content"), ElementsAre());
}

// Each case copies all tables, replaces a text in one of the files, and expects an error.
TEST(TableCheckTest, ReportsEachErrorWithFileAndLine) {
    const TemporaryFolder folder;
    const std::filesystem::path copy = folder.path;
    const std::filesystem::path confs = "AssetRaw/DataTable/confs";
    std::filesystem::create_directories(copy / confs);
    std::filesystem::copy("content" / confs, copy / confs);

    const struct {
        const char* file;
        const char* from;
        const char* to;
        const char* error;
    } cases[] = {
        {"task.csv", "2,1,16,1,20007,", "2,1,16,1,77,",
         "confs/task.csv, line 3: ItemId refers to 77, which does not exist in ItemConf"},
        {"task.csv", "2,1,16,1,", "2,1,16,one,",
         "confs/task.csv, line 3, column StatisticsNum: \"one\" is not a number or out of range"},
        {"chapter_conf.csv", "chapter_2", "chapter_9",
         "line 3: ChapterName refers to chapter_9, which does not exist in Language"},
        {"item_conf.csv", ",6002,", ",6999,",
         "value refers to 6999, which does not exist in Fashion"},
        {"task_activity_award.csv", "\n3,1,", "\n2,1,", "line 4: duplicate Id 2"},
        {"random_text.csv", "\n4,", "\n14,", "line 5: Id is 14, expected 4"},
        {"rank_score.csv", "\n2,2,20,5,100,", "\n2,2,20,5,-1,",
         "NeedScore is -1, lower than in the previous row"},
        {"ball_machine_conf.csv", "\n2,2,30,12", "\n2,2,30", "line 3: 3 cells, expected 4"},
        {"guide_talk.csv", "\n2,", "\n2,\"",
         "line 3: a quotation mark in this row is never closed"},
        {"guide_talk.csv", "\n2,", "\n2,\xD3\xF0", "line 3: the file is not UTF-8"},
        {"guide_talk.csv", "content", "text", "line 1: column 2 must be named content"},
        {"seven_sign_conf.csv", "\n7,7,", "\n8,7,", "line 1: row 7 is missing"},
        {"coach_gacha_pool.csv", "\"[1,10]\"", "[1]", "gacha_num must have at least 2 values"},
        {"audience_distribution.csv", "", "", "the file is missing or empty"},
    };
    for (const auto& damage : cases) {
        std::ifstream original("content" / confs / damage.file);
        std::string text(std::istreambuf_iterator<char>(original), {});
        const std::size_t at = text.find(damage.from);
        ASSERT_NE(at, text.npos) << damage.file << ": " << damage.from;
        if (*damage.from)
            text.replace(at, std::string(damage.from).size(), damage.to);
        else
            text.clear();
        std::ofstream(copy / confs / damage.file) << text;

        EXPECT_THAT(CheckTables(copy), testing::Contains(HasSubstr(damage.error)));
        std::filesystem::copy("content" / confs / damage.file, copy / confs / damage.file,
                              std::filesystem::copy_options::overwrite_existing);
    }
    std::filesystem::remove_all(copy);
}
