// Small settings that the device remembers: texts and numbers by key. A change is on the disk at
// the end of its frame.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

class Preferences {
  public:
    static int GetInt(const std::string& key, int otherwise = 0);
    static std::int64_t GetTime(const std::string& key);  // in seconds since 1970; 0: none
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetText(const std::string& key, std::string otherwise = "");
    static void SetInt(const std::string& key, std::int64_t value);
    static void SetFloat(const std::string& key, float value);
    static void SetText(const std::string& key, const std::string& value);
    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    // Now rather than at the end of the frame.
    static void Save();
};

}  // namespace engine
