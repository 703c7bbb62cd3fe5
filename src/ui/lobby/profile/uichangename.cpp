// The panel in which players change their name. The price in diamonds depends on how often they
// have changed the name before.
#include "config/player_name.h"
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/ui/input_field.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

// Returns the message for an invalid name, or an empty string if the name is valid.
std::string ToText(Configs::NameFault fault) {
    switch (fault) {
        case Configs::NameFault::Empty:
            return "请输入昵称";
        case Configs::NameFault::Length:
            return "昵称字数在2~7个";
        case Configs::NameFault::InvalidCharacters:
            return "昵称不能包含特殊字符";
        default:
            return "";
    }
}

struct uichangenameProperties : UIViewProperties {
    NODES(engine::Button, BtnCloseMask, BtnClose, BtnCancel, BtnConfirm);
    NODES(engine::InputField, InputField);
    NODES(engine::Text, TxtCostNum);
    NODES(engine::SceneObject, cost, free);
};

class uichangenamePanel : public LobbyWindow<uichangename, uichangenameProperties> {
    void Bind() override {
        CloseOnClick(Nodes().BtnCloseMask, Nodes().BtnClose, Nodes().BtnCancel);
        BindingClick(Nodes().BtnConfirm, Sfx::General, [this] { OnBtnConfirm(); });
    }
    void Internal_Initialize() override {
        Nodes().InputField->SetText("");
        const int price = PlayerHelper::GetModifyNickNameCount();
        Nodes().TxtCostNum->text = std::to_string(price);
        Nodes().cost->SetActive(price > 0);
        Nodes().free->SetActive(price == 0);
    }
    void OnBtnConfirm() {
        const std::string name = Nodes().InputField->text;
        if (const std::string fault = ToText(Configs::FindNameFault(name)); !fault.empty())
            return UITips::Show(fault);
        const PlayerDatas& datas = Datas();
        if (name == datas.userData->nickName) return Close();  // would cost diamonds for nothing
        if (datas.itemDatas->GetDiamondCount() < PlayerHelper::GetModifyNickNameCount()) {
            UITips::Show("钻石不足");
            JumpModule::ShowMore(ItemConfManager::diamondID);
            return;
        }
        datas.userData->ModifyNickNameReq(name);
        Close();
    }
};
PANEL(uichangenamePanel);

}  // namespace
