// What the stubs stand on. The RPC root implements IProto; each stub turns a call into a request
// and sends it there:
//
//   proto.Shop().OpenGift(GetLife(), [this](const Shop::OpenGiftRsp& answer) { ... });
//   const auto answer = co_await proto.Shop().OpenGiftAsync();
//   proto.Shop().OpenGift().Send(...);  // a request as a value
#pragma once

#include <functional>

#include "engine/tasks/task.h"
#include "net/messages/service.h"

namespace Protocol {

inline constexpr const char* TimedOut = "The operation has timed out.";

// How an awaited request ended. That an answer came says nothing of its code.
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
    using Answer = std::shared_ptr<IResponse>;

    template <class Request>
    Call<typename Request::Response> Prepare(Request request) {
        return {*this, std::make_shared<RequestOf<Request>>(std::move(request))};
    }
    // The handler hears the answer, unless its owner has ended by then. False when another of its
    // kind is under way: then nobody will answer this one.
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
    // The answer is of the class that the request asks for.
    virtual bool SendRequest(std::shared_ptr<IRequest> request,
                             std::function<void(const Answer&)> handler) = 0;
    virtual engine::Task<AsyncResult<Answer>> SendRequestAsync(
        std::shared_ptr<IRequest> request) = 0;

    virtual Services AllServices() const = 0;

  private:
    template <class Response>
    friend class Call;

    template <class Response>
    static engine::Task<AsyncResult<Response>> Unpack(engine::Task<AsyncResult<Answer>> waiting) {
        auto answer = co_await waiting;
        if (!answer.IsSuccess) co_return AsyncResult<Response>::Failure(std::move(answer.Error));
        co_return AsyncResult<Response>::Success(std::move(answer.Result->template As<Response>()));
    }
};

// A request that is ready to go: for who sends requests of all kinds alike.
template <class Response>
class Call {
  public:
    Call(IProto& proto, std::shared_ptr<IRequest> request)
        : proto_(proto), request_(std::move(request)) {}

    bool Send(const engine::Life& owner, std::function<void(const Response&)> handler) const {
        return proto_.SendRequest(
            request_, [owner, handler = std::move(handler)](const IProto::Answer& answer) {
                if (handler && !owner.Ended())
                    handler(std::as_const(*answer).template As<Response>());
            });
    }

  private:
    IProto& proto_;
    std::shared_ptr<IRequest> request_;
};

// The base of the generated stubs.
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
