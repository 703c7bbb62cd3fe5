/*
 * Checks the path from CSV text to typed rows: CsvReader splits the text into cells, a manager's
 * Load() turns them into rows, and its lookups find these by one or more keys. The tests feed
 * Load() short texts whose first line is a header that is not checked. An empty result means
 * success; otherwise it is the error message.
 */
#include <gmock/gmock.h>

#include "config/csv.h"
#include "config/tables/box_slot_conf.h"
#include "config/tables/channel_conf.h"
#include "config/tables/coach_upstar.h"
#include "config/tables/equip_upgrade_1.h"
#include "config/tables/item_conf.h"
#include "config/tables/level_compensation.h"
#include "config/tables/player_init_item.h"
#include "config/tables/rank_score.h"

using namespace Configs;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Empties all tables when a test ends, because they are shared and the next test would still find
// the rows.
struct TableTest : testing::Test {
    ~TableTest() override {
        for (Table* table : AllTables()) table->Clear();
    }
};

template <class Manager>
std::vector<std::uint64_t> Ids() {
    std::vector<std::uint64_t> ids;
    Manager::ForEach([&](const auto* row) { ids.push_back(static_cast<std::uint64_t>(row->Id)); });
    return ids;
}

}  // namespace

TEST(CsvTest, QuotedCellsCanContainCommasAndLineBreaks) {
    // A quotation mark switches quoting on or off and is not kept, even inside a cell or when
    // doubled, so ab"c,d"e becomes abc,de. A carriage return is dropped just before a line feed
    // outside quotes. A final line break opens no further row, while an empty line is a row with
    // one empty cell.
    const std::vector<std::pair<std::string, std::vector<std::vector<std::string>>>> cases = {
        {"", {}},
        {"a,b\n", {{"a", "b"}}},
        {"\xEF\xBB\xBF\"a\",b", {{"a", "b"}}},
        {"a\r\nb", {{"a"}, {"b"}}},
        {"a\rb\r", {{"a\rb\r"}}},
        {"a,\n,", {{"a", ""}, {"", ""}}},
        {"ab\"c,d\"e,f", {{"abc,de", "f"}}},
        {"\"a\nb\r\nc\",\"say \"\"hi\"\"\"\nd", {{"a\nb\r\nc", "say hi"}, {"d"}}},
        {"\"[1,2]\",\"[3,4]\"\n\n", {{"[1,2]", "[3,4]"}, {""}}},
        {"a \"b\nc", {{"a b\nc"}}},
    };
    for (const auto& [text, expected] : cases) {
        CsvReader reader(text);
        // Next() refills this vector, so the cells are copied into strings before the following
        // call.
        std::vector<std::string_view> cells;
        std::vector<std::vector<std::string>> rows;
        while (reader.Next(cells)) rows.emplace_back(cells.begin(), cells.end());
        EXPECT_EQ(rows, expected) << text;
    }
}

TEST(NumberIndexTest, FindsOnlyKeysThatWereInserted) {
    // The steps spread the keys differently: multiples of 1ull << 32 share their low 32 bits, and
    // with ~0ull the product wraps to 2^64 - i. Key 0 is in use each time.
    for (std::uint64_t step : {1ull, 1024ull, 1ull << 32, ~0ull}) {
        NumberIndex index;
        const int record = 0;
        for (std::uint32_t i = 0; i < 5000; ++i) EXPECT_EQ(index.Insert(i * step, &record, i), i);
        // A key that is already there keeps its position, 7, but takes the new record. &index
        // serves merely as a different address.
        EXPECT_EQ(index.Insert(7 * step, &index, 5000), 7u);
        for (std::uint32_t i = 0; i < 5000; ++i) EXPECT_EQ(index.Find(i * step)->position, i);
        EXPECT_EQ(index.Find(7 * step)->record, &index);
        EXPECT_FALSE(index.Find(5000 * step));
    }
}

TEST_F(TableTest, ReadsColumnsByPositionAndSkipsRowsWithoutAKey) {
    // The empty line and the row without an id are skipped without an error, and the ninth cell of
    // the first row is ignored.
    ASSERT_EQ(ItemConfManager::Load("any header,is skipped\n"
                                    "10001,金币,,1,\"通用货币，\n到处能用\",9999999999,,2,surplus\n"
                                    "\n"
                                    ",no key\n"
                                    "7, 球拍 ,icon,99,,,3,"),
              "");
    const ItemConf* coins = ItemConfManager::Get(10001);
    ASSERT_TRUE(coins);
    EXPECT_EQ(coins->Name, "金币");
    EXPECT_EQ(coins->ItemType, SysItemType::Props);
    EXPECT_EQ(coins->ItemDesc, "通用货币，\n到处能用");
    // The number needs more than 32 bits.
    EXPECT_EQ(coins->Max, 9999999999);
    EXPECT_EQ(coins->Value, 0);
    EXPECT_EQ(ItemConfManager::Get(7)->Name, " 球拍 ");
    EXPECT_EQ(ItemConfManager::Get(7)->ItemType, SysItemType{99});
    EXPECT_EQ(ItemConfManager::Get(8), nullptr);
    EXPECT_EQ(ItemConfManager::GetLength(), 2);
}

TEST_F(TableTest, ALaterRowWithTheSameKeyReplacesTheEarlierOne) {
    ASSERT_EQ(ItemConfManager::Load("\n"
                                    "1,a,,10,,,5,\n"
                                    "2,b,,10,,,6,\n"
                                    "1,c,,10,,,5,\n"
                                    "3,d,,4,,,5,\n"),
              "");
    // Row c takes the place of row a, so id 1 stays first.
    EXPECT_THAT(Ids<ItemConfManager>(), ElementsAre(1, 2, 3));
    EXPECT_EQ(ItemConfManager::Get(1)->Name, "c");
    EXPECT_EQ(ItemConfManager::GetByItemTypeValue(SysItemType::Likability, 5)->Name, "c");
    EXPECT_EQ(ItemConfManager::GetByItemTypeValue(SysItemType::Likability, 7), nullptr);
    EXPECT_EQ(ItemConfManager::GetByItemTypeValue(SysItemType::Title, 5), nullptr);

    std::string names;
    for (const ItemConf* gift : ItemConfManager::ManyByItemType(SysItemType::Likability))
        names += gift->Name;
    EXPECT_EQ(names, "abc") << "lists keep replaced rows";
    EXPECT_FALSE(ItemConfManager::ManyByItemType(SysItemType::Title));

    int calls = 0;
    // A callback that returns true ends the loop, here after the second of three rows.
    ItemConfManager::ForEach([&](const ItemConf*) { return ++calls == 2; });
    EXPECT_EQ(calls, 2);
}

TEST_F(TableTest, FindsRowsByKeysOfEveryType) {
    ASSERT_EQ(BoxSlotConfManager::Load("\n1,3,1,True\n2,3,2,true\n3,1,3,1\n"), "");
    EXPECT_EQ(BoxSlotConfManager::ManyBySlotType(BoxSlotType::Temp).size(), 2u);
    // Row 1 has True and row 3 has 1, and neither counts as true. The spelling must be true, as in
    // row 2.
    EXPECT_EQ(BoxSlotConfManager::ManyBySlotTypeEnable(BoxSlotType::Temp, true)[0]->Id, 2);
    EXPECT_EQ(BoxSlotConfManager::ManyByEnable(false).back()->Id, 3);
    EXPECT_FALSE(BoxSlotConfManager::ManyBySlotTypeEnable(BoxSlotType::Normal, true));

    ASSERT_EQ(ChannelConfManager::Load("\ntap,甲,1\nTap,乙,2"), "");
    // Text keys are compared exactly: tap and Tap are two rows, and a trailing space finds
    // nothing.
    EXPECT_EQ(ChannelConfManager::Get("Tap")->RankGroup, 2);
    EXPECT_EQ(ChannelConfManager::Get("tap "), nullptr);

    ASSERT_EQ(PlayerInitItemManager::Load("\n18446744073709551615,10001,5\n"), "");
    EXPECT_EQ(PlayerInitItemManager::Get(~0ull)->Num, 5);

    ASSERT_EQ(LevelCompensationManager::Load("\n65535,1,2,3,4,5,6\n"), "");
    EXPECT_EQ(LevelCompensationManager::Get(65535)->ItemNum3, 6);
    EXPECT_EQ(std::string(LevelCompensationManager::CsvFile).size(), 31u)
        << "one character is invisible";

    ASSERT_EQ(CoachUpstarManager::Load("\n1,1001,3,,0,0,0,0,0,0\n2,-1,-2,,0,0,0,0,0,0\n"), "");
    EXPECT_TRUE(CoachUpstarManager::GetByStarCoachId(3, 1001));
    // The star comes first in the call, while the file has the coach first. Swapped keys find no
    // row.
    EXPECT_FALSE(CoachUpstarManager::GetByStarCoachId(1001, 3));
    EXPECT_EQ(CoachUpstarManager::GetByStarCoachId(-2, -1)->Id, 2);
}

TEST_F(TableTest, ErrorsNameLineAndColumnAndEarlierRowsAreKept) {
    const auto load = [](const char* rows) {
        return RankScoreManager::Load("header\n1,1,,,0,,\"a\nb\",,,,,,,\n" + std::string(rows));
    };
    EXPECT_EQ(load("2,two,,,0,,,,,,,,,\n3,3,,,0,,,,,,,,,"),
              "confs/rank_score.csv, line 4, column Rank: \"two\" is not a number or out of range");
    // Loading stops at the wrong row: row 1 before it is kept, and row 3 after it is not stored.
    EXPECT_THAT(Ids<RankScoreManager>(), ElementsAre(1));
    // Ids are unsigned, so a minus sign is an error.
    EXPECT_THAT(load("-1,2,,,0,,,,,,,,,"), HasSubstr("column Id: \"-1\""));
    EXPECT_THAT(load("2,2"), HasSubstr("line 4: the row has no cell for column WinScore"));
    EXPECT_EQ(load("2,2,,,0,,,,,,,,,"), "") << "the last cell may be empty";
    EXPECT_EQ(RankScoreManager::GetLength(), 2);
}

TEST_F(TableTest, RowsStayValidAfterAReload) {
    ASSERT_EQ(ItemConfManager::Load("\n1,old,,1,,,,"), "");
    const ItemConf* old = ItemConfManager::Get(1);
    const auto props = ItemConfManager::ManyByItemType(SysItemType::Props);
    ASSERT_EQ(ItemConfManager::Load("\n2,new,,1,,,,"), "");
    EXPECT_EQ(ItemConfManager::Get(1), nullptr);
    // Pointers and lists taken before the reload still show the old rows, although the table no
    // longer finds them.
    EXPECT_EQ(old->Name, "old");
    EXPECT_EQ(props[0], old);
    ItemConfManager::Clear();
    EXPECT_EQ(ItemConfManager::GetLength(), 0);
    EXPECT_FALSE(ItemConfManager::ManyByItemType(SysItemType::Props));
}

TEST_F(TableTest, EquipmentRowsMapAttributesToValues) {
    const auto load = [](const std::string& types, const std::string& numbers) {
        return EquipUpgrade1Manager::Load("\n9,1,1,0,0,0,,,\n1,1,2,0,0,0,\"" + types + "\",\"" +
                                          numbers + "\",");
    };
    ASSERT_EQ(load("[1,2]", "[10,20,30]"), "");
    const EquipUpgrade1* row = EquipUpgrade1Manager::GetByEidLv(1, 2);
    // Types and numbers are paired by position, and the surplus 30 is accepted. A type that is not
    // listed gives 0.
    EXPECT_EQ(row->GetAttributeValue(Attribute::AttributePower), 10);
    EXPECT_EQ(row->GetAttributeValue(3), 0);
    ASSERT_EQ(load("[3,3]", "[5,7]"), "");
    // Type 3 is listed twice, and the later value, 7, counts.
    EXPECT_EQ(EquipUpgrade1Manager::Get(1)->GetAttributeValue(3), 7);
    // Fewer numbers than types is an error. The row is not stored, so row 9 alone remains.
    EXPECT_THAT(load("[1,2]", "[10]"), HasSubstr("line 3: related lists"));
    EXPECT_THAT(Ids<EquipUpgrade1Manager>(), ElementsAre(9));
}
