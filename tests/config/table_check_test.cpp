#include "config/table_check.h"

#include <gmock/gmock.h>

#include <fstream>
#include <iterator>

#include "config/table.h"
#include "support/own_folder.h"

using namespace Configs;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(TableCheckTest, TheGamesOwnTablesAreAllGood) {
    EXPECT_THAT(CheckTables("content"), ElementsAre());
}

// Each case damages one file in a copy of the tables.
TEST(TableCheckTest, NamesFileLineAndColumnOfAMistake) {
    const OwnFolder folder;
    const std::filesystem::path copy = folder.path;
    const std::filesystem::path confs = "AssetRaw/DataTable/confs";
    std::filesystem::create_directories(copy / confs);
    std::filesystem::copy("content" / confs, copy / confs);

    const struct {
        const char* file;
        const char* from;
        const char* to;
        const char* mistake;
    } cases[] = {
        {"task.csv", "2,1,16,1,20007,", "2,1,16,1,77,",
         "confs/task.csv, line 3: ItemId names 77, which is not in ItemConf"},
        {"task.csv", "2,1,16,1,", "2,1,16,one,",
         "confs/task.csv, line 3, column StatisticsNum: \"one\" is no number that fits"},
        {"chapter_conf.csv", "chapter_2", "chapter_9",
         "line 3: ChapterName names chapter_9, which is not in Language"},
        {"item_conf.csv", ",6002,", ",6999,", "value names 6999, which is not in Fashion"},
        {"task_activity_award.csv", "\n3,1,", "\n2,1,", "line 4: Id 2 is there twice"},
        {"random_text.csv", "\n4,", "\n14,", "line 5: Id 14 does not follow 3"},
        {"rank_score.csv", "\n2,2,20,5,100,", "\n2,2,20,5,-1,", "NeedScore -1 does not follow 0"},
        {"ball_machine_conf.csv", "\n2,2,30,12", "\n2,2,30", "line 3: 3 cells for 4 columns"},
        {"guide_talk.csv", "\n2,", "\n2,\"", "line 3: a quote opens in this row and never closes"},
        {"guide_talk.csv", "\n2,", "\n2,\xD3\xF0", "line 3: the file is not UTF-8"},
        {"guide_talk.csv", "content", "text", "line 1: column 2 is not content"},
        {"seven_sign_conf.csv", "\n7,7,", "\n8,7,", "line 1: the game needs a row 7"},
        {"coach_gacha_pool.csv", "\"[1,10]\"", "[1]", "gacha_num needs 2 entries"},
        {"audience_distribution.csv", "", "", "the file is missing or empty"},
    };
    for (const auto& spoiled : cases) {
        std::ifstream original("content" / confs / spoiled.file);
        std::string text(std::istreambuf_iterator<char>(original), {});
        const std::size_t at = text.find(spoiled.from);
        ASSERT_NE(at, text.npos) << spoiled.file << ": " << spoiled.from;
        if (*spoiled.from)
            text.replace(at, std::string(spoiled.from).size(), spoiled.to);
        else
            text.clear();
        std::ofstream(copy / confs / spoiled.file) << text;

        EXPECT_THAT(CheckTables(copy), testing::Contains(HasSubstr(spoiled.mistake)));
        std::filesystem::copy("content" / confs / spoiled.file, copy / confs / spoiled.file,
                              std::filesystem::copy_options::overwrite_existing);
    }
    std::filesystem::remove_all(copy);
}
