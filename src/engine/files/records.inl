// The templates of records.h. Only records.cpp includes the JSON library itself.
#pragma once

namespace engine {
namespace detail {

bool IsNull(const Json& json);
bool IsString(const Json& json);
bool IsObject(const Json& json);
bool IsList(const Json& json);
std::size_t Size(const Json& json);
const Json& Element(const Json& list, std::size_t index);
std::pair<std::string_view, const Json*> Entry(const Json& object, std::size_t index);

void SetNull(Json& json);
void Set(Json& json, bool value);
void Set(Json& json, std::int64_t value);
void Set(Json& json, std::uint64_t value);
void Set(Json& json, float value);
void Set(Json& json, double value);
void Set(Json& json, std::string_view value);
void SetList(Json& json, std::size_t size);
void SetObject(Json& json, std::size_t size);
Json& Append(Json& list);
Json& Append(Json& object, std::string_view key);

std::string ReadText(std::string_view text, std::string_view source, RecordReader& reader,
                     const std::function<bool(const Json&)>& read);
std::string WriteText(const std::function<void(Json&)>& write, Layout layout);
std::string Difference(const std::function<void(Json&)>& a, const std::function<void(Json&)>& b);

template <class T>
concept CustomFormat = requires(RecordReader& reader, const Json& json, T& value) {
    { ReadJson(reader, json, value) } -> std::same_as<bool>;
};
template <class T>
concept Nullable = requires(T& value) {
    value.reset();
    *value;
    static_cast<bool>(value);
};
template <class T>
concept Map = requires {
    typename T::mapped_type;
};
template <class T>
concept List = requires(T& list) {
    typename T::value_type;
    list.clear();
    list.insert(list.end(), typename T::value_type{});
};
template <class T>
struct IsArray : std::false_type {};
template <class T, std::size_t N>
struct IsArray<std::array<T, N>> : std::true_type {};

template <class T>
concept CustomNames = requires(const T* record) {
    RecordFields(record);
};
template <class T>
struct FieldsOf {
    using List = boost::describe::describe_members<T, boost::describe::mod_any_access |
                                                          boost::describe::mod_inherited>;
};
template <CustomNames T>
struct FieldsOf<T> {
    using List = decltype(RecordFields(static_cast<const T*>(nullptr)));
};
template <class T>
using Fields = typename FieldsOf<T>::List;
template <class T>
inline constexpr bool IsRecord = CustomNames<T> || boost::describe::has_describe_members<T>::value;

template <class T>
void MakeValue(T& value) {
    if constexpr (requires { value.emplace(); })
        value.emplace();
    else if constexpr (requires { value = std::make_unique<typename T::element_type>(); })
        value = std::make_unique<typename T::element_type>();
}

template <class T>
bool Parse(std::string_view text, T& number) {
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end;
}
template <class T>
std::string KeyText(const T& key) {
    if constexpr (boost::describe::has_describe_enumerators<T>::value)
        if (const char* name = boost::describe::enum_to_string(key, nullptr)) return name;
    if constexpr (std::is_enum_v<T>)
        return fmt::format("{}", static_cast<std::underlying_type_t<T>>(key));
    else
        return fmt::format("{}", key);
}

}  // namespace detail

template <class T>
bool RecordReader::Read(const Json& json, T& value) {
    if constexpr (detail::CustomFormat<T>) {
        return ReadJson(*this, json, value);
    } else if constexpr (std::is_same_v<T, Json>) {
        value = json;
        return true;
    } else if constexpr (detail::Nullable<T>) {
        value.reset();
        if (detail::IsNull(json)) return true;
        detail::MakeValue(value);
        return Read(json, *value);
    } else {
        if (detail::IsNull(json)) return true;
        if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::string>)
            return Get(json, value);
        else if constexpr (std::is_arithmetic_v<T>)
            return GetNumber(json, value);
        else if constexpr (std::is_enum_v<T>)
            return GetEnum(json, value);
        else if constexpr (detail::Map<T>)
            return GetMap(json, value);
        else if constexpr (detail::List<T> || detail::IsArray<T>::value)
            return GetList(json, value);
        else
            return GetFields(json, value);
    }
}

template <class T>
bool RecordReader::GetNumber(const Json& json, T& value) {
    if constexpr (std::is_floating_point_v<T>) {
        double number = 0;
        if (!Get(json, number)) return false;
        if (std::isfinite(number) && std::abs(number) > std::numeric_limits<T>::max())
            return Fail("the number is too large");
        value = static_cast<T>(number);
    } else {
        using Limits = std::numeric_limits<T>;
        std::uint64_t bits = 0;
        if (!Get(json, static_cast<std::int64_t>(Limits::min()), Limits::max(), bits)) return false;
        value = static_cast<T>(bits);
    }
    return true;
}

template <class T>
bool RecordReader::FindEnum(std::string_view name, T& value) {
    std::string names;
    bool found = false;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<T>>([&](auto known) {
        names.append(names.empty() ? "" : ", ").append(known.name);
        if (!found && SameKey(known.name, name)) {
            value = known.value;
            found = true;
        }
    });
    return found || Fail(fmt::format("expected one of {}, found \"{}\"", names, name));
}

template <class T>
bool RecordReader::GetEnum(const Json& json, T& value) {
    if constexpr (boost::describe::has_describe_enumerators<T>::value) {
        if (detail::IsString(json)) {
            std::string name;
            return Get(json, name) && FindEnum(name, value);
        }
    }
    std::underlying_type_t<T> number{};
    if (!GetNumber(json, number)) return false;
    value = static_cast<T>(number);
    return true;
}

template <class T>
bool RecordReader::GetKey(std::string_view text, T& key) {
    if constexpr (std::is_integral_v<T>) {
        return detail::Parse(text, key) || Fail("expected a whole number as key");
    } else if constexpr (std::is_enum_v<T>) {
        std::underlying_type_t<T> number{};
        if (!detail::Parse(text, number)) return FindEnum(text, key);
        key = static_cast<T>(number);
        return true;
    } else {
        key = T(text);
        return true;
    }
}

template <class T>
bool RecordReader::GetList(const Json& json, T& list) {
    if (!detail::IsList(json)) return FailExpecting("a list", json);
    const std::size_t size = detail::Size(json);
    if constexpr (detail::List<T>) {
        list.clear();
        if constexpr (requires { list.reserve(size); }) list.reserve(size);
    } else if (size != list.size()) {
        return Fail(fmt::format("expected {} elements, found {}", list.size(), size));
    }
    for (std::size_t i = 0; i < size; ++i) {
        if constexpr (detail::List<T>) {
            typename T::value_type element{};
            if (!Read(detail::Element(json, i), element)) return FailIn(i);
            list.insert(list.end(), std::move(element));
        } else if (!Read(detail::Element(json, i), list[i])) {
            return FailIn(i);
        }
    }
    return true;
}

template <class T>
bool RecordReader::GetMap(const Json& json, T& map) {
    if (!detail::IsObject(json)) return FailExpecting("an object", json);
    map.clear();
    for (std::size_t i = 0; i < detail::Size(json); ++i) {
        const auto [name, entry] = detail::Entry(json, i);
        typename T::key_type key{};
        if (!GetKey(name, key)) return FailIn(name);
        typename T::mapped_type value{};
        if (!Read(*entry, value)) return FailIn(name);
        map.emplace(std::move(key), std::move(value));
    }
    return true;
}

template <class T>
bool RecordReader::GetFields(const Json& json, T& record) {
    static_assert(detail::IsRecord<T>,
                  "describe this type (BOOST_DESCRIBE_STRUCT), or give it a ReadJson beside it");
    if (!detail::IsObject(json)) return FailExpecting("an object", json);
    bool isValid = true;
    std::size_t next = 0;
    boost::mp11::mp_for_each<detail::Fields<T>>([&](auto field) {
        if (!isValid) return;
        if (const Json* found = Member(json, field.name, next))
            isValid = Read(*found, record.*field.pointer) || FailIn(field.name);
    });
    if (!isValid || unknown_ == UnknownKeys::Ignored) return isValid;
    std::vector<std::string_view> known;
    boost::mp11::mp_for_each<detail::Fields<T>>([&](auto field) { known.push_back(field.name); });
    return CheckKeys(json, known);
}

template <class T>
void ToJson(Json& json, const T& value) {
    if constexpr (detail::CustomFormat<T>) {
        WriteJson(json, value);
    } else if constexpr (std::is_same_v<T, Json>) {
        json = value;
    } else if constexpr (detail::Nullable<T>) {
        value ? ToJson(json, *value) : detail::SetNull(json);
    } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::string> ||
                         std::is_floating_point_v<T>) {
        detail::Set(json, value);
    } else if constexpr (std::is_integral_v<T>) {
        using Wide = std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>;
        detail::Set(json, static_cast<Wide>(value));
    } else if constexpr (std::is_enum_v<T>) {
        const char* name = nullptr;
        if constexpr (boost::describe::has_describe_enumerators<T>::value)
            name = boost::describe::enum_to_string(value, nullptr);
        name ? detail::Set(json, std::string_view(name))
             : ToJson(json, static_cast<std::underlying_type_t<T>>(value));
    } else if constexpr (detail::Map<T>) {
        detail::SetObject(json, value.size());
        for (const auto& [key, entry] : value)
            ToJson(detail::Append(json, detail::KeyText(key)), entry);
    } else if constexpr (detail::List<T> || detail::IsArray<T>::value) {
        detail::SetList(json, value.size());
        for (const typename T::value_type& element : value) ToJson(detail::Append(json), element);
    } else {
        static_assert(
            detail::IsRecord<T>,
            "describe this type (BOOST_DESCRIBE_STRUCT), or give it a WriteJson beside it");
        detail::SetObject(json, boost::mp11::mp_size<detail::Fields<T>>::value);
        boost::mp11::mp_for_each<detail::Fields<T>>(
            [&](auto field) { ToJson(detail::Append(json, field.name), value.*field.pointer); });
    }
}

template <class T>
Result<T> ReadRecord(std::string_view text, std::string_view source, Keys keys) {
    Result<T> result;
    RecordReader reader(keys);
    result.error = detail::ReadText(
        text, source, reader, [&](const Json& json) { return reader.Read(json, result.value); });
    return result;
}

template <class T>
std::string WriteRecord(const T& record, Layout layout) {
    return detail::WriteText([&](Json& json) { ToJson(json, record); }, layout);
}

template <class T>
std::string Difference(const T& a, const T& b) {
    return detail::Difference([&](Json& json) { ToJson(json, a); },
                              [&](Json& json) { ToJson(json, b); });
}

}  // namespace engine
