// Calls native code of the device: objects are created by the name of their class, and their
// methods are called by name. Here, the native classes are part of this program.
//
//   class Vibrator {
//     public:
//       bool Vibrate(int milliseconds);
//       BOOST_DESCRIBE_CLASS(Vibrator, (), (Vibrate), (), ())       // <boost/describe/class.hpp>
//   };
//   static const NativeClass<Vibrator> vibrator("device.Vibrator");  // in its .cpp
//
//   NativeObject("device.Vibrator").Call<bool>("Vibrate", 40);       // from anywhere
//
// Objects can also be arguments, so that native code can call back:
//
//   wrapper.Call("SetupNotification", NativeObject(std::make_shared<Listener>()));
//
// Unknown classes, unknown methods and wrong arguments throw a NativeError.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/members.hpp>
#include <boost/mp11/algorithm.hpp>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

struct NativeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class NativeObject;
namespace detail {

using NativeValue =
    std::variant<std::monostate, bool, std::int64_t, std::string, std::shared_ptr<NativeObject>>;

// The function pointer carries no state: the method and the object's type are template arguments
// of CallMethod(), so `object` must point to exactly that type.
struct NativeMethod {
    std::string_view name;
    NativeValue (*call)(void* object, std::span<const NativeValue> arguments);
};

// Describes a native class while its NativeClass exists. If several have the same name, the newest
// is used, so that tests can replace a class of the device.
struct NativeType {
    std::string name;
    // Null for types from TypeOfProxy(), whose objects already exist.
    std::shared_ptr<void> (*make)();
    std::vector<NativeMethod> methods;
};

}  // namespace detail

// A handle to an object whose type is erased. object_ and type_ must belong together, so the
// constructors that take a name or an object set both. Copies share one object.
class NativeObject {
  public:
    NativeObject() = default;
    explicit NativeObject(std::string_view className);
    template <class T>
    explicit NativeObject(std::shared_ptr<T> object);

    static bool HasClass(std::string_view className);

    template <class Result = void, class... Arguments>
    Result Call(std::string_view method, const Arguments&... arguments) const;

    explicit operator bool() const { return object_ != nullptr; }

  private:
    detail::NativeValue CallWith(std::string_view method,
                                 std::span<const detail::NativeValue> arguments) const;

    std::shared_ptr<void> object_;
    // Shared, so that calls still work after the NativeClass has unregistered the type.
    std::shared_ptr<const detail::NativeType> type_;
};

namespace detail {

[[noreturn]] void ThrowWrongValue(std::string_view expected);

// The bool case comes before the integral one because bool is integral too: sent as a number, it
// would be refused when FromNative() reads a bool. Enums travel as their number.
template <class T>
NativeValue ToNative(const T& value) {
    if constexpr (std::is_same_v<T, NativeObject>)
        return std::make_shared<NativeObject>(value);
    else if constexpr (std::is_same_v<T, bool>)
        return value;
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
        return static_cast<std::int64_t>(value);
    else
        return std::string(value);
}

template <class T>
T FromNative(const NativeValue& value) {
    if constexpr (std::is_same_v<T, NativeObject>) {
        if (const auto* object = std::get_if<std::shared_ptr<NativeObject>>(&value))
            return **object;
        ThrowWrongValue("an object");
    } else if constexpr (std::is_same_v<T, bool>) {
        if (const bool* flag = std::get_if<bool>(&value)) return *flag;
        ThrowWrongValue("a bool");
    } else if constexpr (std::is_integral_v<T>) {
        const auto* number = std::get_if<std::int64_t>(&value);
        // Refuses a number that T cannot hold instead of cutting it: 70000 for a std::int16_t
        // throws.
        if (number && std::in_range<T>(*number)) return static_cast<T>(*number);
        ThrowWrongValue("a whole number");
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (const auto* text = std::get_if<std::string>(&value)) return *text;
        ThrowWrongValue("a string");
    } else {  // T is a std::optional, for an argument that may be left out
        // CallMethod() fills up missing arguments with monostate, which becomes an empty optional
        // here and throws in the other branches.
        if (std::holds_alternative<std::monostate>(value)) return {};
        return FromNative<typename T::value_type>(value);
    }
}

template <auto Method, class T, class Result, class... Parameters>
NativeValue CallMethod(void* object, std::span<const NativeValue> given) {
    if (given.size() > sizeof...(Parameters)) ThrowWrongValue("fewer arguments");
    std::vector<NativeValue> all(given.begin(), given.end());
    // Each added element is a monostate. If the parameters are an int and an optional string, and
    // only 5 is given, the list becomes 5 and monostate. Without this, all[I] would read past the
    // end.
    all.resize(sizeof...(Parameters));
    // The index list pairs each parameter with its element. A parameter of type const std::string&
    // is read as a std::string, a temporary that lives until the method returns.
    return [&]<std::size_t... I>(std::index_sequence<I...>)->NativeValue {
        T& self = *static_cast<T*>(object);
        if constexpr (std::is_void_v<Result>) {
            (self.*Method)(FromNative<std::remove_cvref_t<Parameters>>(all[I])...);
            return {};
        } else {
            return ToNative((self.*Method)(FromNative<std::remove_cvref_t<Parameters>>(all[I])...));
        }
    }
    (std::index_sequence_for<Parameters...>());
}

// Base is deduced apart from T because the pointer of an inherited method names the base class,
// while CallMethod() must cast to the type that the object was made with.
template <auto Method, class T, class Base, class Result, class... Parameters>
constexpr auto CallerOf(Result (Base::*)(Parameters...)) {
    return &CallMethod<Method, T, Result, Parameters...>;
}
template <auto Method, class T, class Base, class Result, class... Parameters>
constexpr auto CallerOf(Result (Base::*)(Parameters...) const) {
    return &CallMethod<Method, T, Result, Parameters...>;
}

template <class T>
std::vector<NativeMethod> MethodsOf() {
    std::vector<NativeMethod> methods;
    using Described = boost::describe::describe_members<T, boost::describe::mod_public |
                                                               boost::describe::mod_function |
                                                               boost::describe::mod_inherited>;
    // Visits the methods listed in the class's description, including inherited ones. A public
    // method that is not described cannot be called by name.
    boost::mp11::mp_for_each<Described>([&]<class Member>(Member) {
        methods.push_back({Member::name, CallerOf<Member::pointer, T>(Member::pointer)});
    });
    return methods;
}

template <class T>
std::shared_ptr<const NativeType> TypeOfProxy() {
    // Made once for each T and not registered, so HasClass() does not find it. The typeid name
    // serves error messages.
    static const auto type =
        std::make_shared<const NativeType>(NativeType{typeid(T).name(), nullptr, MethodsOf<T>()});
    return type;
}

void RegisterType(std::shared_ptr<const NativeType> type);
void UnregisterType(const NativeType& type);

}  // namespace detail

// Makes T available by name for as long as this object exists. T needs a default constructor,
// since creation by name passes no arguments.
template <class T>
class NativeClass {
  public:
    explicit NativeClass(std::string name)
        : type_(std::make_shared<const detail::NativeType>(detail::NativeType{
              std::move(name), []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
              detail::MethodsOf<T>()})) {
        detail::RegisterType(type_);
    }
    // The destructor of a copy would unregister the type while the first object still exists.
    NativeClass(const NativeClass&) = delete;
    ~NativeClass() { detail::UnregisterType(*type_); }

  private:
    std::shared_ptr<const detail::NativeType> type_;
};

// A null pointer is accepted here, but the handle is then false and Call() throws.
template <class T>
NativeObject::NativeObject(std::shared_ptr<T> object)
    : object_(std::move(object)), type_(detail::TypeOfProxy<T>()) {}

template <class Result, class... Arguments>
Result NativeObject::Call(std::string_view method, const Arguments&... arguments) const {
    const std::vector<detail::NativeValue> values{detail::ToNative(arguments)...};
    // A void method gives back monostate, so asking it for a bool throws, while asking for an
    // optional gives an empty one.
    if constexpr (std::is_void_v<Result>)
        CallWith(method, values);
    else
        return detail::FromNative<Result>(CallWith(method, values));
}

}  // namespace engine
