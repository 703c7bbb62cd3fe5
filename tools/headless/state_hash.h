// Calculates a hash of the state of a match, to find out whether two matches are exactly equal.
// Structs are hashed by the fields that they list for Boost.Describe. The hash is the same on every
// machine.
#pragma once

#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <vector>

#include "match/fix/fix64_3.h"

class StateHash {
  public:
    std::uint64_t Value() const { return value_; }

    template <class T>
    requires(std::integral<T> || std::is_enum_v<T>) void Add(T number) {
        value_ = (value_ ^ static_cast<std::uint64_t>(number)) * 0x9E3779B97F4A7C15;
        value_ ^= value_ >> 32;
    }
    void Add(Fix64 number) { Add(number.GetRaw()); }
    void Add(const Fix64_3& point) {
        Add(point.x);
        Add(point.y);
        Add(point.z);
    }
    template <class T>
    void Add(const std::vector<T>& list) {
        for (const T& entry : list) Add(entry);
    }
    template <class T>
    requires boost::describe::has_describe_members<T>::value void Add(const T& record) {
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
            [&](auto member) { Add(record.*member.pointer); });
    }

  private:
    std::uint64_t value_ = 0;
};
