// The player's profile: level, power and progress, with buttons for the avatar, title, name,
// settings and account. A second panel lists the player's attributes.
#include "config/tables/attribute_level.h"
#include "config/tables/attributes_1.h"
#include "config/tables/role_lv.h"
#include "core/events/player_events.h"
#include "core/red_dots/red_point_module.h"
#include "core/texts/language_client_manager.h"
#include "core/utils/clipboard_manager.h"
#include "data/growth/attribute_helper.h"
#include "data/match/actor_data.h"
#include "data/match/battle_lv_data.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "login/login_helper.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/player_head_item.h"
#include "ui/widgets/player_title_item.h"

namespace {

// Shows the player's profile and, in a second window opened from it, the player's attributes. In
// the profile, Bind connects the buttons, and Refresh fills the nodes at opening and again when
// the avatar, title or name changes. The attribute window builds its rows at initialization by
// matching the attribute table with the actor data. Neither window stores player data of its own;
// both read it from the shared data objects when they fill their nodes.
struct UIPlayerInfoProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnClose, BtnHead, BtnTitle, BtnCopyID, BtnPowerInfo, BtnLogout,
          BtnSetting, BtnFeedback, BtnRename, btnUserCenter, btnCustomer, btnCommunity);
    NODES(engine::Text, TxtName, TxtLv, TxtLvProgress, TxtID, TxtPower, TxtChapter);
    NODES(engine::Slider, SliderLv);
    NODES(PlayerHeadItem, playerHeadItem);
    NODES(PlayerTitleItem, playerTitleItem);
    NODES(engine::SceneObject, emptyTitleImage);
    NODES(RedPointShowItem, redPHeadItem, redPTitleItem);
};

class UIPlayerInfoPanel : public LobbyWindow<UIPlayerInfo, UIPlayerInfoProperties> {
    void Bind() override {
        UIPlayerInfoProperties& nodes = Nodes();
        const auto bind = [this](const engine::Ref<engine::Button>& button, Callback action) {
            BindingClick(button, Sfx::General, std::move(action));
        };
        CloseOnClick(nodes.BtnBg, nodes.BtnClose);
        bind(nodes.BtnCopyID, [] {
            // Copies the bare number, without the "ID " that TxtID puts in front of it.
            const bool isCopied =
                ClipboardManager::CopyToClipboard(std::to_string(Datas().userData->pid));
            UITips::Show(isCopied ? "复制成功" : "复制失败");
        });
        bind(nodes.BtnPowerInfo, [] { UIPlayerInfoAttribute::Open(); });
        bind(nodes.BtnSetting, [] { UISetting::Open(); });
        bind(nodes.BtnFeedback, [] { UIFeedBack::Open(); });
        bind(nodes.btnCommunity, [] { UIuigamecommunity::Open(); });
        BindingClick(nodes.BtnRename, [] { uichangename::Open(); });
        // The click only asks. Logout is handed to the popup as a callback, so nothing ends before
        // the player answers.
        bind(nodes.BtnLogout, [] {
            UIPopupTip::ShowTips("切换账号", "是否确定退出账号？", LoginHelper::Logout, nullptr,
                                 true, "确定");
        });
        BindingClick(nodes.btnUserCenter, LoginHelper::OpenUserCenter);
        BindingClick(nodes.btnCustomer, LoginHelper::OpenCustomerUI);
        // The avatar and title buttons are not hidden while locked; the click decides between the
        // window and a hint.
        BindFeature(nodes.BtnHead, Configs::FunctionMark::Avatar,
                    [] { UIPlayerAvatarSetting::Show(); });
        BindFeature(nodes.BtnTitle, Configs::FunctionMark::Title,
                    [] { UIPlayerTitleSetting::Show(); });
        nodes.redPHeadItem->ShowStateOf(RedPointConst::playerInfoAvatar);
        nodes.redPTitleItem->ShowStateOf(RedPointConst::playerInfoTitle);
    }
    void BindFeature(const engine::Ref<engine::Button>& button, Configs::FunctionMark function,
                     void (*open)()) {
        // Looks up the lock at the time of the click, so an unlock that happens while the window
        // is open takes effect without another Bind.
        BindingClick(button, Sfx::General, [function, open] {
            if (Datas().userData->IsOpenOrShowHint(function)) open();
        });
    }

    void Internal_Initialize() override {
        UIUtils::ReportEnterEvent("12、个人信息");
        Listen(EventsDef::PLAYER_AVATAR_WEAR, &UIPlayerInfoPanel::OnAppearanceChange);
        Listen(EventsDef::ON_TITLE_CHANGE, &UIPlayerInfoPanel::OnAppearanceChange);
        Listen(EventsDef::UPDATE_NICK_NAME, &UIPlayerInfoPanel::Refresh);
        Refresh();
    }
    // Adapts Refresh to events that carry a number. The number can be ignored, because Refresh
    // reads the current state itself.
    void OnAppearanceChange(int) { Refresh(); }
    void Refresh() {
        const UIPlayerInfoProperties& nodes = Nodes();
        nodes.playerHeadItem->InitSelf();
        // InitSelf fills the title item and also returns whether there is a title to show. The
        // placeholder image appears exactly when it returns false.
        nodes.emptyTitleImage->SetActive(!nodes.playerTitleItem->InitSelf());
        Datas().userData->GetUserInfo(
            [&](const PlayerInfo& info) { nodes.TxtName->text = info.nickName; });
        nodes.TxtID->text = fmt::format("ID {}", Datas().userData->pid);
        nodes.TxtPower->text = std::to_string(Datas().userData->powerCount);
        nodes.TxtChapter->text = PlayerHelper::GetLevelName(Datas().battleLvData->CurLv());
        RefreshLvInfo();
    }
    void RefreshLvInfo() {
        // Shown at the highest level instead of the experience for the next one.
        constexpr std::int64_t NoNextLevel = 999999;
        const int level = Datas().userData->accountLevel;
        const Configs::RoleLv* const row = RoleLvManager::Get(level);
        const Configs::RoleLv* const next = RoleLvManager::Get(level + 1);
        // Exp in the table is a running total, so both numbers are taken relative to the current
        // level. If this level starts at 1000, the next at 1500 and the player has 1200, base is
        // 1000, total 500 and gained 200, shown as 200/500. A missing row for the current level
        // counts as a base of 0.
        const std::int64_t base = row ? row->Exp : 0, total = next ? next->Exp - base : NoNextLevel,
                           gained = Datas().userData->accountexp - base;
        Nodes().TxtLv->text = fmt::format("{}级", level);
        // The range is set before the value, so that the value is not measured against the range
        // of the previous level.
        Nodes().SliderLv->maxValue = static_cast<float>(total);
        Nodes().SliderLv->SetValue(static_cast<float>(gained));
        Nodes().TxtLvProgress->text = fmt::format("{}/{}", gained, total);
    }
};
PANEL(UIPlayerInfoPanel);

class UIPlayerInfoAttributeItem : public engine::BoundComponent {
  public:
    void Init(Configs::Attribute type, int value) {
        static constexpr engine::Color Backgrounds[] = {{0.85f, 0.85f, 0.85f, 0.5f},
                                                        {0.68f, 0.88f, 0.76f, 0.5f},
                                                        {0.64f, 0.82f, 0.95f, 0.5f},
                                                        {0.74f, 0.68f, 0.88f, 0.5f},
                                                        {0.99f, 0.86f, 0.23f, 0.5f}};
        UIMgr::SetSprite(*ImgIcon, AttributeHelper::GetAttributeIconPath(type));
        TxtName->text = AttributeHelper::GetAttributeName(type);
        TxtNum->text = AttributeHelper::GetAttributeValueStr(type, value);
        const auto* const row = Attributes1Manager::Get(static_cast<int>(type));
        // The description comes from the table row, unlike the name above. Without a row it is
        // cleared, so no earlier text remains.
        TxtDesc->text = row ? row->Desc : "";
        // Finds the grade that this value reaches for this attribute. If there is none, the title
        // is empty and the background keeps its colour.
        const Configs::AttributeLevel* const level = PlayerHelper::GetAttributeLevel(type, value);
        TxtTitle->text =
            level ? LanguageClientManager::GetInstance().GetText(level->LevelName) : "";
        // Levels count from 1 and the array from 0, so level 3 takes Backgrounds[2]. A level below
        // 1 or above 5 leaves the colour as it is; a sixth grade would need a sixth colour.
        if (level && level->Level >= 1 && level->Level <= std::ssize(Backgrounds))
            ImageBg->color = Backgrounds[level->Level - 1];
    }

  private:
    NODES(engine::Image, ImgIcon, ImageBg);
    NODES(engine::Text, TxtName, TxtNum, TxtTitle, TxtDesc);
};
COMPONENT(UIPlayerInfoAttributeItem);

struct UIPlayerInfoAttributeProperties : UIViewProperties {
    NODES(engine::Button, BtnBg, BtnClose);
    NODES(engine::SceneObject, NodeItem, attributeItem);
};

class UIPlayerInfoAttributePanel
    : public LobbyWindow<UIPlayerInfoAttribute, UIPlayerInfoAttributeProperties> {
    void Bind() override { CloseOnClick(Nodes().BtnBg, Nodes().BtnClose); }
    void Internal_Initialize() override {
        std::vector<std::pair<Configs::Attribute, int>> shown;
        const ActorInfoProp& attributes = Datas().actorData->attribute;
        Attributes1Manager::ForEach([&](const Configs::Attributes1* row) {
            const auto type = static_cast<Configs::Attribute>(row->Id);
            // Attributes at zero or below get no row, so the list can be empty. The table decides
            // which types are considered, the actor data whether they appear.
            if (attributes[type] > 0) shown.emplace_back(type, attributes[type]);
        });
        // Pairs compare by their first element, so the rows follow the numeric order of the
        // attribute type, whatever order the table has.
        std::ranges::sort(shown);
        // Asks for one row per entry, based on attributeItem and placed in NodeItem. The function
        // refers to the local list, so it has to run before this method returns.
        rows_.Show(*Nodes().attributeItem, *Nodes().NodeItem, shown.size(),
                   [&](UIPlayerInfoAttributeItem& row, int i) {
                       row.Init(shown[i].first, shown[i].second);
                   });
    }
    // A member and not a local variable, so the rows remain in the panel's hands after
    // initialization ends.
    Copies<UIPlayerInfoAttributeItem> rows_;
};
PANEL(UIPlayerInfoAttributePanel);

}  // namespace
