// The base of the generated hooks. Hooks are functions that are called for every response and every
// notification of the server, in addition to the handlers that callers pass to their requests. Each
// service has a class with an empty virtual function for each message. Derived classes override the
// functions that they need.
#pragma once

#include "net/messages/message.h"

namespace Protocol {

// What InvokeHook() does if a message has another class than the hook's parameter.
enum class ClassMismatch { Throws, IsSkipped };

class ServiceHooks {
  public:
    virtual ~ServiceHooks() = default;

    virtual void InvokeHook(std::uint8_t messageId, const IRequest& req, const IResponse& resp,
                            ClassMismatch onMismatch) = 0;
    virtual void InvokeHook(std::uint8_t messageId, const IResponse& resp,
                            ClassMismatch onMismatch) = 0;

    [[noreturn]] static void ThrowUnknown(const IResponse& resp);

  protected:
    template <class Hooks, class Request, class Response>
    static void Call(Hooks& hooks, void (Hooks::*hook)(const Request&, const Response&),
                     const IRequest& req, const IResponse& resp, ClassMismatch onMismatch) {
        if (onMismatch == ClassMismatch::IsSkipped &&
            !(Is<RequestOf<Request>>(req) && Is<ResponseOf<Response>>(resp)))
            return;
        (hooks.*hook)(req.As<Request>(), resp.As<Response>());
    }
    template <class Hooks, class Notification>
    static void Call(Hooks& hooks, void (Hooks::*hook)(const Notification&), const IResponse& resp,
                     ClassMismatch onMismatch) {
        if (onMismatch == ClassMismatch::IsSkipped && !Is<ResponseOf<Notification>>(resp)) return;
        (hooks.*hook)(resp.As<Notification>());
    }

  private:
    template <class Class>
    static bool Is(const IMessage& message) {
        return dynamic_cast<const Class*>(&message);
    }
};

// The hooks of all services of a server.
class HookTable {
  public:
    virtual ~HookTable() = default;

    void InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IRequest& req,
                    const IResponse& resp, ClassMismatch onMismatch = ClassMismatch::Throws);
    void InvokeHook(std::uint8_t serviceId, std::uint8_t messageId, const IResponse& resp,
                    ClassMismatch onMismatch = ClassMismatch::Throws);

  protected:
    // Returns null if no service has this number.
    virtual ServiceHooks* HooksOf(std::uint8_t serviceId) = 0;
};

}  // namespace Protocol
