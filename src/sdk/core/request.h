// One call to the maker's services: what it asks for, and which of the things that all calls share
// (app id, channel, device, token) it takes along. The calls that there are stand in requests.h.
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
    std::string BaseURL = "";  // empty: the service's own
    std::string Method;        // in any case
    std::string Version = "v1";
    std::string Path;
    float TimeOut = 15;
    engine::HttpHeaders Headers = {};
    engine::NamedValues Parameters = {};
    bool AppID = false;
    bool Channel = false;
    bool DeviceInfo = false;
    bool HasToken = false;
    bool NotRefreshedToken = true;  // until a refused token was renewed for this request
    bool RetryFromNetworkError = false;
    bool Signature = false;

    // What signs a body: nonce, timestamp, sign.
    static engine::HttpHeaders SignatureHandler(const std::string& requestBody);
    static std::string Sign(std::int64_t timestamp, const std::string& nonce,
                            const std::string& requestBody);
};

// With the type of its answer.
template <class T>
struct TovikRequestAbstract : TovikRequest {};

// The answer of requests that only succeed or fail.
struct TovikVoid {};
BOOST_DESCRIBE_STRUCT(TovikVoid, (), ())

// What the device's side says of an exchange that got an answer, whatever its status.
struct TovikResponse {
    std::int64_t StatusCode = 0;
    std::string Headers;  // a JSON object
    std::string BodyRaw;

    bool IsSuccess() const { return StatusCode >= 200 && StatusCode <= 299; }
    ServiceError ToError() const;
};
RECORD_NAMES(TovikResponse, (StatusCode, "statusCode"), (Headers, "headers"), (BodyRaw, "body"))

}  // namespace sdk
