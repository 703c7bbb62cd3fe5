/*
 * Finds services and their messages by number and creates empty messages with the functions in the
 * rows. Unknown numbers throw, so callers never get null.
 */
#include "net/messages/service.h"

#include <algorithm>
#include <stdexcept>

namespace Protocol {

std::unique_ptr<IRequest> Service::NewRequest(std::uint8_t messageID) const {
    const auto row = std::ranges::find(rows, messageID, &Row::messageID);
    // A notification has a row but no function for a request, so its number counts as unknown
    // here.
    if (row == rows.end() || !row->newRequest) throw std::out_of_range("Unknown Message ID");
    return row->newRequest();
}

std::unique_ptr<IResponse> Service::NewResponse(std::uint8_t messageID) const {
    const auto row = std::ranges::find(rows, messageID, &Row::messageID);
    if (row == rows.end()) throw std::out_of_range("Unknown Message ID");
    return row->newResponse();
}

const Service& Find(Services services, std::uint8_t serviceID) {
    const auto found = std::ranges::find(services, serviceID, &Service::number);
    if (found == services.end()) throw std::out_of_range("Unknown Service ID");
    return **found;
}

}  // namespace Protocol
