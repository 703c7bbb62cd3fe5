// The maker's side of the local server: what the SDK and the analytics ask for, over HTTP. It
// answers with the texts below content/server/maker, checks signatures, and collects the events
// that a run reports. Other services of the maker join in:
//
//   maker.Add([](const MakerRequest& request) -> std::optional<MakerAnswer> {
//       if (request.path != "/account/login_by_guest") return {};   // somebody else's
//       return MakerAnswer{.body = R"({"access_token": "..."})"};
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

struct MakerRequest {
    std::string method;
    std::string version;                         // "v1"
    std::string path;                            // behind the version
    std::map<std::string, std::string> query;    // decoded
    std::map<std::string, std::string> headers;  // their names in small letters
    std::string body;

    std::string Header(const std::string& name) const {
        const auto found = headers.find(name);
        return found == headers.end() ? "" : found->second;
    }
    std::string Bearer() const;  // empty without one
};

struct MakerAnswer {
    static constexpr int NEVER = -1;

    int status = 200;
    std::string body = "{}";
    std::string type = "application/json";
    int delay = 0;  // milliseconds
};

// What the SDK takes for an error: a code of its own and a text.
MakerAnswer Refuse(int status, int code, const std::string& message);

class Maker {
  public:
    using Service = std::function<std::optional<MakerAnswer>(const MakerRequest&)>;

    // The events of this run replace those of the last one in that file; none: nobody keeps them.
    Maker(std::string texts, const std::string& eventsFile,
          std::function<void(const std::string&)> log);
    Maker(const Maker&) = delete;

    void Add(Service service) { services_.push_back(std::move(service)); }
    // Nothing when no service of the maker is at that address. The target may have a query.
    std::optional<MakerAnswer> Answer(MakerRequest request, const std::string& target) const;
    // Those that a browser opens.
    std::optional<MakerAnswer> Page(std::string_view target) const;

  private:
    // What lies below that path: a JSON text for the program, or a page for the browser.
    std::optional<MakerAnswer> Text(std::string_view path, const std::string& ending) const;
    MakerAnswer Collect(const MakerRequest& request);
    bool IsSigned(const MakerRequest& request) const;

    std::string texts_;
    std::map<std::string, std::string> keys_;  // secrets by their id
    std::vector<Service> services_;
    std::set<std::string> seen_;  // ids of events
    std::ofstream events_;
    std::function<void(const std::string&)> log_;
};

}  // namespace server
