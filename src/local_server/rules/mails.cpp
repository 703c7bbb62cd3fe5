// Rules for mails: listing and reading them, claiming their items, and deleting them.
#include <algorithm>
#include <functional>

#include "config/tables/item_conf.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "local_server/rules.h"
#include "local_server/tables.h"

namespace server {
namespace {

// The mailbox. The account stores only a preview of each mail. ContentOf() creates the text and the
// list of items.
struct Mailbox {
    // Both members refer to data inside the account. A temporary Mailbox is therefore enough to
    // change the account, and the references taken from it stay valid after it is gone.
    explicit Mailbox(PlayerAccount& account)
        : previews(*account.State<Mail::MailListRsp>().mutable_mailpreview()),
          items(account.progress.mailItems) {}

    // The pointer leads into the stored list, so changes through it are saved. Don't use it after
    // Delete, which moves and destroys entries.
    Mail::MailPreview* Preview(std::int64_t id) { return FindById(&previews, id); }
    void Delete(const std::function<bool(const Mail::MailPreview&)>& test) {
        previews.erase(std::remove_if(previews.begin(), previews.end(), test), previews.end());
        // Must run after the previews are erased, because it drops the items of every id that no
        // longer has a preview.
        std::erase_if(items, [this](const auto& entry) { return !Preview(entry.first); });
    }

    google::protobuf::RepeatedPtrField<Mail::MailPreview>& previews;
    std::map<std::int64_t, std::vector<ItemCount>>& items;  // by mail id
};

// Returns a mail's text. The mails with the ids 1 to 3 welcome new players, and are in every new
// mailbox.
std::string TextOf(const Mail::MailPreview& mail) {
    switch (mail.id()) {
        case 1:
            return "灯牌坏了一半，热水没坏，进来就是自己人。\n"
                   "储物柜随便挑。第三个别开，阿宽的榴莲在里面。\n\n"
                   "附上一点金币，先把水喝够。";
        case 2:
            return "新赛季只有一条规矩：输了不许怪拍子。\n"
                   "拍子托我转告你，它也是这么想的。\n\n"
                   "附上一点金币，给它换根新线。";
        case 3:
            return "总有人问我，灯牌怎么还不修。\n"
                   "还亮着两个字呢，够你晚上找到门了。常来！\n\n"
                   "又及：这封信里没有金币。钱拿去买拖把了。";
        default:
            return mail.title() + "\n\n祝你球技大涨！";
    }
}

// Returns a mail's text and its items. The items are stored in mailItems. The welcome mails are not
// stored there: their items are 500 coins.
Mail::MailData ContentOf(PlayerAccount& account, const Mail::MailPreview& preview) {
    Mail::MailData mail;
    mail.set_id(preview.id());
    mail.set_content(TextOf(preview));
    // Mails without items must stop here, or they would get the 500 coins below.
    if (!preview.is_award()) return mail;
    // Uses find because operator[] would add an empty entry for a welcome mail, which would then
    // count as saved and hide its coins.
    const auto saved = account.progress.mailItems.find(preview.id());
    const std::vector<ItemCount> items = saved != account.progress.mailItems.end()
                                             ? saved->second
                                             : std::vector{ItemCount{ItemConfManager::coinID, 500}};
    for (const auto& [item, count] : items) {
        const Configs::ItemConf* const row = Row<ItemConfManager>(item);
        PlayerAccount::Item& added = *mail.add_items();
        added.set_id(item);
        // An item that is missing from the table gets type 1.
        added.set_type(row ? static_cast<int>(row->ItemType) : 1);
        added.set_num(count);
    }
    return mail;
}

constexpr int ExpiresAfter = 30 * 86400;  // seconds

Code ListMails(PlayerAccount& account, const Mail::MailListReq&, Mail::MailListRsp& response) {
    const std::int64_t now = ServerTime();
    for (Mail::MailPreview& mail : Mailbox(account).previews)
        if (mail.send_time() == 0) {  // a welcome mail, which has no dates yet
            // The mail shows the day of registration but expires 30 days after this first listing.
            // A player who registered 40 days ago can thus still read it.
            mail.set_send_time(account.Snapshot().registtime());
            mail.set_expire_time(now + ExpiresAfter);
        }
    // Runs after the loop, so the welcome mails have their dates by now. Unclaimed items disappear
    // together with an expired mail.
    Mailbox(account).Delete(
        [&](const auto& mail) { return mail.expire_time() != 0 && mail.expire_time() <= now; });
    response = account.State<Mail::MailListRsp>();
    return SUCCESS;
}

Code ReadMail(PlayerAccount& account, const Mail::ReadMailReq& request,
              Mail::ReadMailRsp& response) {
    Mail::MailPreview* mail = Mailbox(account).Preview(request.id());
    if (!mail) return MISS_DATA;
    // A mail without items has nothing to claim and is finished once it is read. Only unread mails
    // change: setting a claimed mail back to READ would let its items be claimed twice.
    if (mail->status() == Mail::UNREAD)
        mail->set_status(mail->is_award() ? Mail::READ : Mail::RECEIVED);
    *response.mutable_maildata() = ContentOf(account, *mail);
    return SUCCESS;
}

// Gives the player all unclaimed items of several mails, shown as one reward.
template <class Response>
Code Receive(PlayerAccount& account, const std::vector<Mail::MailPreview*>& mails,
             Response& response) {
    // Parallel lists: counts[i] belongs to items[i].
    std::vector<int> items, counts;
    for (Mail::MailPreview* mail : mails) {
        // Skipping claimed mails is what prevents a second reward.
        if (!mail->is_award() || mail->status() == Mail::RECEIVED) continue;
        mail->set_status(Mail::RECEIVED);
        const Mail::MailData content = ContentOf(account, *mail);
        for (const auto& item : content.items()) {
            items.push_back(item.id());
            counts.push_back(static_cast<int>(item.num()));
        }
    }
    // ReceiveMail passes this on to tell the client that the mail was already claimed.
    // ReceiveAllMail ignores it.
    if (items.empty()) return USED;
    for (const auto& item : account.GiveMerged(items, counts, "mail"))
        *response.add_change() = account.DescribeChange(item);
    return SUCCESS;
}

Code ReceiveMail(PlayerAccount& account, const Mail::ReceiveMailReq& request,
                 Mail::ReceiveMailRsp& response) {
    Mail::MailPreview* mail = Mailbox(account).Preview(request.id());
    return mail && mail->is_award() ? Receive(account, {mail}, response) : MISS_DATA;
}

Code ReceiveAllMail(PlayerAccount& account, const Mail::ReceiveAllMailReq&,
                    Mail::ReceiveAllMailRsp& response) {
    std::vector<Mail::MailPreview*> mails;
    // The pointers stay valid because Receive itself neither adds nor removes mails.
    for (Mail::MailPreview& mail : Mailbox(account).previews) mails.push_back(&mail);
    // It is no error if there is nothing to claim.
    Receive(account, mails, response);
    return SUCCESS;
}

Code DeleteMail(PlayerAccount& account, const Mail::DeleteMailListReq& request,
                Mail::DeleteMailListRsp&) {
    const Mail::MailPreview* mail = Mailbox(account).Preview(request.id());
    // Items must be claimed before their mail can be deleted. A mail without items can go even if
    // it is unread.
    if (!mail || (mail->is_award() && mail->status() != Mail::RECEIVED)) return DELETE_MAIL_FAILED;
    // The pointer from above must not be used after this. Inside the lambda, mail is the entry
    // being tested.
    Mailbox(account).Delete([&](const auto& mail) { return mail.id() == request.id(); });
    return SUCCESS;
}

Code DeleteReadMail(PlayerAccount& account, const Mail::DeleteAllReadMailReq&,
                    Mail::DeleteAllReadMailRsp&) {
    // RECEIVED covers claimed mails and read mails without items. A mail that was read but still
    // holds items is kept.
    Mailbox(account).Delete([](const auto& mail) { return mail.status() == Mail::RECEIVED; });
    return SUCCESS;
}

}  // namespace

// Items and counts are parallel lists, and what is left over in the longer one is ignored. An item
// id of 0 marks an empty place: items {5, 0} with counts {2, 7} send only two of item 5.
void SendMail(PlayerAccount& account, const std::string& title, const std::vector<int>& items,
              const std::vector<int>& counts) {
    auto& previews = Mailbox(account).previews;
    // The counter must already be at 3 or more, since the ids 1 to 3 select the welcome texts in
    // TextOf.
    const std::int64_t id = ++account.progress.lastMail;
    // Creates the entry before its preview exists, so Delete must not run until the preview is
    // added.
    std::vector<ItemCount>& mailItems = account.progress.mailItems[id];
    for (std::size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        if (items[i] != 0) mailItems.push_back({items[i], counts[i]});
    Mail::MailPreview& mail = *previews.Add();
    mail.set_id(id);
    mail.set_title(title);
    // Read after the loop, so a mail whose items were all 0 counts as one without items.
    mail.set_is_award(!mailItems.empty());
    // A send time other than 0 also keeps ListMails from treating this as a welcome mail and
    // replacing its dates.
    mail.set_send_time(ServerTime());
    mail.set_expire_time(ServerTime() + ExpiresAfter);
}

// SendMail is not registered, because it answers no request: server code calls it directly.
void Rules::AddMails() {
    Register(ListMails);
    Register(ReadMail);
    Register(ReceiveMail);
    Register(ReceiveAllMail);
    Register(DeleteMail);
    Register(DeleteReadMail);
}

}  // namespace server
