// Lets developers choose the game server and the account. Refuses to log in unless
// App::isDebugModel is set, so that players can't leave the game's own servers.
#include "core/settings/build_settings.h"
#include "data/player_datas.h"
#include "engine/files/preferences.h"
#include "engine/ui/drop_down.h"
#include "engine/ui/input_field.h"
#include "login/game_entry.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

using engine::Preferences;

namespace {

// Stores the developer's choices in Preferences and applies them to App before login. The dropdown
// index is the shared state: Select() saves it, and Selected() reads it back to find the server,
// so the panel keeps no index of its own. Internal_Initialize() fills the fields from the stored
// values, both at opening and after each new selection. Enter() takes the address and the account
// from the fields and starts loading.
constexpr const char *ServerKey = "curSelectServer", *AccountKey = "curAccount",
                     *OwnAddressKey = "curDiyServerUrl";

struct ServerInfo {
    std::string name, url;

    // The entry is recognised by its name, so this text must stay equal to the last name in
    // serverInfos_.
    bool IsCustom() const { return name == "自定义"; }
};

struct UISelectServerProperties : UIViewProperties {
    NODES(engine::DropDown, Dropdown);
    NODES(engine::InputField, InputField, InputFieldUrl);
    NODES(engine::Button, Button);
};

class UISelectServerPanel : public UIViewBehaviour<UISelectServer, UISelectServerProperties> {
  public:
    void Close() override { Destroy(); }

  private:
    void Bind() override;
    void Internal_Initialize() override;
    void Select(int index);
    void Enter() const;

    const ServerInfo& Selected() const {
        const int index = Preferences::GetInt(ServerKey);
        // Clamps the stored index, so that at() doesn't throw if the list has become shorter: with
        // five servers, 7 gives entry 4 and -1 gives entry 0.
        return serverInfos_.at(std::clamp(index, 0, static_cast<int>(serverInfos_.size()) - 1));
    }

    // Must be declared before serverInfos_, whose initializer reads it: members are initialized in
    // the order of their declaration.
    const DeveloperServices& services_ = BuildSettings::Current().developers;
    const std::vector<ServerInfo> serverInfos_{{"开发服", services_.hosted + "/dev"},
                                               {"本地服1", services_.office + ":18190"},
                                               {"本地服2", services_.office + ":18290"},
                                               {"审核服", services_.review + "/auth"},
                                               {"自定义", ""}};
};
PANEL(UISelectServerPanel);

void UISelectServerPanel::Bind() {
    for (const ServerInfo& server : serverInfos_) Nodes().Dropdown->AddOption(server.name);
    Nodes().Dropdown->onChanged.Add(GetLife(), [this](int index) { Select(index); });
    BindingClick(Nodes().Button, Sfx::General, [this] { Enter(); });
}

void UISelectServerPanel::Internal_Initialize() {
    const UISelectServerProperties& nodes = Nodes();
    nodes.Dropdown->value = Preferences::GetInt(ServerKey);
    nodes.InputField->text = Preferences::GetText(AccountKey);
    nodes.InputFieldUrl->text =
        Selected().IsCustom() ? Preferences::GetText(OwnAddressKey) : Selected().url;
}

void UISelectServerPanel::Select(int index) {
    // Must be saved first, because Internal_Initialize() finds the server through the stored
    // index.
    Preferences::SetInt(ServerKey, index);
    Internal_Initialize();
}

void UISelectServerPanel::Enter() const {
    App& app = *App::Instance;
    if (!app.isDebugModel) return UITips::Show("这里只有开发者能进");
    const std::string address = Nodes().InputFieldUrl->text, account = Nodes().InputField->text;
    // Saves an address only for the custom entry. A change to the address of another server holds
    // for this login but is replaced at the next selection.
    if (Selected().IsCustom()) Preferences::SetText(OwnAddressKey, address);
    app.ppsUrl = address;
    // Without an account there is no login, but the address above has already been applied.
    if (account.empty()) return;
    app.accountCode = account;
    Preferences::SetText(AccountKey, account);
    Datas().Init();
    GameEntry::Current().EnterLoading();
}

}  // namespace
