// The public interface of a panel: how to open it, and the functions that it offers. Each panel is
// declared once, in one of the small headers of src/ui/panels:
//
//   struct UIRewardList : Panel<UIRewardList, 1736476132, "Prefabs/ui/common/uirewardlist"> {
//       // Shows the prizes in cells. When the player closes the panel, they fly to their counters.
//       PANEL_CALL(ShowPrizeList, void(const std::vector<RewardItem>& prizes, std::string caption));
//   };
//
// All code can call these functions. If the panel is missing in this program, a warning is logged:
//
//   UIRewardList::Open([] { ... });
//   UIRewardList::ShowPrizeList(prizes);       // missing arguments are empty
//
// If a function needs the panel's view, but the panel was never opened, the call does nothing and
// returns an empty result.
//
// To write a panel, see ui/framework/ui_view_behaviour.h.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>

#include "engine/engine.h"
#include "engine/tasks/life.h"
#include "engine/tasks/type_name.h"

class IUIViewBehaviour;

struct PanelInfo {
    std::string name;       // the name of the declaration, such as "UIRewardList"
    int uid;                // two panels may share a uid and its view
    std::string_view path;  // path of the template, without AssetRaw/ and the extension
};

// Thrown when a panel uses its view but has none, because it was never opened or is destroyed.
class NoView : public std::logic_error {
  public:
    NoView() : std::logic_error("the panel has no view") {}
};

// Opens, closes and finds panels whose declaration is only known at run time.
class Panels {
  public:
    using Action = std::function<void()>;

    // Calls `opened` when the panel is open, or else `failed`. Neither is called if the panel is
    // destroyed while it loads, for example by a logout.
    static void Open(const PanelInfo& panel, Action opened, Action failed);
    static void Preload(const PanelInfo& panel, Action loaded);
    static void Close(const PanelInfo& panel);
    static bool IsOpen(const PanelInfo& panel);
    // Returns the panel object, and creates it on first use. Throws if the panel is not registered.
    static IUIViewBehaviour& Find(const PanelInfo& panel);

    // Notifies listeners of every call of a panel's function, with its name, such as
    // "UIRewardList::ShowPrizeList".
    static engine::Signal<const std::string&>& Called();
    // Returns the function that replaces this PanelCall, or null. PanelCall::Use() sets it.
    static std::shared_ptr<void>& Replacement(const void* call);
    static void LogMissingPanel(const std::string& call);
    static void LogMissingView(const std::string& call);
};

template <std::size_t Size>
struct PanelPath {
    constexpr PanelPath(const char (&text)[Size]) { std::copy_n(text, Size, characters); }
    constexpr operator std::string_view() const { return {characters, Size - 1}; }
    char characters[Size];
};

template <class Declaration, int PanelUid, PanelPath Path>
struct Panel {
    using Action = Panels::Action;
    using Self = Declaration;

    static constexpr int Uid = PanelUid;
    static const PanelInfo& Info() {
        static const PanelInfo info{engine::TypeName(typeid(Declaration)), PanelUid, Path};
        return info;
    }

    static void Open(Action opened = {}, Action failed = {}) {
        Panels::Open(Info(), std::move(opened), std::move(failed));
    }
    static void Preload(Action loaded = {}) { Panels::Preload(Info(), std::move(loaded)); }
    static void Close() { Panels::Close(Info()); }
    static bool IsOpen() { return Panels::IsOpen(Info()); }
};

template <class Declaration, class Signature>
class PanelCall;

template <class Declaration, class Result, class... Args>
class PanelCall<Declaration, Result(Args...)> {
  public:
    using Function = std::function<Result(Args...)>;

    constexpr explicit PanelCall(const char* name) : name_(name) {}
    PanelCall(const PanelCall&) = delete;

    template <class... Given>
    requires(sizeof...(Given) <= sizeof...(Args)) Result operator()(Given&&... given) const {
        return Call(std::make_index_sequence<sizeof...(Args) - sizeof...(Given)>(),
                    std::forward<Given>(given)...);
    }

    // Sets the method that implements this call. PANEL() does this when the program starts.
    template <auto Method>
    bool SetMethod() const {
        using Panel = typename MethodOf<decltype(Method)>::Class;
        method_ = [](Args... args) -> Result {
            auto& panel = static_cast<Panel&>(Panels::Find(Declaration::Info()));
            return (panel.*Method)(std::forward<Args>(args)...);
        };
        return true;
    }
    // Replaces the panel's method until the engine ends, for tests and tools.
    void Use(Function other) const {
        Panels::Replacement(this) = std::make_shared<Function>(std::move(other));
    }

  private:
    template <class>
    struct MethodOf;
    template <class R, class C, class... A>
    struct MethodOf<R (C::*)(A...)> {
        using Class = C;
    };
    template <class R, class C, class... A>
    struct MethodOf<R (C::*)(A...) const> {
        using Class = C;
    };

    template <std::size_t I>
    using Arg = std::remove_cvref_t<std::tuple_element_t<I, std::tuple<Args...>>>;

    template <std::size_t... Missing, class... Given>
    Result Call(std::index_sequence<Missing...>, Given&&... given) const {
        std::tuple<Arg<sizeof...(Given) + Missing>...> rest;
        return Pass(std::forward<Given>(given)..., std::get<Missing>(rest)...);
    }
    Result Pass(Args... args) const {
        const std::string call = Declaration::Info().name + "::" + name_;
        Panels::Called().Call(call);
        if (const std::shared_ptr<void> replacement = Panels::Replacement(this))
            return (*static_cast<const Function*>(replacement.get()))(std::forward<Args>(args)...);
        if (!method_) {
            Panels::LogMissingPanel(call);
            return Result();
        }
        try {
            return method_(std::forward<Args>(args)...);
        } catch (const NoView&) {
            Panels::LogMissingView(call);
            return Result();
        }
    }

    const char* name_;
    mutable Result (*method_)(Args...) = nullptr;
};

#define PANEL_CALL(name, ...)                                         \
    static constinit inline const PanelCall<Self, __VA_ARGS__> name { \
#name                                                         \
    }
