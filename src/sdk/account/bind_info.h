// The bindings of an account: the phone number, the email address and the accounts at providers,
// such as WeChat, with which the player can log in.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/record_names.h"
#include "sdk/account/login_options.h"

namespace sdk {

struct BindStatusItem {
    std::string ID;  // identifies the binding in BindService::UnBindProvider()
    std::int32_t Category = 0;
    bool IsBind = false;
    std::string NickName;
};
RECORD_NAMES(BindStatusItem, (ID, "id"), (Category, "category"), (IsBind, "bind"),
             (NickName, "nickname"))

struct BindInfo {
    std::vector<BindStatusItem> Items;
};
RECORD_NAMES(BindInfo, (Items, "oauth_items"))

// The response to a request to delete the account.
struct DeleteAccountResult {
    std::int64_t DeadLineTime = 0;  // Unix time in seconds at which the account is deleted
};
RECORD_NAMES(DeleteAccountResult, (DeadLineTime, "deadline"))

class BindStatus {
  public:
    explicit BindStatus(BindInfo info) : info_(std::move(info)) {}

    // Returns null if the account service sent no entry for this provider.
    const BindStatusItem* GetBindInfoByCategory(AccountProviders provider) const {
        for (const BindStatusItem& item : info_.Items)
            if (item.Category == static_cast<std::int32_t>(provider)) return &item;
        return nullptr;
    }
    bool IsBind(AccountProviders provider) const {
        const BindStatusItem* item = GetBindInfoByCategory(provider);
        return item && item->IsBind;
    }
    std::int32_t FirstBind() const { return info_.Items.empty() ? -1 : info_.Items[0].Category; }

  private:
    BindInfo info_;
};

}  // namespace sdk
