/*
 * Translates the report of a match into the protobuf message of its mode. Four modes share the
 * template Make, to which a duel adds its boss, while training fills a shorter message with its
 * hits. The caller owns the result.
 */
#include "client/end_request.h"

#include "gameserver/battle.pb.h"
#include "gameserver/guide.pb.h"

using google::protobuf::Message;

namespace {

// A template, because it needs the same setters in each message type. A type that lacks one of
// them does not compile.
template <class Request>
std::unique_ptr<Request> Make(const MatchReport& report) {
    auto request = std::make_unique<Request>();
    // The getter names the enum type of this message. The number is carried over unchanged, so the
    // values of both enums must agree.
    request->set_result(static_cast<decltype(request->result())>(report.result));
    request->set_duration(report.duration);
    request->set_selfmatchscore(report.selfMatchScore);
    request->set_rivalmatchscore(report.rivalMatchScore);
    request->set_smash(report.smash);
    request->set_keepsmash(report.keepSmash);
    request->set_errornum(report.errorNum);
    request->set_keepreturn(report.keepReturn);
    request->set_lefthp(report.leftHp);
    request->set_juice(report.juice);
    request->set_hightball(report.hightBall);
    request->set_lobball(report.lobBall);
    request->set_skykill(report.skyKill);
    request->set_hitnum(report.hitNum);
    return request;
}

std::unique_ptr<Message> MakeDuel(const MatchReport& report) {
    auto request = Make<Battle::ReportBattle3Req>(report);
    request->set_bossid(report.bossId);
    return request;
}

std::unique_ptr<Message> MakeTraining(const MatchReport& report) {
    auto request = std::make_unique<Guide::EndTutorialLevelReq>();
    request->mutable_hits()->Add(report.hits.begin(), report.hits.end());
    request->set_duration(report.duration);
    request->set_lefthp(report.leftHp);
    request->set_result(static_cast<Battle::BattleResult>(report.result));
    return request;
}

}  // namespace

std::unique_ptr<Message> MakeEndRequest(const MatchReport& report) {
    switch (report.mode) {
        case MatchMode::Level:
            return Make<Battle::EndLevelChallengeReq>(report);
        case MatchMode::Duel:
            return MakeDuel(report);
        case MatchMode::Tower:
            return Make<Battle::EndTowerChallengeReq>(report);
        case MatchMode::President:
            return Make<Battle::EndchairpersonChallengeReq>(report);
        case MatchMode::Training:
            return MakeTraining(report);
    }
    // The switch has no default, so that compilers can warn about a mode without a case. A value
    // outside the cases gives null.
    return nullptr;
}
