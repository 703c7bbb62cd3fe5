#include "sdk/core/request.h"

#include <nlohmann/json.hpp>

#include "engine/tasks/clock.h"
#include "sdk/core/crypto_helper.h"
#include "sdk/core/logger.h"

namespace sdk {

std::string TovikRequest::Sign(std::int64_t timestamp, const std::string& nonce,
                               const std::string& requestBody) {
    return CryptoHelper::ComputeSHA256Hash(fmt::format("{}{}{}", timestamp, nonce, requestBody));
}

engine::HttpHeaders TovikRequest::SignatureHandler(const std::string& requestBody) {
    const std::string nonce = CryptoHelper::NewUuid();
    const std::int64_t timestamp = engine::Clock::UtcMilliseconds() / 1000;
    return {{"nonce", nonce},
            {"timestamp", std::to_string(timestamp)},
            {"sign", Sign(timestamp, nonce, requestBody)}};
}

ServiceError TovikResponse::ToError() const {
    if (StatusCode == 401) return {401, BodyRaw};
    engine::Result<ServiceError> error =
        engine::ReadRecord<ServiceError>(BodyRaw, "the error response");
    if (error && BodyRaw != "null" && !Headers.empty()) {
        const engine::Result<engine::Json> headers =
            engine::ParseJson(Headers, "the response headers");
        if (!headers || !headers->is_object())
            error.error = headers ? "the response headers are not a JSON object" : headers.error;
        else if (const auto id = headers->find("Trace-Id"); id != headers->end())
            error->TraceID = id->is_string() ? id->get<std::string>() : id->dump();
    }
    if (error && BodyRaw != "null") return *error;
    Logger::Core().Error("{}", error ? "the error response is null" : error.error);
    return {static_cast<std::int32_t>(StatusCode), BodyRaw};
}

}  // namespace sdk
