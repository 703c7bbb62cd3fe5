// Stores structs, numbers, strings and booleans by key, as JSON. They persist between starts.
#pragma once

#include <string>

#include "engine/files/records.h"

namespace sdk {

class TypedStorage {
  public:
    virtual ~TypedStorage() = default;

    template <class T>
    void Set(const std::string& key, const T& value) {
        SetText(key, engine::WriteRecord(value));
    }
    void Set(const std::string& key, const char* value) { Set(key, std::string(value)); }
    // Also returns the default if the stored value has another type. An empty std::optional is a
    // valid value.
    template <class T>
    T Get(const std::string& key, T defaultValue = {}) const {
        const std::string text = GetText(key);
        if (text.empty() || (text == "null" && !engine::detail::Maybe<T>)) return defaultValue;
        engine::Result<T> read = engine::ReadRecord<T>(text, key);
        return read ? std::move(*read) : defaultValue;
    }
    virtual bool HasKey(const std::string& key) const = 0;
    virtual void DeleteKey(const std::string& key) = 0;

  protected:
    virtual void SetText(const std::string& key, const std::string& json) = 0;
    virtual std::string GetText(const std::string& key) const = 0;  // empty if there is none
};

}  // namespace sdk
