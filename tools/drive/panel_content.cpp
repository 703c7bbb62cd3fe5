/*
 * Flattens the visible nodes of an open panel into sets of texts keyed by node path, so that two
 * readings can be compared. ReadPanel() walks the tree, Differences() finds the paths whose sets
 * are unequal, and TextsOf() prints the set of one path.
 */
#include "drive/panel_content.h"

#include <fmt/ranges.h>

#include <cctype>

#include "drive/text_check.h"
#include "engine/draw/screen.h"
#include "engine/ui/text.h"
#include "ui/framework/ui_mgr.h"

namespace {

void ReadNodes(const engine::SceneObject& object, const std::string& parent, float alpha,
               PanelContent& content) {
    constexpr float MinAlpha = 0.1f;
    const engine::Rectangle* const rectangle = engine::Rectangle::Of(object);
    if (!object.ActiveInHierarchy() || !rectangle) return;
    // Nodes named by number share one path: bag/0/name and bag/1/name both become bag/cell/name.
    // Their texts gather in a multiset, so their order doesn't matter but repeats count.
    const bool isCell = std::isdigit(static_cast<unsigned char>(object.Name()[0])) != 0;
    const std::string path = parent + "/" + (isCell ? "cell" : object.Name());
    const engine::NodeParts& parts = rectangle->Parts();
    // Group alphas multiply down the tree: 0.5 inside 0.1 gives 0.05, which is below MinAlpha.
    if (parts.group) alpha *= parts.group->alpha;
    const engine::Vector2 center = rectangle->ScreenRect().Center(),
                          screen = engine::Screen::Size();
    // Leaves out only the node's own graphic; its children are still visited, since they may lie
    // on the screen.
    if (parts.graphic && alpha * parts.graphic->color.a > MinAlpha && center.x > 0 &&
        center.y > 0 && center.x < screen.x && center.y < screen.y) {
        const auto* const text = dynamic_cast<const engine::Text*>(parts.graphic);
        content[path].insert(text ? text->text : "shown");
    }
    for (const auto& child : object.Children()) ReadNodes(*child, path, alpha, content);
}

const std::multiset<std::string>& Find(const PanelContent& content, const std::string& path) {
    static const std::multiset<std::string> none;
    const auto found = content.find(path);
    return found == content.end() ? none : found->second;
}

}  // namespace

PanelContent ReadPanel(const std::string& name) {
    PanelContent content;
    for (const engine::Ref<UIView>& view : UIMgr::Opens())
        if (view && NameOf(*view) == name)
            for (const auto& child : view->Object().Children()) ReadNodes(*child, name, 1, content);
    return content;
}

std::set<std::string> Differences(const PanelContent& a, const PanelContent& b) {
    std::set<std::string> paths;
    // Goes through both, because a path may exist in only one; Find() then gives an empty set for
    // the other.
    for (const PanelContent* content : {&a, &b})
        for (const auto& [path, texts] : *content)
            if (Find(a, path) != Find(b, path)) paths.insert(path);
    return paths;
}

std::string TextsOf(const PanelContent& content, const std::string& path) {
    return fmt::format("\"{}\"", fmt::join(Find(content, path), ", "));
}
