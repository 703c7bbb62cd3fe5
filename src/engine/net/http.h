// Sends HTTP requests without blocking a frame. The response arrives in a later frame. If the owner
// ends before, the request is cancelled.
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
    float timeout = 15;              // seconds of real time
    std::size_t maxBytes = 4 << 20;  // a longer response is an error
};

enum class HttpOutcome {
    Success,
    ServerError,      // a response with a status of 400 or more
    ConnectionError,  // no response, or an incomplete one
    TimedOut,
};

struct HttpResponse {
    HttpOutcome outcome = HttpOutcome::ConnectionError;
    int status = 0;
    HttpHeaders headers;
    std::string body;
    std::string error;  // names the request; empty on success

    explicit operator bool() const { return outcome == HttpOutcome::Success; }
};

// Calls `done` with the response, also if the request fails.
void SendHttp(HttpRequest request, const Life& owner, std::function<void(HttpResponse)> done);
// Waits for the response. Throws Cancelled if the life ends first. Pass the request as a variable,
// not as a temporary object: engine/tasks/task.h explains why.
Task<HttpResponse> SendHttp(const HttpRequest& request, Life cancel = {});
Task<HttpResponse> SendHttp(HttpRequest&& request, Life cancel = {}) = delete;

}  // namespace engine
