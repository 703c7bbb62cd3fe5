/*
 * Finds the habits that a text of the game recommends. A constant table pairs phrases with two
 * sets of habits, one for players who follow the advice and one for the others, and the lookup
 * walks it from top to bottom. The caller gets a pointer into this table and owns nothing.
 */
#include "advice_habits.h"

#include <algorithm>

namespace dev {

namespace {

using Aim = Habits::Aim;
using Smash = Habits::Smash;
constexpr SwipeTimeType Quick = SwipeTimeType::Short, Medium = SwipeTimeType::Middle;

// The way to play that most hints recommend. People aim at the middle also where the hint does not
// say so, because stories and tips do.
const Habits Usual = {.aim = Aim::Middle, .smashes = Smash::WhenLit, .swipeTime = Medium};

// Longer phrases must stand above shorter ones that they contain: "不快不慢，往对面中间划" also contains
// "不快不慢" and "对面中间", and would get the habits of one of those rows if it came later. Empty braces
// leave each habit at its default.
const Advice AllAdvice[] = {
    {{"累了就不快不慢"},
     {.aim = Aim::Middle, .swipeTime = Medium},
     {.aim = Aim::Middle, .swipeTime = Quick}},
    {{"往中间划高远球"}, {.aim = Aim::Middle, .swipeTime = Medium, .dropShare = 0}, {}},
    {{"别扣，不快不慢往中间划"},
     {.aim = Aim::Middle, .smashes = Smash::Never, .swipeTime = Medium},
     Usual},
    {{"别扣，往中间划快些"},
     {.aim = Aim::Middle, .smashes = Smash::Never, .swipeTime = Quick},
     Usual},
    {{"不快不慢，箭头朝下就扣"}, Usual, {}},
    {{"不快不慢，往对面中间划"}, {.aim = Aim::Middle, .swipeTime = Medium}, {}},
    {{"不快不慢"}, {.swipeTime = Medium}, {}},
    {{"划快些", "划得快球才平"},
     {.aim = Aim::Middle, .smashes = Smash::WhenLit, .swipeTime = Quick},
     Usual},
    {{"快合拢", "合拢了", "一合拢", "太早了", "早了一点"}, {}, {.delay = -0.3f}},
    {{"太晚了"}, {}, {.delay = 0.5f}},
    {{"对面中间", "打偏了"}, {.aim = Aim::Middle}, {.aim = Aim::Straight}},
    {{"偏多了"}, {.aim = Aim::Aside}, {.aim = Aim::Aside, .asideDegrees = 25}},
    {{"划短一点", "划短些", "划长了"}, {.strength = 0.35f}, {.strength = 1}},
    {{"再跑一趟"}, {.dropShare = 0}, {.dropShare = 40}},
    {{"自己追球"}, {}, {.runsToLanding = true}},
    {{"早了会落空"}, {.smashes = Smash::WhenLit}, {.smashes = Smash::TooEarly}},
    {{"该往下划"}, {.smashes = Smash::WhenLit}, {.smashes = Smash::AsClear}},
    {{"正好练扣杀", "就往下划"}, {.smashes = Smash::WhenLit}, {.smashes = Smash::Never}},
};

}  // namespace

const Advice* AdviceIn(std::string_view text) {
    const auto* const advice = std::ranges::find_if(AllAdvice, [&](const Advice& each) {
        return std::ranges::any_of(
            each.phrases, [&](std::string_view phrase) { return text.find(phrase) != text.npos; });
    });
    // Without a match, find_if returns the end of the array, which must not be dereferenced, so
    // callers get null instead.
    return advice == std::end(AllAdvice) ? nullptr : advice;
}

}  // namespace dev
