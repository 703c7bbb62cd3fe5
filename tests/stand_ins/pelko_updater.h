// Replaces the library that updates asset packs. It records all calls and returns the values that
// the test has set. It also counts the strings and lists that the game has not released yet.
#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct PelkoStandIn {
    static PelkoStandIn& Get();

    std::vector<std::string> calls;  // name and argument of each call, such as "thread_num 4"
    std::set<const void*> handedOver;
    int givenBack = 0;  // number of released strings, including nulls
    int updaters = 0;

    bool refusesNew = false;
    std::uint8_t status = 1;
    std::optional<std::string> text = "1.2.3.4";
    std::optional<std::vector<std::optional<std::string>>> list;
};
