// Finds translations in the string files of the UI by key. Returns the key if there is none.
//
//   TR::Value("delete_email");  // "已读邮件已清空" in the file
//
// Further arguments replace {0}, {1} and so on. {0:D2} shows a number with at least two digits.
// For translations from the config tables, see language_client_manager.h.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/text/text_pattern.h"

class TR {
  public:
    enum EType { CN, EN };

    // Loads a string file. Does nothing if the file was loaded before.
    static void Add(const std::string& path, EType type);
    static void Remove(EType type);
    // Sets the language in which Value() and HasKey() search. Its file may still be loading.
    static void SetCurrent(EType type);
    static bool IsValid(EType type);

    static bool HasKey(std::string_view key);
    template <class... Arguments>
    static std::string Value(std::string_view key, const Arguments&... arguments) {
        return Fill(key, {engine::PatternArgument(arguments)...});
    }

  private:
    static std::string Fill(std::string_view key,
                            std::initializer_list<engine::PatternArgument> arguments);
};
