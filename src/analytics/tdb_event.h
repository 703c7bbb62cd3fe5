// Reports events in the game to the analytics service, and changes of the data that the service
// stores about the player and the device (mutations):
//
//   TDBEvent::ReportEvent("match_start", {{"match_player_id", id}, {"match_start_origin", 2}});
//   TDBEvent::ReportMutation(TovikDBMutationType::User, TovikDBMutationOperate::Set,
//                            {{"level", 12}});
//
// The properties can also be a struct (engine/files/records.h). Their values must be simple values
// or lists; properties whose value is an object are removed.
#pragma once

#include "analytics/config.h"
#include "engine/files/named_values.h"
#include "engine/files/records.h"

namespace analytics {

struct TDBEvent {
    static void ReportEvent(const std::string& eventName,
                            const engine::NamedValues& properties = {});
    template <class Record>
    requires engine::detail::IsRecord<Record>
    static void ReportEvent(const std::string& eventName, const Record& properties) {
        ReportEventText(eventName, engine::WriteRecord(properties));
    }
    // Reports an event whose properties are a JSON object. Does nothing if the string is empty.
    static void ReportEventText(const std::string& eventName, const std::string& json);

    static void ReportMutation(TovikDBMutationType type, TovikDBMutationOperate operate,
                               const engine::NamedValues& properties);
    template <class Record>
    requires engine::detail::IsRecord<Record>
    static void ReportMutation(TovikDBMutationType type, TovikDBMutationOperate operate,
                               const Record& properties) {
        ReportMutationText(type, operate, engine::WriteRecord(properties));
    }
    static void ReportMutationText(TovikDBMutationType type, TovikDBMutationOperate operate,
                                   const std::string& json);
};

// Check that events and properties have a name, and that properties have a value, also in nested
// lists and objects. Log each error. Return true if there was none.
struct TovikReportVerifyUtils {
    static bool VerifyEventName(const std::string& eventName);
    static bool VerifyDictionaryValue(const engine::Json& properties);
};

}  // namespace analytics
