// What an open panel shows. Tools compare it with what the same panel shows at another moment.
#pragma once

#include <map>
#include <set>
#include <string>

// The path of each visible node -> its text, or "shown" if it is an image. The cells of a list have
// the same path, because their order may change when the panel is opened again.
using PanelContent = std::map<std::string, std::multiset<std::string>>;

// Returns what is visible of this panel. Empty if the panel is not open.
PanelContent ReadPanel(const std::string& name);

// Returns the paths whose texts are not the same in both.
std::set<std::string> Differences(const PanelContent& a, const PanelContent& b);

// Returns the texts of all nodes with this path.
std::string TextsOf(const PanelContent& content, const std::string& path);
