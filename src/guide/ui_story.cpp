// The panel that tells a story in speech bubbles, with the face of the speaker.
#include <set>

#include "config/tables/plot_content.h"
#include "config/tables/plot_trigger.h"
#include "core/events/dispatch.h"
#include "core/events/guide_events.h"
#include "core/utils/ui_const.h"
#include "data/guide/plot_const.h"
#include "data/guide/plot_data.h"
#include "data/guide/plot_helper.h"
#include "data/player_datas.h"
#include "data/player_helper.h"
#include "data/rewards/shop_datas.h"
#include "data/ui_utils.h"
#include "engine/scene/template_words.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "match/battle_manager.h"
#include "ui/framework/behaviours/typewriter.h"
#include "ui/framework/ui_mgr.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/guide.h"
#include "ui/widgets/award_cells.h"

namespace {

using Configs::PlotContent, Configs::PlotTrigger;

using TalkType = PlotConst::TalkType;

std::string PlayerPortrait() {
    return fmt::format("{}/ui_textures/ui_WeakGuidance/WeakGuide/emote_1001_{}.png",
                       UIConst::TEXTURE_ROOT, PlayerHelper::IsPlayerFemaleSex() ? 1 : 2);
}

class StoryBubbleItem : public engine::BoundComponent {
  public:
    // Shows a line of the story. Its text appears character by character.
    engine::Tween InitStoryBubbleInfo(const PlotContent& line) {
        const auto type = static_cast<TalkType>(line.TalkType);
        const bool isSpoken = type != TalkType::voiceover;
        const auto& bubbles = PlotConst::type2HeadColor;
        const auto requestedColor = static_cast<std::size_t>(line.Color);
        const std::size_t color = isSpoken && requestedColor < bubbles.size() ? requestedColor : 0;
        imgBg->color = bubbles[color];
        imgName->color = PlotConst::type2NameColor[color];
        // With color 0, the name is on a dark background.
        textName->color = *engine::FindColorWord(color == 0 ? "white" : "ink");
        nodeHead->SetActive(isSpoken);
        // A bubble without a portrait is in the middle.
        engine::Rectangle::Of(Object())->anchoredPosition.x =
            isSpoken ? 0 : -imgBg->Rectangle().anchoredPosition.x;
        if (isSpoken)
            UIMgr::SetSprite(*imgHead, type == TalkType::self
                                           ? PlayerPortrait()
                                           : PlotData::GetHeadIcon(line.Portrait));
        textName->text = line.Name;
        imgName->Object().SetActive(!line.Name.empty());
        const std::vector<CommonAwardItem> awards = Awards(line.ItemId, line.ItemNum);
        nodeReward->SetActive(!awards.empty());
        if (!awards.empty()) uiAwardItem->Show(awards.front(), false);
        return Typewrite(*textContent, line.TalkContent);
    }

  private:
    NODES(engine::SceneObject, nodeHead, nodeReward);
    NODES(engine::Image, imgHead, imgBg, imgName);
    NODES(engine::Text, textName, textContent);
    NODES(UICommonAwardItem, uiAwardItem);
};
COMPONENT(StoryBubbleItem);

struct UIStoryProperties : UIViewProperties {
    NODES(engine::Button, mask);
    NODES(engine::Rectangle, content, hint);
    NODES(StoryBubbleItem, storyLeftItem, storyRightItem);
};

class UIStoryPanel : public UIViewBehaviour<UIStory, UIStoryProperties> {
  public:
    void Show(int plotId) {
        const PlotTrigger* const trigger = PlotTriggerManager::Get(plotId);
        if (!trigger || trigger->PlotId.empty()) return PlotHelper::PlotEnd(plotId);
        // Ignore a story that is already open or waiting. The home page requests it repeatedly.
        if (!pendingStories_.insert(plotId).second) return;
        Open([this, trigger] { Begin(*trigger); },
             [this, plotId] {
                 Drop(plotId);
                 // If the panel can't open, the story is treated as told, because other code waits
                 // for its end.
                 if (State() == UIState::Failed) PlotHelper::PlotEnd(plotId);
             });
    }
    void Close() override {
        if (trigger_) Drop(std::exchange(trigger_, nullptr)->Id);
        UIViewBehaviour::Close();
    }

  private:
    // Forgets a story that was not told to its end, so that it can start again later.
    void Drop(int plotId) {
        pendingStories_.erase(plotId);
        Datas().plotData->OnPlotDropped(plotId);
    }
    void Bind() override {
        BindingClick(Nodes().mask, [this] { OnBtnContinueClick(); });
    }
    void Internal_Initialize() override {
        // A match has no start button and no tabs, so the bubbles and the hint are lower, away from
        // the player's character.
        const bool isInMatch = BattleManager::GetInstance().isInBattle;
        Nodes().content->anchoredPosition.y = isInMatch ? -190 : 0;
        Nodes().hint->anchoredPosition.y = isInMatch ? -106 : 0;
        Dispatch(EventsDef::ON_STORY_UI_OPEN);
    }
    void Begin(const PlotTrigger& trigger) {
        trigger_ = &trigger;
        index_ = 0;
        RefreshPlotView();
    }

    int LineId() const { return trigger_->PlotId[static_cast<std::size_t>(index_)]; }

    void RefreshPlotView() {
        UIUtils::PlotEvent(0, LineId(), trigger_->Id);
        const PlotContent* const line = PlotContentManager::Get(LineId());
        if (!line) return Continue();
        const bool isLeft = line->Position == 0;
        Nodes().storyLeftItem->Object().SetActive(isLeft);
        Nodes().storyRightItem->Object().SetActive(!isLeft);
        StoryBubbleItem& bubble = isLeft ? *Nodes().storyLeftItem : *Nodes().storyRightItem;
        typing_.Kill();
        typing_ = bubble.InitStoryBubbleInfo(*line);
    }
    // The first tap completes the current line, the next one shows the next line.
    void OnBtnContinueClick() {
        if (!trigger_) return Close();  // the story is already over
        if (typing_.IsActive()) return typing_.Complete();
        UIUtils::PlotEvent(1, LineId(), trigger_->Id);
        Continue();
    }
    void Continue() {
        if (++index_ < std::ssize(trigger_->PlotId)) return RefreshPlotView();
        const int plotId = std::exchange(trigger_, nullptr)->Id;
        pendingStories_.erase(plotId);
        PlotHelper::PlotEnd(plotId);
        if (plotId == PlotData::FirstGiftStory) Datas().shopDatas->OfferFirstGift();
        Close();
    }

    std::set<int> pendingStories_;  // ids of the current story and of the waiting ones
    const PlotTrigger* trigger_ = nullptr;
    int index_ = 0;  // index of the current line
    engine::Tween typing_;
};
PANEL(UIStoryPanel, Show);

}  // namespace
