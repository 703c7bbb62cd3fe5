/*
 * Checks small helpers for time, pausing, input, the clipboard, binary buffers and printing.
 * Pauses and input blocks are subscriptions: they last as long as the returned object, and
 * assigning an empty one ends them. Buffers keep a position that writing and reading share, so it
 * must be set back before written data is read. Serialization and printing find the fields of the
 * structs through their Boost descriptions.
 */
#include <array>
#include <boost/describe/class.hpp>
#include <cstdlib>

#include "core/utils/binary_serialize_helper.h"
#include "core/utils/clipboard_manager.h"
#include "core/utils/input_utils.h"
#include "core/utils/pause_utils.h"
#include "core/utils/print_tool.h"
#include "core/utils/time_util.h"
#include "engine/device/application.h"
#include "engine/scene/scene_object.h"
#include "engine/tasks/clock.h"
#include "support/engine_test.h"

namespace {

using UtilsTest = EngineTest;

TEST_F(UtilsTest, ConvertsLocalTimesToUnixTimeInEveryTimeZone) {
    // In std::tm, months count from 0 and years from 1900, so month 1 of year 124 is February
    // 2024. Berlin has summer time in July, so its midnight is 22:00 UTC on the day before.
    const std::tuple<const char*, std::tm, std::int64_t> cases[] = {
        {"Asia/Shanghai",
         {.tm_sec = 59, .tm_min = 59, .tm_hour = 23, .tm_mday = 29, .tm_mon = 1, .tm_year = 124},
         1709222399},
        // In 1970, London was one hour ahead of UTC, even in winter. The conversion must use the
        // offset of 2024.
        {"Europe/London", {.tm_mday = 1, .tm_mon = 0, .tm_year = 124}, 1704067200},
        {"Europe/Berlin", {.tm_mday = 1, .tm_mon = 6, .tm_year = 124}, 1719784800},
    };
    for (const auto& [zone, local, expected] : cases) {
        setenv("TZ", zone, 1);
        // The C library reads TZ again only when told to. The setting applies to the whole
        // process, so it is removed at the end of the test.
        tzset();
        EXPECT_EQ(TimeUtil::Stamp_TimeToStamp(local), expected) << zone;
    }
    setenv("TZ", "Asia/Shanghai", 1);
    tzset();
    // The clock is one hour and half a second off the full value: 22:59:59.5 in Shanghai. The
    // current stamp drops the half second, and the end of the day follows the local date.
    engine::Clock::SetUtcMilliseconds(1709222399'500 - 3600'000);
    EXPECT_EQ(TimeUtil::Stamp_NowDateTime(), 1709222399 - 3600);
    EXPECT_EQ(TimeUtil::Stamp_Today_23_59_59(), 1709222399);
    EXPECT_EQ(TimeUtil::GetDateString(1709222399, "-"), "2024-02-29");
    unsetenv("TZ");
    tzset();
}

TEST_F(UtilsTest, FormatsDurations) {
    // Minutes don't wrap at 60 here, nor do hours at 24 below.
    EXPECT_EQ(TimeUtil::ConvertTimeSecondToMinuteColonSecond(3600), "60:00");
    EXPECT_EQ(TimeUtil::ConvertTimeSecondToHourMinuteSecond(3725), "01:02:05");
    EXPECT_EQ(TimeUtil::ConvertTimeSecondToHourMinuteSecond(360000), "100:00:00");
    EXPECT_EQ(TimeUtil::ConvertTimeSecondToDayHourMinuteSecond(86399), "23:59:59");
    // 90061 is 86400 + 3600 + 60 + 1, one of each unit. Below one day, the format has no day part.
    EXPECT_EQ(TimeUtil::ConvertTimeSecondToDayHourMinuteSecond(90061), "01天:01时:01分:01秒");
}

TEST_F(UtilsTest, APauseLastsUntilItsLastSubscriptionEnds) {
    auto first = PauseUtils::PauseMatchAndTime();
    {
        const auto second = PauseUtils::PauseMatchAndTime();
        EXPECT_EQ(PauseUtils::PauseCount(), 2);
    }
    // The second pause ended with its scope, but the first one still stops the time.
    EXPECT_EQ(engine::Clock::TimeScale(), 0);
    PauseUtils::Reset();
    EXPECT_EQ(engine::Clock::TimeScale(), 1);
    auto third = PauseUtils::PauseMatchAndTime();
    // Ends the first pause, which Reset() has already cancelled. The third pause must continue.
    first = {};
    EXPECT_EQ(PauseUtils::PauseCount(), 1);
    third = {};
    EXPECT_EQ(PauseUtils::PauseCount(), 0);
}

TEST_F(UtilsTest, TheEventSystemIsDisabledWhileInputIsBlocked) {
    struct EventSystem : engine::Component {};
    auto& system = engine::SceneObject::Create("ui").AddComponent<EventSystem>();
    auto first = InputUtils::Block();
    // The block is older than the event system, so it must be applied when the system is set.
    InputUtils::SetEventSystem(&system);
    EXPECT_FALSE(system.Enabled());
    auto second = InputUtils::Block();
    first = {};
    EXPECT_FALSE(system.Enabled());
    second = {};
    EXPECT_TRUE(system.Enabled());
    first = InputUtils::Block();
    InputUtils::Reset();
    EXPECT_TRUE(system.Enabled());
    // Reset() has ended this block already. Ending it again must not push the count below 0.
    first = {};
    EXPECT_EQ(InputUtils::InputBlock(), 0);
}

TEST_F(UtilsTest, CopiesNonEmptyTextsToTheClipboard) {
    EXPECT_TRUE(ClipboardManager::CopyToClipboard("编号 7"));
    EXPECT_FALSE(ClipboardManager::CopyToClipboard(""));
    // The refused empty text leaves the clipboard as it was.
    EXPECT_EQ(engine::Application::Clipboard(), "编号 7");
}

TEST_F(UtilsTest, ABufferCanBeFilledInPlace) {
    MemoryBuffer buffer;
    EXPECT_EQ(buffer.GetSpan(16).size(), 16u);
    buffer.GetSpan()[0] = std::byte{7};
    // Bytes written through the span count only after Advance(), which leaves 16 - 10 = 6 bytes.
    buffer.Advance(10);
    EXPECT_EQ(buffer.GetSpan().size(), 6u);
    // From position 10, 20 more bytes need a length of 30, so the buffer grows and keeps the bytes
    // before the position.
    EXPECT_EQ(buffer.GetSpan(20).size(), 20u);
    EXPECT_EQ(buffer.Length(), 30u);
    EXPECT_EQ(buffer.WrittenSpan().size(), 10u);
    EXPECT_EQ(buffer.WrittenSpan()[0], std::byte{7});
}

TEST_F(UtilsTest, ABufferWithFixedMemoryDoesNotGrow) {
    std::array<std::byte, 3> bytes{};
    MemoryBuffer buffer(bytes);
    buffer.Write(std::array{std::byte{1}, std::byte{2}});
    // Two of the three bytes are used, so two more don't fit.
    EXPECT_THROW(buffer.Write(std::array<std::byte, 2>{}), std::out_of_range);
    EXPECT_THROW(buffer.GetSpan(), std::logic_error);
    buffer.SetPosition(1);
    std::array<std::byte, 9> read{};
    // Nine bytes are requested, but only those from position 1 to the end of the memory are
    // returned.
    EXPECT_EQ(buffer.Read(read), 2u);
    EXPECT_EQ(read[0], std::byte{2});
}

struct Inner {
    std::string name;
};
BOOST_DESCRIBE_STRUCT(Inner, (), (name))
struct Outer {
    // The defaults are what the printing test shows. The serialization test uses other values, so
    // fields that are left untouched would be noticed.
    int count = 3;
    std::vector<Inner> list{{"a"}, {"b"}};
};
BOOST_DESCRIBE_STRUCT(Outer, (), (count, list))

TEST_F(UtilsTest, ObjectsAreRestoredFromTheirBytes) {
    MemoryBuffer buffer;
    BinarySerializeHelper::Serialize(Outer{5, {{"c"}}}, buffer);
    // Serialize() leaves the position behind the data.
    buffer.SetPosition(0);
    Outer outer;
    EXPECT_EQ(BinarySerializeHelper::Deserialize(buffer, outer), "");
    EXPECT_EQ(engine::Difference(outer, Outer{5, {{"c"}}}), "");
    // Empty data is reported as an error text, whereas a range that exceeds the data throws.
    EXPECT_NE(BinarySerializeHelper::Deserialize({}, 0, 0, outer), "");
    EXPECT_THROW(BinarySerializeHelper::Deserialize({}, 0, 1, outer), std::out_of_range);
}

TEST_F(UtilsTest, PrintsTheFieldsOfObjects) {
    EXPECT_EQ(PrintTool::ToString(Outer()),
              "[Outer]打印\ncount : 3\nlist : \n"
              "    [0] : \n        name : a\n\n    [1] : \n        name : b\n\n");
    EXPECT_EQ(PrintTool::ToString(static_cast<Outer*>(nullptr)), "");
    // Only the end is compared, which leaves out the name of the vector's type. An empty pointer
    // prints its index and no fields.
    EXPECT_TRUE(PrintTool::ToString(std::vector{std::make_shared<Inner>(), {}})
                    .ends_with("]打印\n[0] : \n    name : \n\n[1] : \n\n"));
}

}  // namespace
