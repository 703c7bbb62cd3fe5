/*
 * Allows one match request at a time. Pending() holds it weakly, so it ends with its last owner
 * and Begin() can create another.
 */
#include "data/match/match_request.h"

#include "engine/engine.h"

namespace {

std::weak_ptr<const MatchRequest>& Pending() {
    struct Part {
        std::weak_ptr<const MatchRequest> request;
    };
    return engine::Engine::Part<Part>().request;
}

}  // namespace

MatchRequestPtr MatchRequest::Begin() {
    if (IsPending()) return nullptr;
    const MatchRequestPtr request(new MatchRequest);
    Pending() = request;
    return request;
}

bool MatchRequest::IsPending() {
    return !Pending().expired();
}
