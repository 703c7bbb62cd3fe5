/*
 * Splits a URL target into version, path and query values, and offers the request to a list of
 * services, in the order of their addition, until one returns a response. The constructor adds the
 * first two, the signed paths and the JSON files, so a service added later sees only what these
 * leave unanswered. Targets without a version are looked up as web pages. Collected events share a
 * set of ids, a file and a log callback without a lock, so calls that collect must not overlap.
 */
#include "local_server/sdk_services.h"

#include <fmt/format.h>
#include <openssl/crypto.h>

#include <boost/algorithm/string/predicate.hpp>
#include <nlohmann/json.hpp>

#include "engine/files/digest.h"
#include "engine/files/files.h"

using Json = nlohmann::ordered_json;

namespace server {
namespace {

// Turns an escape such as "%2F" into its byte, here '/'. A percent sign without two characters
// after it stays as it is: "100%" remains "100%".
std::string Decoded(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned byte = 0;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::sscanf(std::string(text.substr(i + 1, 2)).c_str(), "%2x", &byte) == 1) {
            decoded += static_cast<char>(byte);
            i += 2;
        } else {
            decoded += text[i];
        }
    }
    return decoded;
}

// Splits before decoding, so that an escaped '&' or '=' stays part of its name or value. "a=1&b"
// gives "1" for a and an empty string for b. The last value of a repeated name wins.
std::map<std::string, std::string> ReadQuery(std::string_view query) {
    std::map<std::string, std::string> values;
    while (!query.empty()) {
        const std::string_view pair = query.substr(0, query.find('&'));
        const std::size_t equals = std::min(pair.find('='), pair.size());
        values[Decoded(pair.substr(0, equals))] =
            Decoded(pair.substr(std::min(equals + 1, pair.size())));
        query.remove_prefix(std::min(pair.size() + 1, query.size()));
    }
    return values;
}

}  // namespace

std::string HttpRequest::Bearer() const {
    const std::string value = Header("authorization");
    return value.starts_with("Bearer ") ? value.substr(7) : "";
}

HttpResponse Refuse(int status, int code, const std::string& message) {
    return {status, Json{{"code", code}, {"message", message}}.dump()};
}

SdkServices::SdkServices(std::string contentFolder, const std::string& eventsFile,
                         std::function<void(const std::string&)> log)
    : folder_(std::move(contentFolder)), log_(std::move(log)) {
    // If nothing is read, keys_ stays empty and IsSigned() accepts no request. Text that is not
    // valid JSON makes the constructor throw.
    const std::string keys = engine::ReadFile(folder_ + "/keys.json").value;
    if (!keys.empty()) keys_ = Json::parse(keys).get<std::map<std::string, std::string>>();
    if (!eventsFile.empty()) events_.open(eventsFile, std::ios::trunc);
    // The services keep `this`, so in a copy they would still act on the old object. The pointer
    // is not const, which lets Collect() change seen_ and events_ although Answer() is const.
    Add([this](const HttpRequest& request) -> std::optional<HttpResponse> {
        const bool isForExperiments = request.path == "/abtest/client/experiments";
        if (!isForExperiments && request.path != "/collect") return {};
        if (!IsSigned(request)) return Refuse(403, 403, "the signature is wrong");
        return isForExperiments ? Text(request.path, ".json") : Collect(request);
    });
    Add([this](const HttpRequest& request) { return Text(request.path, ".json"); });
}

std::optional<HttpResponse> SdkServices::Answer(HttpRequest request,
                                                const std::string& target) const {
    std::string_view path = target;
    const std::size_t query = std::min(path.find('?'), path.size());
    request.query = ReadQuery(path.substr(std::min(query + 1, path.size())));
    path = path.substr(0, query);
    if (path.starts_with("/api/")) path.remove_prefix(4);
    // The size is checked before path[3] is read. "/v1/collect" gives version "v1" and path
    // "/collect", but "/v10/collect" has '0' at index 3 and goes to Page().
    if (path.size() < 4 || !path.starts_with("/v") || path[3] != '/') return Page(target);
    request.version = path.substr(1, 2);
    request.path = path.substr(3);
    for (const Service& service : services_)
        if (std::optional<HttpResponse> response = service(request)) return response;
    return {};
}

std::optional<HttpResponse> SdkServices::Page(std::string_view target) const {
    target = target.substr(0, target.find('?'));
    if (target.ends_with(".html")) target.remove_suffix(5);
    return Text(target, ".html");
}

std::optional<HttpResponse> SdkServices::Text(std::string_view path,
                                              const std::string& ending) const {
    // A path with a dot, digit or capital letter ends here, before a file is read. Like an empty
    // file, it counts as no answer, so Answer() tries the next service.
    if (path.find_first_not_of("abcdefghijklmnopqrstuvwxyz_/") != path.npos) return {};
    std::string text = engine::ReadFile(folder_ + std::string(path) + ending).value;
    if (text.empty()) return {};
    return HttpResponse{.body = std::move(text),
                        .type = ending == ".json" ? "application/json" : "text/html"};
}

// Checks the signature of method, path, key id, nonce, timestamp and body.
bool SdkServices::IsSigned(const HttpRequest& request) const {
    const auto key = keys_.find(request.Header("x-accesskeyid"));
    if (key == keys_.end()) return false;
    // Answer() has split the path, so the signed form is rebuilt without the query: "/v1/collect",
    // but "/api/v1/abtest/client/experiments".
    const std::string path =
        (request.path == "/collect" ? "/" : "/api/") + request.version + request.path;
    const std::string expected = engine::ToBase64(engine::HmacSha256(
        key->second, request.method + path + key->first + request.Header("x-nonce") +
                         request.Header("x-timestamp") + request.body));
    const std::string given = request.Header("x-signature");
    // The sizes must match first, because CRYPTO_memcmp reads the same number of bytes from both.
    // Its duration does not depend on where they differ.
    return given.size() == expected.size() &&
           CRYPTO_memcmp(given.data(), expected.data(), given.size()) == 0;
}

HttpResponse SdkServices::Collect(const HttpRequest& request) {
    // Doesn't throw: invalid JSON gives a discarded value, which is not an object and is refused
    // below.
    const Json batch = Json::parse(request.body, nullptr, false);
    if (!batch.is_object() || !batch.contains("messages") || !batch["messages"].is_array())
        return Refuse(400, 400, "the body has no list \"messages\"");
    for (const Json& message : batch["messages"])
        if (!message.is_object() || !message.contains("#log_id"))
            return Refuse(400, 400, "an event has no \"#log_id\"");
    // Begins only when all events have passed the check above, so a batch refused there leaves no
    // ids in seen_ and can be sent again.
    for (const Json& message : batch["messages"]) {
        if (!seen_.insert(message.value("#log_id", "")).second) continue;
        const std::string line = message.dump();
        if (events_.is_open()) events_ << line << std::endl;
        const Json& data = message.contains("properties") ? message["properties"] : message;
        if (log_)
            log_(fmt::format("event {} {}", message.value("#event", message.value("type", "?")),
                             data.dump()));
    }
    return {};
}

}  // namespace server
