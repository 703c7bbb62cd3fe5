// Lists which events of schema/analytics_events.tsv the local server has received in a run of the
// game.
#include <fmt/format.h>

#include <boost/algorithm/string/split.hpp>
#include <fstream>
#include <nlohmann/json.hpp>

#include "command.h"
#include "engine/engine.h"
#include "options.h"

namespace {

constexpr const char* EventsUsage =
    R"(./dev events [FILE] [--missing]: lists which analytics events the last run of ./play has reported
  FILE       reads this file, which ./dev server --events FILE has written
  --missing  lists only events that were not reported
)";

// A line of schema/analytics_events.tsv: an event, and when the game reports it.
struct Row {
    std::string event;
    std::string when;
    // Properties with fixed values. They distinguish the lines of the same event.
    std::map<std::string, std::string> constants;
    // The number of messages that Count has assigned to this line; 0 means that the occasion is
    // missing from the run.
    int count = 0;

    // True if the name is equal and each constant occurs in the properties with the same text. A
    // line without constants therefore matches every event of its name.
    bool Matches(const std::string& name, const nlohmann::json& properties) const {
        const auto matches = [&](const std::pair<const std::string, std::string>& constant) {
            // This check has to come first: reading an absent key of a constant JSON object is
            // undefined behavior.
            if (!properties.contains(constant.first)) return false;
            const nlohmann::json& value = properties[constant.first];
            // Strings are compared without their JSON quotes, other values as JSON text, so the
            // number 2 matches the constant "2".
            return constant.second == (value.is_string() ? value.get<std::string>() : value.dump());
        };
        return event == name && std::ranges::all_of(constants, matches);
    }
};

// Returns the properties that have a fixed value: the first two of
// `curr_page="1、首充"; step:int32=2; id=guide id`.
std::map<std::string, std::string> Constants(const std::string& keys) {
    std::map<std::string, std::string> constants;
    std::vector<std::string> entries;
    boost::split(entries, keys, [](char c) { return c == ';'; });
    for (const std::string& entry : entries) {
        const std::size_t start = std::min(entry.find_first_not_of(' '), entry.size());
        const std::size_t equals = entry.find('=');
        if (equals == entry.npos) continue;
        // The name ends at the type or at the equals sign, whichever comes first. In "
        // step:int32=2", start is 1 and the colon is at 5, so the name is the 4 characters "step"
        // and the value is "2".
        const std::string name = entry.substr(start, entry.find_first_of(":=") - start);
        const std::string value = entry.substr(equals + 1);
        double number = 0;
        // Only whether the value is a number matters here; its text is what gets stored. Otherwise
        // the value must be one quoted string whose second quote is its last character, and it is
        // stored without the quotes. A description such as `guide id` is neither, so it puts no
        // condition on the event.
        if (dev::ReadNumber(value, number))
            constants[name] = value;
        else if (value.size() > 1 && value.find('"', 1) == value.size() - 1 && value[0] == '"')
            constants[name] = value.substr(1, value.size() - 2);
    }
    return constants;
}

std::vector<Row> ReadEventTable() {
    std::vector<Row> rows;
    // The path is relative, so the command has to run in the folder that contains schema.
    std::ifstream file("schema/analytics_events.tsv");
    for (std::string line; std::getline(file, line);) {
        std::vector<std::string> cells;
        boost::split(cells, line, [](char c) { return c == '\t'; });
        // Pads short lines with empty cells, so that reading cells 2 and 3 below stays within the
        // vector.
        cells.resize(4);
        // Skips remarks and the header. The space in "# " matters: a line that starts with # and
        // goes straight on with a name is kept.
        if (line.starts_with("# ") || cells[0] == "event") continue;
        rows.push_back({cells[0], cells[2], Constants(cells[3])});
    }
    return rows;
}

// Counts an event that the server has received. If several lines match the event, counts it for the
// line with the most constants.
void Count(const nlohmann::json& message, std::vector<Row>& rows,
           std::map<std::string, int>& unknown) {
    if (!message.contains("#event")) return;
    const std::string name = message["#event"];
    Row* best = nullptr;
    // If one line has no constants and another has step=2, a message with step 2 counts for the
    // second and one with step 3 for the first. On a tie the earlier line wins, because only a
    // larger number of constants replaces it.
    for (Row& row : rows)
        if (row.Matches(name, message["properties"]) &&
            (!best || row.constants.size() > best->constants.size()))
            best = &row;
    // An unknown name is added to the map only if no line matched; its count starts at 0.
    ++(best ? best->count : unknown[name]);
}

int ListEvents(const std::vector<std::string>& arguments) {
    bool onlyMissing = false;
    std::vector<std::string> files;
    std::string error = dev::ReadOptions(arguments, {{"--missing", &onlyMissing}}, &files);
    if (error.empty() && files.size() > 1) error = "only one file is allowed";
    if (!error.empty()) return dev::PrintUsage(error, EventsUsage);
    const engine::Engine engine;
    const std::string path = files.empty() ? dev::PlayerFolder() + "/events.jsonl" : files[0];
    std::ifstream file(path);
    if (!file) {
        fmt::print(stderr,
                   "{} can't be read. Play the game first: ./play writes its events there.\n",
                   path);
        return 1;
    }
    std::vector<Row> rows = ReadEventTable();
    std::map<std::string, int> unknown;
    for (std::string line; std::getline(file, line);) {
        // With false as the last argument, the parser reports bad JSON as a discarded value
        // instead of throwing. That value is not an object, so an incomplete line is skipped.
        const auto message = nlohmann::json::parse(line, nullptr, false);
        if (message.is_object()) Count(message, rows, unknown);
    }
    int reported = 0;
    for (const Row& row : rows) {
        // Adds 1 for a line that was reported at all, however often. The total below thus counts
        // lines of the table, not messages.
        reported += row.count > 0;
        if (row.count == 0 || !onlyMissing)
            fmt::print("{:>6}  {:<32} {}\n", row.count ? std::to_string(row.count) : "-", row.event,
                       row.when);
    }
    // Unknown events are listed even with --missing.
    for (const auto& [name, count] : unknown)
        fmt::print("{:>6}  {:<32} is not in schema/analytics_events.tsv\n", count, name);
    fmt::print("{} of {} occasions were reported.\n", reported, rows.size());
    return 0;
}
DEV_COMMAND("events",
            "[FILE] [--missing]: lists the analytics events that a run of the game has reported",
            ListEvents);

}  // namespace
