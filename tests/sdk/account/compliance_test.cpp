// Tests the real-name check and the limits on the play time of minors.
#include "local_server/server_clock.h"
#include "sdk/account/account_test.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Adds an observer that turns compliance callbacks into short texts in `results`, such as "adult",
// "minor 400" or "over". Run moves the SDK's countdown, while the command "pass" moves the
// server's clock, so a test that needs both to agree must advance both.
class Compliance : public AccountTest {
  protected:
    // Moves the server to noon of the next day. At 15:00, for example, 9 hours remain until
    // midnight, and 12 more make 21.
    Compliance() {
        TovikCompliance::AddObserver(observer);
        TovikCompliance::AddObserver(observer);  // must not cause a second notification
        // The tests take place at noon, because the play time is renewed at midnight.
        accounts.RunCommand(
            fmt::format("pass {}", server::NextDayStart() - server::MachineTime() + 12 * 60 * 60));
    }

    // The certificate is "adult", "none", "waiting" or the seconds of play time left to a minor.
    // The first login makes sure that the account exists before it is certified, and the second
    // lets the SDK receive the new state.
    void LogInWithRealName(const char* certificate) {
        LogInWithCode();
        accounts.RunCommand(fmt::format("certify {} {}", PHONE, certificate));
        LogInAgain();
    }
    void LogInAgain() {
        TovikAccount::Logout();
        LogInWithCode();
        TakeResults();
        // No game server runs here to report that the player is in the game, so the test does it.
        // Without this, the service would count no play time.
        accounts.SetPlaying(PHONE, true);
        TovikCompliance::ExecuteAntiAddiction();
    }
    // Rounds to ten seconds, because a second may pass between two requests of a test.
    static std::int64_t Rounded(std::int64_t seconds) { return (seconds + 5) / 10 * 10; }
    std::function<void()> Record(const char* result) {
        return [this, result] { results.push_back(result); };
    }

    // The result is read only if there is no error. The other callbacks just record their names.
    std::shared_ptr<AntiAddictionObserver> observer =
        std::make_shared<AntiAddictionObserver>(AntiAddictionObserver{
            [this](const RealnameCerResult* result, const TComplianceError* error) {
                results.push_back(error ? std::to_string(error->Code)
                                  : result->IsAdult
                                      ? "adult"
                                      : fmt::format("minor {}", Rounded(result->RemainTime)));
            },
            Record("retry"), Record("over"), Record("confirmed"), Record("switch")});
};

TEST_F(Compliance, FailsWithoutALogin) {
    TovikCompliance::ExecuteAntiAddiction();
    EXPECT_THAT(TakeResults(), ElementsAre("-1"));
}

TEST_F(Compliance, AdultsHaveNoCountdown) {
    LogInWithRealName("adult");
    EXPECT_THAT(TakeResults(), ElementsAre("adult"));
    // Longer than the 120 seconds between two requests for a minor, so a request would have been
    // seen.
    Run(130);
    EXPECT_EQ(CountRequests("query_identity_auth"), 0);
    EXPECT_EQ(TovikCompliance::GetCurrentRealnameCer()->RemainTime, -1);
}

TEST_F(Compliance, MinorIsWarnedBeforePlayTimeEnds) {
    // The play time must also be counted down while the server reports errors.
    accounts.RunCommand("answer query_identity_auth code 500");
    LogInWithRealName("400");
    EXPECT_THAT(TakeResults(), ElementsAre("minor 400"));
    // Leaves 295 of 400 seconds, just under the five minutes at which the player is warned.
    Run(105);
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("时间剩余5分钟")));
    Run(240);
    EXPECT_THAT(TakeShown(), IsEmpty());  // the player is warned only once
    // Only 55 seconds were left, so the play time ends during this run.
    Run(60);
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("防沉迷时间已到")));
    EXPECT_THAT(TakeResults(), ElementsAre("over"));
    pages.button();
    EXPECT_THAT(TakeResults(), ElementsAre("confirmed"));
}

// The server's clock and the frames advance together, so the two requests leave about 190 and then
// 70 seconds.
TEST_F(Compliance, MinorIsWarnedOneMinuteBeforeTheEndDespiteALongFrame) {
    LogInWithRealName("310");
    for (int i = 0; i < 2; ++i) {
        accounts.RunCommand("pass 120");
        Run(121);  // a request restarts the countdown with the time that the server has counted
    }
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("时间剩余5分钟")));
    while (TovikCompliance::GetCurrentRealnameCer()->RemainTime > 61) Run(0.1);
    // One frame of two seconds jumps from about 61 to 59 seconds. The warning must appear although
    // the countdown never stands at exactly 60.
    engine::Step(2);
    Run(2);
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("时间剩余1分钟")));
}

// The alert shows whole minutes, so it would say that 0 minutes are left.
TEST_F(Compliance, MinorIsNotWarnedInTheLastMinute) {
    LogInWithRealName("59");
    Run(50);
    EXPECT_THAT(TakeShown(), IsEmpty());
}

// The request leaves after 120 seconds and its answer needs 3 more, but the play time ends after
// 121. The late answer must not end it again, and no further request may follow.
TEST_F(Compliance, PlayTimeEndsOnlyOnceIfTheServerRespondsLate) {
    accounts.RunCommand("answer query_identity_auth late 3000");
    LogInWithRealName("121");
    TakeResults();
    Run(300);
    EXPECT_EQ(CountRequests("query_identity_auth"), 1);
    EXPECT_THAT(TakeResults(), ElementsAre("over"));
}

TEST_F(Compliance, MinorWithoutPlayTimeSeesTheAllowedHours) {
    LogInWithRealName("0");
    // Without any time left, both results come at once, with no frame in between.
    EXPECT_THAT(TakeResults(), ElementsAre("minor 0", "over"));
    EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("20 时至 21  时")));
}

TEST_F(Compliance, PlayTimeIsRenewedTheNextDay) {
    LogInWithRealName("200");
    accounts.RunCommand("pass 200");
    // This request tells the server that the player is still in the game, so the 200 seconds are
    // used up on this day.
    Run(121);
    EXPECT_EQ(CountRequests("query_identity_auth"), 1);
    accounts.RunCommand("pass 86400");
    LogInAgain();
    EXPECT_THAT(TakeResults(), ElementsAre("minor 200"));
    accounts.RunCommand("pass 86400");
    Run(121);
    EXPECT_THAT(TakeResults(), IsEmpty()) << "the time until the next day was counted as play time";
}

TEST_F(Compliance, OnlyTimeInTheGameCountsAsPlayTime) {
    LogInWithRealName("5400");
    accounts.RunCommand("pass 7200");  // the device sleeps
    Run(121);
    // The 7200 seconds of sleep exceed the whole play time of 5400, so the player would have none
    // left if they were counted.
    EXPECT_GT(TovikCompliance::GetCurrentRealnameCer()->RemainTime, 5000);
    AntiAddictionService::Instance().OnLoggedOut();  // the player leaves the game, not the account
    // These 900 seconds pass outside the game. Counting them would leave at most 4500, below the
    // limit of 5000 that is checked.
    for (int i = 0; i < 3; ++i) {
        accounts.RunCommand("pass 300");
        Run(120);
    }
    LogInAgain();
    EXPECT_GT(TovikCompliance::GetCurrentRealnameCer()->RemainTime, 5000);
}

TEST_F(Compliance, NewLoginDoesNotRenewThePlayTime) {
    LogInWithRealName("100");
    accounts.RunCommand("pass 100");
    LogInAgain();
    EXPECT_THAT(TakeResults(), ElementsAre("minor 0", "over"));
}

TEST_F(Compliance, PlayTimeEndsIfAPlayerIsCertifiedAsAMinorWithoutTimeLeft) {
    // A negative time must end the game as 0 does, although a RemainTime of -1 stands for an adult
    // without a countdown.
    for (const char* noTime : {"0", "-1"}) {
        LogInWithRealName("waiting");
        accounts.RunCommand(fmt::format("certify {} {}", PHONE, noTime));
        TakeResults();
        TakeShown();
        Run(121);
        EXPECT_THAT(TakeResults(), ElementsAre("over")) << noTime;
        EXPECT_THAT(TakeShown(), ElementsAre(HasSubstr("防沉迷时间已到"))) << noTime;
    }
}

TEST_F(Compliance, UnverifiedPlayerIsAskedForTheRealName) {
    LogInWithRealName("none");
    EXPECT_THAT(TakeShown(), ElementsAre("real name"));
    EXPECT_THAT(TakeResults(), IsEmpty());
    // Does what the page does: it sends the name and, on success, tells the handler to go on. Only
    // then does the observer get its result, a minor with 5400 seconds.
    pages.realname->CommitInfoAuth(
        "李雷", "110101201801010015",
        {.OnSuccessCallable = [&](const auto&) { pages.realname->OnSuccessAuth(); }});
    Run(0.1);
    EXPECT_THAT(TakeResults(), ElementsAre("minor 5400"));

    // If the page can't be opened, the real name can't be asked for, so the check fails instead of
    // waiting.
    pages.hasPages = false;
    LogInWithRealName("none");
    EXPECT_THAT(TakeResults(), ElementsAre("-1"));
}

TEST_F(Compliance, LateResponseForThePreviousPlayerIsIgnored) {
    LogInWithRealName("waiting");
    accounts.RunCommand("answer query_identity_auth late 3000");
    accounts.RunCommand(fmt::format("certify {} adult", PHONE));
    // The request leaves after 120 seconds, so its late answer "adult" is still on the way when
    // the player logs out.
    Run(121);
    EXPECT_EQ(CountRequests("query_identity_auth"), 1);
    TovikAccount::Logout();
    accounts.RunCommand(fmt::format("certify {} 600", PHONE));
    LogInWithCode();
    TovikCompliance::ExecuteAntiAddiction();
    Run(5);
    // If the old answer had been accepted, the remaining time would be -1 and not close to 600.
    EXPECT_GT(TovikCompliance::GetCurrentRealnameCer()->RemainTime, 500);
    TovikAccount::Logout();
    Run(130);
    EXPECT_EQ(CountRequests("query_identity_auth"), 1);
}

TEST_F(Compliance, RealNameResultAfterTheLogoutIsIgnored) {
    LogInWithRealName("none");
    accounts.RunCommand("answer fill_identity_auth late 3000");
    bool isCalled = false;
    pages.realname->CommitInfoAuth("李雷", "110101201801010015",
                                   {.OnSuccessCallable = [&](const auto&) { isCalled = true; }});
    TovikAccount::Logout();
    Run(130);
    // The answer arrived during the run, but the login it belonged to had ended, so neither the
    // callback nor the certificate may appear.
    EXPECT_FALSE(isCalled);
    EXPECT_FALSE(TovikCompliance::GetCurrentRealnameCer());
}

TEST_F(Compliance, CheckContinuesAfterASwitchToAnotherAccount) {
    LogInWithRealName("waiting");
    AntiAddictionService::Instance().OnLoggedOut();  // the account itself stays logged in
    // Leaving the game stops the regular requests. They start again only with the next
    // ExecuteAntiAddiction.
    Run(121);
    EXPECT_EQ(CountRequests("query_identity_auth"), 0);
    TovikCompliance::ExecuteAntiAddiction();
    Run(121);
    EXPECT_EQ(CountRequests("query_identity_auth"), 1);
}

TEST_F(Compliance, NextLoginStopsTheCountdown) {
    accounts.RunCommand("answer query_identity_auth code 500");
    LogInWithRealName("100");
    accounts.RunCommand(fmt::format("certify {} adult", PHONE));
    // Logs in without a logout and without a new check, so the login itself must stop the old
    // countdown. Otherwise "over" would come after 100 of the 110 seconds.
    LogInWithCode();
    TakeResults();
    Run(110);
    EXPECT_THAT(TakeResults(), IsEmpty());
}

}  // namespace
