// The two lists of accounts that are saved on this device, newest first: the account names that
// players typed on the login pages, and the login records, which contain the token and the profile
// of each account that has logged in. A logout removes neither.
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

    // Loads the lists. Call this after the SDK was started, because each app and each region has
    // its own lists.
    void Initialize();

    // Returns the account names that players typed on the login pages.
    const std::vector<std::string>& GetAccounts() const { return accounts_; }
    void AddAccount(const std::string& account);
    void RemoveAccount(const std::string& account);

    // Returns the token and the profile of each account that has logged in on this device.
    const std::vector<LoginRecord>& GetLoginRecords() const { return records_; }
    std::optional<LoginRecord> FindUser(const std::string& uid) const;
    std::optional<LoginRecord> FindSub(const std::string& sub) const;
    std::optional<LoginRecord> FindGuest() const;
    void SaveOrUpdateLoginRecord(const InnerToken& innerToken, UserProfile userProfile);
    // Replace the token or the profile in an account's record. Do nothing if the account has no
    // record.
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

// Returns a storage key for this app and region, for example "1001-Mainland-InnerToken" for the
// suffix "-InnerToken".
std::string AccountKey(std::string_view suffix);

}  // namespace sdk
