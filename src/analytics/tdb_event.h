// Reports events in the game, and changes in the data about the player and the device.
//
//   TDBEvent::ReportEvent("match_start", {{"match_player_id", id}, {"match_start_origin", 2}});
//   TDBEvent::ReportMutation(TovikDBMutationType::User, TovikDBMutationOperate::Set,
//                            {{"level", 12}});
//
// Properties can also be a record (engine/files/records.h). Those with an object as their value are
// dropped, because the analytics service only accepts simple values and lists.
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
    // Does nothing if the string is empty. Logs an error if it is not a JSON object.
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

// Checks for properties without a name or a value, also inside lists and objects. The analytics
// service does not accept them. Both functions log each error and return whether there was none.
struct TovikReportVerifyUtils {
    static bool VerifyEventName(const std::string& eventName);
    static bool VerifyDictionaryValue(const engine::Json& properties);
};

}  // namespace analytics
