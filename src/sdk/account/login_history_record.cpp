#include "sdk/account/login_history_record.h"

#include <algorithm>
#include <filesystem>

#include "engine/files/damaged_file.h"
#include "engine/files/files.h"
#include "engine/files/records.h"
#include "sdk/account/log.h"
#include "sdk/core/services.h"

namespace sdk {
namespace {

const TovikConfiguration& Configuration() {
    return ModuleRegister::Find<IRegisterConfiguration>()->Base();
}
const char* TargetName() {
    return Configuration().Target == ServiceTarget::Mainland ? "Mainland" : "Overseas";
}

template <class Condition>
std::optional<LoginRecord> FindFirst(const std::vector<LoginRecord>& records, Condition condition) {
    const auto found = std::ranges::find_if(records, condition);
    return found != records.end() ? std::optional(*found) : std::nullopt;
}

// Removes the last entry if the list is full, so that a new one can be inserted.
template <class T>
void MakeRoom(std::vector<T>& list, int maxCount) {
    if (static_cast<int>(list.size()) >= maxCount) list.erase(list.begin() + maxCount - 1);
}

}  // namespace

std::string AccountKey(std::string_view suffix) {
    return fmt::format("{}-{}{}", Configuration().AppID, TargetName(), suffix);
}

void LoginHistoryRecord::Initialize() {
    accountsKey_ = AccountKey("-LoginAccounts");
    recordsPath_ = fmt::format("{}/TSDKRecord_{}_{}.json", engine::GetFolders().player,
                               TargetName(), Configuration().AppID);
    accounts_ = ModuleRegister::Find<IRegisterDataStorage>()->Get(accountsKey_, accounts_);
    LoadLoginRecord();
}

void LoginHistoryRecord::LoadLoginRecord() {
    std::error_code ignored;
    if (!std::filesystem::exists(recordsPath_, ignored)) return;
    const engine::Result<std::string> text = engine::ReadFile(recordsPath_);
    if (text && text->empty()) return;
    engine::Result<std::vector<LoginRecord>> records{.error = text.error};
    if (text) records = engine::ReadRecord<std::vector<LoginRecord>>(*text, recordsPath_);
    if (!records) {
        AccountLog().Warning("读取登录记录失败: {}", records.error);
        AccountLog().Warning("损坏的登录记录已改名为: {}", engine::KeepDamagedFile(recordsPath_));
        return;
    }
    records_ = std::move(*records);
    bool changed = false;
    for (LoginRecord& record : records_) {
        if (record.Profile.LoginCategory != -1) continue;
        record.Profile.LoginCategory = record.Token.Category();
        changed |= record.Profile.LoginCategory != -1;
    }
    if (changed) SyncSaveLoginRecords();
}

void LoginHistoryRecord::SyncSaveLoginRecords() const {
    const std::string text = engine::WriteRecord(records_, engine::Layout::Indented);
    if (const std::string error = engine::WriteFile(recordsPath_, text, engine::Readers::OwnerOnly);
        !error.empty())
        AccountLog().Error("保存登录记录失败: {}", error);
}

void LoginHistoryRecord::AddAccount(const std::string& account) {
    if (account.empty() || settings_.AccountRecordCount <= 0) return;
    MakeRoom(accounts_, settings_.AccountRecordCount);
    std::erase(accounts_, account);
    accounts_.insert(accounts_.begin(), account);
    ModuleRegister::Find<IRegisterDataStorage>()->Set(accountsKey_, accounts_);
}

void LoginHistoryRecord::RemoveAccount(const std::string& account) {
    if (std::erase(accounts_, account) > 0)
        ModuleRegister::Find<IRegisterDataStorage>()->Set(accountsKey_, accounts_);
}

std::optional<LoginRecord> LoginHistoryRecord::FindUser(const std::string& uid) const {
    return FindFirst(records_, [&](const LoginRecord& record) { return record.Profile.ID == uid; });
}
std::optional<LoginRecord> LoginHistoryRecord::FindSub(const std::string& sub) const {
    return FindFirst(records_,
                     [&](const LoginRecord& record) { return record.Token.Sub() == sub; });
}
std::optional<LoginRecord> LoginHistoryRecord::FindGuest() const {
    return FindFirst(records_, [](const LoginRecord& record) { return record.Profile.IsGuest; });
}

void LoginHistoryRecord::SaveOrUpdateLoginRecord(const InnerToken& innerToken,
                                                 UserProfile userProfile) {
    if (settings_.InputAccountRecordCount <= 0) return;
    MakeRoom(records_, settings_.InputAccountRecordCount);
    const std::string sub = innerToken.Sub();
    std::erase_if(records_, [&](const LoginRecord& record) { return record.Token.Sub() == sub; });
    if (userProfile.LoginCategory == -1) userProfile.LoginCategory = innerToken.Category();
    records_.insert(records_.begin(), {innerToken, std::move(userProfile)});
    SyncSaveLoginRecords();
}

void LoginHistoryRecord::SaveOrUpdateInnerToken(const InnerToken& innerToken) {
    const std::string sub = innerToken.Sub();
    const auto record = std::ranges::find_if(
        records_, [&](const LoginRecord& saved) { return saved.Token.Sub() == sub; });
    if (record == records_.end()) return;
    record->Token = innerToken;
    SyncSaveLoginRecords();
}

void LoginHistoryRecord::SaveOrUpdateUserProfile(UserProfile userProfile) {
    const auto record = std::ranges::find_if(
        records_, [&](const LoginRecord& saved) { return saved.Profile.ID == userProfile.ID; });
    if (record == records_.end()) return;
    if (userProfile.LoginCategory == -1) userProfile.LoginCategory = record->Token.Category();
    record->Profile = std::move(userProfile);
    SyncSaveLoginRecords();
}

void LoginHistoryRecord::RemoveLoginRecord(const std::string& sub) {
    const auto isOfAccount = [&](const LoginRecord& record) { return record.Token.Sub() == sub; };
    if (std::erase_if(records_, isOfAccount) > 0) SyncSaveLoginRecords();
}

}  // namespace sdk
