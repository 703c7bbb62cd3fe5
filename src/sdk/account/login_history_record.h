// The accounts that this device remembers: the names that were typed, for the login pages to offer,
// and everyone who logged in, with the token that lets him in again. Newest first; logging out
// leaves them alone.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sdk/account/account_settings.h"
#include "sdk/account/inner_token.h"
#include "sdk/account/user_profile.h"

namespace sdk {

struct LoginRecord {
    InnerToken Token;
    UserProfile Profile;
};
RECORD_NAMES(LoginRecord, (Token, "token"), (Profile, "profile"))

class LoginHistoryRecord {
  public:
    explicit LoginHistoryRecord(const AccountSettings& settings) : settings_(settings) {}

    // Once the configuration is known, which says whose accounts these are.
    void Initialize();

    const std::vector<std::string>& GetAccounts() const { return accounts_; }
    void AddAccount(const std::string& account);
    void RemoveAccount(const std::string& account);

    const std::vector<LoginRecord>& GetLoginRecords() const { return records_; }
    std::optional<LoginRecord> FindUser(const std::string& uid) const;
    std::optional<LoginRecord> FindSub(const std::string& sub) const;
    std::optional<LoginRecord> FindGuest() const;
    void SaveOrUpdateLoginRecord(const InnerToken& innerToken, UserProfile userProfile);
    // These change an account that is remembered, and no other.
    void SaveOrUpdateInnerToken(const InnerToken& innerToken);
    void SaveOrUpdateUserProfile(UserProfile userProfile);
    void RemoveLoginRecord(const std::string& sub);

  private:
    void LoadLoginRecord();
    void SyncSaveLoginRecords() const;

    const AccountSettings& settings_;
    std::string accountsKey_;
    std::string recordsPath_;
    std::vector<std::string> accounts_;
    std::vector<LoginRecord> records_;
};

// What belongs to this app and region alone is kept under keys that name both: "1001-Mainland-…".
std::string AccountKey(std::string_view what);

}  // namespace sdk
