/*
 * Keeps a protobuf message as JSON text in the device's preferences, in one entry per name and
 * account. Store() overwrites the entry, Load() reads it, and OnResponse() decides by the code
 * whether it is deleted.
 */
#include "data/match/stored_request.h"

#include <algorithm>

#include "common/errors.common.pb.h"
#include "core/app.h"
#include "engine/files/preferences.h"
#include "net/messages/json.h"

using engine::Preferences;

// Built anew for each call, so it follows a change of account. The name "result" and the openID
// "42" give "result.42".
std::string StoredRequest::Key() const {
    return name_ + "." + App::Instance->openID;
}

void StoredRequest::Store(const google::protobuf::Message& request) const {
    Preferences::SetText(Key(), ToJson(request));
    Preferences::Save();
}

// Returns false both if nothing is stored and if the text can't be parsed.
bool StoredRequest::Load(google::protobuf::Message& request) const {
    const std::string stored = Preferences::GetText(Key());
    // Skips fields that only another version of the game knows.
    return !stored.empty() && FromJson(stored, request, true).empty();
}

void StoredRequest::OnResponse(Code code) const {
    using namespace CommonProtocol::Commonerror;
    // Any other code, even an error, deletes the request, so that it isn't sent again.
    constexpr Code NotProcessed[] = {SESSION_UNAUTHORIZED, SESSION_ABANDONED, SERVER_ERROR,
                                     SERVER_MAINTENANCE,   RATE_LIMIT,        API_CLOSED};
    if (std::ranges::find(NotProcessed, code) == std::end(NotProcessed)) Delete();
}

void StoredRequest::Delete() const {
    Preferences::Delete(Key());
    Preferences::Save();
}
