// A wardrobe, where the player combines an outfit and then saves it. No code opens it yet.
#include "config/tables/fashion.h"
#include "core/audio/audio_manager.h"
#include "core/events/fashion_events.h"
#include "data/growth/skin_data.h"
#include "data/player_datas.h"
#include "gameserver/share.pb.h"
#include "ui/framework/character_stage.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"
#include "ui/widgets/tabs.h"

namespace {

using Configs::FashionPart;
using enum Configs::FashionPart;

// One cell of the wardrobe grid. `onClick` must be set before the player can click, because
// calling an empty std::function throws.
class SkinItem : public engine::BoundComponent {
  public:
    std::function<void()> onClick;

    void OnCreated() override {
        // The listener is added once and reads `onClick` at the time of the click. So the cell can
        // be given another row by assigning `onClick`, without piling up listeners.
        clickBtn->onClick.Add(GetLife(), [this] { onClick(); });
    }
    void Show(const Configs::Fashion& row, bool isChosen) {
        UIMgr::SetSprite(*cloth, SkinData::GetSkinIcon(row.Id));
        // A row with an empty Path doesn't get the lock, even if it isn't unlocked.
        unlockGroup->SetActive(!row.Path.empty() && !Datas().skinData->IsUnLocked(row.Id));
        background->SetActive(isChosen);
    }

  private:
    NODES(engine::Image, cloth);
    NODES(engine::SceneObject, background, unlockGroup);
    NODES(engine::Button, clickBtn);
};
COMPONENT(SkinItem);

struct UISkinProperties : UIViewProperties {
    NODES(Tabs, tabs);
    NODES(engine::Button, SaveBtn);
    NODES(UIGridLayout, ItemContainer);
    NODES(SkinItem, skinItem);
};

// Works on a draft of the outfit. `equippedSkins_` starts as the worn outfit, Choose() changes it,
// and only Save() sends it to the server. The cells take their highlight from the draft, not from
// what is worn.
class UISkinPanel : public TabPage<Tab::Fashion, UISkin, UISkinProperties> {
  public:
    void DoCheckSave(const Callback& next);

  private:
    void Bind() override;
    void Internal_Initialize() override;

    void ShowPart(int tab);
    void Choose(const Configs::Fashion& row);
    void OnSaveBtnClick() const;
    void Save() const;
    // A part without a piece, with an id of 0 or -1, doesn't count as locked, so it doesn't block
    // saving.
    bool IsLocked(FashionPart part) const {
        return Chosen(part) > 0 && !Datas().skinData->IsUnLocked(Chosen(part));
    }
    int Chosen(FashionPart part) const {
        const auto found = equippedSkins_.find(part);
        return found == equippedSkins_.end() ? -1 : found->second;
    }
    // Serves both the wear and the unlock event. The arguments don't matter, since the cells read
    // the present data again, and the draft stays as it is.
    void OnWorn(FashionPart, int) { Nodes().ItemContainer->Repaint(-1, false); }

    static constexpr const char* LockedText = "装扮未解锁，无法保存";
    // Indexed by the number of the tab: 0 is Hair and 5 is Shoes. The order must match the tabs,
    // and a tab number must be below 6.
    static constexpr FashionPart Parts[] = {Hair, Cloth, Pants, Face, Accessory, Shoes};

    std::map<FashionPart, int> equippedSkins_;  // the chosen clothes, which may not be saved yet
    GridCollection<SkinItem, const Configs::Fashion*> skins_;
};
PANEL(UISkinPanel, DoCheckSave);

void UISkinPanel::Bind() {
    skins_.Init(&Nodes().ItemContainer->Content(), {}, [this](bool repaint, int index) {
        SkinItem& cell = skins_.Get(index, *Nodes().skinItem);
        const Configs::Fashion& row = *skins_.sources[static_cast<std::size_t>(index)];
        // With `repaint` set, the content and the click handler are left alone and only the cell's
        // rectangle is returned.
        if (!repaint) {
            cell.Show(row, Chosen(row.Part) == row.Id);
            // `row` refers to the table row itself, not to an element of `sources`, so refilling
            // that list for another tab doesn't change what the handler chooses.
            cell.onClick = [this, &row] { Choose(row); };
        }
        return engine::Rectangle::Of(cell.Object());
    });
    Nodes().ItemContainer->Bind(&skins_);
    Nodes().tabs->onChosen.Add(GetLife(), [this](int tab) { ShowPart(tab); });
    BindingClick(Nodes().SaveBtn, Sfx::General, [this] { OnSaveBtnClick(); });
}

void UISkinPanel::Internal_Initialize() {
    Listen(EventsDef::ON_SKIN_WEAR, &UISkinPanel::OnWorn);
    Listen(EventsDef::ON_SKIN_UNLOCK, &UISkinPanel::OnWorn);
    // Starts the draft again from the worn outfit, so choices not saved earlier are dropped. It
    // must be filled before ShowPart(), whose cells compare themselves with it.
    equippedSkins_ = Datas().skinData->GetCurEquipedSkins();
    Nodes().tabs->Choose(0);
    ShowPart(0);
    CharacterStage::Current().ShowCamera(ShowCameraLookatType::Fashion);
}

void UISkinPanel::ShowPart(int tab) {
    App::Instance->audioManager->PlaySfx("sfx_tab_btn");
    const auto rows = FashionManager::ManyByPart(Parts[tab]);
    skins_.sources.assign(rows.begin(), rows.end());
    std::erase_if(skins_.sources, [](const Configs::Fashion* row) { return row->IsShow != 0; });
    Nodes().ItemContainer->Restart();
}

void UISkinPanel::Choose(const Configs::Fashion& row) {
    App::Instance->audioManager->PlaySfx(Sfx::General);
    // A part holds one piece, so this replaces the earlier choice. A locked piece may be chosen
    // too; it is stopped only when saving.
    equippedSkins_[row.Part] = row.Id;
    Nodes().ItemContainer->Repaint(-1, false);
}

void UISkinPanel::OnSaveBtnClick() const {
    if (std::ranges::any_of(Parts, [this](FashionPart part) { return IsLocked(part); }))
        return UITips::Show(LockedText);
    Save();
}

// Saves the chosen clothes. In the place of a piece that the player does not own, the worn one
// stays.
void UISkinPanel::Save() const {
    // If the chosen hair is 12 but locked, and 7 is worn, 7 is sent. A part that has no entry in
    // the draft is sent as -1.
    const auto owned = [this](FashionPart part) {
        return IsLocked(part) ? Datas().skinData->GetEquippedSkinId(part) : Chosen(part);
    };
    Share::PlayerFashion skins;
    skins.set_face(owned(Face));
    skins.set_hair(owned(Hair));
    skins.set_cloth(owned(Cloth));
    skins.set_pants(owned(Pants));
    skins.set_accessory(owned(Accessory));
    skins.set_shoes(owned(Shoes));
    Datas().skinData->SendEquipFashionRequest(skins);
}

// Runs `next` after dealing with unsaved choices. With a locked piece among the checked parts, the
// player gets the message and `next` is handed to the popup. If these parts equal the worn ones,
// `next` runs at once. Otherwise the player is asked, and both answers lead to `next`.
void UISkinPanel::DoCheckSave(const Callback& next) {
    constexpr FashionPart CheckedParts[] = {Face, Hair, Cloth, Pants, Shoes};
    const auto any = [&](auto&& test) { return std::ranges::any_of(CheckedParts, test); };
    if (any([this](FashionPart part) { return IsLocked(part); }))
        return UIPopupTip::ShowTips("提示", LockedText, next);
    if (!any([this](FashionPart part) {
            return Chosen(part) != Datas().skinData->GetEquippedSkinId(part);
        }))
        return next();
    // The popup can outlive this panel, so `next` is copied and the panel's life is checked before
    // Save() touches it. `next` runs even if the panel has gone.
    const auto save = [this, next, life = GetLife()] {
        if (!life.Ended()) Save();
        next();
    };
    UIPopupTip::ShowTips("提示", "是否保存当前皮肤？", save, next, true);
}

}  // namespace
