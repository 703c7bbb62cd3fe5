/*
 * Reads the text word by word and writes each setting straight into `faults`, so the settings
 * before a mistake remain when an error message is returned. Fields that the text doesn't mention
 * keep their values.
 */
#include "local_server/simulated_faults.h"

#include <algorithm>
#include <sstream>

std::string server::ParseFaults(std::string_view text, SimulatedFaults& faults) {
    std::istringstream stream{std::string(text)};
    for (std::string word; stream >> word;) {
        // Maps each word that takes a number to the field it sets, so a new fault of this kind
        // needs only an entry here.
        const std::pair<const char*, int*> numbers[] = {{"delay", &faults.delay},
                                                        {"repeat", &faults.repeat},
                                                        {"code", &faults.code},
                                                        {"cut", &faults.cut},
                                                        {"fuzz", &faults.fuzz}};
        const auto* number =
            std::ranges::find(numbers, word, [](const auto& entry) { return entry.first; });
        if (number != std::end(numbers)) {
            // Reading stops at the first character that isn't part of the number: "delay 5s" sets
            // the delay to 5, then fails with "s" as an unknown fault.
            if (!(stream >> *number->second)) return "\"" + word + "\" needs a number after it";
        } else if (word == "invalid") {
            stream >> faults.invalidPart;
            if (faults.invalidPart != "length" && faults.invalidPart != "identity" &&
                faults.invalidPart != "body" && faults.invalidPart != "text")
                return "\"invalid\" needs one of these after it: length, identity, body, text";
        } else if (word == "for") {
            if (!(stream >> faults.request)) return "\"for\" needs the name of a request after it";
        } else if (word == "refuse") {
            faults.refuse = true;
        } else if (word == "silent") {
            faults.silent = true;
        } else {
            return "unknown fault \"" + word + "\"";
        }
    }
    return "";
}
