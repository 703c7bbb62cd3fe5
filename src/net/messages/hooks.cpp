#include "net/messages/hooks.h"

#include <stdexcept>

namespace Protocol {

void ServiceHooks::ThrowUnknown(const IResponse& resp) {
    throw std::out_of_range("Unknown Message ID: " + resp.ToString());
}

void HookTable::InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IRequest& req,
                           const IResponse& resp, OtherClass other) {
    ServiceHooks* hooks = HooksOf(serviceId);
    if (!hooks) ServiceHooks::ThrowUnknown(resp);
    hooks->InvokeHook(messageId, req, resp, other);
}

void HookTable::InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IResponse& resp,
                           OtherClass other) {
    ServiceHooks* hooks = HooksOf(serviceId);
    if (!hooks) ServiceHooks::ThrowUnknown(resp);
    hooks->InvokeHook(messageId, resp, other);
}

}  // namespace Protocol
