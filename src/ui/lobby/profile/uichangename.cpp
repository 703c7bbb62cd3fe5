// Another name for the player, for diamonds: the more often, the dearer.
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "data/items_data.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/user_datas.h"
#include "engine/draw/utf8.h"
#include "engine/ui/input_field.h"
#include "ui/framework/lobby_page.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

// Why a name cannot be taken; empty if it can. Its length counts as phones count it: what lies
// beyond the first 65,536 letters is two.
std::string FindFault(std::string_view name) {
    constexpr struct {
        char32_t first, last;
    } Pictures[] = {{0x2600, 0x27BF},   {0xFE00, 0xFE0F},   {0x1F1E6, 0x1F1FF}, {0x1F300, 0x1F64F},
                    {0x1F680, 0x1F7FF}, {0x1F900, 0x1F9FF}, {0x1FA70, 0x1FAFF}};
    constexpr std::u32string_view Forbidden = U"'\"\\/;:";
    if (name.empty()) return "请输入昵称";
    int length = 0;
    bool isPlain = true;
    while (!name.empty()) {
        const char32_t letter = engine::TakeLetter(name);
        length += letter > 0xFFFF ? 2 : 1;
        isPlain &= !engine::IsSpace(letter) && Forbidden.find(letter) == Forbidden.npos &&
                   std::ranges::none_of(Pictures, [letter](const auto& range) {
                       return letter >= range.first && letter <= range.last;
                   });
    }
    if (length < 2 || length > 7) return "昵称字数在2~7个";
    return isPlain ? "" : "昵称不能包含特殊字符";
}

struct uichangenameProperties : UIViewProperties {
    NODES(engine::Button, BtnCloseMask, BtnClose, BtnCancel, BtnConfirm);
    NODES(engine::InputField, InputField);
    NODES(engine::Text, TxtCostNum);
    NODES(engine::SceneObject, cost, free);
};

class uichangenamePanel : public LobbyWindow<uichangename, uichangenameProperties> {
    void Bind() override {
        for (const auto* button : {&Nodes().BtnCloseMask, &Nodes().BtnClose, &Nodes().BtnCancel})
            BindingClick(
                *button, [this] { Close(); }, Sfx::Back);
        BindingClick(
            Nodes().BtnConfirm, [this] { OnBtnConfirm(); }, Sfx::General);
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
        if (const std::string fault = FindFault(name); !fault.empty()) return UITips::Show(fault);
        const PlayerDatas& datas = Datas();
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
