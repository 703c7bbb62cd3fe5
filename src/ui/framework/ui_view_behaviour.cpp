#include "ui/framework/ui_view_behaviour.h"

#include "core/app.h"
#include "core/events/event_dispatcher.h"
#include "core/events/lobby_events.h"
#include "ui/framework/ui_mgr.h"

void IUIViewBehaviour::SetState(UIState state) {
    if (state_ == UIState::Failed) return;
    if (state == UIState::Cancel && state_ != UIState::Loading) return;
    state_ = state;
}

void IUIViewBehaviour::Open(Callback callback) {
    if (callback) onOpen_.push_back(std::move(callback));
    UIMgr::InstantiateAsync(*this, [this](UIView* view) { RuntimeInitialize(view); });
}

void IUIViewBehaviour::Preload(Callback callback) {
    UIMgr::Preload(*this, std::move(callback));
}

void IUIViewBehaviour::Close() {
    const bool wasOpen = state_ == UIState::Open;
    UIMgr::Hide(*this);
    if (wasOpen && View())
        App::Instance->globalDispatcher->Dispatch(EventsDef::MESSAGE_VIEW_CLOSE, Uid(),
                                                  View()->Object().Name());
}

void IUIViewBehaviour::Close(const Callback& callback) {
    UIMgr::Hide(*this);
    if (callback) callback();
}

void IUIViewBehaviour::Destroy() {
    UIMgr::Destroy(*this);
}

void IUIViewBehaviour::Dispose() {
    Destroy();
    UIMgr::Forget(*this);
}

void IUIViewBehaviour::Focus() {
    OnFocus();
    App::Instance->globalDispatcher->Dispatch(EventsDef::MESSAGE_VIEW_FOCUS, Uid());
}

void IUIViewBehaviour::RuntimeInitialize(UIView* view) {
    if (!view) return Internal_InitializeFailed();
    view_ = view;
    Internal_Initialize();
    inited_ = true;
    for (const Callback& callback : std::exchange(onOpen_, {})) callback();
    if (View())
        App::Instance->globalDispatcher->Dispatch(EventsDef::MESSAGE_VIEW_OPEN, Uid(),
                                                  View()->Object().Name());
}

void IUIViewBehaviour::BindingClick(engine::Button* button, Callback action) {
    if (button && action) button->onClick.Add(GetLife(), std::move(action));
}
