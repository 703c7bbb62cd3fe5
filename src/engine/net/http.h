// Asks a server over HTTP. Never blocks a frame; the answer comes in a later one, unless its owner
// has ended: then the request does too.
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/tasks/task.h"

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    HttpHeaders headers;
    std::string body;
    float timeout = 15;               // seconds of real time
    std::size_t mostBytes = 4 << 20;  // of the answer; a longer one fails
};

enum class HttpOutcome {
    Success,
    ServerError,      // an answer with a status of 400 or more
    ConnectionError,  // no answer, or no whole one
    TimedOut,
};

struct HttpResponse {
    HttpOutcome outcome = HttpOutcome::ConnectionError;
    int status = 0;
    HttpHeaders headers;
    std::string body;
    std::string error;  // names the request; empty if it succeeded

    explicit operator bool() const { return outcome == HttpOutcome::Success; }
};

void SendHttp(HttpRequest request, const Life& owner, std::function<void(HttpResponse)> done);
// Waits for it; throws Cancelled when the life ends first. The request needs a name of its own: the
// compiler destroys an unnamed one in a co_await twice.
Task<HttpResponse> SendHttp(const HttpRequest& request, Life cancel = {});
Task<HttpResponse> SendHttp(HttpRequest&& request, Life cancel = {}) = delete;

}  // namespace engine
