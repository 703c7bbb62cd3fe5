// The base class of the panels in which the player selects an avatar or a title; the code calls
// both a "look". A grid shows all looks, the owned ones first. Above it are the selected look, the
// time for which the player has it or how to get it, and a button that equips it.
#pragma once

#include "core/audio/audio_manager.h"
#include "core/events/event_dispatcher.h"
#include "core/utils/time_util.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/grid_collection.h"
#include "ui/framework/lobby_page.h"
#include "ui/framework/request_page.h"
#include "ui/panels/messages.h"
#include "ui/widgets/button_look.h"

struct Look {
    int id = 0;
    std::string name, howToGet;
    bool isHas = false, isNew = false;
    std::int64_t expireAt = 0;  // Unix time in seconds; 0: never
    int quality = 0;

    bool IsOverdue() const { return expireAt > 0 && expireAt < Datas().GetServerTime(); }
    bool IsUsable() const { return isHas && !IsOverdue(); }
};

// Stores in `look` whether the player owns this avatar or title, whether it is new, and when it
// expires. `owned` is the server's list of the player's avatars or titles. `idOf` is the function
// that returns the id of an entry of this list.
template <class Records, class IdOf>
void FillOwned(Look& look, const Records& owned, IdOf idOf) {
    const auto record =
        std::ranges::find_if(owned, [&](const auto& other) { return (other.*idOf)() == look.id; });
    look.isHas = record != owned.end();
    if (!look.isHas) return;
    look.expireAt = record->expireat();
    look.isNew = record->isnew();
}

template <class Face>
class LookCell : public engine::BoundComponent {
  public:
    std::function<void(int id)> onClick;

    void OnCreated() override {
        BtnClick->onClick.Add(GetLife(), [this] { onClick(id_); });
    }
    void Init(const Look& look, bool isChosen) {
        id_ = look.id;
        face->InitById(look.id);
        NodeLock->SetActive(!look.isHas && !look.IsOverdue());
        newMark->SetActive(look.isNew);
        chosen->SetActive(isChosen);
    }

  private:
    NODES(Face, face);
    NODES(engine::SceneObject, NodeLock, newMark, chosen);
    NODES(engine::Button, BtnClick);
    int id_ = 0;
};

template <class Face, class Cell>
struct LookSettingProperties : UIViewProperties {
    NODES(engine::Button, BtnClose, BtnBg, BtnWear);
    NODES(engine::Text, TxtName, TxtTime, TxtGet, TxtWear);
    NODES(engine::SceneObject, NodeTime, NodeGet);
    NODES(UIGridLayout, looks);
    NODES(Cell, lookItem);
    NODES(Face, chosenLook);
};

template <class Declaration, class Face, class Cell, class Properties>
class LookSettingPanel : public LobbyWindow<Declaration, Properties> {
  public:
    void Show() { engine::Detach(LoadAndOpen(), "LookSetting", this->GetLife()); }

  protected:
    // Returns all avatars or titles, including those that the player does not own.
    virtual engine::Task<std::vector<Look>> GetLooks() = 0;
    virtual int Worn() const = 0;
    virtual engine::Task<> Wear(int id) = 0;
    // Called when the player selects a look, and when the selected look expires.
    virtual void OnSelect(const Look& /*look*/) {}

    int SelectedId() const { return selected_; }
    const std::vector<Look>& Looks() const { return cells_.sources; }
    void Select(int id) {
        selected_ = id;
        for (Look& look : cells_.sources)
            if (look.id == id) look.isNew = false;  // the player sees it now
        this->Nodes().looks->Repaint(-1, true);
        selection_ = std::make_unique<engine::CancellationSource>();
        engine::Detach(ShowSelected(), "LookSetting", selection_->GetLife());
    }

    void Bind() override {
        this->CloseOnClick(this->Nodes().BtnClose, this->Nodes().BtnBg);
        this->BindingClick(this->Nodes().BtnWear, Sfx::General, [this] {
            engine::Detach(WearSelected(), "LookSetting", this->GetLife());
        });
    }

  private:
    engine::Task<> LoadAndOpen() {
        const RequestPage page;
        std::vector<Look> looks = co_await GetLooks();
        std::ranges::stable_sort(looks, [worn = Worn()](const Look& a, const Look& b) {
            const auto order = [&](const Look& look) {
                return std::tuple(look.id != worn, !look.isHas,
                                  look.isHas ? -look.quality : look.quality, look.id);
            };
            return order(a) < order(b);
        });
        const RequestPage::Response response(page);
        this->Open([this, looks] { Fill(looks); });
    }
    void Fill(const std::vector<Look>& looks) {
        UIGridLayout& grid = *this->Nodes().looks;
        cells_.Init(&grid.Content(), looks, [this](bool, int index) {
            Cell& cell = cells_.Get(index, *this->Nodes().lookItem);
            const Look& look = cells_.sources[static_cast<std::size_t>(index)];
            cell.onClick = [this](int id) {
                App::Instance->audioManager->PlaySfx(Sfx::General);
                Select(id);
            };
            cell.Init(look, look.id == selected_);
            return engine::Rectangle::Of(cell.Object());
        });
        grid.Bind(&cells_);
        grid.Restart();
        if (!looks.empty()) Select(looks.front().id);
    }

    auto Selected() const {
        return std::ranges::find_if(cells_.sources,
                                    [this](const Look& look) { return look.id == selected_; });
    }

    engine::Task<> ShowSelected() {
        const engine::Life life = this->WhileOpen();
        const auto look = Selected();
        if (look == cells_.sources.end()) co_return;
        Properties& nodes = this->Nodes();
        nodes.chosenLook->InitById(look->id);
        nodes.TxtName->text = look->name;
        nodes.NodeGet->SetActive(!look->isHas);
        nodes.TxtGet->text = look->howToGet;
        nodes.NodeTime->SetActive(look->expireAt > 0);
        ShowUse(*look);
        constexpr int Second = 1000;
        for (bool isOverdue = look->IsOverdue(); look->expireAt > 0;) {
            nodes.TxtTime->text =
                TimeUtil::GetLeftTimeString(look->expireAt - Datas().GetServerTime());
            co_await engine::Delay(Second, engine::TimeKind::Unscaled, life);
            if (std::exchange(isOverdue, look->IsOverdue()) != isOverdue) ShowUse(*look);
        }
    }
    // Shows whether the player can equip the look, and what else depends on that.
    void ShowUse(const Look& look) {
        Properties& nodes = this->Nodes();
        const bool isWorn = look.id == Worn();
        nodes.BtnWear->Object().SetActive(look.IsUsable());
        nodes.BtnWear->interactable = !isWorn;
        nodes.TxtWear->text = isWorn ? "已装配" : "装配";
        SetButtonLook(*nodes.BtnWear, isWorn ? "off" : "gain");
        OnSelect(look);
    }

    // Goes on if the window closes before the server responds: the player then wears the look, too.
    engine::Task<> WearSelected() {
        const auto look = Selected();
        if (look == cells_.sources.end()) co_return;
        if (look->IsOverdue()) co_return UITips::Show("已过期");
        const engine::Life life = this->WhileOpen();
        const int id = look->id;
        co_await Wear(id);
        if (!life.Ended()) Select(id);
    }

    GridCollection<Cell, Look> cells_;
    int selected_ = -1;
    std::unique_ptr<engine::CancellationSource> selection_;
};
