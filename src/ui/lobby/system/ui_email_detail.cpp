// Shows one mail with its rewards.
#include <boost/algorithm/string/replace.hpp>

#include "data/email_data.h"
#include "data/items_data.h"
#include "data/player_datas.h"
#include "gameserver/mail.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/lobby/system/message_view.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/award_cells.h"
#include "ui/widgets/button_look.h"

namespace {

// Shows the mail that emailData holds as the current one, and lets the player claim its rewards or
// delete it. Two records describe the mail: the preview gives the title and the status, and the
// data gives the content and the rewards. Internal_Initialize() needs both, and derives isClaimed_
// from the status, which then decides the button's text, its look and its action.
class MailPresent : public engine::BoundComponent {
  public:
    NODES(UICommonAwardItem, cell);
    NODES(engine::Text, presentName);
};
COMPONENT(MailPresent);

// Inherits the nodes and ShowMessage() from the common view, and adds the rewards and the button.
struct UIEmailDetailProperties : MessageViewProperties {
    NODES(engine::SceneObject, scrollReward, rewardContent, rewardItem);
    NODES(engine::Button, confirm);
    NODES(engine::Text, labconfirm);
};

class UIEmailDetailPanel : public LobbyWindow<UIEmailDetail, UIEmailDetailProperties> {
    void Bind() override {
        CloseOnClick(Nodes().btnMask, Nodes().cancle);
        BindingClick(Nodes().confirm, Sfx::General, [this] {
            // Reads the flag at the click, so this single handler serves both actions.
            isClaimed_ ? Datas().emailData->DeleteCurMail() : Datas().emailData->ReceiveCurMail();
        });
    }
    // Shows the mail. If the mail was deleted before the panel opened, closes the panel.
    void Internal_Initialize() override {
        const Mail::MailPreview* const preview = Datas().emailData->GetCurEmail();
        const Mail::MailData* const mail = Datas().emailData->GetCurEmailData();
        if (!preview || !mail) return Close();
        // Replaces spaces with non-breaking ones, so that lines end only where the sender ended
        // them.
        Nodes().ShowMessage(preview->title(),
                            boost::replace_all_copy(mail->content(), " ", "\u00A0"));
        ShowRewards(*mail);
        isClaimed_ = preview->status() == Mail::RECEIVED;
        Nodes().labconfirm->text = isClaimed_ ? "删除" : "领取";
        SetButtonLook(*Nodes().confirm, isClaimed_ ? "quiet" : "main");
    }
    void ShowRewards(const Mail::MailData& mail) {
        const auto& items = mail.items();
        // Hides the whole scroll area if the mail has no rewards, so that no empty frame remains.
        Nodes().scrollReward->SetActive(!items.empty());
        // Gives each reward its own copy of rewardItem; `i` is the index of both. The function
        // captures local variables by reference, so it must not be used after ShowRewards()
        // returns.
        rewardCells_.Show(
            *Nodes().rewardItem, *Nodes().rewardContent, items.size(),
            [&](MailPresent& present, int i) {
                ShowAward(*present.cell, {items[i].id(), static_cast<int>(items[i].num())});
                present.presentName->text = ItemsData::GetItemName(items[i].id(), items[i].type());
            });
    }

    bool isClaimed_ = false;  // true: the button deletes the mail
    Copies<MailPresent> rewardCells_;
};
PANEL(UIEmailDetailPanel);

}  // namespace
