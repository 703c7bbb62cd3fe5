// Login by scanning a QR code with WeChat. To show the code, the native class of WeChat needs a
// ticket from the account service. The SDK fetches the ticket, signs it and returns the signature.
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

// Starts to handle the ticket requests of the native class, until the owner ends.
void HandleTicketRequests(const engine::Owner& owner);

std::string SignTicket(const std::string& appId, const std::string& nonce,
                       const std::string& ticket, std::int64_t timestamp);

}  // namespace sdk
