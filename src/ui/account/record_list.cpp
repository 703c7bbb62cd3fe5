/*
 * Fills the list with one row per account that the Handler returns and passes taps on the rows on
 * to the login page through signals. Show() reads the accounts anew each time, so a removal simply
 * shows the list again. Handler must be set before Show().
 */
#include "ui/account/record_list.h"

#include "engine/scene/component_type.h"

COMPONENT(SDKUIRecordItem);
COMPONENT(QDInputRecordScrollView);

void SDKUIRecordItem::OnCreated() {
    // Reads the label at the time of the tap, so a row that was filled again reports its current
    // account.
    selectButton->onClick.Add(GetLife(), [this] { onSelectedAction.Call(titleLabel->text); });
    removeButton->onClick.Add(GetLife(), [this] { onRemoveAction.Call(titleLabel->text); });
}

void QDInputRecordScrollView::OnCreated() {
    backdrop->onClick.Add(GetLife(), [this] { Hide(); });
}

void QDInputRecordScrollView::Show() {
    const std::vector<std::string> accounts = Handler->GetAccounts();
    contentList_.Show(*itemTemplate, *scrollContent, accounts.size(),
                      [&](SDKUIRecordItem& item, int i) {
                          item.Setup(accounts[i]);
                          // Without this, a row that is filled again would also keep its earlier
                          // callback and report one tap twice.
                          item.onSelectedAction.Clear();
                          item.onSelectedAction.Add(GetLife(), [this](const std::string& account) {
                              onSelectRecord.Call(account);
                              Hide();
                          });
                          item.onRemoveAction.Clear();
                          item.onRemoveAction.Add(
                              GetLife(), [this](const std::string& account) { Remove(account); });
                      });
    Object().SetActive(true);
}

void QDInputRecordScrollView::Remove(const std::string& account) {
    // Ignores the second tap of a double tap. The next account has moved up meanwhile, and the
    // second tap would remove it too.
    if (!clicks_.Accept()) return;
    Handler->DeleteSelectedAccount(std::string(account));
    // With accounts A and B, removing A shows the list again with B; removing B then hides it and
    // calls onRemoveAllItem.
    if (!Handler->GetAccounts().empty()) return Show();
    Hide();
    onRemoveAllItem.Call();
}
