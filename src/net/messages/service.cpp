#include "net/messages/service.h"

#include <algorithm>
#include <stdexcept>

namespace Protocol {

std::unique_ptr<IRequest> Service::NewRequest(std::uint8_t messageID) const {
    const auto row = std::ranges::find(rows, messageID, &Row::messageID);
    if (row == rows.end() || !row->newRequest) throw std::out_of_range("Unknown Message ID");
    return row->newRequest();
}

std::unique_ptr<IResponse> Service::NewResponse(std::uint8_t messageID) const {
    const auto row = std::ranges::find(rows, messageID, &Row::messageID);
    if (row == rows.end()) throw std::out_of_range("Unknown Message ID");
    return row->newResponse();
}

}  // namespace Protocol
