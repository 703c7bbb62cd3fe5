/*
 * Checks how numbers become short texts with Chinese units, above all at the limits where the unit
 * or the rounding changes.
 */
#include "data/unit_helper.h"

#include <gtest/gtest.h>

TEST(UnitHelperTest, WritesThousandsWithAtMostTwoDecimals) {
    // FormatNum() rounds to two decimals and drops trailing zeros: 9999 is 9.999 thousand, which
    // becomes 10.
    constexpr std::pair<std::int64_t, const char*> Texts[] = {
        {0, "0"},         {999, "999"},       {1000, "1千"},
        {1005, "1.01千"}, {1500, "1.5千"},    {12340, "12.34千"},
        {9999, "10千"},   {100'000, "100千"}, {2'000'000'000, "2000000千"}};
    for (const auto& [number, text] : Texts) EXPECT_EQ(UnitHelper::FormatNum(number), text);
}

TEST(UnitHelperTest, ShowsThatAFewCoinsAreMissing) {
    using Texts = std::pair<std::string, std::string>;
    EXPECT_EQ(UnitHelper::FormatCost(1500, 800), Texts("1.5千", "800"));
    EXPECT_EQ(UnitHelper::FormatCost(1200, 1200), Texts("1.2千", "1.2千"));
    // Shortened, 1199 would read 1.2千, just like 1200, and the player would seem to have enough.
    // Both numbers are therefore written in full.
    EXPECT_EQ(UnitHelper::FormatCost(1199, 1200), Texts("1199", "1200"));
}

TEST(UnitHelperTest, ShortensCountsFromTenMillionOn) {
    // ShortCount() cuts off instead of rounding: 1'999'999'999 is 19.99 units of 亿 and becomes
    // 19.9.
    constexpr std::pair<std::int64_t, const char*> Texts[] = {{0, "0"},
                                                              {9'999'999, "9999999"},
                                                              {10'000'000, "1000万"},
                                                              {99'999'999, "9999万"},
                                                              {100'000'000, "1亿"},
                                                              {1'999'999'999, "19.9亿"},
                                                              {2'000'000'000, "20亿"}};
    for (const auto& [count, text] : Texts) EXPECT_EQ(UnitHelper::ShortCount(count), text);
}
