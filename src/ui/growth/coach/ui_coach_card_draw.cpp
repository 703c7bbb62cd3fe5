// Shows the results of a recruitment, card by card. Pauses while a new coach is introduced.
#include "config/tables/item_conf.h"
#include "core/audio/audio_manager.h"
#include "core/events/coach_events.h"
#include "engine/anim/tween_values.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/growth/coach/coach_stars.h"
#include "ui/growth/coach/slot_coach.h"
#include "ui/panels/growth.h"

namespace {

bool IsCoach(const RewardItem& reward) {
    const Configs::ItemConf* const item = ItemConfManager::Get(reward.rewardId);
    return item && item->ItemType == Configs::SysItemType::Coach;
}

class UICoachCardDrawItem : public engine::BoundComponent {
  public:
    void Init(const RewardItem& reward) {
        const Configs::ItemConf* const item = ItemConfManager::Get(reward.rewardId);
        if (!item) return;
        const Configs::Coach* const coach =
            IsCoach(reward) ? CoachManager::Get(item->Value) : nullptr;
        coachObj->SetActive(coach);
        itemObj->SetActive(!coach);
        newObj->SetActive(reward.isNew);
        if (coach) return ShowCoach(*coach, reward);
        UIMgr::SetSprite(*itemRareImg, ItemsData::GetItemRareBgIcon(item->Quality));
        ItemsData::SetIconSprite(*itemIconImg, *item);
        itemCountText->text = fmt::format("x{}", reward.rewardCount);
        itemNameText->text = item->Name;
    }
    NODES(engine::CanvasGroup, group);

  private:
    // Shows the coach that the player has drawn. If the player already has this coach, they get an
    // item instead, with which the coach's quality can be raised. The card then shows how many of
    // these items the player has and needs.
    void ShowCoach(const Configs::Coach& coach, const RewardItem& reward) {
        card->Show(coach.Id, coach.Quality);
        coachConvertObj->SetActive(!reward.isNew);
        ItemsData::SetIconSprite(*coachFragIconImg, reward.rewardId,
                                 static_cast<int>(Configs::SysItemType::Coach));
        coachFragCountText->text = fmt::format("x{}", reward.rewardCount);
        const auto& coaches = Datas().coachData->coachData;
        const auto owned = coaches.find(coach.Id);
        const bool isKnown = !reward.isNew && owned != coaches.end();
        const NextUpgrade upgrade =
            isKnown ? NextStar(owned->second) : NextUpgrade<Configs::CoachAdvance>{};
        const bool isMax = isKnown && upgrade.IsLast(),
                   canUpgrade = !upgrade.IsLast() && upgrade.HasMaterial();
        coachFullImg->SetActive(isMax || canUpgrade);
        coachNotFullImg->SetActive(isKnown && !isMax && !canUpgrade);
        coachProgressText->Object().SetActive(isKnown && !isMax);
        coachLvUpObj->SetActive(canUpgrade);
        if (!upgrade.IsLast())
            coachProgressText->text =
                CostText(Datas().itemDatas->GetItemCount(upgrade.now->MaterialId),
                         upgrade.now->MaterialNum, true);
    }

    NODES(engine::SceneObject, coachObj, itemObj, newObj, coachConvertObj, coachFullImg,
          coachNotFullImg, coachLvUpObj);
    NODES(CoachCard, card);
    NODES(engine::Image, coachFragIconImg, itemRareImg, itemIconImg);
    NODES(engine::Text, coachFragCountText, coachProgressText, itemCountText, itemNameText);
};
COMPONENT(UICoachCardDrawItem);

struct UICoachCardDrawProperties : UIViewProperties {
    NODES(engine::Button, CloseBtn);
    NODES(engine::SceneObject, ElmParent, ElmPrefab, hint);
};

class UICoachCardDrawPanel : public UIViewBehaviour<UICoachCardDraw, UICoachCardDrawProperties> {
    void Bind() override {
        BindingClick(Nodes().CloseBtn, [this] {
            if (!isShowItemsEnd_) return;
            App::Instance->audioManager->PlaySfx(Sfx::Back);
            Close();
        });
    }
    void Internal_Initialize() override {
        Listen(EventsDef::ON_COACH_RECRUIT_ANIM_CLOSE, &UICoachCardDrawPanel::Continue);
        Listen(EventsDef::ON_COACH_RP_CHECK, &UICoachCardDrawPanel::ShowCards);
        const CoachUICache& cache = Datas().coachData->uicache;
        const std::vector<RewardItem>& rewards = cache.lotteryReward;
        isShowItemsEnd_ = false;
        Nodes().hint->SetActive(false);
        ShowCards();
        sequence_.Kill();
        sequence_ = engine::Sequence(&Root());
        constexpr float Between = 0.1f, Fading = 0.2f, Rest = 0.3f;
        for (int i = 0; i < cards_.Count(); ++i) {
            const RewardItem& reward = rewards[static_cast<std::size_t>(i)];
            const float time = Between * static_cast<float>(i);
            cards_[i].group->alpha = 0;
            sequence_.Insert(time, TweenAlpha(cards_[i].group, 1, Fading));
            if (IsCoach(reward) && (!cache.skipGetCoachAnim || reward.isNew))
                sequence_.Insert(time, [this, item = reward.rewardId, isNew = reward.isNew] {
                    Introduce(item, isNew);
                });
            else if (i == 0)  // the introduction of a coach has a sound of its own
                App::Instance->audioManager->PlaySfx("sfx_card_turn");
        }
        sequence_.Interval(Rest).OnComplete([this] {
            isShowItemsEnd_ = true;
            Nodes().hint->SetActive(true);
        });
    }

    // Called when the panel opens, and again when the player's coaches have changed, because the
    // cards also show how many items a coach needs for the next star.
    void ShowCards() {
        const std::vector<RewardItem>& rewards = Datas().coachData->uicache.lotteryReward;
        cards_.Show(*Nodes().ElmPrefab, *Nodes().ElmParent, rewards.size(),
                    [&](UICoachCardDrawItem& card, int i) {
                        card.Init(rewards[static_cast<std::size_t>(i)]);
                    });
        // Few cards are larger, up to three in a row.
        const int count = cards_.Count();
        const float scale = count < 3 ? 1.9f : count <= 6 ? 1.35f : 1;
        Nodes().ElmParent->Get<engine::GridLayout>()->columns = count <= 6 ? 3 : 0;
        Nodes().ElmParent->Transform().SetLocalScale({scale, scale, 1});
    }

    void Introduce(int item, bool isNew) {
        sequence_.Pause();
        Datas().coachData->uicache.toShowCoachId = item;
        Datas().coachData->uicache.isShownCoachNew = isNew;
        // If the introduction of the coach can't be shown, the animation of the cards continues.
        UICoachAnimation::Open({}, [this, life = WhileOpen()] {
            if (!life.Ended()) Continue();
        });
    }
    void Continue() { sequence_.Resume(); }

    Copies<UICoachCardDrawItem> cards_;
    engine::Sequence sequence_;
    bool isShowItemsEnd_ = false;
};
PANEL(UICoachCardDrawPanel);

}  // namespace
