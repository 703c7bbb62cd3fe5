/*
 * Compares the guide tables with the panels' source text and with the templates in the content, by
 * searching both for whole words instead of parsing them. CheckGuideTargets goes through the rows
 * of GuideStep, then those of Guide, and collects a message for each problem, so that one run
 * reports them all. A step's key may be in the template of any of its panels or in that of the
 * bottom menu.
 */
#include "pack/guide_targets.h"

#include <fmt/format.h>

#include <algorithm>
#include <boost/algorithm/string/case_conv.hpp>
#include <cctype>

#include "config/tables/guide.h"
#include "config/tables/guide_step.h"

namespace pack {
namespace {

constexpr int ButtonCondition = 1;
// The panel with the lobby's tabs. It stays visible below many panels, so a step that belongs to
// such a panel can also point to a tab.
constexpr std::string_view BottomMenu = "uibottommenu";

// Finds a word only where no letter, digit or underscore touches it: "12" is found in "id: 12,"
// but not in "112" or "12_a". At the start of the text, start - 1 wraps around to the largest
// number, which the check against the size turns into a word boundary.
bool HasWord(std::string_view text, std::string_view word) {
    const auto isWordCharacter = [&](std::size_t position) {
        return position < text.size() && (std::isalnum(text[position]) || text[position] == '_');
    };
    for (std::size_t start = 0; (start = text.find(word, start)) != text.npos; ++start)
        if (!isWordCharacter(start - 1) && !isWordCharacter(start + word.size())) return true;
    return false;
}

// Returns the panel's template. Returns null if the template does not exist yet, or has no keys
// with which guides can find buttons.
const ContentFile* TemplateOf(const Content& content, std::string_view panel) {
    // The slash makes the whole file name count, so that "/shop.prefab" does not match
    // "workshop.prefab".
    const std::string name = fmt::format("/{}.prefab", KeyOf(panel));
    const auto found = std::ranges::find_if(
        content.files, [&](const auto& entry) { return entry.first.ends_with(name); });
    return found != content.files.end() && HasWord(found->second.bytes, "GuideViewBinding")
               ? &found->second
               : nullptr;
}

}  // namespace

std::vector<std::string> CheckGuideTargets(const Content& content,
                                           const std::string& declarations) {
    std::vector<std::string> errors;
    // The searches below are case-sensitive, so they need KeyOf to return lower case as well.
    const std::string panels = boost::algorithm::to_lower_copy(declarations);
    GuideStepManager::ForEach([&](const Configs::GuideStep* step) {
        bool isKnown = true, isFound = false;
        std::vector<std::string> windows = step->TriggerWindows;
        for (const std::string& window : windows)
            if (panels.find("/" + KeyOf(window) + "\"") == panels.npos)
                errors.push_back(
                    fmt::format("guide_step {}: there is no panel {}", step->Id, window));
        // Added only after the loop above, so the menu is searched for keys but never reported as
        // an undeclared panel.
        windows.emplace_back(BottomMenu);
        for (const std::string& window : windows) {
            const ContentFile* panel = TemplateOf(content, window);
            isKnown = isKnown && panel;
            isFound = isFound || (panel && HasWord(panel->bytes, step->ConditionNum));
        }
        // A template that can't be searched might hold the key, so a single unknown one suppresses
        // this error.
        if (step->ConditionType == ButtonCondition && isKnown && !isFound)
            errors.push_back(fmt::format("guide_step {}: no button of its panels has the key {}",
                                         step->Id, step->ConditionNum));
    });
    GuideManager::ForEach([&](const Configs::Guide* guide) {
        if (guide->TriggerParam > 0 && !HasWord(panels, std::to_string(guide->TriggerParam)))
            errors.push_back(
                fmt::format("guide {}: there is no panel {}", guide->Id, guide->TriggerParam));
    });
    return errors;
}

}  // namespace pack
