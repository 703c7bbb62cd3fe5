// Functions for the panels that show drinks.
#pragma once

#include <string>

#include "engine/ui/image.h"

namespace Configs {
struct Consumable;
}

// Returns null and writes to the log if there is no such drink.
const Configs::Consumable* FindDrink(int id);
void ShowDrink(const Configs::Consumable& drink, engine::Image& frame, engine::Image& icon);
std::string UpgradeTimeText(std::int64_t secondsLeft);  // such as "升级中 00:09:59"
