// Describes a service of a server, such as the shop: its number, its name, and how to create its
// messages. The generated stubs contain these descriptions.
#pragma once

#include <span>

#include "net/messages/message.h"

namespace Protocol {

class Service {
  public:
    struct Row {
        std::uint8_t messageID;
        std::unique_ptr<IRequest> (*newRequest)();  // null for a notification
        std::unique_ptr<IResponse> (*newResponse)();
    };

    // Creates the description of a service from the classes of its requests and notifications.
    template <class... Messages>
    static constexpr Service Of(std::uint8_t number, const char* name) {
        return {number, name, rowsOf<Messages...>};
    }

    std::unique_ptr<IRequest> NewRequest(std::uint8_t messageID) const;
    std::unique_ptr<IResponse> NewResponse(std::uint8_t messageID) const;

    std::uint8_t number;
    const char* name;
    std::span<const Row> rows;

  private:
    template <class M>
    static constexpr Row RowOf() {
        if constexpr (M::IsNotify())
            return {M::MessageID(), nullptr, New<IResponse, ResponseOf<M>>};
        else
            return {M::MessageID(), New<IRequest, RequestOf<M>>,
                    New<IResponse, ResponseOf<typename M::Response>>};
    }
    template <class Interface, class Class>
    static std::unique_ptr<Interface> New() {
        return std::make_unique<Class>();
    }
    template <class... Messages>
    static constexpr Row rowsOf[] = {RowOf<Messages>()...};
};

// All services of a server, sorted by number.
using Services = std::span<const Service* const>;

const Service& Find(Services services, std::uint8_t serviceID);

}  // namespace Protocol
