#include "ui/framework/behaviours/typewriter.h"

#include <vector>

#include "engine/anim/tween_values.h"
#include "engine/draw/utf8.h"

static std::vector<std::string> Split(std::string_view line) {
    std::vector<std::string> characters;
    while (!line.empty()) {
        std::string_view rest = line;
        engine::TakeCharacter(rest);
        characters.emplace_back(line.substr(0, line.size() - rest.size()));
        line = rest;
    }
    return characters;
}

engine::Tween Typewrite(engine::Text& text, const std::string& line, float charsPerSecond,
                        const std::string& placeholder) {
    const std::vector<std::string> characters = Split(line);
    const int count = static_cast<int>(characters.size());
    const auto show = [&text, characters, placeholder](int written) {
        std::string shown;
        for (int i = 0; i < std::ssize(characters); ++i)
            shown += i < written || characters[i] == "\n" ? characters[i] : placeholder;
        text.text = shown;
    };
    show(0);
    return engine::TweenNumber<int>(&text, 0, count, static_cast<float>(count) / charsPerSecond,
                                    show)
        .Eased(engine::Ease::Linear)
        .Unscaled();
}
