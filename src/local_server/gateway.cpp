#include "local_server/gateway.h"

#include <boost/endian/conversion.hpp>

namespace server {
namespace {

constexpr std::uint32_t MaxLength = 1 << 20;

std::uint32_t Number(std::string_view bytes) {
    return boost::endian::load_little_u32(reinterpret_cast<const unsigned char*>(bytes.data()));
}
std::string Bytes(std::uint32_t number) {
    unsigned char bytes[4];
    boost::endian::store_little_u32(bytes, number);
    return {bytes, bytes + 4};
}

}  // namespace

Gateway::~Gateway() {
    for (const auto& [id, connection] : connections_) game_.Disconnect(connection);
}

bool Gateway::Receive(std::string_view bytes) {
    received_ += bytes;
    std::string_view rest = received_;
    while (rest.size() >= 8) {
        const std::uint32_t length = Number(rest);
        if (length < 5 || length > MaxLength) return false;
        if (rest.size() < 4 + std::size_t{length}) break;
        if (!Handle(Number(rest.substr(4)), rest.substr(8, length - 4))) return false;
        rest.remove_prefix(4 + length);
    }
    received_.erase(0, received_.size() - rest.size());
    return true;
}

bool Gateway::Handle(std::uint32_t id, std::string_view body) {
    if (id == 0) return HandleCommand(body);
    const auto found = connections_.find(id);
    if (found != connections_.end()) return game_.Receive(found->second, body);
    SendFrame(0, '\4' + Bytes(id));
    return true;
}

bool Gateway::HandleCommand(std::string_view body) {
    const char command = body.front();
    if (command == 5) {
        if (game_.faults.silent) return true;
        SendFrame(0, "\5");
        game_.OnPing();
        return true;
    }
    if ((command != 0 && command != 4) || body.size() != 5) return false;
    const std::uint32_t number = Number(body.substr(1));
    if (command == 4) {
        const auto found = connections_.find(number);
        // The client has closed the connection before the server accepted it.
        if (found == connections_.end()) return true;
        game_.Disconnect(found->second);
        connections_.erase(found);
    } else if (number != gameId_ || game_.faults.refuse) {
        SendFrame(0, '\3' + Bytes(number));
    } else {
        const std::uint32_t id = ++lastId_;
        connections_.try_emplace(id, *this, id);
        SendFrame(0, '\1' + Bytes(id) + Bytes(number));
    }
    return true;
}

void Gateway::SendFrame(std::uint32_t connection, std::string body) {
    const std::string& invalidPart = game_.faults.invalidPart;
    if (connection != 0 && invalidPart == "identity") body = {'\x2', '\x1'};
    if (connection != 0 && invalidPart == "body") body = body.substr(0, 2) + "\x0a\x7f";
    const auto length = static_cast<std::uint32_t>(body.size() + 4);
    const bool hasLength = connection == 0 || invalidPart != "length";
    for (int i = connection == 0 ? 0 : -game_.faults.repeat; i <= 0; ++i)
        send_(Bytes(hasLength ? length : 2) + Bytes(connection) + body);
}

}  // namespace server
