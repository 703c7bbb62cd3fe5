/*
 * Checks the conversion of described structs to and from JSON and the loading of JSON files. The
 * fixture adds its files before it starts the package, and it is itself the owner that each load
 * is given. Loads deliver their result through callbacks while frames run, so the tests run frames
 * before they check anything.
 */
#include "core/utils/json_helper.h"

#include <gmock/gmock.h>

#include <boost/describe/class.hpp>

#include "assets/package_test.h"
#include "engine/scene/math.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct Place {
    engine::Vector3 at;
};
BOOST_DESCRIBE_STRUCT(Place, (), (at))

struct JsonHelperTest : PackageTest, engine::Owner {
    JsonHelperTest() {
        // The key differs in case from the field "at", yet it must fill the field.
        AddFile("place.json", R"({"At": [1, 2.5, 3]})");
        AddFile("short.json", R"({"at": [1, 2]})");
        Start();
    }
};

TEST_F(JsonHelperTest, WritesVectorsWithFourDecimals) {
    // 1.03125 and 0.15625 have exact binary values halfway between two results, so they show that
    // halves are rounded away from zero. As a float, 0.00005 lies slightly below the half and
    // becomes 0, which keeps one decimal.
    const std::pair<engine::Vector3, const char*> cases[] = {
        {{1.23456f, 1.03125f, -1.03125f}, "1.2346,1.0313,-1.0313"},
        {{0.00005f, 0.00015f, 0.15625f}, "0.0,0.0002,0.1563"},
    };
    for (const auto& [at, expected] : cases) {
        std::string text = JsonHelper::ToJson(Place{at});
        EXPECT_THAT(text, HasSubstr("\n"));
        // The output is spread over lines, so white space is removed before the comparison.
        std::erase_if(text, [](char letter) { return std::isspace(letter); });
        EXPECT_EQ(text, fmt::format("{{\"at\":[{}]}}", expected));
    }
    EXPECT_THAT(JsonHelper::FromJson<Place>(R"({"at": {"x": 1}})").error,
                HasSubstr("Expected StartArray token for Vector3"));
}

TEST_F(JsonHelperTest, LoadsAFileOrReportsWhyNot) {
    std::string text;
    engine::Vector3 at;
    int failures = 0;
    const auto failed = [&](const std::string&) { ++failures; };
    // Without a type, the callback gets the file's text unchanged.
    JsonHelper::LoadJson(this, "place.json", [&](const std::string& loaded) { text = loaded; });
    JsonHelper::LoadJson<Place>(this, "place.json", [&](const Place& place) { at = place.at; });
    Frames(10);
    EXPECT_EQ(text, R"({"At": [1, 2.5, 3]})");
    EXPECT_EQ(at, engine::Vector3(1, 2.5f, 3));
    EXPECT_EQ(loggedProblems, std::vector<std::string>());

    JsonHelper::LoadJson<Place>(
        this, "short.json", [&](const Place&) { FAIL(); }, failed);
    Frames(10);
    ASSERT_EQ(loggedProblems.size(), 1u);
    EXPECT_THAT(loggedProblems[0], StartsWith("Json: Failed to parse JSON from short.json: "));
    EXPECT_THAT(loggedProblems[0], HasSubstr("Expected 3 elements in Vector3 array, but got 2"));
    // An exception from the success callback is reported like a parse error and also reaches the
    // failure callback.
    JsonHelper::LoadJson<Place>(
        this, "place.json", [](const Place&) { throw std::runtime_error("no room"); }, failed);
    Frames(10);
    EXPECT_EQ(loggedProblems.back(), "Json: Failed to parse JSON from place.json: no room");
    JsonHelper::LoadJson<Place>(
        this, "none.json", [&](const Place&) { FAIL(); }, failed);
    Frames(10);
    // Each of the three causes calls the failure callback once: a short array, a throwing callback
    // and a missing file.
    EXPECT_EQ(failures, 3);
}

}  // namespace
