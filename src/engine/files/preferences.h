// Small settings that are saved on the device: strings and numbers by key. Changes are written to
// the disk half a second after the last one, and when the program ends.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Preferences {
  public:
    static int GetInt(const std::string& key, int fallback = 0);
    static std::int64_t GetTime(const std::string& key);  // seconds since 1970; 0: not set
    static float GetFloat(const std::string& key, float fallback = 0);
    static std::string GetText(const std::string& key, std::string fallback = "");
    static void SetInt(const std::string& key, std::int64_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    // Saves now instead of half a second after the last change.
    static void Save();
};

}  // namespace engine
