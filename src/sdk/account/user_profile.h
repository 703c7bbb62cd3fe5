// The account data and the token that the game receives after a login.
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
    std::string Gender;  // "SECRET": the player does not disclose it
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
    bool DeleteFlag = false;       // the player has requested the deletion of the account
    std::int64_t Deadline = 0;     // time of the deletion, in seconds since 1970
    std::int64_t UnblockedAt = 0;  // end of a ban, in seconds since 1970; -1: permanent
    std::string Account;
    std::string CorrelatedName;
    bool Mainland = false;
    std::int32_t LoginCategory = -1;
    std::int32_t NppaStatus = 0;  // a RealnameCerType (tovik_compliance.h)
    bool IsAdult = false;
    std::int64_t RemainTime = -1;  // remaining play time of a minor, in seconds; -1: adult

    // Return the dates on which the deletion was requested and on which it takes place, in local
    // time. Empty if Deadline is negative.
    std::string StartDate() const;
    std::string DeadlineDate() const;

    // Returns the date and time at which a ban ends, in local time. Empty for a permanent ban.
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
