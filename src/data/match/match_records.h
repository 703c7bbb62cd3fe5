// What the server and the match say of the same thing, each in its own records.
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

// An opponent.
RobotData FromServer(const Share::RobotData& robot);

// What the game server is told when a match is over: each mode has a request of its own.
std::unique_ptr<google::protobuf::Message> MakeEndRequest(const MatchReport& report);
Battle::EndLevelChallengeReq EndOfLevel(const MatchReport& report);
Battle::ReportBattle3Req EndOfDuel(const MatchReport& report);
Battle::EndTowerChallengeReq EndOfFloor(const MatchReport& report);
Battle::EndchairpersonChallengeReq EndOfPresident(const MatchReport& report);
Guide::EndTutorialLevelReq EndOfTraining(const MatchReport& report);
