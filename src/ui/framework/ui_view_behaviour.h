// Panels. A panel is one file: its class, the nodes of its template, and one line that registers
// it.
//
//   struct UISettingProperties : UIViewProperties { Ref<Button> btnClose; ... };
//
//   class UISetting : public UIViewBehaviour<UISetting, UISettingProperties> {
//       void Internal_Initialize() override {
//           BindingClick(Nodes().btnClose, [this] { Close(); });
//       }
//   };
//   PANEL(UISetting, 1755068264, "Prefabs/ui/playerInfo/uisetting", "deps/deps_uisetting");
//
// Others never include it: they open it by its uid, UIMgr::Panel(1755068264).Open().
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/button.h"
#include "ui/framework/ui_view.h"

enum class UIState { Close = 0, Loading = 1, Open = 2, Cancel = 4, Failed = 8 };

class IUIViewBehaviour;

struct PanelInfo {
    std::string name;  // of its class
    int uid;
    std::string path;  // of its template, without root and extension
    std::string deps;  // the name of what its template needs, which loads with it by itself
    std::shared_ptr<IUIViewBehaviour> (*make)();
};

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
    bool IsInit() const { return inited_; }  // its view was there at least once

    // The callback comes when the view has been initialised. An open panel is initialised again.
    void Open(Callback callback = nullptr);
    void Preload(Callback callback = nullptr);
    virtual void Close();
    void Close(const Callback& callback);  // without telling that it closed
    void Destroy();                        // with its view
    virtual void Dispose();                // and itself: the next use makes a new one

    void Focus();
    void DeFocus() { OnDeFocus(); }

  protected:
    // Its view is there, or there again.
    virtual void Internal_Initialize() = 0;
    virtual void Internal_InitializeFailed() {}
    virtual void OnFocus() {}
    virtual void OnDeFocus() {}

    // Missing buttons are left alone. The action ends with the panel.
    void BindingClick(engine::Button* button, Callback action);
    void BindingClick(const engine::Ref<engine::Button>& button, Callback action) {
        BindingClick(button.Get(), std::move(action));
    }

  private:
    friend class UIMgr;

    void RuntimeInitialize(UIView* view);

    const PanelInfo* info_ = nullptr;
    engine::Ref<UIView> view_;
    UIState state_ = UIState::Close;
    bool inited_ = false;
    std::vector<Callback> onOpen_;
};

template <class Panel, class Properties = UIViewProperties>
class UIViewBehaviour : public IUIViewBehaviour {
  public:
    // The one of its kind, made at its first use.
    static Panel& Instance();

  protected:
    Properties& Nodes() const { return *View()->Object().Get<Properties>(); }
};

bool RegisterPanel(PanelInfo info);
IUIViewBehaviour& FindPanel(std::string_view className);

template <class Panel, class Properties>
Panel& UIViewBehaviour<Panel, Properties>::Instance() {
    return static_cast<Panel&>(FindPanel(engine::TypeName(typeid(Panel))));
}

#define PANEL(Panel, uid, path, deps)                                                       \
    static const bool registered##Panel =                                                   \
        RegisterPanel({#Panel, uid, path, deps, []() -> std::shared_ptr<IUIViewBehaviour> { \
                           return std::make_shared<Panel>();                                \
                       }})
