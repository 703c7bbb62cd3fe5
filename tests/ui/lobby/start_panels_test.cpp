// Tests the panels between the login and the first match.
#include "core/events/player_events.h"
#include "login/login_helper.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

TEST_F(LobbyTest, AsksForConfirmationBeforeSettingTheCharacter) {
    // The server sends 4 after it has reset the outfits. The player has to choose again.
    player.userData->sexType = 4;
    UISelectSex::Open();
    Run(0.5);
    EXPECT_TRUE(Node<UISelectSex>("BtnGirlBody").ActiveInHierarchy());
    Tap<UISelectSex>("BtnMaskBoyBody");
    EXPECT_FALSE(Node<UISelectSex>("BtnGirlBody").ActiveInHierarchy());
    Tap<UISelectSex>("BtnConfirm");
    EXPECT_EQ(Text<UISelectConfirm>("TextContent"),
              "是否确认选择<color=#F87878>男性角色</color>进入游戏？\n(后续无法再更改)");
    EXPECT_EQ(Text<UISelectConfirm>("TextTip"), "装扮数据已重置，购买装扮消耗资源已返还");
    Tap<UISelectConfirm>("BtnConfirm");
    Run(2);
    EXPECT_NE(TakeRequests().find("SelectSexReq "), std::string::npos);
    EXPECT_FALSE(UISelectSex::IsOpen());
}

TEST_F(LobbyTest, AChoiceOfTheCharacterClosesAQuestionThatWasOpenedAgain) {
    player.userData->sexType = 4;
    UISelectSex::Open();
    Run(0.5);
    SimulateFaults("silent for SelectSexReq");
    Tap<UISelectSex>("BtnConfirm");
    Tap<UISelectConfirm>("BtnConfirm");
    Tap<UISelectSex>("BtnConfirm");  // before the response to the first choice arrives
    EXPECT_TRUE(UISelectConfirm::IsOpen());
    player.userData->sexType = 0;
    Dispatch(EventsDef::PLAYER_SEX_UPDATE);
    Run(2);
    EXPECT_FALSE(UISelectSex::IsOpen());
    EXPECT_FALSE(UISelectConfirm::IsOpen());
}

TEST_F(LobbyTest, TheCurtainStaysDownForTheMinimumTime) {
    int finished = 0;
    UITransition::StartAnim([&] { ++finished; });
    Run(0.5);
    // The curtain consists of 25 copies of a template, which is also a child of the node.
    EXPECT_EQ(Node<UITransition>("itemRoot").Children().size(), 26u);
    UITransition::FinishAnim();
    UITransition::FinishAnim();
    EXPECT_EQ(finished, 0);
    Run(0.6);
    EXPECT_EQ(finished, 1);
    Run(1);  // the curtain stays closed for half a second, then starts to open
    EXPECT_TRUE(UITransition::IsOpen());
    Run(0.5);
    EXPECT_FALSE(UITransition::IsOpen());
}

TEST_F(LobbyTest, OnlyDevelopersCanChangeTheServer) {
    UISelectServer::Open();
    Run(0.2);
    Tap<UISelectServer>("Button");
    EXPECT_EQ(App::Instance->ppsUrl, "");
    App::Instance->isDebugModel = true;
    Tap<UISelectServer>("Button");
    EXPECT_EQ(App::Instance->ppsUrl, "https://localhost/dev");
    UISelectServer::Close();
    Run(0.2);
    EXPECT_FALSE(Panels::Find(UISelectServer::Info()).View());
}

TEST_F(LobbyTest, TheAgreementStaysOpenUntilThePlayerAccepts) {
    uiPrivacyAgreementConfirm::Open();
    Run(0.5);
    Tap<uiPrivacyAgreementConfirm>("BtnCancel");
    EXPECT_TRUE(uiPrivacyAgreementConfirm::IsOpen());
    EXPECT_FALSE(LoginHelper::IsMiniGamePrivacyAgreementAgreed());
    Tap<uiPrivacyAgreementConfirm>("BtnConfirm");
    EXPECT_FALSE(uiPrivacyAgreementConfirm::IsOpen());
    EXPECT_TRUE(LoginHelper::IsMiniGamePrivacyAgreementAgreed());
}

}  // namespace
