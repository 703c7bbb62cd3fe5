// Introduces a drill: the player, the goal, and the player's attributes.
#include "config/tables/specialized_training_conf.h"
#include "core/audio/audio_manager.h"
#include "data/growth/equips_data.h"
#include "data/match/actor_data.h"
#include "data/match/specialty_helper.h"
#include "data/player_datas.h"
#include "engine/tasks/wait.h"
#include "match/battle_manager.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/match/opponent/versus.h"
#include "ui/panels/match.h"

namespace {

using Action = std::function<void()>;

// Plays the introduction that precedes a drill. StartFakeMatch reports at once that a match is
// found, then starts a coroutine that waits, fills the panel, plays a sound and preloads the
// match's timeline. Once that is loaded, the caller's second callback runs and the panel closes.
// The attribute rows are revealed by a second task that runs beside the first. Both tasks are
// bound to the time the panel is open, so closing it early also means that the second callback is
// not called.
class DrillAttribute : public engine::BoundComponent {
  public:
    // Shows the player's value of an attribute. Attributes in percent are stored as the difference
    // from 100: 5 means 105%.
    void Show(Configs::Attribute attribute) {
        // Attributes numbered below 20 are printed as they are; from 20 on, 100 is added, so a
        // stored -10 reads 90%.
        constexpr auto FirstRatio = static_cast<Configs::Attribute>(20);
        const ActorData& player = *Datas().actorData;
        TxtName->text = EquipsData::GetPropText(attribute);
        TxtNum->text = attribute < FirstRatio
                           ? std::to_string(player.GetActorProp(attribute))
                           : fmt::format("{}%", player.attribute[attribute] + 100);
    }

  private:
    NODES(engine::Text, TxtName, TxtNum);
};
COMPONENT(DrillAttribute);

struct UiSpecialtyGameProperties : UIViewProperties {
    NODES(engine::Text, titleText, lvText, timeText);
    NODES(UIPlayerMatchItem, matchItem);
    NODES(PlayerTitleItem, titleItem);
    NODES(engine::SceneObject, waiting, attributeItemParent, attributeItemPrefab);
};

class UiSpecialtyGamePanel : public UIViewBehaviour<UiSpecialtyGame, UiSpecialtyGameProperties> {
  public:
    void StartFakeMatch(Action found, Action finished) {
        // Runs before the first wait, while the caller is still inside StartFakeMatch. Either
        // callback may be empty.
        if (found) found();
        engine::Detach(RunIntroduction(std::move(finished)), "UiSpecialtyGame", WhileOpen());
    }

  private:
    // Keeps the content hidden during TitleTime, until ShowWaitingPanel turns it on.
    void Internal_Initialize() override { Nodes().waiting->SetActive(false); }

    engine::Task<> RunIntroduction(Action finished) {
        constexpr int TitleTime = 300, UntilSound = 1000;  // milliseconds
        const engine::Life life = WhileOpen();
        const auto wait = [&](int milliseconds) {
            // Unscaled time keeps the introduction running at normal speed even if the game's time
            // is slowed or stopped.
            return engine::Delay(milliseconds, engine::TimeKind::Unscaled, life);
        };
        co_await wait(TitleTime);
        ShowWaitingPanel();
        co_await wait(UntilSound);
        App::Instance->audioManager->PlaySfx("fight_opening_01");
        // The time already spent waiting for the sound is taken off, so the content stays for
        // Versus::Seconds in all: 3 seconds, for example, would leave 3000 - 1000 = 2000
        // milliseconds here.
        co_await wait(static_cast<int>(Versus::Seconds * 1000) - UntilSound);
        // Captures copies of the life and the callback, because the coroutine may have finished by
        // the time loading is done.
        BattleManager::GetInstance().PreLoadTimeline([this, life, finished] {
            if (life.Ended()) return;
            if (finished) finished();
            Close();
        });
    }

    void ShowWaitingPanel() {
        UiSpecialtyGameProperties& nodes = Nodes();
        nodes.waiting->SetActive(true);
        nodes.matchItem->ShowSelf();
        nodes.titleItem->InitSelf();
        App::Instance->audioManager->PlaySfx("fight_pop_01");
        const auto show = [this](std::size_t count) {
            // The row's index selects the attribute, so the count must not exceed the size of
            // Versus::Attributes.
            rows_.Show(*Nodes().attributeItemPrefab, *Nodes().attributeItemParent, count,
                       [](DrillAttribute& row, int i) { row.Show(Versus::Attributes[i]); });
        };
        engine::Detach(RevealOneByOne(std::size(Versus::Attributes), show, WhileOpen()),
                       "UiSpecialtyGame", WhileOpen());

        const auto* drill =
            SpecializedTrainingConfManager::Get(SpecialtyHelper::Instance().spacialtyId);
        // Without a table row the three texts keep their content, but the player and the
        // attributes are still shown and the introduction goes on.
        if (!drill) return;
        nodes.titleText->text =
            drill->TrainType == Configs::Train::SmashTrain ? "扣杀训练" : "精准训练";
        nodes.lvText->text = fmt::format("难度{}", drill->Difficulty);
        nodes.timeText->text = fmt::format("{}秒", drill->LimitedTime);
    }

    Copies<DrillAttribute> rows_;
};
PANEL(UiSpecialtyGamePanel, StartFakeMatch);

}  // namespace
