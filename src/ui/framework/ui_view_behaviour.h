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
//       void Bind() override { CloseOnClick(Nodes().btnClose); }
//       void Internal_Initialize() override {
//           Listen(EventsDef::ON_SHOP_BUY, &UIRewardListPanel::Refresh);
//       }
//       void Refresh();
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

#include "core/events/dispatch.h"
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

// The part of the base class that does not depend on the panel's nodes. The view manager uses it.
class IUIViewBehaviour : public engine::Owner {
  public:
    using Callback = std::function<void()>;

    // Returns whether this panel is a page of the lobby (lobby_page.h).
    virtual bool IsPage() const { return false; }
    // Returns whether this panel lies over the page of a tab and closes when the tab changes.
    virtual bool IsOverTab() const { return false; }

    int Uid() const { return info_->uid; }
    const PanelInfo& Info() const { return *info_; }
    UIView* View() const { return view_.Get(); }
    UIState State() const { return state_; }
    // Does nothing if the panel has failed. Only a panel that is loading can be cancelled.
    void SetState(UIState state);
    // Returns whether there is an initialised view.
    bool IsInit() const { return isInitialized_ && View(); }

    // Opens the panel. Then calls `opened`, or `failed` if the view can't be shown. If the panel is
    // already open, it is initialised again. A late response does not open a panel of the lobby
    // over another page (request_page.h).
    //
    // Panels that are listed in turns.cpp first wait for their turn. If Open() was called without
    // callbacks and the panel still waits on this page, another call without callbacks does
    // nothing.
    void Open(Callback opened = nullptr, Callback failed = nullptr);
    void Preload(Callback callback = nullptr);
    // Creates the view without showing it. As soon as IsPrepared() returns true, Open() no longer
    // has to load anything.
    void PrepareView();
    bool IsPrepared() const;
    virtual void Close();
    // Closes the panel without sending the event MESSAGE_VIEW_CLOSE, then calls `callback`.
    void Close(const Callback& callback);
    void Destroy();          // closes the panel and destroys its view; Open() creates a new one
    virtual void Dispose();  // also destroys the panel object; the next use creates a new one

    void Focus();
    void DeFocus();

  protected:
    // Called once for each new view. Bind click handlers and other listeners of the view's nodes
    // here.
    virtual void Bind() {}
    // Called each time the panel opens, and when Open() is called while it is open.
    virtual void Internal_Initialize() {}
    virtual void Internal_InitializeFailed() {}
    virtual void OnFocus() {}
    virtual void OnDeFocus() {}

    // Returns the root node of the view. Throws NoView if there is no view. The exception ends only
    // the current call of this panel, not the game.
    engine::SceneObject& Root() const {
        if (!view_) throw NoView();
        return view_->Object();
    }

    // Returns a Life that ends when the panel closes or opens again. Pass it to tasks and callbacks
    // that need the open panel: they are cancelled when it ends. The Life of GetLife() ends only
    // when the panel object is destroyed.
    engine::Life WhileOpen() const { return whileOpen_->GetLife(); }

    // Cancels all calls of Open() that are still waiting for the panel's turn (see turns.h).
    void StopWaiting();

    // Set the function and the sound for clicks on a button. Do nothing if the button is missing.
    void BindingClick(const engine::Ref<engine::Button>& button, Callback action) {
        BindingClick(button, Sfx::None, std::move(action));
    }
    void BindingClick(const engine::Ref<engine::Button>& button, const char* sound,
                      Callback action);
    // Makes these buttons close the panel, with the sound Sfx::Back.
    template <class... Buttons>
    void CloseOnClick(const Buttons&... buttons) {
        (BindingClick(buttons, Sfx::Back, [this] { Close(); }), ...);
    }

    // Registers a listener until the panel closes. Call it in Internal_Initialize().
    template <class Event, class Class, class... Args>
    void Listen(const Event& event, void (Class::*method)(Args...)) {
        auto* const self = static_cast<Class*>(this);
        Events().Register(event, self, method);
        unlisten_.push_back([=] { Events().Unregister(event, self, method); });
    }
    // Registers a listener that also receives events while the panel is closed. Call it in the
    // constructor.
    template <class Event, class Class, class... Args>
    void ListenAlways(const Event& event, void (Class::*method)(Args...)) {
        Events().Register(event, static_cast<Class*>(this), method);
    }
    // Keeps stories, banners and other notices waiting until this panel closes. Panels that ask the
    // player a question call it in Internal_Initialize().
    void HoldNotices();

  private:
    friend class UIMgr;
    friend class Panels;
    struct OpenRequest {
        Callback opened, failed;
    };

    void OpenNow(Callback opened, Callback failed);
    engine::Task<> OpenInTurn(Callback opened, Callback failed);
    void RuntimeInitialize(UIView* view);
    void EndWhileOpen();
    void ReportFailure();

    const PanelInfo* info_ = nullptr;
    engine::Ref<UIView> view_;
    UIState state_ = UIState::Close;
    bool isInitialized_ = false;
    bool hasFailed_ = false;
    std::vector<OpenRequest> openRequests_;
    std::unique_ptr<engine::CancellationSource> whileOpen_ =
        std::make_unique<engine::CancellationSource>();
    std::vector<Callback> unlisten_;
    engine::Subscription turn_;  // while set, other panels wait until this one closes; see turns.h
    engine::Subscription expected_;    // set while the panel is opening; see Turns::ExpectPanel()
    std::weak_ptr<void> pendingOpen_;  // set while an Open() without callbacks is waiting
    // While this object exists, Open() waits for the panel's turn. StopWaiting() replaces the
    // object, which cancels the wait.
    std::unique_ptr<engine::CancellationSource> waitingForTurn_ =
        std::make_unique<engine::CancellationSource>();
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

#define PANEL_METHOD(r, Class, call) &&Class::Declared::call.SetMethod<&Class::call>()
#define PANEL(Class, ...)                                                    \
    static const bool registered##Class = RegisterPanel<Class>() __VA_OPT__( \
        BOOST_PP_SEQ_FOR_EACH(PANEL_METHOD, Class, BOOST_PP_VARIADIC_TO_SEQ(__VA_ARGS__)))
