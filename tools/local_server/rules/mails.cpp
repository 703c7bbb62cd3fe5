// The mailbox.
#include <algorithm>
#include <functional>

#include "gameserver/mail.pb.h"
#include "local_server/rules.h"

namespace server {
namespace {

// A mail's content stands in the answer to one that was read; all of them together are the state.
struct Mailbox {
    // Binds to the list inside the account's stored message and copies nothing. Changes made
    // through a Mailbox therefore last, and a pointer from Preview() stays usable after a
    // temporary Mailbox is gone.
    explicit Mailbox(PlayerAccount& account)
        : previews(*account.The<Mail::MailListRsp>().mutable_mailpreview()) {}

    Mail::MailPreview* Preview(std::int64_t id) { return With(&previews, id); }
    // Deleting shifts the mails that stay, so pointers got from Preview() before must not be used
    // afterwards.
    void Delete(const std::function<bool(const Mail::MailPreview&)>& test) {
        previews.erase(std::remove_if(previews.begin(), previews.end(), test), previews.end());
    }

    google::protobuf::RepeatedPtrField<Mail::MailPreview>& previews;
};

// The only letters: presents of the house, all alike.
Mail::MailData Letter(const Mail::MailPreview& preview) {
    // Built anew from the preview each time, so that the present shown by ReadMail is the same one
    // that Receive hands out.
    Mail::MailData mail;
    mail.set_id(preview.id());
    mail.set_content(preview.title() + "\n\n祝你球技大涨！");
    if (!preview.is_award()) return mail;
    CommonProtocol::Commonshare::Item& present = *mail.add_items();
    present.set_id(PlayerAccount::GOLD);
    present.set_type(CommonProtocol::Commonshare::Prop);
    present.set_num(500);
    return mail;
}

Code ReadMail(PlayerAccount& account, const Mail::ReadMailReq& request, Mail::ReadMailRsp& answer) {
    Mail::MailPreview* mail = Mailbox(account).Preview(request.id());
    if (!mail) return MISS_DATA;
    // A mail without a present has nothing left to fetch and goes straight to RECEIVED. One with a
    // present becomes READ and waits for Receive. A mail past UNREAD keeps its status.
    if (mail->status() == Mail::UNREAD)
        mail->set_status(mail->is_award() ? Mail::READ : Mail::RECEIVED);
    *answer.mutable_maildata() = Letter(*mail);
    return SUCCESS;
}

// A template because the answers for one mail and for all mails are different types that both have
// add_change(). False means that there was nothing to give.
template <class Answer>
bool Receive(PlayerAccount& account, Mail::MailPreview& mail, Answer& answer) {
    // The status guards against giving a present twice: once it is RECEIVED, later calls stop
    // here.
    if (!mail.is_award() || mail.status() == Mail::RECEIVED) return false;
    mail.set_status(Mail::RECEIVED);
    // A copy, since the letter is a temporary that is gone after this line.
    PlayerAccount::Items items = Letter(mail).items();
    account.Give(items, "mail");
    for (const auto& item : items) *answer.add_change() = account.ChangeBy(item);
    return true;
}

Code ReceiveMail(PlayerAccount& account, const Mail::ReceiveMailReq& request,
                 Mail::ReceiveMailRsp& answer) {
    Mail::MailPreview* mail = Mailbox(account).Preview(request.id());
    return mail && Receive(account, *mail, answer) ? SUCCESS : MISS_DATA;
}

Code ReceiveAllMail(PlayerAccount& account, const Mail::ReceiveAllMailReq&,
                    Mail::ReceiveAllMailRsp& answer) {
    // The loop runs over the account's own list, not over a part of the temporary Mailbox. Mails
    // with nothing to give are passed over, and an empty mailbox is a success too.
    for (Mail::MailPreview& mail : Mailbox(account).previews) Receive(account, mail, answer);
    return SUCCESS;
}

Code DeleteMail(PlayerAccount& account, const Mail::DeleteMailListReq& request,
                Mail::DeleteMailListRsp&) {
    if (!Mailbox(account).Preview(request.id())) return DELETE_MAIL_FAILED;
    Mailbox(account).Delete([&](const auto& mail) { return mail.id() == request.id(); });
    return SUCCESS;
}

Code DeleteReadMail(PlayerAccount& account, const Mail::DeleteAllReadMailReq&,
                    Mail::DeleteAllReadMailRsp&) {
    // Tests for RECEIVED and not for READ, so a mail that was opened but still holds its present
    // stays.
    Mailbox(account).Delete([](const auto& mail) { return mail.status() == Mail::RECEIVED; });
    return SUCCESS;
}

}  // namespace

void Rules::AddMails() {
    On(ReadMail);
    On(ReceiveMail);
    On(ReceiveAllMail);
    On(DeleteMail);
    On(DeleteReadMail);
}

}  // namespace server
