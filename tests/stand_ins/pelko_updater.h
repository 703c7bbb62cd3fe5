// Stands in for the library that updates asset packs: notes what it is asked, answers what a test
// tells it, and watches that each text and list that it hands over is given back.
#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct PelkoStandIn {
    static PelkoStandIn& Get();

    std::vector<std::string> calls;  // with their texts and numbers, but not their updater
    std::set<const void*> handedOver;
    int givenBack = 0;  // nulls too
    int updaters = 0;

    bool refusesNew = false;
    std::uint8_t status = 1;
    std::optional<std::string> text = "1.2.3.4";
    std::optional<std::vector<std::optional<std::string>>> list;
};
