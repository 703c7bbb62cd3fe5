#include "net/messages/stub.h"

#include <algorithm>
#include <stdexcept>

namespace Protocol {
namespace {

const Service& Find(Services services, std::uint8_t serviceID) {
    const auto found = std::ranges::find(services, serviceID, &Service::number);
    if (found == services.end()) throw std::out_of_range("Unknown Service ID");
    return **found;
}

}  // namespace

std::unique_ptr<IRequest> IProto::NewRequest(std::uint8_t serviceID, std::uint8_t messageID) const {
    return Find(AllServices(), serviceID).NewRequest(messageID);
}

std::unique_ptr<IResponse> IProto::NewResponse(std::uint8_t serviceID,
                                               std::uint8_t messageID) const {
    return Find(AllServices(), serviceID).NewResponse(messageID);
}

}  // namespace Protocol
