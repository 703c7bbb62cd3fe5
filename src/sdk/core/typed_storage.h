// The interface of a storage for structs, numbers, strings and booleans. Values are stored by key,
// as JSON, and still exist at the next start.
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
    // Returns `defaultValue` if there is no value with this key, or if the value has another type.
    // If T is a std::optional and an empty one was stored, returns an empty one, not
    // `defaultValue`.
    template <class T>
    T Get(const std::string& key, T defaultValue = {}) const {
        const std::string text = GetText(key);
        if (text.empty() || (text == "null" && !engine::detail::Nullable<T>)) return defaultValue;
        engine::Result<T> read = engine::ReadRecord<T>(text, key);
        return read ? std::move(*read) : defaultValue;
    }
    virtual bool HasKey(const std::string& key) const = 0;
    virtual void DeleteKey(const std::string& key) = 0;

  protected:
    virtual void SetText(const std::string& key, const std::string& json) = 0;
    // Returns an empty string if there is no value with this key.
    virtual std::string GetText(const std::string& key) const = 0;
};

}  // namespace sdk
