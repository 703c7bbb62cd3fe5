// The messages between the client and the servers behind the gateway. They are defined in
// schema/messages, and the build generates their code. For the shop, this is:
//
//   gameserver/shop.pb.h   the message classes: Shop::OpenGiftReq, Shop::OpenGiftRsp, ...
//   gameserver/shop.h      Shop::ProtoShop, which sends them; quick to include
//
// Accessors have the names of the schema in lower case, with an underscore after C++ keywords:
// field `adToken` is adtoken(), `new` is new_(). Strings from the server are declared as bytes,
// which have the same encoding. Otherwise, one invalid character in a player's name would make a
// message unreadable.
//
// This header is for code that handles messages of any class. For connections and pending requests,
// see network_system.h.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>

namespace google::protobuf {
class Message;
}
namespace CommonProtocol::Commonerror {
enum Code : int;
}
// The result of a request. Every code except Code::SUCCESS is an error.
using Code = CommonProtocol::Commonerror::Code;

class IMessage {
  public:
    virtual ~IMessage() = default;

    virtual std::uint8_t ServiceID() const = 0;
    virtual std::uint8_t MessageID() const = 0;
    // Returns a number that only a request and its response have in common.
    std::int16_t Identity() const {
        return static_cast<std::int16_t>(ServiceID() * 256 + MessageID());
    }

    virtual google::protobuf::Message& Body() = 0;
    const google::protobuf::Message& Body() const { return const_cast<IMessage*>(this)->Body(); }

    // Return the class name, such as "LoginReq", and the content for the log, without secrets.
    std::string Name() const;
    std::string ToString() const;
};

template <class M>
class RequestOf;
template <class M>
class ResponseOf;

// A response or a notification.
class IResponse : public IMessage {
  public:
    bool IsNotify() const { return MessageID() >= 128; }
    virtual ::Code Code() const = 0;

    // Returns the message inside. Throws std::bad_cast if it has another class.
    template <class M>
    M& As() {
        return dynamic_cast<ResponseOf<M>&>(*this).message;
    }
    template <class M>
    const M& As() const {
        return dynamic_cast<const ResponseOf<M>&>(*this).message;
    }
};

class IRequest : public IMessage {
  public:
    virtual std::int32_t ReqId() const = 0;
    virtual void SetReqId(std::int32_t id) = 0;
    // Returns whether the response has the class that belongs to this request.
    virtual bool IsAnsweredBy(const IResponse& response) const = 0;

    template <class M>
    const M& As() const {
        return dynamic_cast<const RequestOf<M>&>(*this).message;
    }
};

// Creates empty messages for received data. Throws std::out_of_range for unknown numbers.
class IProtocol {
  public:
    virtual ~IProtocol() = default;

    virtual std::unique_ptr<IRequest> NewRequest(std::uint8_t serviceID,
                                                 std::uint8_t messageID) const = 0;
    virtual std::unique_ptr<IResponse> NewResponse(std::uint8_t serviceID,
                                                   std::uint8_t messageID) const = 0;
};

namespace detail {

template <class M, class Interface>
class MessageOf : public Interface {
  public:
    MessageOf() = default;
    explicit MessageOf(M message) : message(std::move(message)) {}

    std::uint8_t ServiceID() const final { return M::ServiceID(); }
    std::uint8_t MessageID() const final { return M::MessageID(); }
    google::protobuf::Message& Body() final { return message; }

    M message;
};

}  // namespace detail

template <class M>
class ResponseOf final : public detail::MessageOf<M, IResponse> {
  public:
    using detail::MessageOf<M, IResponse>::MessageOf;

    ::Code Code() const override { return this->message.code(); }
};

template <class M>
class RequestOf final : public detail::MessageOf<M, IRequest> {
  public:
    using detail::MessageOf<M, IRequest>::MessageOf;

    std::int32_t ReqId() const override { return this->message.reqid(); }
    void SetReqId(std::int32_t id) override { this->message.set_reqid(id); }
    bool IsAnsweredBy(const IResponse& response) const override {
        return dynamic_cast<const ResponseOf<typename M::Response>*>(&response);
    }
};
