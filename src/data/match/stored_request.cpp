#include "data/match/kept_request.h"

#include <algorithm>

#include "common/errors.common.pb.h"
#include "core/app.h"
#include "engine/files/preferences.h"
#include "net/messages/json.h"

using engine::Preferences;

std::string KeptRequest::Key() const {
    return name_ + "." + App::Instance->openID;
}

void KeptRequest::Keep(const google::protobuf::Message& request) const {
    Preferences::SetText(Key(), ToJson(request));
}

bool KeptRequest::Find(google::protobuf::Message& request) const {
    const std::string kept = Preferences::GetText(Key());
    return !kept.empty() && FromJson(kept, request).empty();
}

bool KeptRequest::OnAnswer(Code code) const {
    using namespace CommonProtocol::Commonerror;
    constexpr Code Unheard[] = {SESSION_UNAUTHORIZED, SESSION_ABANDONED, SERVER_ERROR,
                                SERVER_MAINTENANCE, RATE_LIMIT};
    const bool isHeard = std::ranges::find(Unheard, code) == std::end(Unheard);
    if (isHeard) Forget();
    return isHeard;
}

void KeptRequest::Forget() const {
    Preferences::Delete(Key());
}
