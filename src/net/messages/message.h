// The messages between the client and the servers behind the gateway. They are declared once, in
// schema/messages, and everything else about them is written by the build: for the shop,
//
//   gameserver/shop.pb.h   the message classes: Shop::OpenGiftReq, Shop::OpenGiftRsp, ...
//   gameserver/shop.h      Shop::ProtoShop, through which they are sent; light to include
//
// Accessors carry the schema's names in lower case, with an underscore behind a word of C++: field
// `adToken` is adtoken(), `new` is new_(). Texts that arrive are declared as bytes, which is the
// same on the wire, so that one bad letter in a player's name does not cost a whole message.
//
// This header is for whoever handles messages of any class. Connections, and which request waits
// for which answer, are the matter of the network client.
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
// How a request ended; everything but Code::SUCCESS is a refusal.
using Code = CommonProtocol::Commonerror::Code;

class IMessage {
  public:
    virtual ~IMessage() = default;

    virtual std::uint8_t ServiceID() const = 0;
    virtual std::uint8_t MessageID() const = 0;
    // What a request and its answer have in common, and no other message.
    std::int16_t Identity() const {
        return static_cast<std::int16_t>(ServiceID() * 256 + MessageID());
    }

    virtual google::protobuf::Message& Body() = 0;
    const google::protobuf::Message& Body() const { return const_cast<IMessage*>(this)->Body(); }

    // Its class, as in "LoginReq", and its content for the log, without secrets.
    std::string Name() const;
    std::string ToString() const;
};

template <class M>
class RequestOf;
template <class M>
class ResponseOf;

// An answer or a push.
class IResponse : public IMessage {
  public:
    bool IsNotify() const { return MessageID() >= 128; }
    virtual ::Code Code() const = 0;

    // The message inside; std::bad_cast when it is of another class.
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
    // Whether that is an object of the class that answers this one.
    virtual bool IsAnsweredBy(const IResponse& response) const = 0;

    template <class M>
    const M& As() const {
        return dynamic_cast<const RequestOf<M>&>(*this).message;
    }
};

// Makes the messages that arrive. An unknown number is an exception, std::out_of_range.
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
