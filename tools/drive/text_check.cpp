#include "drive/text_check.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "engine/scene/template_words.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"

namespace {

void FindUnreadableTexts(const UIView& view, std::vector<UnreadableText>& found) {
    static const float smallest = engine::FindSizeWord(engine::Json("smallest")).value();
    view.Object().Visit([&](engine::SceneObject& node) {
        if (!node.ActiveInHierarchy()) return false;
        auto* const text = node.Get<engine::Text>();
        if (!text || text->text.empty()) return true;
        const std::string name = NameOf(view) + "/" + node.Name();
        const int size = text->minFontSize > 0 ? text->minFontSize : text->fontSize;
        if (static_cast<float>(size) < smallest)
            found.push_back({name, fmt::format("{} allows a font size of {}", name, size)});
        else if (!text->Fits())
            found.push_back({name, fmt::format("{} is too small for \"{}\"", name, text->text)});
        return true;
    });
}

}  // namespace

std::vector<UnreadableText> FindUnreadableTexts() {
    std::vector<UnreadableText> found;
    for (const engine::Ref<UIView>& view : UIMgr::Opens())
        if (view) FindUnreadableTexts(*view, found);
    return found;
}

std::string NameOf(const UIView& view) {
    const std::string& name = view.Object().Name();
    return name.substr(0, name.find("(Clone)"));
}
