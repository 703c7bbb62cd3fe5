// The bindings of an account: its phone number or email address, and its accounts at providers.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/record_names.h"
#include "sdk/account/login_options.h"

namespace sdk {

struct BindStatusItem {
    std::string ID;  // for UnBindProvider()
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

// The response to a deletion request: when the account will be deleted.
struct DeleteAccountResult {
    std::int64_t DeadLineTime = 0;
};
RECORD_NAMES(DeleteAccountResult, (DeadLineTime, "deadline"))

class BindStatus {
  public:
    explicit BindStatus(BindInfo info) : info_(std::move(info)) {}

    // Returns null if the account has no binding of this kind.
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
