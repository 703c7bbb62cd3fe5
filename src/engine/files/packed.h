// Stores records (records.h) as bytes, which are small and quick to read.
//
//   std::vector<std::byte> bytes = Pack(rackets);
//   if (std::string error = Unpack(bytes, rackets); !error.empty()) ...
//
// Little-endian. Numbers and enums are stored as they are, fixed-point numbers as their raw value.
// Strings, lists and maps begin with their length in 4 bytes, where -1 is read as empty. Records
// begin with their number of fields in 1 byte, where 255 means that there is no record. If a record
// was stored with fewer fields than it has now, the other fields keep their values.
#pragma once

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/files/records.h"

namespace engine {
namespace detail {

template <class T>
concept FixedPoint = requires(T value) {
    T::FromRaw(value.GetRaw());
};

inline constexpr std::uint8_t NoRecord = 255;

class Packer {
  public:
    template <class T>
    void Write(const T& value) {
        static_assert(std::endian::native == std::endian::little);
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            const auto raw = std::as_bytes(std::span(&value, 1));
            bytes.insert(bytes.end(), raw.begin(), raw.end());
        } else if constexpr (FixedPoint<T>) {
            Write(value.GetRaw());
        } else if constexpr (Nullable<T>) {
            static_assert(
                boost::describe::has_describe_members<std::remove_cvref_t<decltype(*value)>>::value,
                "only records can be missing");
            value ? Write(*value) : Write(NoRecord);
        } else if constexpr (List<T> || Map<T>) {
            Write(static_cast<std::int32_t>(value.size()));
            for (const auto& element : value) Write(element);
        } else if constexpr (IsArray<T>::value) {
            for (const auto& element : value) Write(element);
        } else if constexpr (requires { value.first; }) {  // an entry of a map
            Write(value.first);
            Write(value.second);
        } else {
            Write(static_cast<std::uint8_t>(boost::mp11::mp_size<Fields<T>>::value));
            boost::mp11::mp_for_each<Fields<T>>([&](auto field) { Write(value.*field.pointer); });
        }
    }

    std::vector<std::byte> bytes;
};

class Unpacker {
  public:
    explicit Unpacker(std::span<const std::byte> bytes) : rest_(bytes) {}

    // Reads a value of any type that can be packed. Returns false at the first error.
    template <class T>
    bool Read(T& value) {
        if constexpr (std::is_same_v<T, bool>) {
            std::uint8_t byte = 0;
            if (!Read(byte)) return false;
            value = byte != 0;
            return true;
        } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            if (rest_.size() < sizeof value) return Fail("the data ends too early");
            std::memcpy(&value, rest_.data(), sizeof value);
            rest_ = rest_.subspan(sizeof value);
            return true;
        } else if constexpr (FixedPoint<T>) {
            auto raw = value.GetRaw();
            if (!Read(raw)) return false;
            value = T::FromRaw(raw);
            return true;
        } else if constexpr (Nullable<T>) {
            value.reset();
            if (!rest_.empty() && rest_[0] == std::byte{NoRecord}) {
                rest_ = rest_.subspan(1);
                return true;
            }
            MakeValue(value);
            return Read(*value);
        } else if constexpr (List<T> || Map<T>) {
            return ReadElements(value);
        } else if constexpr (IsArray<T>::value) {
            return std::ranges::all_of(value, [this](auto& element) { return Read(element); });
        } else {
            return ReadFields(value);
        }
    }

    std::string problem;

  private:
    bool Fail(std::string_view what) {
        problem = what;
        return false;
    }

    template <class T>
    bool ReadElements(T& value) {
        std::int32_t length = 0;
        if (!Read(length)) return false;
        // Each element takes at least one byte, so a length beyond the remaining bytes is wrong.
        // Without this check, a wrong length could use up all the memory.
        if (length < -1 || length > static_cast<std::int64_t>(rest_.size()))
            return Fail("a list is longer than the data");
        value.clear();
        for (; length > 0; --length) {
            if constexpr (Map<T>) {
                typename T::key_type key{};
                if (!Read(key) || !Read(value[key])) return false;
            } else {
                typename T::value_type element{};
                if (!Read(element)) return false;
                value.insert(value.end(), std::move(element));
            }
        }
        return true;
    }

    template <class T>
    bool ReadFields(T& record) {
        std::uint8_t count = 0;
        if (!Read(count)) return false;
        if (count == NoRecord) return true;
        if (count > boost::mp11::mp_size<Fields<T>>::value)
            return Fail("a record has too many fields");
        bool isValid = true;
        boost::mp11::mp_for_each<Fields<T>>([&](auto field) {
            if (isValid && count > 0) isValid = Read(record.*field.pointer);
            if (count > 0) --count;
        });
        return isValid;
    }

    std::span<const std::byte> rest_;
};

}  // namespace detail

template <class T>
std::vector<std::byte> Pack(const T& value) {
    detail::Packer packer;
    packer.Write(value);
    return std::move(packer.bytes);
}

// Returns the error, or an empty string. Changes the value only if there is no error.
template <class T>
std::string Unpack(std::span<const std::byte> bytes, T& value) {
    detail::Unpacker reader(bytes);
    T read = value;
    if (reader.Read(read)) value = std::move(read);
    return std::move(reader.problem);
}

}  // namespace engine
