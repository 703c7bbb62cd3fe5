// The game's announcements, as the maker's service has them now. What is shown of them, and when,
// is up to the game; which ones the player has read is remembered here.
//
//   TovikOperations::FetchData(GetLife(), [this](const AnnouncementGroup* group,
//                                                const ServiceError* error) { ... });
#pragma once

#include "sdk/core/services.h"

namespace sdk {

// Times are in seconds since 1970.
struct Announcement {
    std::string ID;
    std::string Title;
    std::string Content;
    std::int64_t ModifyAtTimeInterval = 0;
    std::int64_t BeginTimeInterval = 0;
    std::int64_t EndTimeInterval = 0;

    // Each revision has one of its own, and is unread again.
    std::string KeyID() const;
    // These throw in a build without a storage module.
    bool IsRead() const;
    void SetRead(bool isRead) const;
};
RECORD_NAMES(Announcement, (ID, "id"), (Title, "title"), (Content, "content"),
             (ModifyAtTimeInterval, "updated_unix"), (BeginTimeInterval, "begin_unix"),
             (EndTimeInterval, "end_unix"))

struct AnnouncementGroup {
    std::vector<Announcement> Announcements;
    // When the game should show them by itself.
    std::int64_t PopupBeginTimeInterval = 0;
    std::int64_t PopupEndTimeInterval = 0;
};

struct TovikOperations {
    static constexpr const char* Version = "2.6.0";

    // Test the error first: with one, the group is empty or null. Throws before the SDK is started.
    using Action = std::function<void(const AnnouncementGroup* group, const ServiceError* error)>;
    static void FetchData(const engine::Life& owner, Action announcementsAction);
    static bool DebugLog();
    static void SetDebugLog(bool enable);
};

}  // namespace sdk
