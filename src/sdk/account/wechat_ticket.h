// Lets a player log in by scanning a picture with WeChat: the device's side asks for a ticket of
// the maker's, which goes back to it signed.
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

// Answers until the owner ends.
void AnswerTicketRequests(const engine::Owner& owner);

std::string SignTicket(const std::string& appId, const std::string& nonce,
                       const std::string& ticket, std::int64_t timestamp);

}  // namespace sdk
