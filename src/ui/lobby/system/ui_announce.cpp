// The list of announcements, and a panel that shows one of them.
#include "core/audio/audio_manager.h"
#include "core/events/reward_events.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "gameserver/system.pb.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lobby_page.h"
#include "ui/lobby/system/message_view.h"
#include "ui/panels/lobby.h"

namespace {

// Shows announcements from userData->listBulletin as a list of cells, and opens the detail panel
// for the one that is clicked. UIAnnouncePanel hands the list to bulletins_, which asks for a cell
// by index, and BulletinCell::Show() fills it. A click passes the title and the content on to
// UpdateContent(), so the detail panel needs no access to the list.
class UIAnnounceDetailPanel : public UIViewBehaviour<UIAnnounceDetail, MessageViewProperties> {
  public:
    UIAnnounceDetailPanel() {
        ListenAlways(EventsDef::ON_TAB_CLOSE, &UIAnnounceDetailPanel::OnTabClose);
    }
    void UpdateContent(const std::string& title, const std::string& content) {
        Nodes().ShowMessage(title, content);
    }

  private:
    // Closes the panel when the player changes the tab. Tab::None means that the lobby is just
    // opening behind the announcement, so the panel stays open.
    void OnTabClose(Tab closed) {
        // The constructor listens with ListenAlways, so the event can also arrive while the panel
        // is closed. The check of the state skips Close() then.
        if (closed != Tab::None && State() != UIState::Close) Close();
    }
    void Bind() override { CloseOnClick(Nodes().btnMask, Nodes().cancle); }
};
PANEL(UIAnnounceDetailPanel, UpdateContent);

class BulletinCell : public engine::BoundComponent {
  public:
    void Show(const System::BulletinData& bulletin) {
        name->text = bulletin.title();
        time->text = FormatMessageTime(bulletin.time());
        // Show() may run again on the same cell for another announcement. Without this, one click
        // would also open the earlier ones.
        btn->onClick.RemoveAll();
        // Captures copies of the texts, because the reference `bulletin` is not guaranteed to live
        // until the click.
        btn->onClick.Add(GetLife(), [title = bulletin.title(), content = bulletin.content()] {
            App::Instance->audioManager->PlaySfx(Sfx::General);
            // The content is set in the callback of Open(), not after the call, so that the panel
            // exists by then.
            UIAnnounceDetail::Open(
                [title, content] { UIAnnounceDetail::UpdateContent(title, content); });
        });
    }

  private:
    NODES(engine::Button, btn);
    NODES(engine::Text, name, time);
};
COMPONENT(BulletinCell);

struct UIAnnounceProperties : UIViewProperties {
    NODES(engine::Button, btnMask, closeBtn);
    NODES(engine::SceneObject, noEmail);
    NODES(UIGridLayout, ScrollView);
    NODES(BulletinCell, emailItem);
};

class UIAnnouncePanel : public LobbyWindow<UIAnnounce, UIAnnounceProperties> {
    void Bind() override { CloseOnClick(Nodes().btnMask, Nodes().closeBtn); }
    // Shows the announcements that are already loaded, then requests the current list.
    void Internal_Initialize() override {
        Listen(EventsDef::ON_EMAIL_UPDATE, &UIAnnouncePanel::OnUpdate);
        Refresh();
        // The response may come after the player has closed the panel. The life is taken at the
        // time of the request, so a late response doesn't touch the list.
        Datas().userData->Bulletin([this, life = WhileOpen()] {
            if (!life.Ended()) Refresh();
        });
    }
    // The event carries a number, which isn't needed here: the whole list is built again.
    void OnUpdate(std::int64_t) { Refresh(); }
    void Refresh() {
        const auto& all = Datas().userData->listBulletin;
        Nodes().noEmail->SetActive(all.empty());
        bulletins_.Init(
            &Nodes().ScrollView->Content(), all,
            [this](bool repaint, int index) {
                BulletinCell& cell = bulletins_.Get(index, *Nodes().emailItem);
                // On a repaint the cell keeps what it already shows, so only its rectangle is
                // returned.
                if (!repaint) cell.Show(bulletins_.sources[static_cast<std::size_t>(index)]);
                return engine::Rectangle::Of(cell.Object());
            },
            false);
        Nodes().ScrollView->Bind(&bulletins_);
        Nodes().ScrollView->Restart();
    }

    GridCollection<BulletinCell, System::BulletinData> bulletins_;
};
PANEL(UIAnnouncePanel);

}  // namespace
