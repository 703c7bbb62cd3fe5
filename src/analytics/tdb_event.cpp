/*
 * Turns the properties of events and mutations into JSON objects and hands them to TovikDBAgent.
 * Named values are converted directly, while text is parsed first and dropped with a logged error
 * if it is not an object. The checks in TovikReportVerifyUtils are separate: they walk through
 * nested values, log what they find and change nothing.
 */
#include "analytics/tdb_event.h"

#include <nlohmann/json.hpp>

#include "analytics/tovik_db_agent.h"
#include "engine/tasks/log.h"

using engine::Json;
using engine::Log;

namespace analytics {
namespace {

// Calls itself for the elements of a list, with the index as their key, and
// VerifyDictionaryValue() for objects, which calls back here. An empty list is valid. For the list
// [1, null] under "a", two warnings appear: one names "a" and index 1, the other comes from the
// nested call with the key "1".
bool VerifySingleValue(const std::string& key, const Json& value) {
    if (value.is_object()) return TovikReportVerifyUtils::VerifyDictionaryValue(value);
    if (value.is_null()) {
        Log::Warning("TovikDB",
                     "key {} value null did not match one of: numeric、bool、string、list、"
                     "dictionary, please check !",
                     key);
        return false;
    }
    bool isValid = true;
    if (value.is_array())
        for (std::size_t i = 0; i < value.size(); ++i) {
            if (value[i].is_null())
                Log::Warning("TovikDB", "key {} list index {} is null, please check!", key, i);
            isValid &= VerifySingleValue(std::to_string(i), value[i]);
        }
    return isValid;
}

// Logs an error and returns null if the string is not a JSON object.
Json ParseProperties(const std::string& json, std::string_view source) {
    engine::Result<Json> properties = engine::ParseJson(json, source);
    // Setting the error makes the result count as failed, so a list such as [1] is logged in the
    // same way as a syntax error.
    if (properties && !properties->is_object())
        properties.error = fmt::format("{}: not an object", source);
    if (properties) return std::move(*properties);
    Log::Error("TovikDB", "{}", properties.error);
    return {};
}

}  // namespace

void TDBEvent::ReportEvent(const std::string& eventName, const engine::NamedValues& properties) {
    if (!eventName.empty())
        TovikDBAgent::Instance().ReportEvent(eventName, engine::ToJsonObject(properties));
}

void TDBEvent::ReportEventText(const std::string& eventName, const std::string& json) {
    if (eventName.empty() || json.empty()) return;
    Json properties = ParseProperties(json, eventName);
    // Null can only mean a failure here, because ParseProperties() otherwise returns an object.
    // The text {} is therefore still reported, as an event without properties.
    if (!properties.is_null())
        TovikDBAgent::Instance().ReportEvent(eventName, std::move(properties));
}

void TDBEvent::ReportMutation(TovikDBMutationType type, TovikDBMutationOperate operate,
                              const engine::NamedValues& properties) {
    TovikDBAgent::Instance().ReportMutation(type, operate, engine::ToJsonObject(properties));
}

void TDBEvent::ReportMutationText(TovikDBMutationType type, TovikDBMutationOperate operate,
                                  const std::string& json) {
    if (json.empty()) return;
    // A mutation has no name, so this text tells the reader of the log where the error comes from.
    Json properties = ParseProperties(json, "a mutation");
    if (!properties.is_null())
        TovikDBAgent::Instance().ReportMutation(type, operate, std::move(properties));
}

bool TovikReportVerifyUtils::VerifyEventName(const std::string& eventName) {
    if (eventName.empty()) Log::Warning("TovikDB", "eventName null or empty please check!");
    return !eventName.empty();
}

bool TovikReportVerifyUtils::VerifyDictionaryValue(const Json& properties) {
    bool isValid = true;
    for (const auto& property : properties.items()) {
        // &= evaluates its right side even if isValid is already false, so one pass logs the
        // errors of all properties.
        isValid &= VerifyEventName(property.key());
        isValid &= VerifySingleValue(property.key(), property.value());
    }
    return isValid;
}

}  // namespace analytics
