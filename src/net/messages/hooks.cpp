/*
 * Leads a message to its hook in two steps: HookTable finds the hooks of the service, and these
 * choose the function by the message number. A service without hooks ends in an exception that
 * contains the response as ToString() prints it.
 */
#include "net/messages/hooks.h"

#include <stdexcept>

namespace Protocol {

void ServiceHooks::ThrowUnknown(const IResponse& resp) {
    throw std::out_of_range("Unknown Message ID: " + resp.ToString());
}

void HookTable::InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IRequest& req,
                           const IResponse& resp, ClassMismatch onMismatch) {
    ServiceHooks* hooks = HooksOf(serviceId);
    if (!hooks) ServiceHooks::ThrowUnknown(resp);
    hooks->InvokeHook(messageId, req, resp, onMismatch);
}

void HookTable::InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IResponse& resp,
                           ClassMismatch onMismatch) {
    ServiceHooks* hooks = HooksOf(serviceId);
    if (!hooks) ServiceHooks::ThrowUnknown(resp);
    hooks->InvokeHook(messageId, resp, onMismatch);
}

}  // namespace Protocol
