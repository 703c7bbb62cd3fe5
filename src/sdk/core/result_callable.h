// The callbacks for the result of an SDK call: one for success, one for an error.
//
//   network->Send(GetAnnouncementRequest(), ResultCallable<Announcements>{
//       .Owner = GetLife(),
//       .OnSuccessCallable = [this](const Announcements& response) { Show(response); },
//       .OnFailureCallable = [this](const ServiceError& error) { Toast(error.Message); }});
//
// All callbacks are optional. OnFinallyCallable is called after OnSuccessCallable or
// OnFailureCallable. None is called after the owner has ended.
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>

#include "engine/files/record_names.h"
#include "engine/tasks/life.h"

namespace sdk {

struct ServiceError {
    std::int32_t Code = 0;
    std::string Message;
    std::string TraceID = "";  // the server's id of the request; may be empty
};
RECORD_NAMES(ServiceError, (Code, "code"), (Message, "message"))

template <class... Result>
struct ResultCallable {
    engine::Life Owner = {};
    std::function<void(const Result&...)> OnSuccessCallable = nullptr;
    std::function<void(const ServiceError&)> OnFailureCallable = nullptr;
    std::function<void()> OnFinallyCallable = nullptr;

    // Call OnSuccessCallable or OnFailureCallable, and then OnFinallyCallable, even if the first
    // callback throws. Its exception is rethrown at the end.
    void InvokeSuccess(const Result&... result) const { Invoke(OnSuccessCallable, result...); }
    void InvokeFailure(const ServiceError& error) const { Invoke(OnFailureCallable, error); }

  private:
    template <class... Arguments>
    void Invoke(const std::function<void(const Arguments&...)>& handler,
                const Arguments&... arguments) const {
        const ResultCallable self = *this;  // a copy, because the handler may destroy this object
        std::exception_ptr failure;
        try {
            if (const auto copy = handler; copy && !Owner.Ended()) copy(arguments...);
        } catch (...) {
            failure = std::current_exception();
        }
        if (self.OnFinallyCallable && !self.Owner.Ended()) self.OnFinallyCallable();
        if (failure) std::rethrow_exception(failure);
    }
};

}  // namespace sdk
