// Strings with a fixed capacity, which need no memory allocation. A longer text is cut after the
// last complete character that fits. Lengths and offsets are in bytes.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

template <std::size_t Size>
class FixedString {
  public:
    // The maximum length in bytes. Three bytes are kept for the length and an unused final zero.
    static constexpr std::size_t Capacity = Size - 3;

    FixedString() = default;
    FixedString(std::string_view text) { Append(text); }
    FixedString(const std::string& text) : FixedString(std::string_view(text)) {}
    FixedString(const char* text) : FixedString(std::string_view(text)) {}

    FixedString& Append(std::string_view text) {
        std::size_t fits = std::min(text.size(), Capacity - length_);
        while (fits > 0 && fits < text.size() && (text[fits] & 0xC0) == 0x80) --fits;
        std::copy_n(text.data(), fits, bytes_ + length_);
        length_ += static_cast<std::uint16_t>(fits);
        return *this;
    }

    std::string_view View() const { return {bytes_, length_}; }
    operator std::string_view() const { return View(); }
    std::size_t Length() const { return length_; }
    char* begin() { return bytes_; }
    char* end() { return bytes_ + length_; }

    friend bool operator==(const FixedString& a, const FixedString& b) {
        return a.View() == b.View();
    }

  private:
    std::uint16_t length_ = 0;
    char bytes_[Size - 2];
};

using FixedString32 = FixedString<32>;
using FixedString512 = FixedString<512>;
using FixedString4096 = FixedString<4096>;

class FixedStringUtil {
  public:
    // Return a part of a string. Throw if it is not within the string.
    template <std::size_t Size>
    static FixedString<Size> Substring(const FixedString<Size>& text, std::size_t startIndex,
                                       std::size_t length) {
        if (startIndex > text.Length() || length > text.Length() - startIndex)
            throw std::out_of_range("FixedStringUtil::Substring");
        return text.View().substr(startIndex, length);
    }
    template <std::size_t Size>
    static FixedString<Size> Substring(const FixedString<Size>& text, std::size_t startIndex) {
        if (startIndex >= text.Length()) throw std::out_of_range("FixedStringUtil::Substring");
        return text.View().substr(startIndex);
    }

    template <std::size_t Size>
    static FixedString<Size> Replace(FixedString<Size> text, char oldValue, char newValue) {
        std::replace(text.begin(), text.end(), oldValue, newValue);
        return text;
    }
    // Changes the case of the letters A to Z only, in every locale.
    template <std::size_t Size>
    static FixedString<Size> ToLower(FixedString<Size> text) {
        for (char& character : text)
            if ('A' <= character && character <= 'Z') character += 'a' - 'A';
        return text;
    }
    template <std::size_t Size>
    static bool StartsWith(const FixedString<Size>& text, const FixedString32& start) {
        return text.View().starts_with(start);
    }
    // Replaces each "{0}" in `format` with `text`.
    static FixedString512 Format(const FixedString512& format, std::string_view text) {
        FixedString512 result;
        std::string_view rest = format;
        for (std::size_t gap; (gap = rest.find("{0}")) != rest.npos; rest.remove_prefix(gap + 3))
            result.Append(rest.substr(0, gap)).Append(text);
        return result.Append(rest);
    }
};
