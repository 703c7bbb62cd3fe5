// Sends requests to the SDK's servers in coroutines, so that a function can send several in a row:
//
//   const auto request = PostLoginWithCodeRequest({account, code});
//   const Reply<LoginResult> login = co_await SendAsync(request);
//   if (!login) co_return Fail(login.error);
#pragma once

#include "engine/tasks/wait.h"
#include "sdk/core/services.h"

namespace sdk {

template <class T>
struct Reply {
    T value{};
    ServiceError error = {};
    bool succeeded = false;

    explicit operator bool() const { return succeeded; }
    const T& operator*() const { return value; }
    const T* operator->() const { return &value; }
};

// Waits for a reply. If the callable is destroyed without being called, returns an error, so that
// the caller does not wait forever.
template <class T>
engine::Task<Reply<T>> WaitForReply(engine::Task<Reply<T>> reply) {
    try {
        co_return co_await reply;
    } catch (const engine::Cancelled&) {
        co_return Reply<T>{.error = {-1, "请求没有得到答复"}};
    }
}

// Calls `start` with a ResultCallable<T>, and returns a task that waits for the result.
template <class T, class Start>
engine::Task<Reply<T>> CallAsync(Start&& start) {
    const engine::CompletionSource<Reply<T>> source;
    engine::Task<Reply<T>> reply = source.Wait();
    start(ResultCallable<T>{
        .OnSuccessCallable =
            [source](const T& value) {
                source.SetResult({value, {}, true});
            },
        .OnFailureCallable =
            [source](const ServiceError& error) { source.SetResult({.error = error}); }});
    return WaitForReply(std::move(reply));
}

// Sends a request and waits for its reply. Store the request in a variable first, because g++ 12
// destroys temporary objects twice here (see engine/tasks/task.h).
template <class T>
engine::Task<Reply<T>> SendAsync(const TovikRequestAbstract<T>& request) {
    return CallAsync<T>([&](ResultCallable<T> callable) {
        if (auto* network = ModuleRegister::Find<IRegisterNetwork>())
            network->Send(request, std::move(callable));
    });
}
template <class T>
engine::Task<Reply<T>> SendAsync(TovikRequestAbstract<T>&& request) = delete;

}  // namespace sdk
