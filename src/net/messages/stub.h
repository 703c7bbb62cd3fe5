// What the stubs stand on. The RPC root implements IProto; each stub turns a call into a request
// and sends it there:
//
//   proto.Shop().OpenGift(GetLife(), [this](const Shop::OpenGiftRsp& answer) { ... });
//   const auto answer = co_await proto.Shop().OpenGiftAsync();
#pragma once

#include <functional>

#include "engine/tasks/task.h"
#include "net/messages/service.h"

namespace Protocol {

// How an awaited request ended. That an answer came says nothing of its code.
template <class T>
struct AsyncResult {
    static AsyncResult Success(T result) { return {true, std::move(result), {}}; }
    static AsyncResult Failure(std::string error) { return {false, {}, std::move(error)}; }

    bool IsSuccess = false;
    T Result{};
    std::string Error;
};

class IProto : public IProtocol {
  public:
    using Answer = std::shared_ptr<IResponse>;

    // The handler hears the answer, unless its owner has ended by then.
    template <class Request>
    void Send(Request request, const engine::Life& owner,
              std::function<void(const typename Request::Response&)> handler) {
        SendRequest(
            std::make_shared<RequestOf<Request>>(std::move(request)),
            [owner, handler = std::move(handler)](const Answer& answer) {
                if (handler && !owner.Ended())
                    handler(std::as_const(*answer).template As<typename Request::Response>());
            });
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
    virtual void SendRequest(std::shared_ptr<IRequest> request,
                             std::function<void(const Answer&)> handler) = 0;
    virtual engine::Task<AsyncResult<Answer>> SendRequestAsync(
        std::shared_ptr<IRequest> request) = 0;

    virtual Services AllServices() const = 0;

  private:
    template <class Response>
    static engine::Task<AsyncResult<Response>> Unpack(engine::Task<AsyncResult<Answer>> waiting) {
        auto answer = co_await waiting;
        if (!answer.IsSuccess) co_return AsyncResult<Response>::Failure(std::move(answer.Error));
        co_return AsyncResult<Response>::Success(std::move(answer.Result->template As<Response>()));
    }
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
