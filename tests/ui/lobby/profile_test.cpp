/*
 * Tests how the player changes the name, avatar and title, and how these panels deal with refused,
 * missing and late responses. SimulateFaults makes the server refuse or ignore a request, and
 * Notify delivers a response at a moment the test chooses. TakeRequests returns the names of the
 * requests sent since its last call, so an earlier request that was not taken appears in a later
 * check. The checks look at both the panels and the player data behind them.
 */
#include "config/tables/item_conf.h"
#include "data/email_data.h"
#include "data/player_helper.h"
#include "engine/ui/input_field.h"
#include "gameserver/bag.pb.h"
#include "gameserver/mail.pb.h"
#include "gameserver/player.pb.h"
#include "support/lobby_test.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/player_title_item.h"

using engine::SceneObject;

namespace {

class ProfileTest : public LobbyTest {
  protected:
    static void Type(const std::string& name) {
        // Needs an open uichangename panel. The text is put straight into the field, so nothing
        // filters it before the confirm button is tapped.
        Node<uichangename>("InputField").Get<engine::InputField>()->SetText(name);
        Tap<uichangename>("BtnConfirm");
    }
    // Selects the second avatar in the grid, which the player also owns.
    static void SelectSecondAvatar() {
        const engine::Rect grid =
            Node<UIPlayerAvatarSetting>("looks").Get<engine::Rectangle>()->ScreenRect();
        // The point lies at 37% of the grid's width and 60 units from its top edge. A change of
        // the cell size or spacing can make this tap hit another avatar.
        engine::Input::Tap({grid.x + grid.width * 0.37f, grid.Top() - 60});
        Run(0.5);
    }
};

TEST_F(ProfileTest, ChecksANameBeforeSendingTheRequest) {
    uichangename::Open();
    Run(0.5);
    const std::pair<const char*, const char*> refused[] = {{"", "请输入昵称"},
                                                           {"羽", "昵称字数在2~7个"},
                                                           {"𠮷𠮷𠮷𠮷", "昵称字数在2~7个"},
                                                           {"球❤", "昵称不能包含特殊字符"},
                                                           {"a b", "昵称不能包含特殊字符"},
                                                           {"a\u2003b", "昵称不能包含特殊字符"},
                                                           {"a;b", "昵称不能包含特殊字符"}};
    for (const auto& [name, why] : refused) {
        Type(name);
        EXPECT_EQ(Text<UITips>("tip"), why) << name;
        // The check must happen on the client: a refused name causes no request at all.
        EXPECT_EQ(TakeRequests(), "");
    }
    Type("𠮷𠮷𠮷");
    EXPECT_EQ(TakeRequests(), "ModifyNickReq ");
    EXPECT_EQ(player.userData->nickName, "𠮷𠮷𠮷");
    EXPECT_FALSE(uichangename::IsOpen());

    // The first change of the name is free, the second one costs diamonds. The same name is free.
    SetItemCount(ItemConfManager::diamondID, 0);
    UIPopupTip::Close();
    uichangename::Open();
    Run(0.5);
    // The player has no diamonds now, so the window can close only if the unchanged name costs
    // nothing. The requests are not taken here, so a request for this name would show up in the
    // check below.
    Type("𠮷𠮷𠮷");
    EXPECT_FALSE(uichangename::IsOpen());
    uichangename::Open();
    Run(0.5);
    // Two characters are a valid length, so only the price can stop this name.
    Type("羽毛");
    EXPECT_TRUE(UiMore::IsOpen());
    // The request for a new name is not sent. A panel shows which goods give diamonds.
    EXPECT_EQ(TakeRequests(), "GetGoodsDataReq ");
    // The window stays open behind the offer, so the player does not lose the typed name.
    EXPECT_TRUE(uichangename::IsOpen());
}

TEST_F(ProfileTest, ShowsAnAvatarAsWornOnlyAfterTheServerAccepts) {
    UIPlayerInfo::Open();
    UIPlayerAvatarSetting::Show();
    Run(0.5);
    EXPECT_FALSE(Node<UIPlayerAvatarSetting>("NodeGet").ActiveSelf());
    EXPECT_EQ(Text<UIPlayerAvatarSetting>("TxtWear"), "已装配");
    SelectSecondAvatar();
    EXPECT_EQ(Text<UIPlayerAvatarSetting>("TxtWear"), "装配");
    // The server refuses the request, so the label must not change ahead of the response.
    SimulateFaults("code 102 for SetAvatarReq");
    Tap<UIPlayerAvatarSetting>("BtnWear");
    EXPECT_EQ(Text<UIPlayerAvatarSetting>("TxtWear"), "装配");
    SimulateFaults("");
    // The same tap works now. This shows that the label stayed the same because of the refusal and
    // not because the tap missed the button.
    Tap<UIPlayerAvatarSetting>("BtnWear");
    EXPECT_EQ(Text<UIPlayerAvatarSetting>("TxtWear"), "已装配");
}

TEST_F(ProfileTest, ANewAvatarLosesItsRedDotWhenThePlayerSelectsIt) {
    // The marks are set in the server's state before the panel opens.
    auto& owned = *server->Player().State<Bag::GetAvatarsRsp>().mutable_avatars();
    for (int i = 1; i <= 2; ++i) owned[i].set_isnew(true);
    UIPlayerAvatarSetting::Show();
    Run(0.5);
    const auto countDots = [] {
        int dots = 0;
        Node<UIPlayerAvatarSetting>("looks").Visit([&](const SceneObject& node) {
            dots += node.Name() == "newMark" && node.ActiveInHierarchy();
            return true;
        });
        return dots;
    };
    // Opening the panel alone must not clear a dot. Only the tap below does, and only for the
    // selected avatar.
    EXPECT_EQ(countDots(), 2);
    SelectSecondAvatar();
    EXPECT_EQ(countDots(), 1);
}

// Otherwise the server knows another avatar than the player sees until the next login.
TEST_F(ProfileTest, AnAvatarIsPutOnAfterALateResponse) {
    for (const bool isClosedAtOnce : {true, false}) {
        SCOPED_TRACE(isClosedAtOnce);
        UIPlayerAvatarSetting::Show();
        Run(0.5);
        SelectSecondAvatar();
        SimulateFaults("silent for SetAvatarReq");
        Tap<UIPlayerAvatarSetting>("BtnWear");
        if (isClosedAtOnce) UIPlayerAvatarSetting::Close();
        // The response comes either 0.1 seconds after the panel was closed or 20 seconds after the
        // request with the panel still open. Both must update the player data.
        Run(isClosedAtOnce ? 0.1 : 20);
        // The first pass leaves avatar 2 on. The second pass answers with 1, or the check would
        // succeed without any change.
        const int avatar = isClosedAtOnce ? 2 : 1;
        Player::SetAvatarRsp response;
        response.mutable_avatar()->set_avatarid(avatar);
        server->Notify(response);
        Run(0.5);
        EXPECT_EQ(PlayerHelper::GetSelfAvatar().avatarId, avatar);
        SimulateFaults("");
    }
}

TEST_F(ProfileTest, ATitleIsPutOnAfterALateResponse) {
    SimulateFaults("silent for SetTitleReq");
    const engine::Task<int> wearing = player.userData->SetTitleRsp(5);
    // The response arrives long after the request, and no title panel is open to handle it.
    Run(20);
    Player::SetTitleRsp response;
    response.mutable_title()->set_title(5);
    server->Notify(response);
    Run(0.5);
    EXPECT_EQ(PlayerHelper::GetSelfTitleId(), 5);
}

TEST_F(ProfileTest, AWindowStaysClosedIfTheWindowThatRequestedItIsClosed) {
    // Each case names the request to silence, the window that asks, the window that should follow,
    // and the calls that send the request and deliver its response.
    const struct {
        const char* request;
        const PanelInfo &from, &window;
        std::function<void()> ask, respond;
    } cases[] = {
        {"GetAvatarsReq", UIPlayerInfo::Info(), UIPlayerAvatarSetting::Info(),
         [] { UIPlayerAvatarSetting::Show(); }, [this] { server->Notify(Bag::GetAvatarsRsp()); }},
        {"GetTitlesReq", UIPlayerInfo::Info(), UIPlayerTitleSetting::Info(),
         [] { UIPlayerTitleSetting::Show(); }, [this] { server->Notify(Bag::GetTitlesRsp()); }},
        {"ReadMailReq", UIEmail::Info(), UIEmailDetail::Info(),
         [this] { player.emailData->ReadMail(player.emailData->listMail[0].id()); },
         [this] { server->Notify(Mail::ReadMailRsp()); }}};
    UIMain::Open();
    // Fills listMail, whose first entry the mail case reads. It also opens UIEmail, which is
    // closed again so that every case starts without it.
    player.emailData->GetEmailList();
    Run(0.5);
    UIEmail::Close();
    for (const auto& [request, from, window, ask, respond] : cases) {
        SimulateFaults(fmt::format("silent for {}", request));
        for (const bool isStillOpen : {false, true}) {
            SCOPED_TRACE(fmt::format("{} {}", window.name, isStillOpen));
            Panels::Open(from, nullptr, nullptr);
            Run(0.5);
            ask();
            // The window closes between the request and the response, so the handler of the
            // response has to check again whether it is still open.
            if (!isStillOpen) Panels::Close(from);
            respond();
            Run(0.5);
            EXPECT_EQ(Panels::IsOpen(window), isStillOpen);
            // Both windows are closed so that the next pass cannot find one left open.
            Panels::Close(window);
            Panels::Close(from);
        }
    }
}

TEST_F(ProfileTest, ATitleThatExpiresWhileItIsShownCanNoLongerBeWorn) {
    UserDatas::TitleData title;
    title.set_title(5);
    title.set_expireat(player.GetServerTime() + 3);
    *server->Player().State<Bag::GetTitlesRsp>().add_titles() = title;
    player.userData->SetTitleData(title);
    UIPlayerTitleSetting::Show();
    Run(0.5);
    // After 0.5 of its 3 seconds the title is still valid. After 5.5 seconds it has expired, and
    // because nothing was tapped in between, the panel has to notice this by itself.
    EXPECT_TRUE(Node<UIPlayerTitleSetting>("BtnWear").ActiveSelf());
    Run(5);
    EXPECT_FALSE(Node<UIPlayerTitleSetting>("BtnWear").ActiveSelf());
}

}  // namespace
