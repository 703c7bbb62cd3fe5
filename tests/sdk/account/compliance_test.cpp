// Tests the legal rules about who may play, and for how long.
#include "sdk/account/account_test.h"

using namespace sdk;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class Compliance : public AccountTest {
  protected:
    Compliance() {
        TovikCompliance::AddObserver(observer);
        TovikCompliance::AddObserver(observer);  // a second registration has no effect
    }

    void LogInAs(const char* who) {
        LogIn();
        accounts.Tell(fmt::format("certify {} {}", PHONE, who));
        TovikAccount::Logout();
        LogIn();
        Heard();
        TovikCompliance::ExecuteAntiAddiction();
    }
    std::function<void()> Hear(const char* what) {
        return [this, what] { heard.push_back(what); };
    }

    std::shared_ptr<AntiAddictionObserver> observer =
        std::make_shared<AntiAddictionObserver>(AntiAddictionObserver{
            [this](const RealnameCerResult* result, const TComplianceError* error) {
                heard.push_back(error             ? std::to_string(error->Code)
                                : result->IsAdult ? "adult"
                                                  : fmt::format("minor {}", result->RemainTime));
            },
            Hear("retry"), Hear("over"), Hear("confirmed"), Hear("switch")});
};

TEST_F(Compliance, NobodyIsLoggedIn) {
    TovikCompliance::ExecuteAntiAddiction();
    EXPECT_THAT(Heard(), ElementsAre("-1"));
}

TEST_F(Compliance, AnAdultIsLeftAlone) {
    LogInAs("adult");
    EXPECT_THAT(Heard(), ElementsAre("adult"));
    Run(130);
    EXPECT_EQ(Sent("query_identity_auth"), 0);
    EXPECT_EQ(TovikCompliance::GetCurrentRealnameCer()->RemainTime, -1);
}

TEST_F(Compliance, AMinorIsWarnedAndSentHome) {
    accounts.Tell("answer query_identity_auth code 500");  // the countdown runs on the device
    LogInAs("400");
    EXPECT_THAT(Heard(), ElementsAre("minor 400"));
    Run(105);
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr("时间剩余5分钟")));
    Run(240);
    EXPECT_THAT(Shown(), IsEmpty());  // only one warning per countdown
    Run(60);
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr("防沉迷时间已到")));
    EXPECT_THAT(Heard(), ElementsAre("over"));
    pages.button();
    EXPECT_THAT(Heard(), ElementsAre("confirmed"));
}

TEST_F(Compliance, AMinorWithoutTimeHearsWhen) {
    LogInAs("0");
    EXPECT_THAT(Heard(), ElementsAre("minor 0", "over"));
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr("20 时至 21  时")));
}

TEST_F(Compliance, AMinorWhoHasUsedHisTimeMayPlayAgainTheNextDay) {
    LogInAs("400");
    accounts.Tell("pass 400");
    Run(121);
    EXPECT_EQ(Sent("query_identity_auth"), 1);
    accounts.Tell("pass 86400");
    TovikAccount::Logout();
    LogIn();
    Heard();
    TovikCompliance::ExecuteAntiAddiction();
    EXPECT_THAT(Heard(), ElementsAre("minor 400"));
    accounts.Tell("pass 86400");
    Run(121);
    EXPECT_THAT(Heard(), IsEmpty()) << "the night counts for nobody who leaves the game open";
}

TEST_F(Compliance, AMinorWhoIsCertifiedTooLateStopsPlaying) {
    LogInAs("waiting");
    accounts.Tell(fmt::format("certify {} 0", PHONE));
    Heard();
    Run(121);
    EXPECT_THAT(Heard(), ElementsAre("over"));
    EXPECT_THAT(Shown(), ElementsAre(HasSubstr("防沉迷时间已到")));
}

TEST_F(Compliance, WhoeverHasNoNameIsAskedForIt) {
    LogInAs("none");
    EXPECT_THAT(Shown(), ElementsAre("real name"));
    EXPECT_THAT(Heard(), IsEmpty());
    pages.realname->CommitInfoAuth(
        "李雷", "110101201801010015",
        {.OnSuccessCallable = [&](const auto&) { pages.realname->OnSuccessAuth(); }});
    Run(0.1);
    EXPECT_THAT(Heard(), ElementsAre("minor 5400"));

    pages.exist = false;
    LogInAs("none");
    EXPECT_THAT(Heard(), ElementsAre("-1"));
}

TEST_F(Compliance, AnAnswerAboutTheLastPlayerTellsNothingOfTheNext) {
    LogInAs("waiting");
    accounts.Tell("answer query_identity_auth late 3000");
    accounts.Tell(fmt::format("certify {} adult", PHONE));
    Run(121);
    EXPECT_EQ(Sent("query_identity_auth"), 1);
    TovikAccount::Logout();
    accounts.Tell(fmt::format("certify {} 600", PHONE));
    LogIn();
    TovikCompliance::ExecuteAntiAddiction();
    Run(5);
    EXPECT_GT(TovikCompliance::GetCurrentRealnameCer()->RemainTime, 500);
    TovikAccount::Logout();
    Run(130);
    EXPECT_EQ(Sent("query_identity_auth"), 1);
}

TEST_F(Compliance, ARealNameThatComesAfterTheLogoutCountsForNobody) {
    LogInAs("none");
    accounts.Tell("answer fill_identity_auth late 3000");
    bool isAnswered = false;
    pages.realname->CommitInfoAuth("李雷", "110101201801010015",
                                   {.OnSuccessCallable = [&](const auto&) { isAnswered = true; }});
    TovikAccount::Logout();
    Run(130);
    EXPECT_FALSE(isAnswered);
    EXPECT_FALSE(TovikCompliance::GetCurrentRealnameCer());
}

TEST_F(Compliance, ACountdownEndsWithTheNextLogin) {
    accounts.Tell("answer query_identity_auth code 500");
    LogInAs("100");
    accounts.Tell(fmt::format("certify {} adult", PHONE));
    LogIn();
    Heard();
    Run(110);
    EXPECT_THAT(Heard(), IsEmpty());
}

}  // namespace
