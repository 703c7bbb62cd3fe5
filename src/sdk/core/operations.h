// Fetches the announcements for the game's players from the server, and stores which of them the
// player has read. Showing them is up to the game.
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

    // Returns the key under which IsRead() is stored. It contains the time of the last change, so
    // an announcement is unread again after a change.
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
    // The period in which the game should open the announcements automatically.
    std::int64_t PopupBeginTimeInterval = 0;
    std::int64_t PopupEndTimeInterval = 0;
};

struct TovikOperations {
    static constexpr const char* Version = "2.6.0";

    // Receives the result of FetchData(). The error is null on success. If there is an error, the
    // group is empty or null.
    using Action = std::function<void(const AnnouncementGroup* group, const ServiceError* error)>;
    // Throws if the SDK has not been started.
    static void FetchData(const engine::Life& owner, Action announcementsAction);

    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
