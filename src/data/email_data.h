// The mailbox: a list of all mails, and the texts of those that were opened.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/data_module.h"
#include "gameserver/mail.pb.h"

class EmailData : public DataModule {
  public:
    // Unread first, then read, then received; of those, ones without presents first, then the
    // latest.
    std::vector<Mail::MailPreview> listMail;
    std::int64_t curEmail = 0;                            // the one that was opened last
    std::map<std::int64_t, Mail::MailData> listMailData;  // since the last list

    // Opens the mail panel with it.
    void GetEmailList();
    void Keep(const Mail::MailListRsp& answer);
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
    // 0: unread, 1: read, 2: read and its presents taken, 3: read, its presents wait.
    static int GetMailState(const Mail::MailPreview* mail);
    static std::string GetRemainTime(std::int64_t expireTime);
    // Below 0: `a` stands before `b`.
    static int SortEmail(const Mail::MailPreview& a, const Mail::MailPreview& b);

  private:
    void Sort();
    Mail::MailPreview* Find(std::int64_t id);
};
