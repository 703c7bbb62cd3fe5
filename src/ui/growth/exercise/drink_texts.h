// What the pages of drinks say alike.
#pragma once

#include <string>

#include "engine/ui/image.h"

namespace Configs {
struct Consumable;
}

// Null, with a word in the log, when there is no such drink.
const Configs::Consumable* FindDrink(int id);
void ShowDrink(const Configs::Consumable& drink, engine::Image& frame, engine::Image& icon);
std::string BrewingText(std::int64_t secondsLeft);  // "升级中 00:09:59"
