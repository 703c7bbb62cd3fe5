// Reports what happens in the game, and what is known of the player and his device.
//
//   TDBEvent::ReportEvent("match_start", {{"match_player_id", id}, {"match_start_origin", 2}});
//   TDBEvent::ReportMutation(TovikDBMutationType::User, TovikDBMutationOperate::Set,
//                            {{"level", 12}});
//
// Properties may also be any record (engine/files/records.h). Objects inside them are dropped: the
// maker's service takes values and lists of them.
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
    // Nothing without a text; one that is no JSON object is refused and logged.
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

// What the service would not understand: properties without a name or a value, in lists too. Each
// is logged. Whether there was none.
struct TovikReportVerifyUtils {
    static bool VerifyEventName(const std::string& eventName);
    static bool VerifyDictionaryValue(const engine::Json& properties);
};

}  // namespace analytics
