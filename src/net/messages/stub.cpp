/*
 * Creates messages from a service number and a message number: Find() picks the service, which
 * then creates the request or response.
 */
#include "net/messages/stub.h"

namespace Protocol {

std::unique_ptr<IRequest> IProto::NewRequest(std::uint8_t serviceID, std::uint8_t messageID) const {
    return Find(AllServices(), serviceID).NewRequest(messageID);
}

std::unique_ptr<IResponse> IProto::NewResponse(std::uint8_t serviceID,
                                               std::uint8_t messageID) const {
    return Find(AllServices(), serviceID).NewResponse(messageID);
}

}  // namespace Protocol
