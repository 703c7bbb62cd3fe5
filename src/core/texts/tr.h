// Texts of the UI by key, from its string file. A missing text shows its key.
//
//   TR::Value("countdown", minutes, seconds);  // "{0:D2}:{1:D2}" in the file
//
// For the texts of the tables see language_client_manager.h.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/tasks/text_pattern.h"

class TR {
  public:
    enum EType { CN, EN };

    // Loads a file, once in the program's life.
    static void Add(const std::string& path, EType type);
    static void Remove(EType type);
    // The language of all lookups; its texts may still be on their way.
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
