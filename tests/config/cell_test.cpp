#include "config/cell.h"

#include <gmock/gmock.h>

using namespace Configs;
using testing::ElementsAreArray;

TEST(CellTest, IntListsIgnoreUnexpectedCharacters) {
    const std::vector<std::pair<std::string, std::vector<int>>> cases = {
        {"[1,2,3]", {1, 2, 3}},
        {"1, 2 ,3", {1, 2, 3}},
        {"[1,,2,]", {1, 2}},
        {"-", {0}},
        {"1.5", {15}},
        {"[12-3]", {-123}},
        {"5-", {-5}},
        {"[5", {5}},
        {"5]", {5}},
        {"[]", {}},
        {"[", {}},
        {"]", {}},
        {"", {}},
        {"[+7, 3x4]", {7, 34}},
        {"[4294967297,2147483648]", {1, -2147483647 - 1}},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_THAT(Util::ParseIntList(text), ElementsAreArray(expected)) << text;
}

TEST(CellTest, FloatListsSkipInvalidNumbers) {
    EXPECT_THAT(Util::ParseFloatList("[0.5, 1e2 ,abc, ]"), ElementsAreArray({0.5f, 100.f}));
    EXPECT_THAT(Util::ParseDoubleList("1,x,,-3"), ElementsAreArray({1.0, -3.0}));
    EXPECT_TRUE(Util::ParseFloatList("[]").empty());
}

TEST(CellTest, StringListsKeepEmptyStrings) {
    const std::vector<std::pair<std::string, std::vector<std::string>>> cases = {
        {"[a, b ,c]", {"a", "b", "c"}},
        {"a,,b", {"a", "", "b"}},
        {"[a,]", {"a", ""}},
        {"x", {"x"}},
        {"[]", {""}},
        {"", {}},
        {"好球！,\u3000加油 ", {"好球！", "加油"}},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_THAT(Util::ParseStringList(text), ElementsAreArray(expected)) << text;
}

template <class Number>
static std::string Read(std::string_view text) {
    Number number = 0;
    return ParseNumber(text, number) ? fmt::format("{}", number) : "error";
}

TEST(CellTest, NumbersAllowOnlyWhiteSpaceAroundThem) {
    EXPECT_EQ(Read<int>(" +12\r"), "12");
    EXPECT_EQ(Read<int>("-2147483648"), "-2147483648");
    for (const char* text : {"2147483648", "1 2", "12x", "+-1", "0x10", "1.0", "1,000", " ", "-"})
        EXPECT_EQ(Read<int>(text), "error") << text;

    EXPECT_EQ(Read<std::uint64_t>("18446744073709551615"), "18446744073709551615");
    EXPECT_EQ(Read<std::uint64_t>("-0"), "0");
    EXPECT_EQ(Read<std::uint64_t>("-1"), "error");
    EXPECT_EQ(Read<std::uint16_t>("65535"), "65535");
    EXPECT_EQ(Read<std::uint16_t>("65536"), "error");

    EXPECT_EQ(Read<float>("1,234.5"), "1234.5");
    EXPECT_EQ(Read<float>("-1.5E2"), "-150");
    for (const char* text : {"inf", "nan", "1.2.3", "1.5,0", "1e99", "x"})
        EXPECT_EQ(Read<float>(text), "error") << text;
}
