// The base of the generated stubs. A stub has a function for each request of a service. There are
// three ways to send a request:
//
//   proto.Shop().OpenGift(GetLife(), [this](const Shop::OpenGiftRsp& response) { ... });
//   const auto result = co_await proto.Shop().OpenGiftAsync();
//   proto.Shop().OpenGift().Send(...);  // OpenGift() returns an object that can be sent later
#pragma once

#include <functional>

#include "engine/tasks/task.h"
#include "net/messages/service.h"

namespace Protocol {

inline constexpr const char* TimedOut = "The operation has timed out.";

// The result of a request that was sent with co_await. IsSuccess only means that there is a
// response. Its code can still be an error.
template <class T>
struct AsyncResult {
    static AsyncResult Success(T result) { return {true, std::move(result), {}}; }
    static AsyncResult Failure(std::string error) { return {false, {}, std::move(error)}; }

    bool IsSuccess = false;
    T Result{};
    std::string Error;
};

template <class Response>
class Call;

class IProto : public IProtocol {
  public:
    using ResponsePtr = std::shared_ptr<IResponse>;

    template <class Request>
    Call<typename Request::Response> Prepare(Request request) {
        return {*this, std::make_shared<RequestOf<Request>>(std::move(request))};
    }
    // Sends a request and calls the handler with the response, unless the owner has ended by then.
    // Returns false, without sending it, if another request of the same class is still pending.
    template <class Request>
    bool Send(Request request, const engine::Life& owner,
              std::function<void(const typename Request::Response&)> handler) {
        return Prepare(std::move(request)).Send(owner, std::move(handler));
    }
    template <class Request>
    engine::Task<AsyncResult<typename Request::Response>> SendAsync(Request request) {
        return Unpack<typename Request::Response>(
            SendRequestAsync(std::make_shared<RequestOf<Request>>(std::move(request))));
    }

    std::unique_ptr<IRequest> NewRequest(std::uint8_t serviceID,
                                         std::uint8_t messageID) const override;
    std::unique_ptr<IResponse> NewResponse(std::uint8_t serviceID,
                                           std::uint8_t messageID) const override;

  protected:
    // Send a request and pass on its response.
    virtual bool SendRequest(std::shared_ptr<IRequest> request,
                             std::function<void(const ResponsePtr&)> handler) = 0;
    virtual engine::Task<AsyncResult<ResponsePtr>> SendRequestAsync(
        std::shared_ptr<IRequest> request) = 0;

    virtual Services AllServices() const = 0;

  private:
    template <class Response>
    friend class Call;

    template <class Response>
    static engine::Task<AsyncResult<Response>> Unpack(
        engine::Task<AsyncResult<ResponsePtr>> waiting) {
        auto response = co_await waiting;
        if (!response.IsSuccess)
            co_return AsyncResult<Response>::Failure(std::move(response.Error));
        co_return AsyncResult<Response>::Success(
            std::move(response.Result->template As<Response>()));
    }
};

// A request that was created but not sent yet. Functions can take it as a parameter and send it,
// whatever the request is.
template <class Response>
class Call {
  public:
    Call(IProto& proto, std::shared_ptr<IRequest> request)
        : proto_(proto), request_(std::move(request)) {}

    bool Send(const engine::Life& owner, std::function<void(const Response&)> handler) const {
        return proto_.SendRequest(
            request_, [owner, handler = std::move(handler)](const IProto::ResponsePtr& response) {
                if (handler && !owner.Ended())
                    handler(std::as_const(*response).template As<Response>());
            });
    }

  private:
    IProto& proto_;
    std::shared_ptr<IRequest> request_;
};

// Base class of the generated stubs.
class Stub {
  public:
    Stub(const Service& service, IProto& proto) : service(service), proto(proto) {}

    std::unique_ptr<IRequest> NewRequest(std::uint8_t messageID) const {
        return service.NewRequest(messageID);
    }
    std::unique_ptr<IResponse> NewResponse(std::uint8_t messageID) const {
        return service.NewResponse(messageID);
    }

    const Service& service;

  protected:
    IProto& proto;
};

}  // namespace Protocol
