#include "ui/framework/behaviours/typewriter.h"

#include <vector>

#include "engine/anim/tween_values.h"
#include "engine/text/utf8.h"

// Returns the position of each character in the string, in bytes. The last element is the length of
// the string.
static std::vector<std::size_t> Starts(std::string_view line) {
    std::vector<std::size_t> starts;
    for (std::string_view rest = line; !rest.empty(); engine::TakeCharacter(rest))
        starts.push_back(line.size() - rest.size());
    starts.push_back(line.size());
    return starts;
}

engine::Tween Typewrite(engine::Text& text, const std::string& line, float charsPerSecond) {
    const std::vector<std::size_t> starts = Starts(line);
    const int count = static_cast<int>(starts.size()) - 1;
    const auto show = [&text, line, starts](int typed) {
        const std::size_t end = starts[static_cast<std::size_t>(typed)];
        text.text = line;
        if (end < line.size()) text.text.insert(end, "<color=#FFFFFF00>");
    };
    show(0);
    return engine::TweenNumber<int>(&text, 0, count, static_cast<float>(count) / charsPerSecond,
                                    show)
        .Eased(engine::Ease::Linear)
        .Unscaled();
}
