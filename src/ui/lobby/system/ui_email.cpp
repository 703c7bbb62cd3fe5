// The list of the player's mails.
#include <algorithm>

#include "core/audio/audio_manager.h"
#include "core/events/reward_events.h"
#include "core/texts/tr.h"
#include "core/timers/timer_system.h"
#include "core/utils/ui_const.h"
#include "data/email_data.h"
#include "data/player_datas.h"
#include "gameserver/mail.pb.h"
#include "ui/framework/controls/window_fit.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/lobby/system/message_view.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"

namespace {

// Returns whether a mail has rewards that the player has not claimed yet.
bool HasRewards() {
    // A mail must both carry rewards and not be RECEIVED, so mails without rewards don't count. An
    // empty list gives false.
    return std::ranges::any_of(Datas().emailData->listMail, [](const Mail::MailPreview& mail) {
        return mail.is_award() && mail.status() != Mail::RECEIVED;
    });
}

// One mail in the list. The click handler and the timer are added once, in OnCreated(), and read
// id_ and expireTime_ when they run. Show() can therefore give the cell another mail by replacing
// these two values, without adding handlers again.
class MailCell : public engine::BoundComponent {
  public:
    void OnCreated() override {
        btn->onClick.Add(GetLife(), [this] {
            App::Instance->audioManager->PlaySfx(Sfx::General);
            Datas().emailData->ReadMail(id_);
        });
        constexpr float Second = 1;
        // Keeps the remaining time current while the list is displayed, even if no event refreshes
        // it. The timer is bound to the life of the cell.
        App::Instance->timerSystem->GetTimer(
            GetLife(), [this] { ShowTimeLeft(); }, Second, Second);
    }
    void Show(const Mail::MailPreview& mail) {
        // The index is the result of GetMailState().
        constexpr const char* Icons[] = {"mail_unread", "mail_readed", "mail_readed_with_award",
                                         "mail_with_award"};
        id_ = mail.id();
        // Must be from 0 to 3, because it is used as an index into Icons without a check. A new
        // state needs a new icon at the same position.
        const int state = EmailData::GetMailState(&mail);
        UIMgr::SetSprite(
            *icon, fmt::format("{}/ui_textures/email/{}.png", UIConst::TEXTURE_ROOT, Icons[state]));
        name->text = mail.title();
        expireTime_ = mail.expire_time();
        // Needs the new expireTime_ from the line above. Without this call, a reused cell would
        // show the time of its previous mail until the timer's next tick.
        ShowTimeLeft();
        time->text = FormatMessageTime(mail.send_time());
        veil->SetActive(mail.status() == Mail::RECEIVED);
    }

  private:
    void ShowTimeLeft() { arive->text = "剩余 " + EmailData::GetRemainTime(expireTime_); }

    NODES(engine::Button, btn);
    NODES(engine::Image, icon);
    NODES(engine::Text, name, arive, time);
    NODES(engine::SceneObject, veil);  // dims a mail whose rewards were claimed
    // The mail that the cell shows now: the id for the click, and the expiry for the timer.
    std::int64_t id_ = 0, expireTime_ = 0;
};
COMPONENT(MailCell);

struct UIEmailProperties : UIViewProperties {
    NODES(engine::Button, btnMask, closeBtn, btnDelete, btnGet);
    NODES(engine::SceneObject, noEmail);
    NODES(UIGridLayout, ScrollView);
    NODES(MailCell, emailItem);
    NODES(engine::Rectangle, content);
    NODES(WindowFit, cells);
};

// Shows emailData->listMail and builds the list again on each ON_EMAIL_UPDATE. The buttons and the
// events only call emailData; what the player sees changes in Refresh(), which reads the mails
// anew and keeps no state of its own besides mails_.
class UIEmailPanel : public LobbyWindow<UIEmail, UIEmailProperties> {
    void Bind() override {
        CloseOnClick(Nodes().btnMask, Nodes().closeBtn);
        BindingClick(Nodes().btnDelete, Sfx::General, [] {
            UITips::Show(TR::Value("delete_email"));
            Datas().emailData->DeleteAllReadMail();
        });
        BindingClick(Nodes().btnGet, Sfx::General, [] {
            if (!HasRewards()) UITips::Show("暂无可领取奖励");
            Datas().emailData->ReceiveAllMail();
        });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_EMAIL_UPDATE, &UIEmailPanel::OnUpdate);
        Listen(EventsDef::ON_NEW_DAY, &UIEmailPanel::OnNewDay);
        Refresh();
        // Called here and not in Refresh(), so that opening the panel starts the list afresh,
        // while an update leaves the player where they were.
        Nodes().ScrollView->Restart();
    }
    void OnUpdate(std::int64_t) { Refresh(); }
    // The rewards of the last season arrive when a new week begins.
    void OnNewDay() { Datas().emailData->RefreshList(); }
    // Keeps the scroll position.
    void Refresh() {
        const UIEmailProperties& nodes = Nodes();
        const bool isEmpty = Datas().emailData->listMail.empty();
        nodes.noEmail->SetActive(isEmpty);
        // Both buttons act on the whole list, so they are hidden when it is empty.
        nodes.btnDelete->Object().SetActive(!isEmpty);
        nodes.btnGet->Object().SetActive(!isEmpty);
        SetButtonLook(*nodes.btnGet, HasRewards() ? "main" : "off");
        mails_.Init(
            &nodes.ScrollView->Content(), Datas().emailData->listMail,
            [this](bool, int index) {
                MailCell& cell = mails_.Get(index, *Nodes().emailItem);
                cell.Show(mails_.sources[static_cast<std::size_t>(index)]);
                return engine::Rectangle::Of(cell.Object());
            },
            false);
        nodes.ScrollView->Bind(&mails_);
        // The list always fills the window. To shrink with the list, the window first becomes as
        // small as possible.
        nodes.content->SetHeight(nodes.cells->minHeight);
        // Updates the list now instead of waiting for the end of the frame, because the window's
        // size and the scroll limit below depend on the new height. The window must be resized
        // after the list and before the limit is computed.
        nodes.ScrollView->OnLateFrame();
        nodes.cells->OnRectangleResized();
        // After mails are deleted, the list may end above where the player has scrolled to.
        engine::Rectangle& list = nodes.ScrollView->Content();
        // The part of the list that doesn't fit, which is the farthest valid scroll position. With
        // a list of 1200 and a viewport of 800 it is 400, so a position of 700 becomes 400. With a
        // list of 500 it is -300, which the next line raises to 0, the top.
        const float hidden = list.Height() - nodes.ScrollView->Viewport().Height();
        list.anchoredPosition.y = std::min(list.anchoredPosition.y, std::max(hidden, 0.0f));
    }

    // Connects the mails with their cells: `sources` holds the mails by index, and Get() returns
    // the cell for an index.
    GridCollection<MailCell, Mail::MailPreview> mails_;
};
PANEL(UIEmailPanel);

}  // namespace
