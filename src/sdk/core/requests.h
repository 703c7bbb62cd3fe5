// All requests to the SDK's servers, generated from the list in schema/sdk_requests.def. To create
// a request, call its name with the values of its parameters:
//
//   network->Send(PostLoginWithCodeRequest({account, code}), callable);
//
// The response types are defined in the modules that use them.
#pragma once

#include <array>
#include <cassert>
#include <initializer_list>
#include <span>

#include "sdk/core/request.h"

namespace sdk {

struct AppServerConfig;
struct AnnouncementReply;
struct BindInfo;
struct CustomerResponse;
struct DeleteAccountResult;
struct InnerAccessToken;
struct InnerToken;
struct LoginInfoModel;
struct LoginLimitStatus;
struct LoginResult;
struct RealnameCerResult;
struct UrlModel;
struct UserProfile;
struct WeChatTicket;

// Flags for the values that the network module adds to a request.
enum CommonValues : unsigned { Nothing = 0, AppID = 1, Channel = 2, DeviceInfo = 4, HasToken = 8 };

template <class Response>
struct RequestDefinition {
    const char* method;
    const char* version;
    const char* path;
    unsigned commonValues;
    std::array<const char*, 4> parameters;

    TovikRequestAbstract<Response> operator()(
        std::initializer_list<RequestValue> values = {}) const {
        return (*this)(std::span(values.begin(), values.size()));
    }
    TovikRequestAbstract<Response> operator()(std::span<const RequestValue> values) const {
        TovikRequestAbstract<Response> request;
        request.Method = method;
        request.Version = version;
        request.Path = path;
        request.AppID = commonValues & AppID;
        request.Channel = commonValues & Channel;
        request.DeviceInfo = commonValues & DeviceInfo;
        request.HasToken = commonValues & HasToken;
        assert(values.size() <= parameters.size());
        auto name = parameters.begin();
        for (const RequestValue& value : values) request.Parameters.emplace_back(*name++, value);
        assert(name == parameters.end() || !*name);
        return request;
    }
};

#define REQUEST(Response, Name, method, version, path, commonValues, ...) \
    inline constexpr RequestDefinition<Response> Name{                    \
        method, version, path, commonValues, {__VA_ARGS__}};
#include "schema/sdk_requests.def"
#undef REQUEST

}  // namespace sdk
