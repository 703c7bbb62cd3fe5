// Sends a request whose response contains no data for the caller, and logs whether it succeeded.
#pragma once

#include <string>
#include <utility>

#include "sdk/account/callables.h"
#include "sdk/account/log.h"
#include "sdk/core/requests.h"
#include "sdk/core/services.h"

namespace sdk {

// Sends a request, logs the result and passes it to the callable. `action` describes the request in
// the log, in Chinese.
template <class T, class Error>
void SendAndLog(Callable<Error> callable, std::string action, TovikRequestAbstract<T> request) {
    ModuleRegister::Find<IRegisterNetwork>()->Send(
        std::move(request), ResultCallable<T>{.OnSuccessCallable =
                                                  [callable, action](const T&) {
                                                      AccountLog().Info("{}成功", action);
                                                      callable.InvokeSuccess();
                                                  },
                                              .OnFailureCallable =
                                                  [callable, action](const ServiceError& error) {
                                                      AccountLog().Warning("{}失败 - {}, {}",
                                                                           action, error.Code,
                                                                           error.Message);
                                                      callable.InvokeFailure(error);
                                                  }});
}

}  // namespace sdk
