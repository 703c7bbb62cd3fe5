/*
 * Runs HTTP transfers through one curl multi handle, a step per frame. SendHttp() hands a request
 * to the shared Exchanges part, which keeps it in an Exchange together with its curl handle, its
 * response and its callback. While curl works, TakeHeader() and TakeBody() fill the response. In
 * each frame, Continue() drops exchanges whose owner has ended, lets curl proceed, and passes
 * finished ones to Finish(), which sets the outcome and calls the callback. The Task version wraps
 * the same path in a CompletionSource.
 */
#include "engine/net/http.h"

#include <curl/curl.h>

#include <list>

#include "engine/engine.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/tasks/wait.h"

namespace engine {
namespace {

// One request with all that curl uses while it runs. curl keeps pointers to this struct, its error
// buffer and the request's body, so it must neither move nor end before its handle has been
// removed from the multi handle.
struct Exchange {
    ~Exchange() {
        // The handle goes first, because it still refers to the header list, which curl doesn't
        // copy.
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }

    HttpRequest request;
    HttpResponse response;
    Life owner;
    std::function<void(HttpResponse)> done;
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    bool isTooLong = false;  // the response has more than request.maxBytes
    char error[CURL_ERROR_SIZE] = "";
};

// curl may call this many times per response, with `size` bytes each time. With maxBytes = 10 and
// 8 bytes stored, 2 more fit, but 3 more make 11 > 10: nothing is appended, and the transfer
// fails.
std::size_t TakeBody(char* bytes, std::size_t, std::size_t size, void* to) {
    auto& exchange = *static_cast<Exchange*>(to);
    std::string& body = exchange.response.body;
    exchange.isTooLong = body.size() + size > exchange.request.maxBytes;
    if (exchange.isTooLong) return 0;  // curl treats this as an error and ends the transfer
    body.append(bytes, size);
    return size;
}

// curl passes one header line per call. In "Content-Type: text/html", the colon is at 12 and the
// value starts at 14. A line without a colon, such as "HTTP/1.1 200 OK" or the empty line at the
// end, is not stored.
std::size_t TakeHeader(char* bytes, std::size_t, std::size_t size, void* to) {
    HttpHeaders& headers = static_cast<Exchange*>(to)->response.headers;
    std::string_view line(bytes, size);
    while (!line.empty() && std::strchr("\r\n ", line.back())) line.remove_suffix(1);
    const std::size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) headers.clear();  // after a redirect, another response begins
    if (colon == line.npos) return size;
    const std::size_t value = line.find_first_not_of(' ', colon + 1);
    headers.emplace_back(line.substr(0, colon), value == line.npos ? "" : line.substr(value));
    return size;
}

// Returns why an exchange has failed.
std::string ReasonOf(const Exchange& exchange, CURLcode code) {
    if (code == CURLE_OK) return fmt::format("status {}", exchange.response.status);
    if (exchange.isTooLong)
        return fmt::format("the response has more than {} bytes", exchange.request.maxBytes);
    // curl can leave the buffer empty. Then its general text for the code is used.
    return *exchange.error ? exchange.error : curl_easy_strerror(code);
}

class Exchanges {
  public:
    Exchanges() {
        During(Phase::Tasks).Add(life_.GetLife(), [this] { Continue(); });
    }
    ~Exchanges() {
        // curl needs each handle to be removed before it is cleaned up, and the multi handle to be
        // cleaned up last. The callbacks of these exchanges are not called.
        for (Exchange& exchange : running_) curl_multi_remove_handle(multi_, exchange.curl);
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void Send(HttpRequest request, const Life& owner, std::function<void(HttpResponse)> done) {
        // The request is moved into the list before any option is set, so that the pointers given
        // to curl refer to its final place.
        Exchange& exchange = running_.emplace_back();
        exchange.request = std::move(request);
        exchange.owner = owner;
        exchange.done = std::move(done);
        CURL* curl = exchange.curl;
        const HttpRequest& sent = exchange.request;
        for (const auto& [name, value] : sent.headers)
            exchange.headers = curl_slist_append(exchange.headers, (name + ": " + value).c_str());
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &exchange);
        curl_easy_setopt(curl, CURLOPT_URL, sent.url.c_str());
        // Connects directly, like WebSocket. Otherwise, curl uses the proxy that the user has set
        // in http_proxy, which can't reach a server on this machine, like the game's built-in one.
        curl_easy_setopt(curl, CURLOPT_PROXY, "");
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, exchange.headers);
        // Seconds become milliseconds: 15 becomes 15000. For curl, 0 means no limit.
        curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(sent.timeout * 1000));
        curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, exchange.error);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, TakeBody);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &exchange);
        curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, TakeHeader);
        curl_easy_setopt(curl, CURLOPT_HEADERDATA, &exchange);
        if (sent.method != "GET") {
            curl_easy_setopt(curl, CURLOPT_POST, 1L);
            // For POST, this option is not set, so that curl follows a redirect with a GET.
            if (sent.method != "POST")
                curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, sent.method.c_str());
            // Without an explicit size, curl would end the body at its first zero byte. It doesn't
            // copy the body, but reads it from exchange.request.
            curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(sent.body.size()));
            curl_easy_setopt(curl, CURLOPT_POSTFIELDS, sent.body.data());
        }
        curl_multi_add_handle(multi_, curl);
        Perform();  // sends the request now, not in the next frame
    }

  private:
    // Only moves data. Finished transfers stay in curl's queue until Continue() reads them, so
    // Send() never calls `done` itself.
    void Perform() {
        int running = 0;
        curl_multi_perform(multi_, &running);
    }

    void Continue() {
        if (running_.empty()) return;
        for (auto exchange = running_.begin(); exchange != running_.end();) {
            // Taken before erase(), which makes the iterator `exchange` invalid.
            const auto next = std::next(exchange);
            if (exchange->owner.Ended()) {
                curl_multi_remove_handle(multi_, exchange->curl);
                running_.erase(exchange);
            }
            exchange = next;
        }
        Perform();
        // A callback may send the next request, which can fail at once. Its response is only
        // handled in the next frame, so that a callback that repeats a failing request can't block
        // the game.
        std::vector<std::pair<CURL*, CURLcode>> finished;
        // The results are copied, because a message is no longer valid once its handle is removed,
        // as Finish() does.
        int count = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &count))
            if (message->msg == CURLMSG_DONE)
                finished.emplace_back(message->easy_handle, message->data.result);
        for (const auto& [curl, code] : finished) Finish(curl, code);
    }

    void Finish(CURL* curl, CURLcode code) {
        Exchange* found = nullptr;
        curl_easy_getinfo(curl, CURLINFO_PRIVATE, &found);
        curl_multi_remove_handle(multi_, curl);
        // splice() moves the list node, not the Exchange, so `found` stays valid. The local list
        // frees the exchange on every return, after its callback has run.
        std::list<Exchange> finished;
        for (auto exchange = running_.begin(); exchange != running_.end(); ++exchange)
            if (&*exchange == found) {
                finished.splice(finished.begin(), running_, exchange);
                break;
            }
        HttpResponse& response = found->response;
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        response.status = static_cast<int>(status);
        // curl's own errors come before the status: a response with status 200 that is too long is
        // a ConnectionError, while a complete one with 404 is a ServerError.
        response.outcome = code == CURLE_OPERATION_TIMEDOUT ? HttpOutcome::TimedOut
                           : code != CURLE_OK               ? HttpOutcome::ConnectionError
                           : status >= 400                  ? HttpOutcome::ServerError
                                                            : HttpOutcome::Success;
        if (!response) {
            // The error names the URL without its query, which may contain secrets.
            const std::string& url = found->request.url;
            response.error = fmt::format("{} {}: {}", found->request.method,
                                         url.substr(0, url.find('?')), ReasonOf(*found, code));
        }
        // The owner may have ended since the check in Continue(), for example in the callback of
        // another exchange that finished in the same frame.
        if (found->owner.Ended()) return;
        CallAndLogErrors("Http", found->request.method,
                         [&] { found->done(std::move(found->response)); });
    }

    CURLM* multi_ = curl_multi_init();
    // A list, because its elements keep their addresses when others are added or erased.
    std::list<Exchange> running_;
    CancellationSource life_;
};

}  // namespace

void SendHttp(HttpRequest request, const Life& owner, std::function<void(HttpResponse)> done) {
    Engine::Part<Exchanges>().Send(std::move(request), owner, std::move(done));
}

Task<HttpResponse> SendHttp(const HttpRequest& request, Life cancel) {
    CompletionSource<HttpResponse> source;
    Task<HttpResponse> wait = source.Wait(cancel);
    // `cancel` goes to both: if the life ends, the request is dropped without a callback, so the
    // wait has to end by itself. The callback keeps a copy of `source`, because this function
    // returns before the response arrives.
    SendHttp(request, cancel,
             [source](HttpResponse response) { source.SetResult(std::move(response)); });
    return wait;
}

}  // namespace engine
