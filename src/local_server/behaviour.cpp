/*
 * Turns a line of words into the settings of a Behaviour. Parse() takes one word at a time, in
 * whatever order they come, and reads a value after those that need one. Settings that aren't
 * mentioned keep the value they had.
 */
#include "local_server/behaviour.h"

#include <algorithm>
#include <sstream>

// Each word takes effect as soon as it is read: "delay 500 dance" returns an error, but the delay
// is already 500 then.
std::string server::Parse(std::string_view words, Behaviour& behaviour) {
    std::istringstream stream{std::string(words)};
    for (std::string word; stream >> word;) {
        // Maps each word to the field that its number is written to, so a new numeric setting
        // needs just another row.
        const std::pair<const char*, int*> numbers[] = {{"delay", &behaviour.delay},
                                                        {"repeat", &behaviour.repeat},
                                                        {"code", &behaviour.code},
                                                        {"cut", &behaviour.cut},
                                                        {"lies", &behaviour.lies}};
        const auto* number =
            std::ranges::find(numbers, word, [](const auto& entry) { return entry.first; });
        if (number != std::end(numbers)) {
            if (!(stream >> *number->second)) return word + " needs a number";
        } else if (word == "nonsense") {
            stream >> behaviour.nonsense;
            if (behaviour.nonsense != "length" && behaviour.nonsense != "identity" &&
                behaviour.nonsense != "body" && behaviour.nonsense != "text")
                return "nonsense can be length, identity, body or text";
        } else if (word == "for") {
            if (!(stream >> behaviour.request)) return "for which request?";
        } else if (word == "refuse") {
            behaviour.refuse = true;
        } else if (word == "silent") {
            behaviour.silent = true;
        } else {
            return "nobody can behave \"" + word + "\"";
        }
    }
    return "";
}
