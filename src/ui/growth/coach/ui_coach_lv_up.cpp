// The tab on which the player gives gifts to a coach. The gifts raise the level of the
// coach's slot. Some levels also require a breakthrough, which costs other items.
#include "config/tables/coach_upgrade1.h"
#include "config/tables/item_conf.h"
#include "config/tables/role_lv.h"
#include "core/audio/audio_manager.h"
#include "data/jump_module.h"
#include "data/unit_helper.h"
#include "data/user_datas.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/growth/coach/coach_tab.h"
#include "ui/panels/growth.h"
#include "ui/panels/messages.h"
#include "ui/widgets/disabled_reason.h"
#include "ui/widgets/double_click_filter.h"

namespace {

// Keeps the gifts that the player picks in one shared container, the slotGift of the coach data,
// and sends nothing until the player confirms. A change of the choice leads to
// RefreshChosenGifts(), which builds a new LvUpState from the slot and the container, then redraws
// the bar, the buttons and the gift cards. Show() clears the choice, and OnPresent() checks limit,
// material and coins before it hands the container to UpgradeCoachLevel().
SlotGiftContainer& ChosenGifts() {
    return Datas().coachData->slotGift;
}
std::int64_t Held(int itemId) {
    return Datas().itemDatas->GetItemCount(itemId);
}

class UICoachGiftItem : public engine::BoundComponent {
  public:
    int id = 0;

    void Init(const Configs::ItemConf& gift) {
        id = gift.Id;
        ItemsData::SetIconSprite(*iconImg, gift);
        UIMgr::SetSprite(*bgImg, ItemsData::GetItemRareBgIcon(gift.Quality));
        worthText->text = fmt::format("+{}", gift.Value);
    }
    // The held count is not reduced by the choice; the chosen number only stands in front of it.
    // With 3 of 12 chosen, a red (-3) precedes the count of 12.
    void RefreshCount() {
        const std::int64_t held = Held(id);
        const int chosen = ChosenGifts().GetItemCount(id);
        const std::string count = UnitHelper::ShortCount(held);
        countText->text =
            chosen < 1 ? count : fmt::format("<color=red>(-{})</color>{}", chosen, count);
        reduceBtn->Object().SetActive(chosen > 0);
        addCountObj->SetActive(chosen > 0);
        // The mask leaves addBtn enabled. With none held, OnGiftAdd() answers a press with
        // ShowMore().
        maskImg->SetActive(held == 0);
    }

    NODES(engine::Button, addBtn, reduceBtn);

  private:
    NODES(engine::Image, bgImg, iconImg);
    NODES(engine::Text, countText, worthText);
    NODES(engine::SceneObject, addCountObj, maskImg);
};
COMPONENT(UICoachGiftItem);

// What the selected slot needs for its next level.
struct LvUpState {
    NextUpgrade<Configs::CoachUpgrade1> upgrade;
    // Both values are read once, at construction. After the slot or the chosen gifts change, a new
    // state is needed.
    std::int64_t curExp, addExp = ChosenGifts().GetExp();
    std::string limit;  // message if the account level is too low; otherwise empty

    explicit LvUpState(const CoachSlotData& slot)
        : upgrade{CoachUpgrade1Manager::GetByCoachIdGrade(slot.coachId, slot.coachLv),
                  CoachUpgrade1Manager::GetByCoachIdGrade(slot.coachId, slot.coachLv + 1)},
          curExp(slot.coachLvExp) {
        // The comparison is strict because the slot must have room for one more level: at coachLv
        // 20 a row with CoachMaxLv 20 does not match, one with 21 does.
        limit = MissingLevelText(
            [&](const Configs::RoleLv& row) { return slot.coachLv < row.CoachMaxLv; });
    }
    std::int64_t NeedExp() const { return upgrade.now ? upgrade.now->UpgradeProgress : 0; }
    // The last level counts as enough, so that OnGiftAdd() and OnAutoAdd() refuse more gifts
    // there.
    bool IsExpEnough() const { return upgrade.IsLast() || curExp + addExp >= NeedExp(); }
    // Counts only the stored progress, not the chosen gifts. With 100 needed, curExp 80 and addExp
    // 30, IsExpEnough() is true but this is false: the gifts have to be given first, and the
    // breakthrough takes another press.
    bool IsBreakthrough() const {
        return upgrade.now && upgrade.now->MaterialId != 0 && curExp >= NeedExp();
    }
    // Returns whether a press of the button raises the level. If the level requires a breakthrough,
    // gifts alone are not enough.
    bool WillRaiseLevel() const {
        return IsBreakthrough() || (upgrade.now && upgrade.now->MaterialId == 0 && IsExpEnough());
    }
};

struct UICoachLvUpProperties : UIViewProperties {
    NODES(engine::SceneObject, content, CoachGiftParent, CoachGiftItem, BreakthroughObj, coinCost,
          levelUnit, exp, bar);
    NODES(engine::Text, LvText, ExpText, PresentObj, BreakthroughCountText, CoinText);
    NODES(engine::Image, TmpProgressImg, ProgressImg, BreakthroughIconImg, AutoAddMaskImg,
          PresentMaskImg);
    NODES(engine::Button, ClearBtn, AutoAddBtn, PresentBtn, MaxLvBtn, StarUpVirtualBtn);
    NODES(DisabledReason, disabledReason);
};

class UICoachLvUpPanel : public CoachTab<UICoachLvUp, UICoachLvUpProperties> {
  public:
    UICoachLvUpPanel() : CoachTab("2.1、好感度") {}

  private:
    void Bind() override;
    void Show(const SlotCoach& selected) override;
    void ShowCosts(const SlotCoach& selected) override;

    void RefreshChosenGifts();
    void RefreshProgress(const LvUpState& state);

    void OnGiftAdd(int giftId);
    void OnGiftReduce(int giftId);
    void OnAutoAdd();
    void OnPresent();

    Copies<UICoachGiftItem> gifts_;
    DoubleClickFilter clicks_;
};
PANEL(UICoachLvUpPanel);

void UICoachLvUpPanel::Bind() {
    const UICoachLvUpProperties& nodes = Nodes();
    const auto bind = [this](const engine::Ref<engine::Button>& button, Callback action) {
        BindingClick(button, Sfx::General, std::move(action));
    };
    bind(nodes.ClearBtn, [this] {
        ChosenGifts().Reset();
        RefreshChosenGifts();
    });
    bind(nodes.AutoAddBtn, [this] { OnAutoAdd(); });
    bind(nodes.PresentBtn, [this] { OnPresent(); });
    bind(nodes.StarUpVirtualBtn, [] { Dispatch(EventsDef::ON_COACH_STAR_UP_VIRTUAL_BTN_CLICK); });
    const auto& all = Datas().coachData->sortedGiftConfs;
    // The cards are filled once here. Later only their counts change, through RefreshCount().
    gifts_.Show(*nodes.CoachGiftItem, *nodes.CoachGiftParent, all.size(),
                [&](UICoachGiftItem& gift, int i) {
                    gift.Init(*all[static_cast<std::size_t>(i)]);
                    // Init() must have run before this, because the handlers copy the id.
                    // Otherwise they would pass 0.
                    bind(gift.addBtn, [this, id = gift.id] { OnGiftAdd(id); });
                    bind(gift.reduceBtn, [this, id = gift.id] { OnGiftReduce(id); });
                });
}

void UICoachLvUpPanel::Show(const SlotCoach& selected) {
    const UICoachLvUpProperties& nodes = Nodes();
    // Without this, gifts chosen for the coach shown before would count for this one.
    ChosenGifts().Reset();
    const LvUpState state(*selected.slot);
    nodes.LvText->text = state.upgrade.IsLast() ? "max" : std::to_string(selected.slot->coachLv);
    for (const auto* node : {&nodes.levelUnit, &nodes.exp, &nodes.bar})
        (*node)->SetActive(!state.upgrade.IsLast());
    StoreGains(state.upgrade);
    const bool isBreakthrough = state.IsBreakthrough();
    // PresentObj and BreakthroughObj share the same condition, so exactly one of them is active.
    nodes.PresentObj->Object().SetActive(!isBreakthrough);
    nodes.BreakthroughObj->SetActive(isBreakthrough);
}

void UICoachLvUpPanel::ShowCosts(const SlotCoach& selected) {
    const UICoachLvUpProperties& nodes = Nodes();
    const LvUpState state(*selected.slot);
    if (state.IsBreakthrough()) {
        const int material = state.upgrade.now->MaterialId;
        nodes.BreakthroughCountText->text = ItemCostText(material, state.upgrade.now->MaterialNum);
        if (const Configs::ItemConf* const item = ItemConfManager::Get(material))
            ItemsData::SetIconSprite(*nodes.BreakthroughIconImg, *item);
    }
    // IsLast() is tested first so that the row is not read at the last level, which has no further
    // cost.
    nodes.coinCost->SetActive(!state.upgrade.IsLast() && state.upgrade.now->CoinNum > 0);
    if (!state.upgrade.IsLast())
        nodes.CoinText->text =
            ItemCostText(ItemConfManager::coinID, state.upgrade.now->CoinNum, "#ff8a80");
    // Also redraws the progress and the buttons, so ShowCosts() needs no separate call for them.
    RefreshChosenGifts();
}

// Called when the chosen gifts have changed.
void UICoachLvUpPanel::RefreshChosenGifts() {
    // Without a selected coach the progress stays as it is, but the gift cards still get their
    // counts.
    if (const SlotCoach selected = Selected()) RefreshProgress(LvUpState(*selected.slot));
    for (int i = 0; i < gifts_.Count(); ++i) gifts_[i].RefreshCount();
}

void UICoachLvUpPanel::RefreshProgress(const LvUpState& state) {
    const UICoachLvUpProperties& nodes = Nodes();
    const std::int64_t need = state.NeedExp(), all = state.curExp + state.addExp;
    // Returns the filled part of the bar, at most 1. If nothing is needed, the bar is full, which
    // also avoids a division by zero. The casts keep the fraction: 30 of 100 gives 0.3, where
    // whole numbers would give 0.
    const auto part = [need](std::int64_t exp) {
        return need > 0 ? std::min(1.0f, static_cast<float>(exp) / static_cast<float>(need)) : 1.0f;
    };
    // Two bars show the stored progress and what it would become. With curExp 30, addExp 20 and
    // need 100, they stand at 0.3 and 0.5, and the text reads 50(+20)/100.
    nodes.TmpProgressImg->fillAmount = part(all);
    nodes.ProgressImg->fillAmount = part(state.curExp);
    nodes.ExpText->text =
        state.addExp > 0 ? fmt::format("{}(<color=#b8fc2b>+{}</color>)/{}", all, state.addExp, need)
                         : fmt::format("{}/{}", state.curExp, need);

    const bool isMax = state.upgrade.IsLast();
    // ClearBtn and AutoAddBtn exclude each other: one needs chosen progress, the other needs none.
    nodes.ClearBtn->Object().SetActive(!isMax && state.addExp > 0);
    nodes.AutoAddBtn->Object().SetActive(!isMax && state.addExp == 0);
    nodes.PresentBtn->Object().SetActive(!isMax);
    nodes.MaxLvBtn->Object().SetActive(isMax);
    nodes.StarUpVirtualBtn->Object().SetActive(isMax);
    // Uses the same two conditions as OnAutoAdd(), which explains a refusal with a tip. Change
    // them together.
    nodes.AutoAddMaskImg->SetEnabled(!Datas().coachData->CanAutoFill() || state.IsExpEnough());
    // True without gifts, too, if the stored progress already suffices or a breakthrough is due.
    // Only in that case does the button offer the level-up instead of the giving.
    const bool canGive = state.addExp > 0 || state.WillRaiseLevel();
    nodes.PresentMaskImg->SetEnabled(!canGive);
    nodes.PresentObj->text = canGive && state.addExp == 0 ? "升级" : "赠送";
    // A too low account level takes precedence over the hint to add gifts, as in OnPresent().
    nodes.disabledReason->Show(!state.limit.empty() ? state.limit : canGive ? "" : "先添加礼物");
}

// The order of the checks matters. With none held, 0 chosen of 0 would also match the second check
// and show the wrong tip. Progress is tested before the gift is added, so the last gift may
// overshoot: at 90 of 100 a gift worth 50 is accepted, and the next one is refused.
void UICoachLvUpPanel::OnGiftAdd(int giftId) {
    const SlotCoach selected = Selected();
    if (!selected) return;
    const std::int64_t held = Held(giftId);
    if (held == 0) {
        JumpModule::ShowMore(giftId);
    } else if (ChosenGifts().GetItemCount(giftId) >= held) {
        UITips::Show("已达到拥有上限无法继续添加！");
    } else if (LvUpState(*selected.slot).IsExpEnough()) {
        UITips::Show("进度已满无法继续添加！");
    } else {
        ChosenGifts().Add(giftId, 1);
        RefreshChosenGifts();
    }
}

void UICoachLvUpPanel::OnGiftReduce(int giftId) {
    // Keeps the chosen count from going below zero.
    if (ChosenGifts().GetItemCount(giftId) == 0) return;
    ChosenGifts().Reduce(giftId, 1);
    RefreshChosenGifts();
}

void UICoachLvUpPanel::OnAutoAdd() {
    const SlotCoach selected = Selected();
    if (!selected) return;
    if (LvUpState(*selected.slot).IsExpEnough()) return UITips::Show("进度已满无法继续添加！");
    if (!Datas().coachData->CanAutoFill()) return UITips::Show("无道具无法添加！");
    Datas().coachData->FillGifts(selected.slot->id);
    RefreshChosenGifts();
}

void UICoachLvUpPanel::OnPresent() {
    // Ignores double taps: the second tap could start a breakthrough, which costs other items.
    if (!clicks_.Accept()) return;
    const SlotCoach selected = Selected();
    if (!selected) return;
    const LvUpState state(*selected.slot);
    // A too low account level blocks plain gifts as well, not just the level-up.
    if (!state.limit.empty()) return UITips::Show(state.limit + "！");
    // The material is checked only for a breakthrough. Otherwise the gifts are all that is given,
    // apart from coins.
    if (state.IsBreakthrough() && !state.upgrade.HasMaterial()) {
        JumpModule::ShowMore(state.upgrade.now->MaterialId);
        return;
    }
    // After a valuable gift, the remaining progress can be enough for the next level, too.
    if (state.addExp == 0 && !state.WillRaiseLevel())
        return UITips::Show("未添加任何道具，无法赠送！");
    // The server takes the coins when the level rises, but returns no error if there are too few.
    // So the client checks the coins first.
    if (state.WillRaiseLevel() && !state.upgrade.HasCoins()) {
        JumpModule::ShowMore(ItemConfManager::coinID);
        return;
    }
    // The response can arrive after this panel has ended, so the callback tests `life` before it
    // uses `this`.
    Datas().coachData->UpgradeCoachLevel(selected.slot->id, ChosenGifts(),
                                         [this, life = GetLife()] {
                                             if (life.Ended()) return;
                                             OnImproved();
                                             UICoach::PlayLvUpAnim();
                                         });
}

}  // namespace
