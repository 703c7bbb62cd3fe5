// The player's mailbox: a list of all mails, and the contents of those that the player has opened.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/data_module.h"

namespace Mail {
class MailData;
class MailListRsp;
class MailPreview;
enum Status : int;
}  // namespace Mail

class EmailData : public DataModule {
  public:
    EmailData();
    ~EmailData() override;

    // Sorted: unread mails come first, then read mails with unclaimed rewards, then all others.
    // Within each group, mails without rewards come before mails with rewards, and newer mails
    // before older ones.
    std::vector<Mail::MailPreview> listMail;
    std::int64_t curEmail = 0;  // the ID of the mail that was opened last
    // The opened mails, by ID.
    std::map<std::int64_t, std::unique_ptr<Mail::MailData>> listMailData;

    // Requests the list of mails, then opens the mail panel.
    void GetEmailList();
    // Requests the list again and updates the open mail panel.
    void RefreshList();
    void SetList(const Mail::MailListRsp& response);
    void ReadMail(std::int64_t id);
    void ReceiveMail(std::int64_t id);
    void ReceiveCurMail() { ReceiveMail(curEmail); }
    void ReceiveAllMail();
    void DeleteMailList(std::int64_t id);
    void DeleteCurMail() { DeleteMailList(curEmail); }
    void DeletEMail(std::int64_t id);
    void DeleteAllReadMail();
    void UpdateEmailStatus(std::int64_t id, Mail::Status status);

    const Mail::MailPreview* GetCurEmail() const;
    const Mail::MailData* GetCurEmailData() const;
    // Returns the state of a mail. 0: unread; 1: read, has no rewards; 2: read, rewards received;
    // 3: read, rewards not received yet.
    static int GetMailState(const Mail::MailPreview* mail);
    static std::string GetRemainTime(std::int64_t expireTime);
    // Compares two mails for sorting: returns a negative number if `a` comes first, and a positive
    // one if `b` does.
    static int SortEmail(const Mail::MailPreview& a, const Mail::MailPreview& b);

  private:
    void Sort();
    Mail::MailPreview* Find(std::int64_t id);
};
