// Recruits new coaches: once a day for free, otherwise with tickets, one at a time or ten at once.
#include "config/tables/coach_gacha_drop.h"
#include "config/tables/coach_gacha_pool.h"
#include "config/tables/item_conf.h"
#include "core/events/player_events.h"
#include "core/events/reward_events.h"
#include "core/red_dots/red_point_module.h"
#include "data/ask_in_turn.h"
#include "data/jump_module.h"
#include "data/player_datas.h"
#include "data/rewards/ad_data.h"
#include "data/ui_utils.h"
#include "data/user_datas.h"
#include "engine/files/preferences.h"
#include "engine/tasks/log.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "gameserver/coach.pb.h"
#include "ui/framework/lobby_page.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/growth/next_upgrade.h"
#include "ui/panels/growth.h"
#include "ui/panels/lobby.h"
#include "ui/widgets/disabled_reason.h"

namespace {

// Keeps the server's latest data for the day in today_ and builds a short-lived RecruitState from
// it for each redraw and each press of a draw button. Until the first response today_ is empty,
// and those buttons do nothing. Draw() sends the request; its response updates today_, puts the
// rewards into the shared UI cache and opens the card page. After that the data for the day is
// requested again.
constexpr const char* SkipKey = "recruit_skip_selected";

// How many coaches the player can still recruit today, and what this costs. The code calls a
// recruitment a "draw".
struct RecruitState {
    // A reference, not a copy: a state must not be kept beyond the call it was built for, or used
    // after today_ has been replaced.
    const Share::LotteryCoachData& day;
    const Configs::CoachGachaPool& pool = *CoachGachaPoolManager::Get(1);
    // Initialized from `pool`, like the members below, so `pool` must stay declared before them.
    // May be null; Refresh() checks this.
    const Configs::CoachGachaDrop* drop = CoachGachaDropManager::Get(pool.DropId);
    // Index 0 belongs to the single draw and index 1 to the larger one, in GachaNum and in
    // MaterialNum.
    int one = pool.GachaNum[0], many = pool.GachaNum[1];
    int ticketsForOne = pool.MaterialNum[0], ticketsForMany = pool.MaterialNum[1];

    bool HasFree() const { return day.freecount() < pool.FreeGachaNum; }
    bool Has(int tickets) const {
        return Datas().itemDatas->GetItemCount(pool.MaterialId) >= tickets;
    }
    // The whole draw must fit into the daily limit. With 45 of 50 used, 5 more are allowed, but 10
    // are not.
    bool MayDraw(int count) const { return day.daycount() + count <= pool.EverydayGachaMax; }
};

struct UICoachRecruitProperties : UIViewProperties {
    NODES(engine::Text, LeftRandNum, AbsoluteNumText, MatNumTex, LotOneMatText, LotTenMatText,
          LotteryAdLeftNumText);
    NODES(engine::Button, LotteryOneBtn, LotteryFreeBtn, LotteryAdBtn, LotteryTenBtn, DescBtn,
          backBtn, shopBtn);
    NODES(engine::Image, LotOneMatIconImg, LotTenMatIconImg);
    NODES(RedPointShowItem, LotteryFreeRedDot, LotteryTenRedDot, shopRedDot);
    NODES(engine::Toggle, SkipToggle);
    NODES(engine::SceneObject, counts);  // hidden until the server has responded
    NODES(DisabledReason, disabledReasonOne);
};

class UICoachRecruitPanel : public LobbyPage<UICoachRecruit, UICoachRecruitProperties> {
  public:
    UICoachRecruitPanel() {
        ListenAlways(EventsDef::ON_GOODS_BUY_SUCCESS, &UICoachRecruitPanel::UpdateToday);
    }

  private:
    void Bind() override;
    void Internal_Initialize() override {
        Listen(EventsDef::ON_NEW_DAY, &UICoachRecruitPanel::UpdateToday);
        Listen(EventsDef::ON_SYNC_ITEM_COUNT, &UICoachRecruitPanel::RefreshTickets);
        // A button of the home page opens this page over it. The home tab stays selected then, so
        // it does not look like the way back.
        Nodes().backBtn->Object().SetActive(UIMain::IsOpen());
        Nodes().shopBtn->Object().SetActive(
            Datas().userData->IsOpenFunction(Configs::FunctionMark::FunctionMarkShop));
        UIUtils::ReportEnterEvent("13、教练招募");
        RequestToday();
        Datas().adData->CreateAd(AdType::Repeated);
    }

    void RequestToday() {
        Datas().coachData->GetLotteryCoachData(
            [this, life = GetLife()](const Share::LotteryCoachData* day) {
                // Without data the previous values stay in place.
                if (life.Ended() || !day) return;
                today_ = *day;
                // The page may have no view when the response arrives. The data is kept all the
                // same, but there are no nodes to redraw.
                if (View()) Refresh(RecruitState{*today_});
            });
    }
    // Requests the same without making the player wait.
    void UpdateToday() {
        RequestToday();
        ContinueInBackground(Coach::GetLotteryCoachDataRsp::IDENTITY);
    }
    // Needs no request: Has() reads the current item count, and the numbers for the day do not
    // depend on the tickets.
    void RefreshTickets() {
        if (today_) Refresh(RecruitState{*today_});
    }
    void Refresh(const RecruitState& state);

    void DrawFree(const RecruitState& state);
    void DrawOne(const RecruitState& state);
    void DrawMany(const RecruitState& state);
    void DrawForAd(const RecruitState& state);
    void Draw(int count, Share::ConsumptionType type);
    void ShowChances() const;

    std::optional<Share::LotteryCoachData> today_;  // null until the server has responded
};
PANEL(UICoachRecruitPanel);

void UICoachRecruitPanel::Bind() {
    const UICoachRecruitProperties& nodes = Nodes();
    // Each handler builds its state at the time of the press, so it judges by the latest data and
    // not by the data at binding.
    const auto bind = [this](const engine::Ref<engine::Button>& button,
                             void (UICoachRecruitPanel::*draw)(const RecruitState&)) {
        BindingClick(button, Sfx::General, [this, draw] {
            if (today_) (this->*draw)(RecruitState{*today_});
        });
    };
    bind(nodes.LotteryFreeBtn, &UICoachRecruitPanel::DrawFree);
    bind(nodes.LotteryOneBtn, &UICoachRecruitPanel::DrawOne);
    bind(nodes.LotteryTenBtn, &UICoachRecruitPanel::DrawMany);
    bind(nodes.LotteryAdBtn, &UICoachRecruitPanel::DrawForAd);
    BindingClick(nodes.DescBtn, Sfx::General, [this] { ShowChances(); });
    CloseOnClick(nodes.backBtn);
    BindingClick(nodes.shopBtn, Sfx::General, [] { UIBottomMenu::OnClickShopTab(); });
    nodes.shopRedDot->ShowStateOf(RedPointConst::shop);
    nodes.SkipToggle->onChanged.Add(GetLife(), [this](bool isOn) {
        // Before the first response the choice is not saved. Afterwards 1 is saved only if the
        // toggle is on and showjump() permits it, otherwise 0.
        if (today_) engine::Preferences::SetInt(SkipKey, isOn && today_->showjump() ? 1 : 0);
    });
}

void UICoachRecruitPanel::Refresh(const RecruitState& state) {
    const UICoachRecruitProperties& nodes = Nodes();
    // The names are bound by position. A member added to RecruitState, removed or moved must be
    // changed here as well.
    const auto& [day, pool, drop, one, many, ticketsForOne, ticketsForMany] = state;
    nodes.counts->SetActive(true);
    nodes.SkipToggle->Object().SetActive(day.showjump());
    nodes.SkipToggle->isOn = engine::Preferences::GetInt(SkipKey, 0) != 0;

    // Shows how many draws are left until the guarantee: 50 with a pool1count() of 12 gives 38.
    // Without a drop row the text stays unchanged.
    if (drop)
        nodes.AbsoluteNumText->text =
            std::to_string(drop->GuaranteeNumPositive[0] - day.pool1count());
    // Shows the remaining draws, not the used ones: with 30 of 100 used, the text is 70/100.
    nodes.LeftRandNum->text =
        fmt::format("{}/{}", pool.EverydayGachaMax - day.daycount(), pool.EverydayGachaMax);
    nodes.LotteryAdLeftNumText->text =
        fmt::format("今日剩余：{}/{}", pool.EverydayAdsTime - day.adcount(), pool.EverydayAdsTime);
    nodes.MatNumTex->text = std::to_string(pool.ExtraItemNum);

    // Shows only one button: for the free draw, for ten draws, or for one draw. The button for ten
    // requires the tickets and enough remaining draws for today.
    const bool hasFree = state.HasFree();
    // Enough tickets alone do not suffice. With 45 of 50 draws used and `many` at 10, this is
    // false, and the button for one draw appears once the free draw is gone.
    const bool hasForMany = state.Has(ticketsForMany) && state.MayDraw(many);
    nodes.LotteryFreeBtn->Object().SetActive(hasFree);
    nodes.LotteryTenBtn->Object().SetActive(!hasFree && hasForMany);
    nodes.LotteryOneBtn->Object().SetActive(!hasFree && !hasForMany);
    nodes.LotteryAdBtn->Object().SetActive(false);
    nodes.LotteryFreeRedDot->Show(hasFree);
    nodes.LotteryTenRedDot->Show(hasForMany);
    // An empty text means that there is no reason to show.
    nodes.disabledReasonOne->Show(state.MayDraw(one) ? "" : "今日次数已用完");

    constexpr const char* LackColor = "#ff776d";
    nodes.LotOneMatText->text = ItemCostText(pool.MaterialId, ticketsForOne, LackColor);
    nodes.LotTenMatText->text = ItemCostText(pool.MaterialId, ticketsForMany, LackColor);
    // Both draws cost the same item, so both icons get the same sprite. If the item has no row,
    // they stay as they are.
    if (const Configs::ItemConf* const ticket = ItemConfManager::Get(pool.MaterialId))
        for (const auto* icon : {&nodes.LotOneMatIconImg, &nodes.LotTenMatIconImg})
            ItemsData::SetIconSprite(**icon, *ticket);
}

// Tests only the free count. Neither tickets nor the daily limit are checked here.
void UICoachRecruitPanel::DrawFree(const RecruitState& state) {
    if (state.HasFree()) Draw(state.one, Share::CONSUMPTION_FREE);
}

void UICoachRecruitPanel::DrawOne(const RecruitState& state) {
    if (!state.MayDraw(1)) return;
    // With too few tickets, ShowMore() is called for the ticket item and no request is sent. The
    // cast to void gives both branches the same type, since Draw() returns nothing.
    state.Has(state.ticketsForOne) ? Draw(state.one, Share::CONSUMPTION_PAY)
                                   : void(JumpModule::ShowMore(state.pool.MaterialId));
}

// Does nothing if the whole draw no longer fits into the day; it is not cut down to the remaining
// number.
void UICoachRecruitPanel::DrawMany(const RecruitState& state) {
    if (!state.MayDraw(state.many)) return;
    state.Has(state.ticketsForMany) ? Draw(state.many, Share::CONSUMPTION_PAY)
                                    : void(JumpModule::ShowMore(state.pool.MaterialId));
}

void UICoachRecruitPanel::DrawForAd(const RecruitState& state) {
    if (!state.MayDraw(state.many)) return;
    state.day.adcount() < state.pool.EverydayAdsTime
        ? Draw(state.one, Share::CONSUMPTION_AD)
        : void(JumpModule::ShowMore(state.pool.MaterialId));
}

void UICoachRecruitPanel::Draw(int count, Share::ConsumptionType type) {
    Datas().coachData->LotteryCoach(
        count, type, [this, life = GetLife()](const Coach::LotteryCoachRsp& response) {
            if (life.Ended()) return;
            // The response may lack the data for the day. today_ still has a value then, because
            // the draw buttons work only after the first response.
            if (response.has_data()) today_ = response.data();
            if (View()) Refresh(RecruitState{*today_});
            CoachUICache& cache = Datas().coachData->uicache;
            cache.lotteryReward = ItemsData::ConvertToReawrd(response.reward());
            // The animation is skipped only if the server permits it and the toggle is on. View()
            // is tested before Nodes(), as the page may have been closed while the request ran.
            cache.skipGetCoachAnim = today_->showjump() && View() && Nodes().SkipToggle->isOn;
            engine::Log::Info("Coach", "[Coach] skip: {}",
                              cache.skipGetCoachAnim ? "True" : "False");
            // The cache is filled before this call so that the rewards are in place when the page
            // opens.
            UICoachCardDraw::Open();
            // Brings the counts up to date even if the response had no data for the day.
            UpdateToday();
        });
}

// Reads only the config table, so it works before the server has responded.
void UICoachRecruitPanel::ShowChances() const {
    const Configs::CoachGachaPool* const pool = CoachGachaPoolManager::Get(1);
    if (!pool) return;
    UISomethingDesc::Open([pool] { UISomethingDesc::Show("掉落概率", pool->DropDes); });
}

}  // namespace
