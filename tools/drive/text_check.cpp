#include "drive/text_check.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "engine/scene/template_words.h"
#include "engine/ui/text.h"

std::vector<UnreadableText> FindUnreadableTexts(const engine::SceneObject& view) {
    static const float smallest = engine::FindSizeWord(engine::Json("smallest")).value();
    const std::string viewName = view.Name().substr(0, view.Name().find("(Clone)"));
    std::vector<UnreadableText> found;
    view.Visit([&](engine::SceneObject& node) {
        if (!node.ActiveInHierarchy()) return false;
        auto* const text = node.Get<engine::Text>();
        if (!text || text->text.empty()) return true;
        const std::string name = viewName + "/" + node.Name();
        const int size = text->minFontSize > 0 ? text->minFontSize : text->fontSize;
        if (static_cast<float>(size) < smallest)
            found.push_back({name, fmt::format("{} allows a font size of {}", name, size)});
        else if (!text->Fits())
            found.push_back({name, fmt::format("{} is too small for \"{}\"", name, text->text)});
        return true;
    });
    return found;
}
