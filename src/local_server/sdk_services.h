// The HTTP services that the SDK and the analytics use. They answer requests with the JSON files in
// content/server/sdk, check signatures and collect the reported events. Other services can be
// added:
//
//   services.Add([](const HttpRequest& request) -> std::optional<HttpResponse> {
//       if (request.path != "/account/login_by_guest") return {};  // for another service
//       return HttpResponse{.body = R"({"access_token": "..."})"};
//   });
#pragma once

#include <fstream>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace server {

struct HttpRequest {
    std::string method;
    std::string version;                         // first part of the URL's path, such as "v1"
    std::string path;                            // path after the version, such as "/collect"
    std::map<std::string, std::string> query;    // parameters in the URL, decoded
    std::map<std::string, std::string> headers;  // names in lower case
    std::string body;

    std::string Header(const std::string& name) const {
        const auto found = headers.find(name);
        return found == headers.end() ? "" : found->second;
    }
    // Returns the access token of the request, or an empty string.
    std::string Bearer() const;
};

struct HttpResponse {
    static constexpr int Never = -1;

    int status = 200;
    std::string body = "{}";
    std::string type = "application/json";
    int delay = 0;  // milliseconds
};

// Returns an error response in the format that the SDK expects.
HttpResponse Refuse(int status, int code, const std::string& message);

class SdkServices {
  public:
    using Service = std::function<std::optional<HttpResponse>(const HttpRequest&)>;

    // Writes the received events to `eventsFile`, which is overwritten. If the path is empty,
    // events are not saved.
    SdkServices(std::string contentFolder, const std::string& eventsFile,
                std::function<void(const std::string&)> log);
    SdkServices(const SdkServices&) = delete;

    void Add(Service service) { services_.push_back(std::move(service)); }
    // Answers a request. `target` is the path, and may contain a query. Returns nothing if no
    // service handles the request.
    std::optional<HttpResponse> Answer(HttpRequest request, const std::string& target) const;
    // Returns a web page for the browser, or nothing if there is none for this target.
    std::optional<HttpResponse> Page(std::string_view target) const;

  private:
    // Returns the file for this path. The ending is ".json" for the SDK and ".html" for web pages.
    std::optional<HttpResponse> Text(std::string_view path, const std::string& ending) const;
    HttpResponse Collect(const HttpRequest& request);
    bool IsSigned(const HttpRequest& request) const;

    std::string folder_;
    std::map<std::string, std::string> keys_;  // secret keys by id
    std::vector<Service> services_;
    std::set<std::string> seen_;  // ids of received events, to ignore repeated ones
    std::ofstream events_;
    std::function<void(const std::string&)> log_;
};

}  // namespace server
