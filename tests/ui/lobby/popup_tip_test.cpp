/*
 * Tests the question panel, whose single instance is reused by each ShowTips call. The actions
 * write to callLog, so one string shows which of them ran and in what order.
 */
#include "support/panel_test.h"
#include "ui/framework/turns.h"
#include "ui/panels/messages.h"

namespace {

class PopupTipTest : public PanelTest {};

TEST_F(PopupTipTest, ANewQuestionReplacesThePreviousOne) {
    UIPopupTip::ShowTips("提示", "first", [this] { callLog += "first "; });
    UIPopupTip::ShowTips(
        "提示", "second", [this] { callLog += "yes "; }, [this] { callLog += "no "; }, true, "好");
    Run(0.5);
    EXPECT_EQ(Text<UIPopupTip>("contentInfo"), "second");
    EXPECT_EQ(Text<UIPopupTip>("confirmText"), "好");
    Tap<UIPopupTip>("cancle");
    // If replacing the first question ran its action, "first " would appear here too.
    EXPECT_EQ(callLog, "no ");
    EXPECT_FALSE(UIPopupTip::IsOpen());

    // Without the optional arguments, the default label must return and the cancel button must
    // disappear, although the previous question had set both.
    UIPopupTip::ShowTips("提示", "third", nullptr);
    Run(0.5);
    EXPECT_EQ(Text<UIPopupTip>("confirmText"), "确认");
    EXPECT_FALSE(Node<UIPopupTip>("cancle").ActiveSelf());
    Tap<UIPopupTip>("confirm");
    EXPECT_FALSE(UIPopupTip::IsOpen());
}

TEST_F(PopupTipTest, AnActionCanShowTheNextQuestion) {
    // The action shows a question while the first one is being answered. The panel must not close
    // this new question when it finishes the tap.
    UIPopupTip::ShowTips("提示", "sure?", [this] {
        UIPopupTip::ShowTips("提示", "really?", [this] { callLog += "really "; });
    });
    Run(0.5);
    Tap<UIPopupTip>("confirm");
    EXPECT_TRUE(UIPopupTip::IsOpen());
    EXPECT_EQ(Text<UIPopupTip>("contentInfo"), "really?");
    Tap<UIPopupTip>("confirm");
    EXPECT_EQ(callLog, "really ");
    EXPECT_FALSE(UIPopupTip::IsOpen());
}

TEST_F(PopupTipTest, AnOpenQuestionKeepsStoriesWaiting) {
    // Whichever way the question closes, it must give up its turn. Otherwise Turns would stay busy
    // and the stories would keep waiting.
    const std::function<void()> closeActions[] = {
        [] { Tap<UIPopupTip>("confirm"); }, [] { UIPopupTip::Close(); }, [] { UIMgr::CloseAll(); }};
    for (const auto& close : closeActions) {
        UIPopupTip::ShowTips("提示", "sure?", nullptr);
        Run(0.5);
        EXPECT_FALSE(Turns::IsIdle());
        close();
        EXPECT_TRUE(Turns::IsIdle());
    }
}

}  // namespace
