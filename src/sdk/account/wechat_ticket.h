// Lets players log in by scanning a QR code with WeChat. The native class requests a ticket; the
// SDK fetches it from the account service and returns its signature.
#pragma once

#include <cstdint>
#include <string>

#include "engine/files/record_names.h"
#include "engine/tasks/life.h"

namespace sdk {

struct WeChatTicket {
    std::string Ticket;  // secret
};
RECORD_NAMES(WeChatTicket, (Ticket, "ticket"))

// Handles the requests until the owner ends.
void HandleTicketRequests(const engine::Owner& owner);

std::string SignTicket(const std::string& appId, const std::string& nonce,
                       const std::string& ticket, std::int64_t timestamp);

}  // namespace sdk
