// The native class that sends the SDK's HTTP requests.
#include <nlohmann/json.hpp>

#include "engine/net/http.h"
#include "sdk/core/platform_kit.h"

namespace sdk {
namespace {

struct Envelope {
    std::string url;
    std::string method;
    float timeout = 15;
    std::string body;
    std::map<std::string, std::string> headers;
};
BOOST_DESCRIBE_STRUCT(Envelope, (), (url, method, timeout, body, headers))

// Capitalizes each word of a header name, for example "Trace-Id" for "trace-id".
std::string CapitalizeHeader(std::string name) {
    for (std::size_t i = 0; i < name.size(); ++i)
        if (i == 0 || name[i - 1] == '-')
            name[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[i])));
    return name;
}

std::string ResponseText(const engine::HttpResponse& response) {
    engine::Json headers = engine::Json::object();
    for (const auto& [name, value] : response.headers) headers[CapitalizeHeader(name)] = value;
    return engine::WriteRecord(
        TovikResponse{response.status, engine::JsonText(headers), response.body});
}

class HttpManager {
  public:
    // Sends a request. Then calls the callback once: with a TovikResponse if the server has
    // responded, whatever the status, otherwise with an error.
    void SendRequest(const std::string& envelope, const engine::NativeObject& callback) {
        engine::Result<Envelope> read = engine::ReadRecord<Envelope>(envelope, "the envelope");
        if (!read) throw engine::NativeError(read.error);
        engine::HttpRequest request{.url = std::move(read->url),
                                    .method = std::move(read->method),
                                    .headers = {read->headers.begin(), read->headers.end()},
                                    .body = std::move(read->body),
                                    .timeout = read->timeout};
        engine::SendHttp(std::move(request), {}, [callback](const engine::HttpResponse& response) {
            const bool hasResponse =
                response || response.outcome == engine::HttpOutcome::ServerError;
            if (hasResponse) return callback.Call("InvokeSuccessHandler", ResponseText(response));
            engine::Log::Warning("Device", "{}", response.error);
            // In Chinese, because callers may show this message to the player.
            callback.Call("InvokeFailureHandler", -static_cast<int>(response.outcome),
                          "暂时连接不上服务器，请稍后再试");
        });
    }
    BOOST_DESCRIBE_CLASS(HttpManager, (), (SendRequest), (), ())
};
const engine::NativeClass<HttpManager> httpManager(NativeNames::HttpManager);

}  // namespace
}  // namespace sdk
