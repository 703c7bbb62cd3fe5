/*
 * Checks the mail list of the player: its order, the state of each mail and the effect of each
 * response. Requests are captured instead of being answered, and the tests pass in the responses
 * by hand. A mail's state follows from its status and its presents, and States() shows both the
 * states and the order after each change.
 */
#include "data/email_data.h"

#include "core/events/reward_events.h"
#include "data/player_test.h"
#include "gameserver/mail.pb.h"

using CommonProtocol::Commonerror::MISS_DATA;

namespace {

class EmailDataTest : public PlayerTest {
  protected:
    // The time comes last and has a default, so rows can leave it out when it doesn't matter.
    struct Row {
        int id;
        Mail::Status status;
        bool hasPresents;
        int sentAt = 0;
    };
    static Mail::MailListRsp List(const std::vector<Row>& rows) {
        Mail::MailListRsp list;
        for (const Row& row : rows) {
            Mail::MailPreview& mail = *list.add_mailpreview();
            mail.set_id(row.id);
            mail.set_status(row.status);
            mail.set_is_award(row.hasPresents);
            mail.set_send_time(row.sentAt);
        }
        return list;
    }
    void Fetch(const std::vector<Row>& rows) {
        mails->GetEmailList();
        Receive(List(rows));
        // Drops the request for the list, so that tests see only what they cause themselves.
        TakeRequests();
    }
    // Returns the ID and the state of each mail as "id:state ", in the order of the list.
    std::string States() const {
        std::string text;
        for (const auto& mail : mails->listMail)
            text += fmt::format("{}:{} ", mail.id(), EmailData::GetMailState(&mail));
        return text;
    }
    void Read(std::int64_t id, const std::string& content) {
        Mail::ReadMailRsp response;
        response.mutable_maildata()->set_id(id);
        response.mutable_maildata()->set_content(content);
        Receive(response);
    }

    const std::shared_ptr<EmailData> mails = player.emailData;
};

TEST_F(EmailDataTest, SortsUnreadMailsFirst) {
    Fetch({{1, Mail::RECEIVED, false, 5},
           {2, Mail::UNREAD, true, 9},
           {3, Mail::UNREAD, false, 3},
           {4, Mail::UNREAD, false, 7},
           {5, Mail::READ, true, 1}});
    // State 0 is unread, 3 is read with presents still to take, 2 is presents taken, and 1 is done
    // without presents. Unread mails without presents come before mail 2, although it is newer.
    // Among them, the newest is first: 7 before 3.
    EXPECT_EQ(States(), "4:0 3:0 2:0 5:3 1:1 ");
}

TEST_F(EmailDataTest, ResponseChangesTheRequestedMail) {
    Fetch({{1, Mail::UNREAD, true}, {2, Mail::UNREAD, false}});
    mails->ReadMail(1);
    mails->ReadMail(2);  // ignored, because the first request has no response yet
    Read(1, "one");
    EXPECT_EQ(States(), "2:0 1:3 ");
    EXPECT_EQ(mails->GetCurEmailData()->content(), "one");
    mails->ReadMail(2);
    Mail::ReadMailRsp refused;
    refused.set_code(MISS_DATA);
    Receive(refused);
    // A refused request doesn't change the current mail.
    EXPECT_EQ(mails->curEmail, 1);
    mails->ReadMail(1);
    Read(1, "other");
    // Content that was received once is kept.
    EXPECT_EQ(mails->GetCurEmailData()->content(), "one");

    RecordEvent("changed", EventsDef::ON_EMAIL_UPDATE);
    mails->ReceiveCurMail();
    Receive(Mail::ReceiveMailRsp());
    // The event carries the ID of the changed mail, or -1 when the whole list has changed, as
    // after the deletion in the next test.
    EXPECT_EQ(TakeLog() + States(), "changed:1 2:0 1:2 ");
}

TEST_F(EmailDataTest, RequestsTheListAgainAfterReceivingAllRewards) {
    Fetch({{1, Mail::READ, true}, {2, Mail::RECEIVED, false}});
    RecordEvent("changed", EventsDef::ON_EMAIL_UPDATE);
    mails->ReceiveAllMail();
    Receive(Mail::ReceiveAllMailRsp());
    // The response doesn't say which mails have changed, so the list is fetched again.
    EXPECT_EQ(TakeRequests(), "ReceiveAllMailReq MailListReq ");
    Receive(List({{1, Mail::RECEIVED, true}, {2, Mail::RECEIVED, false}}));
    EXPECT_EQ(States(), "2:1 1:2 ");
    TakeLog();
    mails->DeleteAllReadMail();
    Receive(Mail::DeleteAllReadMailRsp());
    // Both mails had been received, so the deletion leaves the list empty.
    EXPECT_EQ(TakeLog() + States(), "changed:-1 ");
}

TEST_F(EmailDataTest, RemainingTimeDependsOnTheServersTime) {
    player.UpdateServerTime(1000);
    // The leftover second is dropped. A time in the past gives zero rather than negative parts.
    EXPECT_EQ(EmailData::GetRemainTime(1000 + 90061), "01天01时01分");
    EXPECT_EQ(EmailData::GetRemainTime(900), "00天00时00分");
}

}  // namespace
