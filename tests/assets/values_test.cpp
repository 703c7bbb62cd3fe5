// Tests the small types that the asset database uses.
#include <sstream>

#include "assets/common_util.h"
#include "assets/handle.h"
#include "assets/storage_space.h"
#include "assets/tovik_string.h"
#include "assets/tovik_version.h"
#include "assets/xx_hash.h"
#include "support/engine_test.h"

using testing::HasSubstr;

namespace {

// This type is never defined. It serves to keep these handles apart from those of other managers
// at compile time.
struct Tag;
using Handles = HandleManager<Tag>;
using TestHandle = Handle<Tag>;

TEST(HandleTest, ReturnsTheLowestUnusedIndexAndGrows) {
    Handles handles(100);
    std::vector<int> capacities;
    for (int i = 1; i < 900; ++i) {
        // Index 0 is never returned, so a manager with 100 slots has room for 99 handles.
        EXPECT_EQ(handles.Malloc(), (TestHandle{i, 0}));
        if (capacities.empty() || capacities.back() != handles.Capacity())
            capacities.push_back(handles.Capacity());
    }
    // The capacity doubles, but grows by at most 256 slots: 200 + 200 = 400, then 400 + 256 = 656.
    EXPECT_THAT(capacities, testing::ElementsAre(100, 200, 400, 656, 912));
    // The single slot is the reserved one, so the manager has to grow for its first handle.
    EXPECT_EQ(Handles(1).Malloc().index, 1);
}

TEST(HandleTest, AReusedSlotHasANewVersion) {
    Handles handles(10);
    std::vector<TestHandle> all;
    // Handles start at index 1, so all[2] has index 3 and all[6] has index 7.
    for (int i = 0; i < 9; ++i) all.push_back(handles.Malloc());
    handles.Free(all[6]);
    handles.Free(all[2]);
    handles.Free(all[2]);  // has no effect, because this handle was freed before
    EXPECT_FALSE(handles.IsValid(all[2]));
    // Index 3 was freed last but is returned first, because the lowest index wins. Its version is
    // 1, so the second Free did not count.
    EXPECT_EQ(handles.Malloc(), (TestHandle{3, 1}));
    EXPECT_EQ(handles.Malloc(), (TestHandle{7, 1}));
    EXPECT_TRUE(handles.IsValid({3, 1}));
    // These are the default handle, a negative index, an index equal to the capacity, and the old
    // version of a slot that is in use again.
    for (TestHandle wrong : {TestHandle{}, {-1, 0}, {10, 0}, {3, 0}})
        EXPECT_FALSE(handles.IsValid(wrong)) << wrong.ToString();
}

TEST(HandleTest, ConvertsToANumberAndBack) {
    const TestHandle handle{5, 1};
    // The version fills the upper 32 bits and the index the lower ones: 1 * 2^32 + 5 = 4294967301.
    EXPECT_EQ(handle.Packed(), 4294967301u);
    EXPECT_EQ(TestHandle::FromPacked(handle.Packed()), handle);
    // A negative version must not change the index when the two are combined.
    const TestHandle wrapped{7, std::numeric_limits<int>::min()};
    EXPECT_EQ(TestHandle::FromPacked(wrapped.Packed()), wrapped);
    EXPECT_LT((TestHandle{1, 9}), (TestHandle{2, 0}));
    EXPECT_EQ((TestHandle{12, 3}).ToString(), "Index: 12 Version: 3");
}

TEST(XXHashTest, ReturnsTheSameHashForStringsAndStreams) {
    // Fixed results are needed here, because the comparisons below would still pass if both
    // variants changed in the same way.
    EXPECT_EQ(XXHash::Hash64(""), 0xEF46DB3751D8E999u);
    EXPECT_EQ(XXHash::Hash64("abc"), 0x44BC2CF5AD770999u);
    EXPECT_EQ(XXHash::Hash32(""), 0x02CC5D05u);
    // The length is 3125 * 32 + 1, so one byte is left over after the last full block of 32.
    const std::string text(100'001, 'x');
    std::istringstream first(text), second(text);
    EXPECT_EQ(XXHash::Hash64(first, 7), XXHash::Hash64(text, 7));
    EXPECT_EQ(XXHash::Hash32(second, 7), XXHash::Hash32(text, 7));
}

struct TovikStringTest : testing::Test {
    // The store holds the texts of the keys, so it must exist before the first TovikString is
    // made.
    TovikStringTest() { UnsafeTextStore::Initialize(); }
    ~TovikStringTest() override { UnsafeTextStore::Dispose(); }
};

TEST_F(TovikStringTest, ReturnsTheStringOfItsKey) {
    const TovikString icon("asset://ui/common/icon.png");
    EXPECT_EQ(icon.value, 0x8750C6B1F1146647u);
    // The hash code combines both halves of the key with xor: 0x8750C6B1 ^ 0xF1146647 =
    // 0x7644A0F6, which is 1984209142.
    EXPECT_EQ(icon.GetHashCode(), 1984209142);
    EXPECT_EQ(icon.Value(), "asset://ui/common/icon.png");
    EXPECT_TRUE(icon.Equals("asset://ui/common/icon.png"));
    EXPECT_EQ(icon.LastIndexOf("/"), 17);
    // Positions count bytes, and this character has three in UTF-8.
    EXPECT_EQ(TovikString("你/").IndexOf("/"), 3);
    // ForLookup does not store the text, so a key for an unknown text is invalid.
    EXPECT_FALSE(TovikString::ForLookup("nobody keeps this").IsValid());
}

TEST_F(TovikStringTest, BothKeysOfAnEmptyStringAreEqual) {
    const TovikString none(""), empty = FixedString32();
    EXPECT_NE(none.value, empty.value);
    EXPECT_EQ(none, empty);
    // Keys that compare equal must have equal hashes, or hash tables would treat them as
    // different.
    EXPECT_EQ(std::hash<TovikString>()(none), std::hash<TovikString>()(empty));
    EXPECT_TRUE(empty.Equals(""));
    EXPECT_FALSE(none.Equals(""));
}

TEST_F(TovikStringTest, CutsLongStringsAfterACompleteCharacter) {
    // A string keeps at most 509 bytes. One more letter fits after these 508, but a character of
    // three bytes does not and is dropped as a whole.
    const std::string start(508, 'x');
    EXPECT_EQ(TovikString(start + "yz"), TovikString(start + "y"));
    EXPECT_EQ(TovikString(start + "你").Value(), start);
}

TEST_F(TovikStringTest, StringsExistUntilTheLastDispose) {
    const TovikString key("shared");
    // The store counts its users. This Dispose ends the second use, while that of the fixture
    // continues.
    UnsafeTextStore::Initialize();
    UnsafeTextStore::Dispose();
    EXPECT_EQ(key.Value(), "shared");
}

TEST(FixedStringTest, EditsStringsAndRefusesRangesOutsideOfThem) {
    const FixedString512 text = "ABC/Def.PNG É";
    EXPECT_EQ(FixedStringUtil::ToLower(text).View(), "abc/def.png É");
    EXPECT_EQ(FixedStringUtil::Substring(text, 4, 3).View(), "Def");
    // A start at the end is allowed with a length of 0, but not without a length.
    EXPECT_EQ(FixedStringUtil::Substring(text, text.Length(), 0).View(), "");
    EXPECT_THROW(FixedStringUtil::Substring(text, text.Length()), std::out_of_range);
    EXPECT_THROW(FixedStringUtil::Substring(text, 4, 99), std::out_of_range);
    EXPECT_EQ(FixedStringUtil::Format("{0}, {0}!", "so").View(), "so, so!");
    EXPECT_EQ(FixedStringUtil::Replace(text, '/', '.').View(), "ABC.Def.PNG É");
}

struct VersionTest : EngineTest {};

TEST_F(VersionTest, ConvertsToANumberWithTheSameOrder) {
    const TovikVersion version("1.2.3.4");
    // The first three parts have 12 bits each and the last has 27. Together they fill 63 bits, so
    // the sign bit stays clear and numbers compare like versions.
    EXPECT_EQ(version.VersionNum, (1LL << 51) + (2LL << 39) + (3LL << 27) + 4);
    EXPECT_EQ(VersionHelper::LongToString(version.VersionNum), "1.2.3.4");
    EXPECT_EQ(VersionHelper::StringToLong("4095.4095.4095.134217727"),
              std::numeric_limits<std::int64_t>::max());
    // As text, "10" would come before "9".
    EXPECT_GT(TovikVersion("1.0.0.10"), TovikVersion("1.0.0.9"));
    EXPECT_GT(TovikVersion("2.0.0.0"), TovikVersion("1.4095.4095.134217727"));
    // Leading zeros, spaces and a plus sign are accepted in a part.
    EXPECT_EQ(TovikVersion("01. 2 .+3.4"), version);
    EXPECT_EQ(TovikVersion("").VersionStr, "0.0.0.0");
}

TEST_F(VersionTest, RefusesInvalidVersionsAndLimitsLargeNumbers) {
    // The last case does not fit into an integer, so it is refused instead of being limited.
    for (const char* wrong : {"1.2.3", "1.2.3.4.5", "1.x.3.4", "1..3.4", "1.2.3.99999999999"})
        EXPECT_THROW(TovikVersion{wrong}, std::invalid_argument) << wrong;
    // 5000 is lowered to 4095 and logged with its index, which counts from 0. The negative part
    // becomes 0 without a message.
    EXPECT_EQ(VersionHelper::LongToString(VersionHelper::StringToLong("1.5000.-3.4")),
              "1.4095.0.4");
    EXPECT_THAT(loggedProblems, testing::ElementsAre("Assets: version[1]: 5000 超过最大值 4095"));
}

TEST(CommonUtilTest, FormatsSizesInBytes) {
    // The unit is chosen before rounding, so 1048575 stays in KB and rounds to 1024. TB is the
    // largest unit, and negative sizes remain in bytes.
    const std::pair<std::int64_t, const char*> cases[] = {
        {0, "0 B"},           {1023, "1023 B"},     {1024, "1 KB"},         {1536, "1.5 KB"},
        {5000000, "4.77 MB"}, {1048575, "1024 KB"}, {1LL << 50, "1024 TB"}, {-2048, "-2048 B"}};
    for (const auto& [bytes, text] : cases) EXPECT_EQ(CommonUtil::FormatBytesToString(bytes), text);
}

TEST_F(VersionTest, MeasuresTheSizeOfTheDisk) {
    // The sizes depend on the machine, so the test can check just how they relate.
    const StorageSpace space;
    EXPECT_GE(space.GetTotalSize(), space.GetAvailableSize());  // equal: the disk is empty
    EXPECT_GT(space.GetAvailableSize(), 0);
}

}  // namespace
