/*
 * Keeps one string table per language and answers lookups from the current one. Add() records the
 * path, then starts the load; Read() parses the XML once the text is there and fills the table.
 * Until then a lookup finds nothing, so Fill() logs an error and returns the key. No key is found
 * before SetCurrent() has been called.
 */
#include "core/texts/tr.h"

#include <map>
#include <optional>
#include <pugixml.hpp>
#include <set>

#include "assets/assets_manager.h"
#include "engine/engine.h"
#include "engine/tasks/log.h"

using engine::Log;

namespace {

using Table = std::map<std::string, std::string, std::less<>>;

struct Texts : engine::Owner {
    std::set<std::string> paths;
    std::map<TR::EType, Table> tables;
    std::optional<TR::EType> current;
};

Texts& CurrentTexts() {
    return engine::Engine::Part<Texts>();
}

const std::string* Find(std::string_view key) {
    const Texts& texts = CurrentTexts();
    if (!texts.current) return nullptr;
    // at() cannot throw here: SetCurrent() creates the table before it sets `current`, and
    // Remove() empties a table but keeps its entry.
    const Table& table = texts.tables.at(*texts.current);
    const auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

void Read(const std::string& path, const std::string& text, TR::EType type) {
    pugi::xml_document file;
    const pugi::xml_parse_result parsed = file.load_buffer(text.data(), text.size());
    if (!parsed) return Log::Error("TR", "{}: {}", path, parsed.description());
    const char* const language = type == TR::CN ? "CN" : "EN";
    for (const pugi::xml_node entry : file.child("International").child(language).children("T")) {
        const std::string key = entry.attribute("Key").value();
        // try_emplace keeps the first value of a repeated key, even if the two entries come from
        // different files of the same language.
        if (!CurrentTexts().tables[type].try_emplace(key, entry.attribute("Value").value()).second)
            Log::Error("TR", "initialize tr data error!! key:{} repeated!!", key);
    }
}

}  // namespace

void TR::Add(const std::string& path, EType type) {
    if (!CurrentTexts().paths.insert(path).second) return;
    // Creates an empty table, so IsValid() is true as soon as a load has been requested.
    CurrentTexts().tables[type];
    AssetsManager::Load(
        &CurrentTexts(), path, [path, type](const std::string& text) { Read(path, text, type); },
        // If the file cannot be loaded, forgets its path, so that the next call of Add() tries
        // again.
        [path](const std::string&) { CurrentTexts().paths.erase(path); });
}

void TR::Remove(EType type) {
    const auto table = CurrentTexts().tables.find(type);
    if (table != CurrentTexts().tables.end()) table->second.clear();
}

void TR::SetCurrent(EType type) {
    CurrentTexts().tables[type];
    CurrentTexts().current = type;
}

bool TR::IsValid(EType type) {
    return CurrentTexts().tables.contains(type);
}

bool TR::HasKey(std::string_view key) {
    return Find(key) != nullptr;
}

std::string TR::Fill(std::string_view key,
                     std::initializer_list<engine::PatternArgument> arguments) {
    if (key.empty()) return {};
    const std::string* text = Find(key);
    if (!text) {
        Log::Error("TR", "TR can not find key:{}", key);
        return std::string(key);
    }
    // Without arguments the text is returned as it is, so a placeholder such as {0} stays visible.
    return arguments.size() == 0 ? *text : engine::FillPattern(*text, arguments);
}
