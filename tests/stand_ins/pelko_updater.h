// Replaces the library that updates asset packs. Records the calls, returns what the test has set,
// and tracks whether each returned string and list is released.
#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct PelkoStandIn {
    static PelkoStandIn& Get();

    std::vector<std::string> calls;  // with their arguments, except the updater
    std::set<const void*> handedOver;
    int givenBack = 0;  // strings, including nulls
    int updaters = 0;

    bool refusesNew = false;
    std::uint8_t status = 1;
    std::optional<std::string> text = "1.2.3.4";
    std::optional<std::vector<std::optional<std::string>>> list;
};
