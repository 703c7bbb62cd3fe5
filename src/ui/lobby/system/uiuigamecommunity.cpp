// The community panel: the game club, the players' group, and sharing with friends.
#include "core/audio/audio_manager.h"
#include "engine/tasks/wait.h"
#include "login/isdk.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/tabs.h"

namespace {

enum class Page : int { Club, Group, Share };

struct UIuigamecommunityProperties : UIViewProperties {
    NODES(engine::Button, btnBg, btnClose, btnEnterClub, btnEnterShare, btnNews);
    NODES(Tabs, tabs);
    NODES(engine::SceneObject, groupClub, group, groupShare);
};

class UIuigamecommunityPanel : public LobbyWindow<UIuigamecommunity, UIuigamecommunityProperties> {
  public:
    void Close() override {
        SDKManager::SDK().HideGameClubButton();
        LobbyWindow::Close();
    }

  private:
    void Bind() override {
        CloseOnClick(Nodes().btnBg, Nodes().btnClose);
        // The game club and sharing exist only in the mini game, a version that runs inside another
        // app. In the mini game, the other app places its own button over btnEnterClub.
        BindingClick(Nodes().btnEnterClub, Sfx::General, ShowUnavailable);
        BindingClick(Nodes().btnEnterShare, Sfx::General,
                     [] { SDKManager::SDK().ShareAppMessage(ShowUnavailable); });
        BindingClick(Nodes().btnNews, Sfx::General, [] { UIAnnounce::Open(); });
        Nodes().tabs->onChosen.Add(GetLife(), [this](int tab) {
            App::Instance->audioManager->PlaySfx(Sfx::General);
            ShowPage(static_cast<Page>(tab));
        });
    }
    static void ShowUnavailable() { UITips::Show("这台设备上还没有这个功能"); }
    void Internal_Initialize() override {
        Nodes().tabs->Choose(static_cast<int>(Page::Club));
        ShowPage(Page::Club);
    }
    void ShowPage(Page page) {
        page_ = page;
        Nodes().groupClub->SetActive(page == Page::Club);
        Nodes().group->SetActive(page == Page::Group);
        Nodes().groupShare->SetActive(page == Page::Share);
        if (page == Page::Club)
            engine::Detach(PlaceClubButton(), "UIuigamecommunity", WhileOpen());
        else
            SDKManager::SDK().HideGameClubButton();
    }
    // In the mini game, the other app places its button at a fixed position of the screen. So this
    // function waits until the opening animation of the panel has ended.
    engine::Task<> PlaceClubButton() {
        constexpr int OpeningTime = 500;
        co_await engine::Delay(OpeningTime, engine::TimeKind::Unscaled, WhileOpen());
        if (page_ == Page::Club)
            SDKManager::SDK().CreateGameClubButton(
                *engine::Rectangle::Of(Nodes().btnEnterClub->Object()));
    }

    Page page_ = Page::Club;
};
PANEL(UIuigamecommunityPanel);

}  // namespace
