// A request to one of the SDK's servers, and its response. All requests are listed in requests.h.
#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/files/named_values.h"
#include "engine/files/records.h"
#include "engine/net/http.h"
#include "sdk/core/result_callable.h"

namespace sdk {

using RequestValue = engine::NamedValue;

struct TovikRequest {
    std::string BaseURL = "";  // empty: the configured server
    std::string Method;        // for example "GET"; upper or lower case
    std::string Version = "v1";
    std::string Path;
    float TimeOut = 15;
    engine::HttpHeaders Headers = {};
    engine::NamedValues Parameters = {};

    // Each of these flags makes the network module add a value to the request.
    bool AppID = false;
    bool Channel = false;
    bool DeviceInfo = false;
    bool HasToken = false;

    bool NotRefreshedToken = true;  // false once the request was repeated with a new token
    bool RetryFromNetworkError = false;
    bool Signature = false;

    // Returns the headers that sign a request body: nonce, timestamp and sign.
    static engine::HttpHeaders SignatureHandler(const std::string& requestBody);
    static std::string Sign(std::int64_t timestamp, const std::string& nonce,
                            const std::string& requestBody);
};

// A request whose response is parsed as T.
template <class T>
struct TovikRequestAbstract : TovikRequest {};

// The response type of requests that return no data.
struct TovikVoid {};
BOOST_DESCRIBE_STRUCT(TovikVoid, (), ())

// The response of the server. The server may have refused the request: see IsSuccess().
struct TovikResponse {
    std::int64_t StatusCode = 0;
    std::string Headers;  // a JSON object
    std::string BodyRaw;

    bool IsSuccess() const { return StatusCode >= 200 && StatusCode <= 299; }
    ServiceError ToError() const;
};
RECORD_NAMES(TovikResponse, (StatusCode, "statusCode"), (Headers, "headers"), (BodyRaw, "body"))

}  // namespace sdk
