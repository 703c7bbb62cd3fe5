// Panels. A panel is one file: its nodes, its class, and one line that registers it with the calls
// that it answers.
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
// What others know of it is declared in src/ui/panels; see ui/panels/panel.h.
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

// The sounds of buttons.
namespace Sfx {
constexpr const char *General = "sfx_general_btn", *Back = "sfx_back_btn", *None = nullptr;
}

// What the view manager sees of a panel.
class IUIViewBehaviour : public engine::Owner {
  public:
    using Callback = std::function<void()>;

    int Uid() const { return info_->uid; }
    const PanelInfo& Info() const { return *info_; }
    UIView* View() const { return view_.Get(); }
    UIState State() const { return state_; }
    // A failed panel stays so; only one that loads can be cancelled.
    void SetState(UIState state);
    bool IsInit() const { return inited_ && View(); }  // its view is there, and was initialised

    // One of the two comes: `opened` when the view has been initialised, `failed` when there is
    // none. An open panel is initialised again; one that presents itself (ui/framework/turns.h)
    // comes once more after that, each time in its turn. While an opening without callbacks waits
    // for its turn, further ones without callbacks are ignored.
    void Open(Callback opened = nullptr, Callback failed = nullptr);
    void Preload(Callback callback = nullptr);
    virtual void Close();
    void Close(const Callback& callback);  // without telling that it closed
    void Destroy();                        // with its view; the next opening makes another
    virtual void Dispose();                // and itself: the next use makes a new one

    void Focus();
    void DeFocus();

  protected:
    // Once for each view that is made: clicks and whatever else stays with the view.
    virtual void Bind() {}
    // Whenever it opens, and when it is opened again while it is open.
    virtual void Internal_Initialize() {}
    virtual void Internal_InitializeFailed() {}
    virtual void OnFocus() {}
    virtual void OnDeFocus() {}

    // Of its view. Without one this throws, which ends what the panel was about to do and no more.
    engine::SceneObject& Root() const {
        if (!view_) throw NoView();
        return view_->Object();
    }

    // For what comes late: ends when the panel closes or opens anew. Its own life ends with it.
    engine::Life WhileOpen() const { return opening_->GetLife(); }

    // Cancels the openings that still wait for their turn.
    void StopWaiting();

    // Missing buttons are left alone.
    void BindingClick(const engine::Ref<engine::Button>& button, Callback action,
                      const char* sound = Sfx::None);

    // Until the panel closes; for Internal_Initialize.
    template <class Event, class Class, class... Args>
    void Listen(const Event& event, void (Class::*method)(Args...)) {
        auto* const self = static_cast<Class*>(this);
        Events().Register(event, self, method);
        unlisten_.push_back([=] { Events().Unregister(event, self, method); });
    }
    // As long as the panel lives; for its constructor.
    template <class Event, class Class, class... Args>
    void ListenAlways(const Event& event, void (Class::*method)(Args...)) {
        Events().Register(event, static_cast<Class*>(this), method);
    }
    // Keeps news (ui/framework/turns.h) waiting until the panel closes, however it closes. For
    // Internal_Initialize of panels that ask the player a question.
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
    engine::Subscription turn_;         // to be seen, where it has to wait for one
    std::weak_ptr<void> plainOpening_;  // lives until an opening without callbacks has ended
    std::unique_ptr<engine::CancellationSource> wanted_ =
        std::make_unique<engine::CancellationSource>();  // ends for those openings that still wait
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
