// The panel in which the player selects a title. Every owned title raises the player's attributes,
// worn or not. Some titles are unlocked by watching advertisements.
#include "common/share.common.pb.h"
#include "config/tables/shop_goods.h"
#include "config/tables/title_conf.h"
#include "core/events/dispatch.h"
#include "core/events/player_events.h"
#include "data/growth/equips_data.h"
#include "data/player_helper.h"
#include "data/rewards/ad_data.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "gameserver/share.pb.h"
#include "ui/framework/lists/copies.h"
#include "ui/lobby/profile/look_setting.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/title_card.h"

namespace {

class UIPlayerTitleSettingItem : public LookCell<TitleCard> {};
COMPONENT(UIPlayerTitleSettingItem);

class TitleBonus : public engine::BoundComponent {
  public:
    void Show(Configs::Attribute attribute, int value) {
        AttributeName->text = EquipsData::GetPropText(attribute);
        Value->text = fmt::format("+{}", value);
    }

  private:
    NODES(engine::Text, AttributeName, Value);
};
COMPONENT(TitleBonus);

struct UIPlayerTitleSettingProperties : LookSettingProperties<TitleCard, UIPlayerTitleSettingItem> {
    NODES(engine::Button, adsBtn);
    NODES(engine::Text, adsText);
    NODES(engine::SceneObject, bonuses, bonus);
};

class UIPlayerTitleSettingPanel
    : public LookSettingPanel<UIPlayerTitleSetting, TitleCard, UIPlayerTitleSettingItem,
                              UIPlayerTitleSettingProperties> {
    void Bind() override {
        LookSettingPanel::Bind();
        BindingClick(Nodes().adsBtn, Sfx::General, [this] { WatchAd(); });
    }
    void Internal_Initialize() override {
        UIUtils::ReportEnterEvent("12.2、称号");
        Datas().adData->CreateAd(AdType::Repeated);
        // The reply can arrive after the panel has closed, so `life` is checked before the panel
        // is touched. OnSelect() reads titleGrid for the text of the advertisement button, so the
        // current title is selected again once the grid is up to date.
        Datas().shopDatas->RefreshTitleGrid([this, life = WhileOpen()] {
            if (!life.Ended()) Select(SelectedId());
        });
    }

    engine::Task<std::vector<Look>> GetLooks() override {
        const auto owned = co_await UserDatas::GetTitlesReq();
        std::vector<Look> looks;
        TitleConfManager::ForEach([&](const Configs::TitleConf* row) {
            // Since the default title never becomes a look, Worn() must not return its id.
            if (row->Icon.empty() || row->Id == DefaultTitle) return;
            // The panel sorts the owned looks by quality, the highest first. Titles have no
            // quality, so they are sorted by their id instead.
            Look look{.id = row->Id,
                      .name = row->Name,
                      .howToGet = row->GetDescription,
                      .quality = row->Id};
            FillOwned(look, owned, &UserDatas::TitleData::title);
            looks.push_back(std::move(look));
        });
        co_return looks;
    }
    // Returns the title that the panel selects when it opens. If the player wears no title, this is
    // the first one.
    int Worn() const override {
        const int title = PlayerHelper::GetSelfTitleId();
        // The default title has no entry in the list, so id 1 is mapped to 2. OnSelect() has to
        // correct the wear button for this case.
        return title == DefaultTitle ? FirstRealTitle : title;
    }
    engine::Task<> Wear(int id) override {
        // The event carries the id that SetTitleRsp() returns, which need not be the requested
        // one.
        const int worn = co_await Datas().userData->SetTitleRsp(id);
        Dispatch(EventsDef::ON_TITLE_CHANGE, worn);
    }

    void OnSelect(const Look& look) override {
        const Configs::TitleConf& row = *TitleConfManager::Get(look.id);
        // Worn() names title 2 here although the player wears nothing. The button is therefore set
        // up explicitly, so that an owned title can still be put on.
        if (PlayerHelper::GetSelfTitleId() == DefaultTitle && look.isHas) {  // no title is worn
            Nodes().BtnWear->interactable = true;
            Nodes().TxtWear->text = "装配";
            SetButtonLook(*Nodes().BtnWear, "gain");
        }
        // Each row shows the player's total for an attribute, not the share of the selected title.
        // If two usable titles add 5 and 3 to the same attribute, both of them show +8.
        bonuses_.Show(*Nodes().bonus, *Nodes().bonuses, row.AttrType.size(),
                      [&](TitleBonus& bonus, int i) {
                          const int attribute = row.AttrType[static_cast<std::size_t>(i)];
                          bonus.Show(static_cast<Configs::Attribute>(attribute), SumOf(attribute));
                      });
        const auto* goods = ShopGoodsManager::Get(row.GoodsId);
        // The button appears for a title that the player can't use yet and that has an entry in
        // the shop. For other titles it is hidden, so the early return below may leave its old
        // text in place.
        Nodes().adsBtn->Object().SetActive(!look.IsUsable() && goods);
        if (!goods) return;
        const auto grid = Datas().shopDatas->titleGrid.find(row.GoodsId);
        // Without a grid entry the text stays empty. A title that costs a single advertisement
        // needs no counter. Otherwise the progress is shown: adtimes() of 2 and a ConsumeItemCount
        // of 5 give "2/5解锁".
        Nodes().adsText->text =
            grid == Datas().shopDatas->titleGrid.end() ? ""
            : goods->ConsumeItemCount == 1
                ? "解锁"
                : fmt::format("{}/{}解锁", grid->second->adtimes(), goods->ConsumeItemCount);
    }
    // Returns how much all usable titles of the player add to this attribute.
    int SumOf(int attribute) const {
        int sum = 0;
        for (const Look& look : Looks()) {
            if (!look.IsUsable()) continue;
            const Configs::TitleConf& row = *TitleConfManager::Get(look.id);
            // AttrType and AttrNum are parallel lists: AttrNum[i] is the amount for AttrType[i].
            // The shorter one limits the loop, so a row with lists of unequal length is not read
            // past its end.
            for (std::size_t i = 0; i < std::min(row.AttrType.size(), row.AttrNum.size()); ++i)
                if (row.AttrType[i] == attribute) sum += row.AttrNum[i];
        }
        return sum;
    }

    // Runs four steps, each started by the callback of the one before: watch the advertisement,
    // buy the goods with its token, refresh the grid, update the panel. The purchase goes on even
    // if the panel is closed meanwhile, because `life` is checked just before the first access to
    // the panel. The id is captured at the click, so a later change of the selection does not
    // matter.
    void WatchAd() {
        const int id = SelectedId();
        const Configs::TitleConf* const row = TitleConfManager::Get(id);
        if (!row) return;
        Datas().adData->WatchAd(AdType::Repeated, [this, goods = row->GoodsId, id,
                                                   life = WhileOpen()](const std::string& token) {
            Datas().shopDatas->ReqAdBuyShopGood(goods, token, [this, goods, id, life] {
                Datas().shopDatas->RefreshTitleGrid([this, goods, id, life] {
                    if (life.Ended()) return;
                    const auto grid = Datas().shopDatas->titleGrid.find(goods);
                    // A title counts as bought if its grid entry exists and adtimes() is 0. If
                    // adtimes() is 1, for example, the title is selected again, which renews the
                    // counter on the button.
                    const bool isBought =
                        grid != Datas().shopDatas->titleGrid.end() && grid->second->adtimes() == 0;
                    isBought ? Show() : Select(id);
                });
            });
        });
    }

    static constexpr int DefaultTitle = 1, FirstRealTitle = 2;
    Copies<TitleBonus> bonuses_;
};
PANEL(UIPlayerTitleSettingPanel, Show);

// Announces a new title. The game does not open it yet.
struct uititleobtainedProperties : UIViewProperties {
    NODES(engine::Button, bgClose);
};
class uititleobtainedPanel : public LobbyWindow<uititleobtained, uititleobtainedProperties> {
    void Bind() override { CloseOnClick(Nodes().bgClose); }
};
PANEL(uititleobtainedPanel);

}  // namespace
