#include "sdk/account/inner_token.h"

#include <nlohmann/json.hpp>

#include "engine/files/digest.h"
#include "engine/files/records.h"
#include "sdk/account/log.h"

namespace sdk {
namespace {

engine::Json Claim(const std::string& jwt, const char* name) {
    const engine::Result<engine::Json> payload =
        engine::ParseJson(JWTHelper::JwtToJson(jwt), "a token");
    if (!payload || !payload->is_object()) return {};
    return payload->value(name, engine::Json());
}

}  // namespace

std::string JWTHelper::JwtToJson(const std::string& jwt) {
    if (jwt.empty()) return "";
    const std::size_t first = jwt.find('.'), second = jwt.find('.', first + 1);
    if (second == jwt.npos || jwt.find('.', second + 1) != jwt.npos) {
        AccountLog().Error("不是一个有效的 JWT");
        return "";
    }
    return engine::FromBase64(jwt.substr(first + 1, second - first - 1));
}

std::string JWTHelper::GetSubValue(const std::string& jwt) {
    const engine::Json sub = Claim(jwt, "sub");
    if (sub.is_null()) return "";
    return sub.is_string() ? sub.get<std::string>() : sub.dump();
}

std::int32_t JWTHelper::GetLoginCategory(const std::string& jwt) {
    const engine::Json category = Claim(jwt, "login_category");
    return category.is_number_integer() ? category.get<std::int32_t>() : -1;
}

}  // namespace sdk
