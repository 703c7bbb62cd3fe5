/*
 * Shows the current account, its login methods and the other accounts saved on the device, and
 * lets the player switch, bind, log out or delete the account. Open() stores the handler and the
 * close callback, then Refresh() fills the page. Most actions are calls of the handler by method
 * name; OnResult() takes a result and either closes the page or refreshes it. The login methods
 * are fetched separately and appear when their answer arrives.
 */
#include "ui/account/user_center_view.h"

#include "engine/scene/component_type.h"
#include "sdk/account/account_service.h"
#include "sdk/account/tovik_account.h"
#include "sdk/core/notification_center.h"
#include "ui/account/messages.h"

COMPONENT(SDKUIUserCenterRow);
COMPONENT(SDKUIUserCenterView);

using sdk::AccountProviders;
using sdk::AccountService;

namespace {

// A login provider. `name` is the argument of BindProviderAccount, `title` is shown to the player.
struct Provider {
    // Compared with the category of the server's login items and used to look up the binding.
    AccountProviders id;
    const char* name;
    const char* title;
};
// Decides which providers can appear, not their order: the rows follow the order of the server's
// items, and an item whose category is missing here gets no row.
constexpr Provider Providers[] = {
    {AccountProviders::WeChat, "wechat", "微信"},
    {AccountProviders::QQ, "qq", "QQ"},
    {AccountProviders::Apple, "apple", "Apple"},
    {AccountProviders::TapTap, "taptap", "TapTap"},
    {AccountProviders::Douyin, "douyin", "抖音"},
    {AccountProviders::Google, "google", "Google"},
    {AccountProviders::Facebook, "facebook", "Facebook"},
    {AccountProviders::Twitter, "twitter", "Twitter"},
};

// Picks the first name that fits. A guest is always shown as 游客, even with an account name;
// without an account name, CorrelatedName comes before DispalyName.
std::string TitleOf(const sdk::UserProfile& profile) {
    if (profile.IsGuest) return "游客";
    if (!profile.Account.empty()) return profile.Account;
    return profile.CorrelatedName.empty() ? profile.DispalyName : profile.CorrelatedName;
}

void ShowError(const sdk::ServiceError& error) {
    ToastUI().ShowFail(ForPlayers(error.Message));
}

}  // namespace

void SDKUIUserCenterRow::Show(Content content) {
    titleLabel->text = content.title;
    noteLabel->text = content.note;
    actionText->text = content.action;
    // An empty action hides the action button, and a missing onRemove hides the remove button.
    // Both are read before content is moved into content_ below, which would leave them
    // unspecified.
    actionButton->Object().SetActive(!content.action.empty());
    removeButton->Object().SetActive(content.onRemove != nullptr);
    content_ = std::move(content);
}

void SDKUIUserCenterRow::OnCreated() {
    // Ignores the second tap of a double tap. Meanwhile, the row may show something else: 解绑
    // instead of 绑定, or the next account. The callbacks are copied before the call, because they
    // may call Show(), which replaces content_.
    const auto onClick = [this](engine::Button& button, std::function<void()> Content::*action) {
        // Captures which member to call, not the function itself, so that a tap runs the callback
        // of the content shown at that moment. OnCreated() runs before any content is set.
        button.onClick.Add(GetLife(), [this, action] {
            // Both buttons of the row share one filter.
            if (clicks_.Accept()) std::function(content_.*action)();
        });
    };
    onClick(*actionButton, &Content::onAction);
    onClick(*removeButton, &Content::onRemove);
}

void SDKUIUserCenterView::OnCreated() {
    const auto onClick = [this](engine::Button& button, std::function<void()> action) {
        button.onClick.Add(GetLife(), std::move(action));
    };
    onClick(*closeButton, [this] { Close(); });
    onClick(*otherButton, [this] { CloseAndCall("SwitchOtherAccount"); });
    onClick(*logoutButton, [this] { CloseAndCall("Logout"); });
    onClick(*deregisterButton, [this] { OpenDeregisterView(); });
    onClick(*keepButton, [this] { deregisterView->SetActive(false); });
    onClick(sendCodeButton->Button(), [this] { SendCode(); });
    onClick(*deleteButton->Object().Get<engine::Button>(), [this] { Deregister(); });
    // Closes the page at a logout, because another player may use the device next.
    sdk::NotificationCenter::Default().AddObserver(*this, sdk::AccountNotifications::Logout,
                                                   [this] {
                                                       Close();
                                                       // The binding page can be open in front of this one,
                                                       // as two actions here open it, so it is closed too.
                                                       AccountService::Instance().Binding.CloseUI();
                                                   });
}

void SDKUIUserCenterView::Open(const engine::NativeObject& handler, std::function<void()> onClose) {
    handler_ = handler;
    // Also marks the page as open: Close() does nothing while onClose_ is empty, so callers must
    // pass a function.
    onClose_ = std::move(onClose);
    // The view may still be active from the last time the page was open.
    deregisterView->SetActive(false);
    Refresh();
}

void SDKUIUserCenterView::Close() {
    // Takes the callback out before calling it. If onClose() leads back to Close(), the second
    // call finds nothing and returns, so the callback runs once and one message is posted.
    const auto onClose = std::exchange(onClose_, nullptr);
    if (!onClose) return;  // the page is already closing
    onClose();
    sdk::NotificationCenter::Default().Post("kUserCenterCloseMessage");
}

// Closes the page, then calls a method of the SDK, such as "Logout". This page does not need the
// result: the game handles it.
void SDKUIUserCenterView::CloseAndCall(const char* method) {
    // Copied, because the callback in Close() may destroy this page, and handler_ with it.
    const engine::NativeObject handler = handler_;
    Close();
    handler.Call(method);
}

void SDKUIUserCenterView::Refresh(bool showsErrors) {
    const auto& profile = AccountService::Instance().Manager.CurrentUserProfile();
    // Without a current profile, the page keeps what it shows.
    if (!profile) return;
    accountLabel->text = TitleOf(*profile);
    idLabel->text = "账号编号 " + profile->ID;
    // The answer may come after the rest of the page is filled. Until then, the login methods show
    // their previous rows. GetLife() ties the callbacks to this page.
    sdk::TovikAccount::FetchBindInfo(
        {.Owner = GetLife(),
         .OnSuccess = [this](const sdk::BindStatus& status) { ShowLoginMethods(status); },
         .OnFailure =
             [showsErrors](const sdk::ServiceError& error) {
                 if (showsErrors) ShowError(error);
             }});

    std::vector<sdk::UserProfile> others = AccountService::Instance().GetLocalRecord();
    // The current account is at the top of the page already. If the records hold A, B and C and A
    // is logged in, the rows show B and C.
    std::erase_if(others, [&](const auto& other) { return other.ID == profile->ID; });
    accountsTitle->SetActive(!others.empty());
    accountRows_.Show(*accountTemplate, *accounts, others.size(),
                      [&](SDKUIUserCenterRow& row, int i) {
                          // A copy of its own, because the callbacks below outlive `others`, which
                          // ends with this function.
                          const std::string id = others[i].ID;
                          // "switch" is the id that OnResult() compares to close the page after a
                          // successful switch.
                          row.Show({TitleOf(others[i]), "账号编号 " + id, "切换",
                                    [this, id] { handler_.Call("SwitchAccount", "switch", id); },
                                    [this, id] {
                                        handler_.Call("DeleteLoginRecord", id);
                                        // Reads the records again, so that the removed account's
                                        // row disappears.
                                        Refresh();
                                    }});
                      });
}

void SDKUIUserCenterView::ShowLoginMethods(const sdk::BindStatus& status) {
    const std::string& number = AccountService::Instance().Manager.CurrentUserProfile()->Account;
    // The first row is the phone number or email address and doesn't depend on the server's items.
    // Without a number it shows 未绑定 and a button to bind one; with a number it shows the number,
    // and the empty action hides the button. It has no callback for removal.
    std::vector<SDKUIUserCenterRow::Content> rows = {
        {sdk::IsMainland() ? "手机号" : "邮箱", number.empty() ? "未绑定" : number,
         number.empty() ? "绑定" : "",
         [] { AccountService::Instance().Binding.ExecuteBindAccountFromUI(); }}};
    const auto* configuration = sdk::ModuleRegister::Find<sdk::IRegisterConfiguration>();
    for (const sdk::AppAuthItem& item : configuration->ServerConfig().AuthItems) {
        const auto* provider = std::ranges::find(
            Providers, static_cast<AccountProviders>(item.Category), &Provider::id);
        // Skips items that the server has turned off and categories that the table doesn't
        // contain.
        if (!item.Enable || provider == std::end(Providers)) continue;
        const sdk::BindStatusItem* const bound = status.GetBindInfoByCategory(provider->id);
        // A provider without an entry counts as not bound, just like an entry whose IsBind is
        // false.
        if (bound && bound->IsBind)
            rows.push_back({provider->title, "已绑定", "解绑",
                            [this, id = bound->ID] { handler_.Call("UnBind", "unbind", id); }});
        else
            rows.push_back({provider->title, "未绑定", "绑定", [this, provider] {
                                handler_.Call("BindProviderAccount", "bind", provider->name);
                            }});
    }
    loginMethodRows_.Show(*wayTemplate, *ways, rows.size(),
                          [&](SDKUIUserCenterRow& row, int i) { row.Show(rows[i]); });
}

void SDKUIUserCenterView::OnResult(const std::string& callbackId, const sdk::ServiceError* error) {
    // After a switch, the page would show the account that the player has left. A failed switch
    // continues below, so the page stays open with the error.
    if (!error && callbackId == "switch") return Close();
    if (error) ShowError(*error);
    // Also after an error, because the page may have shown an old state. Without a connection, this
    // fails too, and the player would see the same error twice.
    Refresh(!error);
}

void SDKUIUserCenterView::UpdateProfile() {
    handler_.Call("UpdateUserProfile", "profile");
}

// Opens the view in which the player confirms the deletion of the account with a code. If no phone
// number or email address is bound, no code can be sent, so the binding page opens instead.
void SDKUIUserCenterView::OpenDeregisterView() {
    const auto& profile = AccountService::Instance().Manager.CurrentUserProfile();
    // Account holds the bound phone number or email address, as in ShowLoginMethods().
    if (profile && !profile->Account.empty()) return deregisterView->SetActive(true);
    ToastUI().Show(
        sdk::IsMainland() ? "注销需要验证码，请先绑定手机号" : "注销需要验证码，请先绑定邮箱", 2);
    AccountService::Instance().Binding.ExecuteBindAccountFromUI();
}

void SDKUIUserCenterView::SendCode() {
    // The callbacks below hold a copy of this function and don't use the page itself.
    const auto showStatus = sendCodeButton->StatusCallback();
    // Set before the request, so that a quick answer isn't overwritten by Sending.
    showStatus(sdk::SendCodeStatus::Sending);
    sdk::SendCode(sdk::SendCodeType::DeleteAccount,
                  {.OnSuccess = [showStatus] { showStatus(sdk::SendCodeStatus::Finished); },
                   .OnFailure =
                       [showStatus](const sdk::SendCodeSdkError& error) {
                           ShowError(error);
                           showStatus(sdk::SendCodeStatus::Failure);
                       }});
}

void SDKUIUserCenterView::Deregister() {
    AccountService::Instance().DeleteAccount(
        Trimmed(*codeInputField),
        {.Owner = GetLife(),
         .OnSuccess =
             [this, indicator = std::make_shared<sdk::LoadingIndicator>()](std::int64_t deadline) {
                 // A temporary profile, filled with nothing but the deadline, to let
                 // DeadlineDate() format it for the message.
                 sdk::UserProfile account;
                 account.Deadline = deadline;
                 ToastUI().Show(
                     fmt::format("账号将在{}注销，在此之前登录就能留下它", account.DeadlineDate()),
                     4);
                 // Comes last, because it closes the page. After a failure the page stays open,
                 // and the player can enter the code again.
                 CloseAndCall("AccountDidDeregister");
             },
         .OnFailure = ShowError});
}
