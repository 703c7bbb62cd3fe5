/*
 * Converts protobuf messages between JSON and hexadecimal bytes, and lists the messages of the
 * game server and the rank server. Run() picks the action from the first word. Encoding and
 * decoding both get an empty message from New() by its name, fill it from one format and print it
 * in the other. Results go to the standard output and errors to stderr, so the output can be
 * passed on to other programs.
 */
#include <fmt/format.h>
#include <google/protobuf/message.h>

#include <memory>

#include "command.h"
#include "gameserver/services.h"
#include "net/messages/json.h"
#include "net/messages/message_lookup.h"
#include "net/messages/wire.h"
#include "options.h"
#include "rankserver/services.h"

using google::protobuf::Message;

namespace {

constexpr const char* MessagesUsage = R"(./dev messages encode OpenBoxReq '{"boxId":2}'
./dev messages decode OpenBoxReq 10 04
./dev messages list
)";

// Creates a message only if the name is unambiguous. Otherwise it prints the reason, with the full
// names to choose from if there are several, and returns null, so callers just return 1. The
// caller owns the new message.
std::unique_ptr<Message> New(const std::string& name) {
    const auto found = FindMessages(name);
    if (found.size() == 1) return std::unique_ptr<Message>(found.front()->New());
    if (found.empty())
        fmt::print(stderr, "There is no message {}.\n", name);
    else
        fmt::print(stderr, "Several messages are called {}:\n", name);
    for (const Message* message : found)
        fmt::print(stderr, "  {}\n", message->GetDescriptor()->full_name());
    return nullptr;
}

int EncodeMessage(const std::string& name, const std::string& json) {
    const auto message = New(name);
    if (!message) return 1;
    if (const std::string error = FromJson(json, *message); !error.empty()) {
        fmt::print(stderr, "{}: {}\n", name, error);
        return 1;
    }
    const char* separator = "";
    // The bytes must be unsigned: a negative char would be printed with a minus sign instead of as
    // two digits such as FF.
    for (const unsigned char byte : Encode(*message)) {
        fmt::print("{}{:02X}", separator, byte);
        separator = " ";
    }
    fmt::print("\n");
    return 0;
}

// Prints the message that these hexadecimal digits encode. They must not contain spaces.
int DecodeMessage(const std::string& name, const std::string& digits) {
    const auto message = New(name);
    if (!message) return 1;
    std::string bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2) {
        const std::string pair = digits.substr(i, 2);
        // With an odd number of digits, the last pair has only one character and is rejected here.
        // Checking both characters first also means that std::stoi cannot throw. For example,
        // "1004" gives the bytes 16 and 4.
        if (pair.size() < 2 || pair.find_first_not_of("0123456789abcdefABCDEF") != pair.npos) {
            fmt::print(stderr, "\"{}\" is not a hexadecimal byte.\n", pair);
            return 1;
        }
        bytes += static_cast<char>(std::stoi(pair, nullptr, 16));
    }
    if (!Decode(bytes, *message)) {
        fmt::print(stderr, "These bytes are not a valid {}.\n", name);
        return 1;
    }
    fmt::print("{}\n", ToJson(*message));
    return 0;
}

// Prints the numbers of the response in each row. A row without a request is a message that the
// server sends by itself, so only its type is shown, without an arrow.
int List() {
    for (const Protocol::Services services :
         {Protocol::Stubs::SERVICES, RankProtocol::Stubs::SERVICES}) {
        for (const Protocol::Service* service : services) {
            for (const auto& row : service->rows) {
                const auto response = row.newResponse();
                fmt::print("{:5}  {:3} {:3}  {}{}\n", response->Identity(), response->ServiceID(),
                           response->MessageID(),
                           row.newRequest ? row.newRequest()->Body().GetTypeName() + " -> " : "",
                           row.newRequest ? response->Name() : response->Body().GetTypeName());
            }
        }
    }
    return 0;
}

int Run(const std::vector<std::string>& arguments) {
    std::vector<std::string> words;
    if (const std::string error = dev::ReadOptions(arguments, {}, &words); !error.empty())
        return dev::PrintUsage(error, MessagesUsage);
    const std::string action = words.empty() ? "" : words[0];
    if (action == "list" && words.size() == 1) return List();
    // Without JSON, an empty object is encoded, which leaves all fields unset.
    if (action == "encode" && words.size() <= 3 && words.size() >= 2)
        return EncodeMessage(words[1], words.size() == 3 ? words[2] : "{}");
    if (action == "decode" && words.size() >= 2) {
        std::string digits;
        // Accepts the bytes as separate words, as one quoted word or without spaces: 10 04, "10
        // 04" and 1004 all become "1004", as DecodeMessage requires.
        for (std::size_t i = 2; i < words.size(); ++i) digits += words[i];
        std::erase(digits, ' ');
        return DecodeMessage(words[1], digits);
    }
    return dev::PrintUsage("", MessagesUsage);
}

DEV_COMMAND("messages",
            "list | encode NAME JSON | decode NAME BYTES: converts messages of the servers", Run);

}  // namespace
