/*
 * Reads records from JSON and writes them back, with Player as a record that combines a base,
 * enums, containers and a type with its own format. Boost's descriptions supply the names of the
 * fields, their order and the names of enum values. ReadRecord() returns a value or an error that
 * names the file, the position, the field and the reason. Difference() compares two records field
 * by field, and its result is empty if they are equal.
 */
#include "engine/files/records.h"

#include <gmock/gmock.h>

#include <boost/describe.hpp>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>

using namespace engine;
using testing::ElementsAre;

namespace {

// Right is 5 and not 1, so a mix-up of an enum's value and its place in the list shows.
enum class Hand { Left, Right = 5 };
BOOST_DESCRIBE_ENUM(Hand, Left, Right)

enum class Plain : std::uint8_t { A, B };

// A type with its own text format, such as "12m".
struct Metres {
    int count = 0;
};
// The records code finds this function and WriteJson() through the namespace of Metres, so they
// have to stay in the same one. A failure is reported through the reader, which adds the field and
// the position. std::stoi() stops at the first character that is not a digit, so "12m" gives 12.
bool ReadJson(RecordReader& reader, const Json& json, Metres& value) {
    if (!json.is_string()) return reader.FailExpecting("a length such as \"12m\"", json);
    value.count = std::stoi(json.get<std::string>());
    return true;
}
void WriteJson(Json& json, const Metres& value) {
    json = std::to_string(value.count) + "m";
}

struct Named {
    std::string name = "nobody";
};
BOOST_DESCRIBE_STRUCT(Named, (), (name))

struct Player : Named {
    int height = 170;
    std::uint8_t level = 1;
    float speed = 0.1f;
    bool active = true;
    Hand hand = Hand::Right;
    Plain plain = Plain::B;
    Metres reach{3};
    std::optional<double> weight;
    std::array<int, 2> score{};
    std::map<int, std::string> titles;
    // A Player may contain a vector of its own type, although the type is still incomplete here.
    std::vector<Player> rivals;
};
BOOST_DESCRIBE_STRUCT(Player, (Named),
                      (height, level, speed, active, hand, plain, reach, weight, score, titles,
                       rivals))

}  // namespace

TEST(Records, ReadsKnownKeysAndKeepsOtherDefaults) {
    // Each key tests a rule: 180.0 is a whole number despite its fraction of 0, null keeps the
    // default of level, and hand can be a name or a number. Unknown keys are skipped together with
    // their contents.
    const auto player = ReadRecord<Player>(R"({
        "rivals": [{"name": "Lin", "hand": 0}, {}], "height": 180.0, "unknown": {"a": [1]},
        "name": "Chen", "hand": "Left", "speed": 2, "weight": 61.5, "reach": "12m",
        "score": [21, 19], "titles": {"3": "third"}, "level": null})",
                                           "player.json");
    ASSERT_TRUE(player) << player.error;
    EXPECT_EQ(player->name, "Chen");
    EXPECT_EQ(player->height, 180);
    EXPECT_EQ(player->level, 1);
    EXPECT_EQ(player->speed, 2);
    EXPECT_EQ(player->hand, Hand::Left);
    EXPECT_EQ(player->reach.count, 12);
    EXPECT_EQ(player->weight, 61.5);
    EXPECT_THAT(player->score, ElementsAre(21, 19));
    EXPECT_THAT(player->titles, ElementsAre(std::pair(3, "third")));
    ASSERT_EQ(player->rivals.size(), 2u);
    EXPECT_EQ(player->rivals[0].hand, Hand::Left);
    EXPECT_EQ(player->rivals[1].name, "nobody");
}

TEST(Records, WritesFieldsInOrderAndReadsThemBack) {
    Player player;
    player.rivals.emplace_back().titles[7] = "\"seventh\"";
    // The fields of the base come first. speed is written as 0.1, although the float is not
    // exactly 0.1. plain has no description, so its value is written as a number.
    EXPECT_EQ(WriteRecord(Player{}),
              R"({"name":"nobody","height":170,"level":1,"speed":0.1,"active":true,"hand":"Right",)"
              R"("plain":1,"reach":"3m","weight":null,"score":[0,0],"titles":{},"rivals":[]})");
    const auto back = ReadRecord<Player>(WriteRecord(player, Layout::Indented), "written");
    ASSERT_TRUE(back) << back.error;
    EXPECT_EQ(Difference(*back, player), "");
    player.rivals[0].level = 9;
    EXPECT_EQ(Difference(*back, player), "rivals[0].level: 1 is not 9");
}

TEST(Records, IgnoresTheCaseOfKeysOnlyOnRequest) {
    constexpr auto text = R"({"HEIGHT": 1, "Name": "a", "name": "b"})";
    EXPECT_EQ(ReadRecord<Player>(text, "t")->height, 170);
    const auto player = ReadRecord<Player>(text, "t", Keys::AnyCase);
    EXPECT_EQ(player->height, 1);
    // Both "Name" and "name" match the field, and the later one wins.
    EXPECT_EQ(player->name, "b");
}

TEST(Records, ErrorsNameThePositionFieldAndReason) {
    // Columns count from 1 and point to the value, even where the key is wrong: in the case with
    // titles, "y" starts at column 18. The first case has a bracket and an escaped quote inside a
    // string, which must not confuse the search for the position. 1e300 fits into a double but not
    // into a float, while 1e999 is too large for both and is reported without a position.
    const std::pair<const char*, const char*> cases[] = {
        {"{\n  \"rivals\": [{}, {\"x\": \"]\\\"\", \"height\": \"tall\"}]}",
         "f.json:2:41: rivals[1].height: expected a whole number from -2147483648 to 2147483647, "
         "found a string"},
        {R"({"level": 256})",
         "f.json:1:11: level: expected a whole number from 0 to 255, found 256"},
        {R"({"level": -1})", "f.json:1:11: level: expected a whole number from 0 to 255, found -1"},
        {R"({"height": 1.5})",
         "f.json:1:12: height: expected a whole number from -2147483648 to 2147483647, found 1.5"},
        {R"({"hand": "Foot"})", "f.json:1:10: hand: expected one of Left, Right, found \"Foot\""},
        {R"({"speed": 1e300})", "f.json:1:11: speed: the number is too large"},
        {R"({"reach": 4})",
         "f.json:1:11: reach: expected a length such as \"12m\", found a whole "
         "number"},
        {R"({"score": [1]})", "f.json:1:11: score: expected 2 elements, found 1"},
        {R"({"titles": {"x": "y"}})", "f.json:1:18: titles.x: expected a whole number as key"},
        {"[]", "f.json:1:1: expected an object, found a list"},
        {"", "f.json: empty"},
        {"{\"name\":\n \"cut off",
         "f.json:2:10: syntax error while parsing value - invalid string: missing closing quote"},
        {R"({"speed": 1e999})", "f.json: a number is too large"},
    };
    for (const auto& [text, error] : cases)
        EXPECT_EQ(ReadRecord<Player>(text, "f.json").error, error) << text;
    // A parser that calls itself for each bracket could run out of stack here. Inside a string,
    // the same brackets are only text, even after an escaped quote.
    const std::string brackets(100'000, '[');
    EXPECT_EQ(ReadRecord<Player>(brackets, "f.json").error, "f.json: nested too deeply");
    EXPECT_EQ(ReadRecord<Player>("{\"name\": \"\\\"" + brackets + "\"}", "f.json").error, "");
}

TEST(Records, RejectsUnknownKeysOnlyOnRequest) {
    // The key is misspelled on purpose. With UnknownKeys::Errors, it stops the reading, and the
    // reader keeps the path to it.
    const Json json = Json::parse(R"({"rivals": [{"hight": 1}]})");
    RecordReader reader(Keys::Exact, UnknownKeys::Errors);
    Player player;
    EXPECT_FALSE(reader.Read(json, player));
    EXPECT_EQ(reader.Field(), "rivals[0].hight");
    EXPECT_EQ(reader.Error(), "rivals[0].hight: there is no such field");
}

TEST(Records, ReadsEnumKeysByNameOrNumber) {
    using Fingers = std::map<Hand, int>;
    // The key "0" is the number of Left. The map sorts by value, so Left is written before Right,
    // and both are written by name.
    const auto fingers = ReadRecord<Fingers>(R"({"Right": 4, "0": 5})", "hands.json");
    EXPECT_EQ(*fingers, (Fingers{{Hand::Left, 5}, {Hand::Right, 4}})) << fingers.error;
    EXPECT_EQ(WriteRecord(*fingers), R"({"Left":5,"Right":4})");
    EXPECT_EQ(ReadRecord<Fingers>(R"({"Foot": 5})", "hands.json").error,
              "hands.json:1:10: Foot: expected one of Left, Right, found \"Foot\"");
}
