// For records (records.h) whose JSON keys differ from the names of their fields:
//
//   struct Racket {
//       int Id = 0;
//       bool IsForLeftHand = false;
//   };
//   RECORD_NAMES(Racket, (Id, "racket_id"), (IsForLeftHand, "left_handed"))
//
// A record that derives from such a record adds its own keys:
//
//   RECORD_NAMES_AND(SoldRacket, Racket, (Price, "price"))
#pragma once

#include <algorithm>
#include <boost/mp11/list.hpp>
#include <boost/preprocessor/seq/for_each.hpp>
#include <boost/preprocessor/tuple/elem.hpp>
#include <boost/preprocessor/variadic/to_seq.hpp>
#include <cstddef>

namespace engine::detail {

template <std::size_t Size>
struct RecordKey {
    constexpr RecordKey(const char (&key)[Size]) { std::copy_n(key, Size, text); }
    char text[Size];
};
template <RecordKey Key, auto Field>
struct NamedField {
    static constexpr const char* name = Key.text;
    static constexpr auto pointer = Field;
};

}  // namespace engine::detail

#define RECORD_NAMES_FIELD(r, Record, entry)                    \
    , engine::detail::NamedField<BOOST_PP_TUPLE_ELEM(1, entry), \
                                 &Record::BOOST_PP_TUPLE_ELEM(0, entry)>
#define RECORD_NAMES_LIST(Record, ...)                                         \
    boost::mp11::mp_pop_front<boost::mp11::mp_list<void BOOST_PP_SEQ_FOR_EACH( \
        RECORD_NAMES_FIELD, Record, BOOST_PP_VARIADIC_TO_SEQ(__VA_ARGS__))>>
#define RECORD_NAMES(Record, ...) \
    RECORD_NAMES_LIST(Record, __VA_ARGS__) RecordFields(const Record*);
#define RECORD_NAMES_AND(Record, Base, ...)                                           \
    boost::mp11::mp_append<decltype(RecordFields(static_cast<const Base*>(nullptr))), \
                           RECORD_NAMES_LIST(Record, __VA_ARGS__)>                    \
    RecordFields(const Record*);
