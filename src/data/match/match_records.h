// Converts between the structs of the match and the messages of the server.
#pragma once

#include <memory>

#include "match/actors/robot_data.h"

struct MatchReport;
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
// MakeEndRequest() returns null for the tutorial.
std::unique_ptr<google::protobuf::Message> MakeEndRequest(const MatchReport& report);
Battle::EndLevelChallengeReq MakeLevelEndRequest(const MatchReport& report);
Battle::ReportBattle3Req MakeDuelEndRequest(const MatchReport& report);
Battle::EndTowerChallengeReq MakeFloorEndRequest(const MatchReport& report);
Battle::EndchairpersonChallengeReq MakePresidentEndRequest(const MatchReport& report);
Guide::EndTutorialLevelReq MakeTrainingEndRequest(const MatchReport& report);
