/*
 * Tests the panels that show messages and questions. A test opens a panel, lets time pass with
 * Run, taps nodes by name and then reads texts, the open state or callLog. Each node name passed
 * to Text, Node or Tap has to exist in the panel given as the template argument.
 */
#include "engine/draw/screen.h"
#include "net/network_system.h"
#include "support/panel_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

class MessagesTest : public PanelTest {};

TEST_F(MessagesTest, EachNewMessageRestartsTheTimeOfATip) {
    UITips::Show("first");
    UITips::Show("second");
    // The second tip is 2 seconds old when the third replaces it. The third is still open after
    // 2.3 seconds and gone after 2.7, so its time began anew.
    Run(2);
    EXPECT_EQ(Text<UITips>("tip"), "second");
    UITips::Show("third");
    EXPECT_EQ(Text<UITips>("tip"), "third");
    Run(2.3);
    EXPECT_TRUE(UITips::IsOpen());
    Run(0.4);
    EXPECT_FALSE(UITips::IsOpen());
    UITips::Show("again");
    Run(2.3);
    EXPECT_TRUE(UITips::IsOpen());
    Run(0.4);
    EXPECT_FALSE(UITips::IsOpen());
}

TEST_F(MessagesTest, LongTipsWrapWithinTheScreen) {
    std::string sentences;
    // Eight sentences of 20 characters make 160 characters without a space, so wrapping cannot
    // depend on spaces.
    for (int i = 0; i < 8; ++i) sentences += "上一场比赛的结果还没有送达，请稍后再试。";
    UITips::Show(sentences);
    Run(0.5);
    auto& text = *Node<UITips>("tip").Get<engine::Text>();
    const engine::Rect plate = engine::Rectangle::Of(*text.Object().Parent())->ScreenRect();
    EXPECT_GT(plate.x, 0);
    EXPECT_LT(plate.x + plate.width, engine::Screen::Size().x);
    EXPECT_GE(engine::Rectangle::Of(text.Object())->PlacedRect().height, text.PreferredHeight());
}

TEST_F(MessagesTest, CallsTheActionOfTheTappedButtonOnce) {
    const auto ask = [this](const char* tips) {
        UISelectConfirm::Open([this, tips] {
            UISelectConfirm::ShowConfirmView(
                "title", "text", tips, [this] { callLog += "yes "; }, [this] { callLog += "no "; });
        });
        Run(0.5);
    };
    ask("");
    EXPECT_FALSE(Node<UISelectConfirm>("TextTip").ActiveSelf());
    Tap<UISelectConfirm>("BtnConfirm");
    ask("hint");
    EXPECT_TRUE(Node<UISelectConfirm>("TextTip").ActiveSelf());
    Tap<UISelectConfirm>("BtnCancel");
    ask("");
    Tap<UISelectConfirm>("BtnClose");
    // Three questions leave only two words, because BtnClose calls neither action.
    EXPECT_EQ(callLog, "yes no ");
    EXPECT_FALSE(UISelectConfirm::IsOpen());
}

TEST_F(MessagesTest, ADescriptionReplacesEscapedLineBreaks) {
    // The doubled backslash passes a backslash and the letter n, which the panel has to turn into
    // one real line break.
    UISomethingDesc::Open([] { UISomethingDesc::Show("title", "one\\ntwo"); });
    Run(0.5);
    EXPECT_EQ(Text<UISomethingDesc>("desc"), "one\ntwo");
    Tap<UISomethingDesc>("closeBtn");
    EXPECT_FALSE(UISomethingDesc::IsOpen());
}

TEST_F(MessagesTest, TheRequestMaskOpensOnlyWhileItIsAllowedAndNeeded) {
    App::Instance->networkSystem = std::make_shared<NetworkSystem>(300, 300, 3);
    const auto isSeen = [](bool isShow, bool isNeeded) {
        // Both conditions must be set before Open, which decides by them. Closing at the end gives
        // the next case a fresh start.
        UINetReqMask::SetIsShow(isShow);
        App::Instance->networkSystem->needCircleMask = isNeeded;
        UINetReqMask::Open();
        Run(0.5);
        const bool seen = UINetReqMask::IsOpen();
        UINetReqMask::Close();
        return seen;
    };
    EXPECT_FALSE(isSeen(false, true));
    EXPECT_FALSE(isSeen(true, false));
    EXPECT_TRUE(isSeen(true, true));
}

}  // namespace
