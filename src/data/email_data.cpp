/*
 * Keeps the mailbox in step with the server. GetEmailList() and RefreshList() replace the whole
 * list through SetList(), while the other requests change single entries of listMail once the
 * server has answered. Changes of status go through UpdateEmailStatus(), which sorts the list
 * again and sends ON_EMAIL_UPDATE so that panels redraw. curEmail names the opened mail by ID
 * rather than by pointer, because sorting and erasing move the entries; GetCurEmail() and
 * GetCurEmailData() look it up in each call.
 */
#include "data/email_data.h"

#include <algorithm>
#include <tuple>

#include "core/events/dispatch.h"
#include "core/events/reward_events.h"
#include "data/player_datas.h"
#include "data/time_helper.h"
#include "engine/tasks/log.h"
#include "gameserver/mail.h"
#include "gameserver/mail.pb.h"
#include "ui/panels/lobby.h"

namespace {

// Sent with ON_EMAIL_UPDATE in place of a mail ID when the change may concern the whole list, so
// listeners must not look it up as a mail.
constexpr std::int64_t AllMails = -1;

void DispatchChange(std::int64_t id) {
    Dispatch(EventsDef::ON_EMAIL_UPDATE, id);
}

}  // namespace

EmailData::EmailData() = default;
EmailData::~EmailData() = default;

void EmailData::GetEmailList() {
    Ask(
        Server().Mail().MailList(),
        [this](const Mail::MailListRsp& response) {
            SetList(response);
            UIEmail::Open();
        },
        LogAndInform("the server refused the list of mails"));
}

void EmailData::RefreshList() {
    AskQuietly(Server().Mail().MailList(), [this](const Mail::MailListRsp& response) {
        // A response with any other code leaves the old list and the loaded contents untouched.
        if (response.code() != Code{}) return;
        SetList(response);
        DispatchChange(AllMails);
    });
}

void EmailData::SetList(const Mail::MailListRsp& response) {
    // Drops the contents of opened mails too, so GetCurEmailData() returns null until the mail is
    // read again.
    listMailData.clear();
    listMail.assign(response.mailpreview().begin(), response.mailpreview().end());
    Sort();
}

// The tuples are compared from left to right: status, then rewards (false before true), then time.
// The time is negated to put newer mails first: of two otherwise equal mails sent at 100 and 200,
// the second has the smaller key, -200, and comes first.
int EmailData::SortEmail(const Mail::MailPreview& a, const Mail::MailPreview& b) {
    const auto sortKey = [](const Mail::MailPreview& mail) {
        return std::tuple(mail.status(), mail.is_award(), -mail.send_time());
    };
    return sortKey(a) < sortKey(b) ? -1 : sortKey(b) < sortKey(a) ? 1 : 0;
}

void EmailData::Sort() {
    std::ranges::stable_sort(listMail,
                             [](const auto& a, const auto& b) { return SortEmail(a, b) < 0; });
}

// Requests the text of a mail and shows it. curEmail is only set when the response arrives, because
// the server may refuse the request.
void EmailData::ReadMail(std::int64_t id) {
    Ask(Server().Mail().ReadMail(id), [this, id](const Mail::ReadMailRsp& response) {
        curEmail = id;
        const Mail::MailPreview* const mail = Find(id);
        // A mail without rewards has nothing left to claim, so it skips READ and becomes RECEIVED
        // at once. That also makes it one of those that DeleteAllReadMail() removes. The pointer
        // `mail` must not be used after this call, because the sorting moves the entries.
        if (mail && mail->status() == Mail::UNREAD)
            UpdateEmailStatus(id, mail->is_award() ? Mail::READ : Mail::RECEIVED);
        // If the contents are already stored, they are kept, so pointers from GetCurEmailData()
        // stay valid when a mail is opened again.
        listMailData.try_emplace(id, std::make_unique<Mail::MailData>(response.maildata()));
        UIEmailDetail::Open();
    });
}

void EmailData::ReceiveMail(std::int64_t id) {
    Ask(Server().Mail().ReceiveMail(id), [this, id](const Mail::ReceiveMailRsp&) {
        curEmail = id;
        UpdateEmailStatus(id, Mail::RECEIVED);
        UIEmailDetail::Close();
    });
}

void EmailData::ReceiveAllMail() {
    Ask(Server().Mail().ReceiveAllMail(), [this](const Mail::ReceiveAllMailRsp&) {
        DispatchChange(AllMails);
        RefreshList();  // the response does not contain which mails have changed
    });
}

void EmailData::DeleteMailList(std::int64_t id) {
    Ask(Server().Mail().DeleteMailList(id), [this, id](const Mail::DeleteMailListRsp&) {
        engine::Log::Info("Mail", "删除邮件-------------{}", id);
        DeletEMail(id);
        DispatchChange(AllMails);
        UIEmailDetail::Close();
    });
}

void EmailData::DeletEMail(std::int64_t id) {
    const auto found = std::ranges::find(listMail, id, &Mail::MailPreview::id);
    if (found != listMail.end()) listMail.erase(found);
}

void EmailData::DeleteAllReadMail() {
    Ask(Server().Mail().DeleteAllReadMail(), [this](const Mail::DeleteAllReadMailRsp&) {
        // Repeats the server's deletion locally instead of requesting the list again. Mails with
        // unclaimed rewards have the status READ and stay.
        std::erase_if(listMail, [](const auto& mail) { return mail.status() == Mail::RECEIVED; });
        DispatchChange(AllMails);
    });
}

void EmailData::UpdateEmailStatus(std::int64_t id, Mail::Status status) {
    // An unknown ID changes no mail, but the event is still sent.
    if (Mail::MailPreview* const mail = Find(id)) mail->set_status(status);
    Sort();
    DispatchChange(id);
}

// The pointer leads into listMail and is only good until the list is next sorted, erased from or
// replaced.
Mail::MailPreview* EmailData::Find(std::int64_t id) {
    const auto found = std::ranges::find(listMail, id, &Mail::MailPreview::id);
    return found == listMail.end() ? nullptr : &*found;
}

const Mail::MailPreview* EmailData::GetCurEmail() const {
    const auto found = std::ranges::find(listMail, curEmail, &Mail::MailPreview::id);
    return found == listMail.end() ? nullptr : &*found;
}

const Mail::MailData* EmailData::GetCurEmailData() const {
    const auto found = listMailData.find(curEmail);
    return found == listMailData.end() ? nullptr : found->second.get();
}

// Null counts as unread. A RECEIVED mail gives 2 if it has rewards and 1 if not.
int EmailData::GetMailState(const Mail::MailPreview* mail) {
    if (mail && mail->status() == Mail::READ) return 3;
    if (mail && mail->status() == Mail::RECEIVED) return mail->is_award() ? 2 : 1;
    return 0;
}

std::string EmailData::GetRemainTime(std::int64_t expireTime) {
    // expireTime must use the same clock and unit as GetSystemTimeStamp(). For an expired mail,
    // the difference is negative and is passed on as it is.
    const std::int64_t now = Datas().GetSystemTimeStamp();
    return TimeHelper::TimeSeconds2DayHourMinStr(expireTime - now, true);
}
