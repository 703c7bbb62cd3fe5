/*
 * Takes a panel from Open() to its initialised view and back to closed. Open() either calls
 * OpenNow() at once or, for panels listed in Turns, lets OpenInTurn() wait first. OpenNow() stores
 * the callbacks and asks UIMgr for the view, which comes back through RuntimeInitialize(); a null
 * view leads to ReportFailure(). Both answer the stored requests together, so several calls during
 * one load share its result.
 */
#include "ui/framework/ui_view_behaviour.h"

#include "core/audio/audio_manager.h"
#include "core/events/dispatch.h"
#include "core/events/lobby_events.h"
#include "core/utils/input_utils.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "ui/framework/request_page.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"

void IUIViewBehaviour::SetState(UIState state) {
    // Failed is final, so IsPrepared() stays true and a turn does not wait for a view that will
    // not come.
    if (state_ == UIState::Failed) return;
    if (state == UIState::Cancel && state_ != UIState::Loading) return;
    state_ = state;
}

void IUIViewBehaviour::Open(Callback opened, Callback failed) {
    if (!Turns::IsListed(info_->name)) {
        if (IsOverTab() && RequestPage::HasPlayerLeft()) {
            engine::Log::Info("UI", "{} stays closed: the player has left", info_->name);
            if (failed) failed();
            return;
        }
        expected_ = Turns::ExpectPanel();
        return OpenNow(std::move(opened), std::move(failed));
    }
    if (!opened && !failed) {
        if (Turns::IsWaiting(info_->name)) return;   // the panel is already waiting to open here
        if (!pendingOpen_.expired()) StopWaiting();  // it waits for another page
        // The empty callback owns this object, so pendingOpen_ expires by itself when the request
        // has been answered or dropped.
        const auto opening = std::make_shared<int>();
        pendingOpen_ = opening;
        opened = [opening] {};
    }
    engine::Detach(OpenInTurn(std::move(opened), std::move(failed)), info_->name, GetLife());
}

engine::Task<> IUIViewBehaviour::OpenInTurn(Callback opened, Callback failed) {
    // The view is created first, so that the panel appears as soon as its turn begins. Otherwise
    // the player could leave the page in the meantime.
    PrepareView();
    try {
        turn_ = co_await Turns::Take(info_->name, waitingForTurn_->GetLife(),
                                     [this] { return IsPrepared(); });
    } catch (const engine::Cancelled&) {
        // StopWaiting() ends the wait this way; the panel has not been opened by this call.
        if (failed) failed();
        co_return;
    }
    OpenNow(std::move(opened), std::move(failed));
    // A window can open by itself when the player is about to tap a button of the page behind it.
    if (!IsOverTab()) co_return;
    constexpr int ReactionTime = 400;  // milliseconds that players need to notice the window
    // Belongs to the coroutine, so input is released after the delay, or earlier if the panel
    // closes and cancels it.
    const engine::Subscription block = InputUtils::Block();
    co_await engine::Delay(ReactionTime, engine::TimeKind::Unscaled, WhileOpen());
}

void IUIViewBehaviour::OpenNow(Callback opened, Callback failed) {
    // Stored before the view is requested, so that the request is found even if the view is ready
    // at once.
    if (opened || failed) openRequests_.push_back({std::move(opened), std::move(failed)});
    UIMgr::InstantiateAsync(*this, [this](UIView* view) { RuntimeInitialize(view); });
}

void IUIViewBehaviour::Preload(Callback callback) {
    UIMgr::Preload(*this, std::move(callback));
}

void IUIViewBehaviour::PrepareView() {
    UIMgr::PrepareView(*this);
}

bool IUIViewBehaviour::IsPrepared() const {
    return UIMgr::IsLoaded(Uid()) || state_ == UIState::Failed;
}

void IUIViewBehaviour::Close() {
    // Read before Hide() can change the state. A panel that is closed or still loading sends no
    // close event.
    const bool wasOpen = state_ == UIState::Open;
    UIMgr::Hide(*this);
    if (wasOpen && View()) Dispatch(EventsDef::MESSAGE_VIEW_CLOSE, Uid(), View()->Object().Name());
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
    // Comes last because it gives up the panel object; no member may be used after it.
    UIMgr::Remove(*this);
}

void IUIViewBehaviour::Focus() {
    // An exception in OnFocus() is logged, so the event still goes out. UIQueueModule needs it to
    // open the next pop-up of this panel.
    engine::CallAndLogErrors("UI", info_->name, [this] { OnFocus(); });
    Dispatch(EventsDef::MESSAGE_VIEW_FOCUS, Uid());
}

void IUIViewBehaviour::DeFocus() {
    engine::CallAndLogErrors("UI", info_->name, [this] { OnDeFocus(); });
}

void IUIViewBehaviour::RuntimeInitialize(UIView* view) {
    if (!view) return ReportFailure();
    // Drops the listeners of the previous opening first. Otherwise, opening a panel that is
    // already open would register them twice.
    EndWhileOpen();
    whileOpen_ = std::make_unique<engine::CancellationSource>();
    expected_.End();
    // CallAndLogErrors() catches exceptions of this panel, so that the callbacks below are still
    // called.
    engine::CallAndLogErrors("UI", info_->name, [&] {
        // Bind() adds click handlers, so running it again for the same view would make one click
        // act twice. The view is stored first because Nodes() needs it.
        if (view_.Get() != view) {
            view_ = view;
            Bind();
        }
        Internal_Initialize();
    });
    isInitialized_ = true;
    // The list is emptied before the calls, so a callback can call Open() again without changing
    // the list in this loop.
    for (const OpenRequest& waiting : std::exchange(openRequests_, {}))
        if (waiting.opened) engine::CallAndLogErrors("UI", info_->name, waiting.opened);
    // A callback may have destroyed the view in the meantime.
    if (View()) Dispatch(EventsDef::MESSAGE_VIEW_OPEN, Uid(), View()->Object().Name());
}

void IUIViewBehaviour::EndWhileOpen() {
    whileOpen_->EndLife();
    for (const Callback& unlisten : std::exchange(unlisten_, {})) unlisten();
}

void IUIViewBehaviour::ReportFailure() {
    // Ended before the callbacks run, so that a panel that can't be shown does not keep others
    // waiting.
    turn_.End();
    expected_.End();
    // Runs once per panel object and not for a cancelled load. A later Open() of a failed panel
    // only gets its `failed` callback.
    if (state_ == UIState::Failed && !std::exchange(hasFailed_, true)) Internal_InitializeFailed();
    for (const OpenRequest& waiting : std::exchange(openRequests_, {}))
        if (waiting.failed) engine::CallAndLogErrors("UI", info_->name, waiting.failed);
}

void IUIViewBehaviour::StopWaiting() {
    // A new object rather than an ended one, so that later calls of Open() can wait again.
    waitingForTurn_ = std::make_unique<engine::CancellationSource>();
    pendingOpen_.reset();
}

void IUIViewBehaviour::BindingClick(const engine::Ref<engine::Button>& button, const char* sound,
                                    Callback action) {
    if (!button || !action) return;
    // Uses the Life of the panel object, not WhileOpen(), because Bind() does not run again when
    // the same view reopens.
    button->onClick.Add(GetLife(), [this, action = std::move(action), sound] {
        // Two panels can share one view and its buttons. Only the open panel handles the click.
        if (state_ != UIState::Open) return;
        if (sound) App::Instance->audioManager->PlaySfx(sound);
        action();
    });
}

void IUIViewBehaviour::HoldNotices() {
    // Uses the same member as OpenInTurn(), so this replaces the turn with which the panel opened.
    turn_ = Turns::HoldNotices();
}
