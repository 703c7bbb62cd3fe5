// The messages between the client and its servers. They are defined in schema/messages, and the
// build generates their code. For the shop, it generates:
//
//   gameserver/shop.pb.h   the message classes: Shop::OpenGiftReq, Shop::OpenGiftRsp, ...
//   gameserver/shop.h      the class Shop::ProtoShop, which sends them
//
// Functions for the fields have the field's name in lower case: adtoken() for `adToken`. C++
// keywords get an underscore: new_() for `new`. In the schema, strings from the server have the
// type `bytes`. With the type `string`, one invalid character in a player's name would make the
// message unreadable.
//
// This header contains base classes, for code that handles messages of any class. To send requests,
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
    // Returns a number for the class of this message. A request and its response have the same one.
    std::int16_t Identity() const {
        return static_cast<std::int16_t>(ServiceID() * 256 + MessageID());
    }

    virtual google::protobuf::Message& Body() = 0;
    const google::protobuf::Message& Body() const { return const_cast<IMessage*>(this)->Body(); }

    // Returns the name of the class, such as "LoginReq".
    std::string Name() const;
    // Returns the content as JSON for the log, without secrets.
    std::string ToString() const;
};

template <class M>
class RequestOf;
template <class M>
class ResponseOf;

// A message from the server: a response, or a notification, which answers no request.
class IResponse : public IMessage {
  public:
    bool IsNotify() const { return MessageID() >= 128; }
    virtual ::Code Code() const = 0;

    // Returns the message as its generated class M. Throws std::bad_cast if it has another class.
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

    template <class M>
    const M& As() const {
        return dynamic_cast<const RequestOf<M>&>(*this).message;
    }
};

// Creates an empty message of the right class for received data. The data begins with the numbers
// of its service and its message. Throws std::out_of_range for unknown numbers.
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
};
