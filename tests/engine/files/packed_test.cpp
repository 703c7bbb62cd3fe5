/*
 * Packs described structs into bytes and back, and checks the exact layout and the handling of
 * damaged data.
 */
#include "engine/files/packed.h"

#include <gtest/gtest.h>

#include <boost/describe/class.hpp>
#include <map>
#include <optional>

using namespace engine;

namespace {

using Bytes = std::vector<std::byte>;

struct Point {
    std::int16_t x = 1;
    bool out = false;
};
BOOST_DESCRIBE_STRUCT(Point, (), (x, out))

struct Shot {
    std::string name;
    std::array<float, 2> aim{};
    std::map<int, Point> bounces;
    std::vector<std::optional<Point>> trail;
};
BOOST_DESCRIBE_STRUCT(Shot, (), (name, aim, bounces, trail))

Bytes Make(std::initializer_list<int> values) {
    Bytes bytes;
    for (int value : values) bytes.push_back(static_cast<std::byte>(value));
    return bytes;
}

}  // namespace

TEST(Packed, UnpacksWhatWasPacked) {
    const Shot shot{"扣杀", {0.5f, -2}, {{7, {3, true}}}, {Point{4}, std::nullopt, Point{5}}};
    Shot read;
    EXPECT_EQ(Unpack(Pack(shot), read), "");
    EXPECT_EQ(Difference(shot, read), "");
    // The length 1 takes four bytes, lowest first. Then come the number of fields, 2, and the
    // fields: 258 is 1 * 256 + 2, stored as 2, 1, and true is 1.
    EXPECT_EQ(Pack(std::vector<Point>{{258, true}}), Make({1, 0, 0, 0, 2, 2, 1, 1}));
}

TEST(Packed, KeepsMissingFieldsAndRejectsDamagedData) {
    Point point{9, true};
    // The data announces one field, so x becomes 5 and out keeps its value.
    EXPECT_EQ(Unpack(Make({1, 5, 0}), point), "");
    EXPECT_EQ(point.x, 5);
    EXPECT_TRUE(point.out);
    EXPECT_EQ(Unpack(Make({255}), point), "");
    // No data at all, two fields with the second one cut off, and one field more than Point has.
    for (const Bytes& damaged : {Make({}), Make({2, 7, 0}), Make({3, 7, 0, 0, 0})}) {
        EXPECT_NE(Unpack(damaged, point), "");
        EXPECT_EQ(point.x, 5);
    }
    std::string text = "old";
    // The announced length is 2147483647, but only one byte follows.
    EXPECT_NE(Unpack(Make({255, 255, 255, 127, 65}), text), "");
    EXPECT_EQ(text, "old");
    EXPECT_EQ(Unpack(Make({255, 255, 255, 255}), text), "");
    EXPECT_EQ(text, "");
}
