// The options of a subcommand, read into the variables that they stand for.
//
//   double seconds = 1;
//   const std::string mistake = dev::ReadOptions(arguments, {{"--seconds", &seconds}});
#pragma once

#include <charconv>
#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace dev {

// False when the text is anything but such a number.
template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end;
}

struct Option {
    std::string_view name;
    // A bool needs no value. A function says whether it can use the value.
    std::variant<bool*, int*, unsigned short*, double*, std::string*,
                 std::function<bool(const std::string& value)>>
        target;
};

// What belongs to no option goes to the words, where there may be any. Returns what is wrong; empty
// when all is well.
std::string ReadOptions(const std::vector<std::string>& arguments,
                        const std::vector<Option>& options,
                        std::vector<std::string>* words = nullptr);

// One of several files: out.png becomes out-3.png.
std::string Numbered(const std::string& file, int number);

}  // namespace dev
