// Fetches the game's announcements from the server and remembers which ones the player has read.
// The game decides what to show.
//
//   TovikOperations::FetchData(GetLife(), [this](const AnnouncementGroup* group,
//                                                const ServiceError* error) { ... });
#pragma once

#include "sdk/core/services.h"

namespace sdk {

// Times are Unix times in seconds.
struct Announcement {
    std::string ID;
    std::string Title;
    std::string Content;
    std::int64_t ModifyAtTimeInterval = 0;
    std::int64_t BeginTimeInterval = 0;
    std::int64_t EndTimeInterval = 0;

    // Returns the storage key of this revision. An announcement that was changed is unread again.
    std::string KeyID() const;
    // Return and set whether the player has read it. Throw if the build has no storage module.
    bool IsRead() const;
    void SetRead(bool isRead) const;
};
RECORD_NAMES(Announcement, (ID, "id"), (Title, "title"), (Content, "content"),
             (ModifyAtTimeInterval, "updated_unix"), (BeginTimeInterval, "begin_unix"),
             (EndTimeInterval, "end_unix"))

struct AnnouncementGroup {
    std::vector<Announcement> Announcements;
    // The period in which the game should show the announcements unasked.
    std::int64_t PopupBeginTimeInterval = 0;
    std::int64_t PopupEndTimeInterval = 0;
};

struct TovikOperations {
    static constexpr const char* Version = "2.6.0";

    // Check the error first: if there is one, the group is empty or null. FetchData() throws if the
    // SDK has not been started.
    using Action = std::function<void(const AnnouncementGroup* group, const ServiceError* error)>;
    static void FetchData(const engine::Life& owner, Action announcementsAction);
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
