// A hash of an object's described fields. The UI compares it with the previous one to find out
// whether a field has changed, which needs no copy of the fields.
#pragma once

#include <bit>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <map>
#include <string_view>

#include "engine/scene/asset.h"
#include "engine/scene/math.h"

namespace engine {

class Fingerprint {
  public:
    template <class T>
    static std::uint64_t Of(const T& object) {
        Fingerprint print;
        print.AddFields(object);
        return print.value_;
    }
    std::uint64_t Value() const { return value_; }

    void Add(std::uint64_t bits) {
        value_ = (value_ ^ bits) * 0x9E3779B97F4A7C15;
        value_ ^= value_ >> 32;
    }
    void Add(float value) { Add(std::uint64_t{std::bit_cast<std::uint32_t>(value)}); }
    void Add(double value) { Add(std::bit_cast<std::uint64_t>(value)); }
    void Add(Vector2 value) { Add(std::bit_cast<std::uint64_t>(value)); }
    void Add(Color color) {
        Add(Vector2{color.r, color.g});
        Add(Vector2{color.b, color.a});
    }
    void Add(std::string_view text) { Add(std::uint64_t{std::hash<std::string_view>()(text)}); }
    void Add(const std::string& text) { Add(std::string_view(text)); }
    void Add(Vector4 value) {
        Add(Vector2{value.x, value.y});
        Add(Vector2{value.z, value.w});
    }
    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T>
    void Add(T value) { Add(static_cast<std::uint64_t>(value)); }
    template <class T>
    void Add(const Ref<T>& ref) {
        Add(reinterpret_cast<std::uintptr_t>(ref.Get()));
    }
    // Adds an asset by its address. An asset that was unloaded counts as null, so that unloading
    // changes the hash too.
    template <class T>
    void Add(const AssetRef<T>& asset) {
        Add(reinterpret_cast<std::uintptr_t>(Exists(asset) ? asset.get() : nullptr));
    }
    template <class T>
    void Add(const std::vector<T>& list) {
        Add(list.size());
        for (const T& element : list) Add(element);
    }
    template <class Key, class T, class Less>
    void Add(const std::map<Key, T, Less>& map) {
        for (const auto& [key, value] : map) {
            Add(key);
            Add(value);
        }
    }
    template <class T>
    requires boost::describe::has_describe_members<T>::value void Add(const T& record) {
        AddFields(record);
    }

  private:
    template <class T>
    void AddFields(const T& object) {
        using namespace boost::describe;
        boost::mp11::mp_for_each<describe_members<T, mod_public | mod_inherited>>(
            [&](auto field) { Add(object.*field.pointer); });
    }

    std::uint64_t value_ = 1;
};

}  // namespace engine
