/*
 * Keeps the experiments of the A/B test service in memory and answers questions about them. The
 * static functions at the end check their arguments and call FetchExperiments, which either
 * completes at once from the cache or sends a signed request. OnResponse then replaces the stored
 * list, and the callback looks up an experiment or a variable in it. The lookups share
 * AnyVariable, which walks the JSON array of one experiment. A server host must be set before the
 * first fetch.
 */
#include "analytics/ab_test.h"

#include <boost/algorithm/string/predicate.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <nlohmann/json.hpp>

#include "analytics/preset_property.h"
#include "analytics/signed_request.h"
#include "analytics/tovik_db_agent.h"
#include "engine/engine.h"
#include "engine/files/named_values.h"
#include "engine/tasks/log.h"

using engine::Json;
using engine::Log;

namespace analytics {
namespace {

// An age of exactly 600 still counts as cached; at 601 a new request is sent.
constexpr std::int64_t FetchInterval = 600;  // seconds

// Returns a string without its JSON quotes and other values as JSON text, so an ID sent as the
// number 12 equals "12".
std::string TextOf(const Json& value) {
    return value.is_string() ? value.get<std::string>() : engine::JsonText(value);
}

// Calls accept(name, variable) for the variables of the experiment, until a call returns true.
// Returns false if no call has returned true.
template <class Function>
bool AnyVariable(const Json& experiment, Function&& accept) {
    // Entries that are not objects or have no name are skipped, so the callers can use both
    // arguments without checking.
    const auto variables = experiment.find("variables");
    if (variables == experiment.end() || !variables->is_array()) return false;
    return std::ranges::any_of(*variables, [&](const Json& variable) {
        return variable.is_object() && variable.contains("name") &&
               accept(variable["name"], variable);
    });
}

}  // namespace

// Anything but an object becomes an empty object, so the lookups below need no type check. Copies
// of an experiment share one JSON value, which is never changed.
ABExperiment::ABExperiment(const Json& rawData)
    : rawData_(std::make_shared<Json>(rawData.is_object() ? rawData : Json::object())) {}

bool ABExperiment::HasProperty(const std::string& key) const {
    return rawData_->contains(key);
}
std::string ABExperiment::GetProperty(const std::string& name) const {
    // The check must come first, because operator[] on a const JSON object requires that the key
    // exists.
    return HasProperty(name) ? TextOf((*rawData_)[name]) : "";
}

// Treats null like a missing property, unlike HasProperty, so the typed GetProperty returns its
// default for both. The pointer refers to the shared JSON and is valid as long as a copy of the
// experiment exists.
const Json* ABExperiment::FindProperty(const std::string& name) const {
    const auto found = rawData_->find(name);
    return found == rawData_->end() || found->is_null() ? nullptr : &*found;
}

// Looks at the name alone, so it is also true for a variable whose value is null or missing, for
// which GetVariable returns an empty string.
bool ABExperiment::HasVariable(const std::string& key) const {
    return AnyVariable(*rawData_, [&](const Json& name, const Json&) { return name == key; });
}
std::string ABExperiment::GetVariable(const std::string& key) const {
    std::string text;
    // The empty result accepts the value, so the first variable with this name and a non-null
    // value wins.
    FindVariable(key, [&](const Json& value) {
        text = TextOf(value);
        return "";
    });
    return text;
}

bool ABExperiment::FindVariable(const std::string& key,
                                const std::function<std::string(const Json&)>& read) const {
    return AnyVariable(*rawData_, [&](const Json& name, const Json& variable) {
        const auto value = variable.find("value");
        // False means "continue", so a later variable with the same name can still supply the
        // value.
        if (name != key || value == variable.end() || value->is_null()) return false;
        const std::string problem = read(*value);
        if (!problem.empty())
            Log::Warning("TovikDB ABTest", "转换实验参数 {} 失败: {}", key, problem);
        return problem.empty();
    });
}

Json ABExperiment::GetAllVariable() const {
    Json all = Json::object();
    AnyVariable(*rawData_, [&](const Json& name, const Json& variable) {
        const Json value = variable.value("value", Json());
        // The type is checked before get<std::string>(), which throws for other types.
        if (name.is_string() && name != "" && !value.is_null())
            all[name.get<std::string>()] = value;
        // Never stops early, so a later duplicate overwrites an earlier one: with the values 1 and
        // 2 for one name, the result has 2, while FindVariable tries 1 first.
        return false;
    });
    return all;
}

ABTestService& ABTestService::Instance() {
    return engine::Engine::Part<ABTestService>();
}

void ABTestService::SetServerHost(const std::string& host) {
    const std::string trimmed = boost::algorithm::trim_copy(host);
    if (trimmed.empty()) return Log::Error("TovikDB ABTest", "A/B 测试服务器地址不能为空");
    // The scheme is compared without regard to case. A host without one gets https.
    const bool hasScheme =
        boost::istarts_with(trimmed, "http://") || boost::istarts_with(trimmed, "https://");
    serverHost_ = hasScheme ? trimmed : "https://" + trimmed;
}

void ABTestService::FetchExperiments(ABFetch fetch, const engine::Life& owner,
                                     std::function<void(bool success)> onCompleted) {
    if (serverHost_.empty()) return Log::Error("TovikDB ABTest", "请先设置 A/B 测试服务器地址");
    // The clock returns milliseconds, while lastFetchTime_ is in seconds.
    const std::int64_t age = PresetProperty::CurrentTimeIntervalSince1970() / 1000 - lastFetchTime_;
    // lastFetchTime_ is 0 until a response has been stored, so the first call always sends a
    // request. On a cache hit, onCompleted runs before this function returns.
    if (fetch == ABFetch::Cached && lastFetchTime_ > 0 && age <= FetchInterval)
        return onCompleted(true);
    const TovikDBAgent& agent = TovikDBAgent::Instance();
    engine::HttpRequest request =
        SignedRequest(serverHost_, APIPath, agent.keyID, agent.keySecret,
                      engine::JsonObjectText({{"device_id", agent.GetDeviceId()},
                                              {"user_id", agent.userId},
                                              {"account_id", agent.accountId}}));
    request.timeout = fetchTimeOut;
    // The request gets the life of the service, not of the caller: if the owner has ended, the
    // response is still stored and just the callback is skipped.
    engine::SendHttp(std::move(request), GetLife(),
                     [this, owner, onCompleted](const engine::HttpResponse& response) {
                         const bool isSuccess = OnResponse(response);
                         if (!owner.Ended()) onCompleted(isSuccess);
                     });
}

// Stores the experiments that a response contains. If the response cannot be parsed, keeps the
// previous experiments. Returns false only if there was no response.
bool ABTestService::OnResponse(const engine::HttpResponse& response) {
    if (!response) {
        Log::Warning("TovikDB ABTest", "A/B 测试请求失败, 继续使用缓存实验数据: {}",
                     response.error);
        return false;
    }
    Json json = Json::object();
    // An empty body leaves the empty object in place, so it clears the experiments and counts as a
    // fetch.
    if (response.body.empty())
        Log::Warning("TovikDB ABTest", "A/B 测试响应数据为空");
    else if (engine::Result<Json> read = engine::ParseJson(response.body, APIPath);
             read && read->is_object())
        json = std::move(*read);
    else {
        Log::Warning("TovikDB ABTest", "响应内容解析失败: {}", read ? "not an object" : read.error);
        // Returns before lastFetchTime_ is set, so this response does not extend the life of the
        // cache.
        return true;
    }
    // Invalidates the pointers that GetExperiment has returned.
    experiments_.clear();
    if (const auto data = json.find("data"); data != json.end() && data->is_array())
        for (const Json& experiment : *data) experiments_.emplace_back(experiment);
    lastFetchTime_ = PresetProperty::CurrentTimeIntervalSince1970() / 1000;
    return true;
}

const ABExperiment* ABTestService::GetExperiment(const std::string& experimentId) const {
    // An experiment without an ID has the ID "", so the next line rejects an empty argument, which
    // would otherwise match it.
    const auto found = std::ranges::find(experiments_, experimentId, &ABExperiment::Id);
    if (found != experiments_.end() && !experimentId.empty()) return &*found;
    Log::Warning("TovikDB ABTest", "没有找到实验 ID: {}", experimentId);
    return nullptr;
}

// Returns copies, which stay usable after the next fetch clears the list.
std::vector<ABExperiment> ABTestService::GetExperimentsByVariable(
    const std::string& variableKey) const {
    std::vector<ABExperiment> found;
    std::ranges::copy_if(experiments_, std::back_inserter(found), [&](const auto& experiment) {
        return experiment.HasVariable(variableKey);
    });
    return found;
}

void TovikABTest::FetchExperiment(const engine::Life& owner, const std::string& experimentId,
                                  std::function<void(const ABExperiment*)> callback,
                                  ABFetch fetch) {
    // Calling an empty std::function throws, so a missing callback is replaced by one that does
    // nothing.
    if (!callback) callback = [](const ABExperiment*) {};
    if (experimentId.empty()) {
        callback(nullptr);
        return Log::Warning("TovikDB ABTest", "FetchExperiment 实验 ID 为空");
    }
    ABTestService& service = ABTestService::Instance();
    service.FetchExperiments(fetch, owner, [=, &service](bool success) {
        // After a failed request, Cached falls back on the old experiments, while Forced passes
        // null.
        const bool hasValues = success || fetch == ABFetch::Cached;
        callback(hasValues ? service.GetExperiment(experimentId) : nullptr);
    });
}

void TovikABTest::FetchExperimentsByVariable(
    const engine::Life& owner, const std::string& variableKey,
    std::function<void(const std::vector<ABExperiment>&)> callback, ABFetch fetch) {
    if (!callback) callback = [](const std::vector<ABExperiment>&) {};
    if (variableKey.empty()) {
        callback({});
        return Log::Warning("TovikDB ABTest", "FetchExperimentsByVariable 变量 Key 为空");
    }
    ABTestService& service = ABTestService::Instance();
    service.FetchExperiments(fetch, owner, [=, &service](bool success) {
        const bool hasValues = success || fetch == ABFetch::Cached;
        callback(hasValues ? service.GetExperimentsByVariable(variableKey)
                           : std::vector<ABExperiment>());
    });
}

// The callback gets an empty string both when the experiment is missing and when the variable is.
void TovikABTest::FetchVariable(const engine::Life& owner, const std::string& experimentId,
                                const std::string& variableKey,
                                std::function<void(const std::string&)> callback, ABFetch fetch) {
    FetchExperiment(
        owner, experimentId,
        [=](const ABExperiment* experiment) {
            if (callback) callback(experiment ? experiment->GetVariable(variableKey) : "");
        },
        fetch);
}

}  // namespace analytics
