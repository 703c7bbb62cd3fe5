/*
 * Turns the text of a match into a MatchScript and back, and hands single commands to the
 * BattleManager. Parse() tries a line that begins with a letter as a setting, and otherwise, or if
 * that fails, as a command. The first bad line ends the parsing and leaves a message in `error`,
 * which callers must check, as the commands before it are kept. Reading and writing share the
 * tables of names, so a new shot or duration needs just one entry there.
 */
#include "headless/match_script.h"

#include <algorithm>
#include <sstream>

#include "engine/files/files.h"
#include "engine/text/numbers.h"
#include "match/battle_manager.h"

namespace {

constexpr std::pair<std::string_view, ShotType> Shots[] = {
    {"clear", ShotType::Drop_Far}, {"drop", ShotType::Drop_Near}, {"smash", ShotType::Stand_Smash}};
constexpr std::pair<std::string_view, SwipeTimeType> Times[] = {{"short", SwipeTimeType::Short},
                                                                {"middle", SwipeTimeType::Middle},
                                                                {"long", SwipeTimeType::Long}};

// Reads one word and looks it up. At the end of the line the word is empty, which matches no name,
// so a missing word fails like an unknown one and `value` keeps its old content.
template <class Value, std::size_t Size>
bool Read(std::istream& line, const std::pair<std::string_view, Value> (&names)[Size],
          Value& value) {
    std::string text;
    line >> text;
    const auto* const found =
        std::ranges::find(names, text, &std::pair<std::string_view, Value>::first);
    if (found == std::end(names)) return false;
    value = found->second;
    return true;
}

template <class Value, std::size_t Size>
std::string_view NameOf(const std::pair<std::string_view, Value> (&names)[Size], Value value) {
    for (const auto& [name, named] : names)
        if (named == value) return name;
    // A value without a name is written as the first one, so an unlisted shot type becomes
    // "clear".
    return names[0].first;
}

bool Read(std::istream& line, float& value) {
    std::string text;
    line >> text;
    return engine::ReadNumber(text, value);
}

bool Read(std::istream& line, MatchCommand& command) {
    std::string rest;
    const std::streampos shot = (line >> command.frame).tellg();
    if (!line) return false;
    // A run leaves shotType at None, by which Apply() and ToString() recognize it.
    if (line >> rest; rest == "run") {
        if (!Read(line, command.x) || !Read(line, command.z)) return false;
    } else {
        // The word was not "run", so it is read again as the name of a shot. seekg() also clears
        // the end-of-file flag that reading the last word may have set.
        line.seekg(shot);
        if (!Read(line, Shots, command.shotType) || !Read(line, command.angle) ||
            !Read(line, command.strength) || !Read(line, Times, command.swipeTimeType))
            return false;
    }
    // Anything left on the line makes it invalid, such as a sixth word after "60 clear 110 0.5
    // middle".
    return !(line >> rest);
}

}  // namespace

// Reads a line with a setting of the whole match.
static bool Read(std::istream& line, MatchScript& script) {
    std::string text;
    line >> text;
    if (const auto mode = FindMode(text)) {
        script.mode = *mode;
        line >> script.id;
    } else if (text == "player") {
        line >> script.player;
    } else if (text == "seed") {
        line >> script.seed;
    } else if (text == "hash") {
        line >> std::hex >> script.hash;
    } else {
        return false;
    }
    return line && !(line >> text);
}

MatchScript MatchScript::Parse(std::string_view text) {
    MatchScript script;
    std::istringstream lines{std::string(text)};
    std::string line;
    // Blank lines and comments are counted too, so that messages show the line number of the file.
    for (int number = 1; std::getline(lines, line); ++number) {
        // Without a "#", find() returns npos, and erase() would throw. The minimum makes it erase
        // nothing at the end instead.
        line.erase(std::min(line.find('#'), line.size()));
        if (line.find_first_not_of(" \t\r") == std::string::npos) continue;
        std::istringstream words(line);
        if (std::isalpha(static_cast<unsigned char>(line[0])) && Read(words, script)) continue;
        // The failed attempt may have used up words, so the command is read from a fresh stream.
        words = std::istringstream(line);
        MatchCommand command;
        if (!Read(words, command)) {
            script.error =
                fmt::format("line {}: unknown or incomplete command \"{}\"", number, line);
            break;
        }
        // OnLogicFrame() walks through the list once and relies on this order. Equal frames are
        // allowed: 60, 60, 200 passes, but a following 150 does not.
        if (!script.commands.empty() && command.frame < script.commands.back().frame) {
            script.error = fmt::format("line {}: frame {} is smaller than the previous one", number,
                                       command.frame);
            break;
        }
        script.commands.push_back(command);
    }
    return script;
}

MatchScript MatchScript::Load(const std::string& path) {
    const auto text = engine::ReadFile(path);
    if (!text) return {.error = text.error};
    MatchScript script = Parse(*text);
    if (!script.error.empty()) script.error = path + ": " + script.error;
    return script;
}

std::string MatchScript::ToString() const {
    std::string text = fmt::format("{} {}\nplayer {}\nseed {}\nhash {:016x}\n", NameOf(mode), id,
                                   player, seed, hash);
    for (const MatchCommand& command : commands) text += command.ToString() + '\n';
    return text;
}

// Acts at once and ignores `frame`: the caller has to pick the moment.
void MatchCommand::Apply(BattleManager& manager) const {
    if (shotType == ShotType::None)
        manager.TryMove({x, 0, z});
    else
        manager.DoAccurateHit(angle, strength, strength, shotType, strength, swipeTimeType);
}

std::string MatchCommand::ToString() const {
    if (shotType == ShotType::None) return fmt::format("{} run {} {}", frame, x, z);
    return fmt::format("{} {} {} {} {}", frame, NameOf(Shots, shotType), angle, strength,
                       NameOf(Times, swipeTimeType));
}
