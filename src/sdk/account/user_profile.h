// The player's account data, which the game receives after a login.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/files/record_names.h"
#include "sdk/account/login_options.h"

namespace sdk {

// The token for the login to the game's own servers.
struct AccessToken {
    std::string Value;  // secret
    std::int64_t ExpiresIn = 0;
};

struct UserPrivateInfo {
    std::string Gender;  // "SECRET" if not disclosed
    std::string Birthday;

    bool Filled() const { return !Gender.empty() && Gender != "SECRET" && !Birthday.empty(); }
};
RECORD_NAMES(UserPrivateInfo, (Gender, "sex"), (Birthday, "birthday"))

struct UserProfile {
    std::string ID;
    std::string DispalyName;
    std::string PictureURL;
    std::string StatusMessage;
    bool IsGuest = false;
    std::optional<UserPrivateInfo> PrivateInfo;
    bool DeleteFlag = false;       // the account is to be deleted
    std::int64_t Deadline = 0;     // when the deletion becomes final
    std::int64_t UnblockedAt = 0;  // when a ban ends; -1: never
    std::string Account;
    std::string CorrelatedName;
    bool Mainland = false;
    std::int32_t LoginCategory = -1;
    std::int32_t NppaStatus = 0;  // see RealnameCerType
    bool IsAdult = false;
    std::int64_t RemainTime = -1;  // remaining play time of a minor, in seconds

    // Return the start and the end of the waiting period before a deletion, and the end of a ban,
    // in local time. Empty if there is none.
    std::string StartDate() const;
    std::string DeadlineDate() const;
    std::string BanDate() const;

    LoginOption GetLoginOption() const { return LoginOptions::From(LoginCategory); }
};
RECORD_NAMES(UserProfile, (PrivateInfo, "private_info"), (DeleteFlag, "delete_flag"),
             (Deadline, "deadline"), (UnblockedAt, "unblocked_at"), (Account, "account"),
             (CorrelatedName, "correlated_name"), (Mainland, "mainland"),
             (NppaStatus, "nppa_status"), (IsAdult, "adult"), (RemainTime, "remain_time"),
             (ID, "user_id"), (DispalyName, "display_name"), (PictureURL, "picture_url"),
             (StatusMessage, "status_message"), (IsGuest, "guest"),
             (LoginCategory, "login_category"))

}  // namespace sdk
