// Converts between the structs of src/match and the messages of the server: reads opponents, and
// creates the requests that report the results of matches.
#pragma once

#include <memory>

#include "data/match/stored_request.h"
#include "match/actors/robot_data.h"

struct MatchReport;
enum class MatchMode;
namespace Battle {
class EndchairpersonChallengeReq;
class EndLevelChallengeReq;
class EndTowerChallengeReq;
class ReportBattle3Req;
}  // namespace Battle
namespace Guide {
class EndTutorialLevelReq;
}
namespace Share {
class RobotData;
}
namespace google::protobuf {
class Message;
}

RobotData FromServer(const Share::RobotData& robot);

// Return the request that reports the result of a match. Each mode has its own kind of request.
// MakeEndRequest() chooses it by the mode; it returns null for the tutorial, which has none.
std::unique_ptr<google::protobuf::Message> MakeEndRequest(const MatchReport& report);
Battle::EndLevelChallengeReq MakeLevelEndRequest(const MatchReport& report);
Battle::ReportBattle3Req MakeDuelEndRequest(const MatchReport& report);
Battle::EndTowerChallengeReq MakeFloorEndRequest(const MatchReport& report);
Battle::EndchairpersonChallengeReq MakePresidentEndRequest(const MatchReport& report);
Guide::EndTutorialLevelReq MakeTrainingEndRequest(const MatchReport& report);

// Returns the place on the device where the result of the last match of this mode is stored until
// the server has processed it. Not for the tutorial, which has no result.
StoredRequest StoredResult(MatchMode mode);
