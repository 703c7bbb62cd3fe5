// The base class of panels. A panel is one .cpp file. It contains the nodes of the panel, its
// class, and one line that registers the class and the calls that it implements.
//
//   struct UIRewardListProperties : UIViewProperties {
//       NODES(Text, caption);
//       NODES(Button, btnClose);
//   };
//
//   class UIRewardListPanel : public UIViewBehaviour<UIRewardList, UIRewardListProperties> {
//     public:
//       void ShowPrizeList(const std::vector<RewardItem>& prizes, std::string caption);
//     private:
//       void Bind() override { BindingClick(Nodes().btnClose, [this] { Close(); }, Sfx::Back); }
//       void Internal_Initialize() override { Listen(EventsDef::ON_ITEM, &...::Refresh); }
//   };
//   PANEL(UIRewardListPanel, ShowPrizeList);
//
// Its public interface is declared in src/ui/panels; see ui/panels/panel.h.
#pragma once

#include <boost/preprocessor/seq/for_each.hpp>
#include <boost/preprocessor/variadic/to_seq.hpp>
#include <functional>
#include <memory>
#include <string>

#include "core/events/tell.h"
#include "engine/scene/component_type.h"
#include "engine/tasks/task.h"
#include "engine/ui/button.h"
#include "ui/framework/ui_view.h"
#include "ui/panels/panel.h"

enum class UIState { Close = 0, Loading = 1, Open = 2, Cancel = 4, Failed = 8 };

// Sounds of buttons, for BindingClick().
namespace Sfx {
constexpr const char *General = "sfx_general_btn", *Back = "sfx_back_btn", *None = nullptr;
}

// The part of a panel that the view manager uses.
class IUIViewBehaviour : public engine::Owner {
  public:
    using Callback = std::function<void()>;

    int Uid() const { return info_->uid; }
    const PanelInfo& Info() const { return *info_; }
    UIView* View() const { return view_.Get(); }
    UIState State() const { return state_; }
    // Does nothing if the panel has failed. Only a panel that is loading can be cancelled.
    void SetState(UIState state);
    bool IsInit() const { return inited_ && View(); }  // the view exists and is initialised

    // Opens the panel, then calls `opened`, or `failed` if there is no view. Initialises a panel
    // again that is open already. Panels in the list of ui/framework/turns.h wait for their turn
    // first. While such a panel waits without callbacks, further calls without callbacks are
    // ignored.
    void Open(Callback opened = nullptr, Callback failed = nullptr);
    void Preload(Callback callback = nullptr);
    virtual void Close();
    void Close(const Callback& callback);  // does not send MESSAGE_VIEW_CLOSE
    void Destroy();          // closes it and destroys its view; Open() makes a new one
    virtual void Dispose();  // destroys the panel too; its next use makes a new one

    void Focus();
    void DeFocus();

  protected:
    // Called once for each new view: for click handlers and everything else that stays with the
    // view.
    virtual void Bind() {}
    // Called each time the panel opens, also if it was open already.
    virtual void Internal_Initialize() {}
    virtual void Internal_InitializeFailed() {}
    virtual void OnFocus() {}
    virtual void OnDeFocus() {}

    // Returns the root node of the view. Throws if there is no view, which ends only the current
    // call.
    engine::SceneObject& Root() const {
        if (!view_) throw NoView();
        return view_->Object();
    }

    // Returns a life that ends when the panel closes or opens again. For tasks and callbacks that
    // need the open panel; GetLife() ends with the panel object.
    engine::Life WhileOpen() const { return opening_->GetLife(); }

    // Cancels the openings that still wait for their turn.
    void StopWaiting();

    // Does nothing if the button is missing.
    void BindingClick(const engine::Ref<engine::Button>& button, Callback action,
                      const char* sound = Sfx::None);

    // Registers a listener until the panel closes. For Internal_Initialize().
    template <class Event, class Class, class... Args>
    void Listen(const Event& event, void (Class::*method)(Args...)) {
        auto* const self = static_cast<Class*>(this);
        Events().Register(event, self, method);
        unlisten_.push_back([=] { Events().Unregister(event, self, method); });
    }
    // Registers a listener for the lifetime of the panel object. For its constructor.
    template <class Event, class Class, class... Args>
    void ListenAlways(const Event& event, void (Class::*method)(Args...)) {
        Events().Register(event, static_cast<Class*>(this), method);
    }
    // Keeps panels of the kind News (see turns.cpp) waiting until this panel closes. For panels
    // that ask the player a question; call it in Internal_Initialize().
    void HoldNews();

  private:
    friend class UIMgr;
    friend class Panels;
    struct Opening {
        Callback opened, failed;
    };

    void OpenNow(Callback opened, Callback failed);
    engine::Task<> OpenInTurn(Callback opened, Callback failed);
    void RuntimeInitialize(UIView* view);
    void EndOpening();
    void AnswerFailure();

    const PanelInfo* info_ = nullptr;
    engine::Ref<UIView> view_;
    UIState state_ = UIState::Close;
    bool inited_ = false;
    bool hasFailed_ = false;
    std::vector<Opening> onOpen_;
    std::unique_ptr<engine::CancellationSource> opening_ =
        std::make_unique<engine::CancellationSource>();
    std::vector<Callback> unlisten_;
    engine::Subscription turn_;         // its turn, held while the panel is open; see turns.h
    std::weak_ptr<void> plainOpening_;  // alive until an opening without callbacks has ended
    std::unique_ptr<engine::CancellationSource> wanted_ =
        std::make_unique<engine::CancellationSource>();  // cancels openings that wait
};

template <class Declaration, class Properties = UIViewProperties>
class UIViewBehaviour : public IUIViewBehaviour {
  public:
    using Declared = Declaration;
    using Binding = Properties;

  protected:
    Properties& Nodes() const { return *Root().template Get<Properties>(); }
};

struct PanelType {
    const PanelInfo* info;
    std::shared_ptr<IUIViewBehaviour> (*make)();
};
bool RegisterPanel(PanelType type);

template <class Class>
bool RegisterPanel() {
    engine::RegisterComponent<typename Class::Binding>();
    return RegisterPanel({&Class::Declared::Info(), []() -> std::shared_ptr<IUIViewBehaviour> {
                              return std::make_shared<Class>();
                          }});
}

#define PANEL_ANSWER(r, Class, call) &&Class::Declared::call.Answer<&Class::call>()
#define PANEL(Class, ...)                                                    \
    static const bool registered##Class = RegisterPanel<Class>() __VA_OPT__( \
        BOOST_PP_SEQ_FOR_EACH(PANEL_ANSWER, Class, BOOST_PP_VARIADIC_TO_SEQ(__VA_ARGS__)))
