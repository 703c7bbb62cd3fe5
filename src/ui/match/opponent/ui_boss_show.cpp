// A cut-scene before the first serve, which introduces a boss with name and power. When the player
// tries again, only its end is shown.
#include <algorithm>
#include <set>

#include "config/tables/robot_numeric_conf.h"
#include "core/texts/language_client_manager.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "match/actors/actor_part.h"
#include "match/battle_manager.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/person_look.h"
#include "match_view/match_hud.h"
#include "match_view/timelines/timeline_tools.h"
#include "ui/framework/studio/scene_environment_system.h"
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

struct UiBossShowProperties : UIViewProperties {
    NODES(engine::Text, RobotName, AttrText);
};

class UiBossShowPanel : public UIViewBehaviour<UiBossShow, UiBossShowProperties> {
  public:
    // Sets scene_ to 0 before the timeline is removed, so a repeated call does not remove the same
    // one twice: with scene 7, the first call passes 7 and the next passes 0. It is also 0 when
    // the panel closes before a timeline was loaded.
    void Close() override {
        TimelineTools::Instance().RemoveTimeline(std::exchange(scene_, 0));
        IUIViewBehaviour::Close();
    }

  private:
    void Internal_Initialize() override {
        if (const auto& environment = App::Instance->sceneEnvironmentSystem)
            environment->SetSceneLightEnabled(false);
        const BattleManager& manager = BattleManager::GetInstance();
        const int timeline = manager.IntroductionTimelineId();
        // An id of 0 means that there is no cut-scene for this opponent.
        if (timeline == 0) return Close();
        const GameStartShowData& opponent = *manager.gameStartShowData;
        Nodes().RobotName->text = LanguageClientManager::GetInstance().GetText(
            RobotNumericConfManager::Get(opponent.RobotId)->NicknameId);
        Nodes().AttrText->text = std::to_string(opponent.power);
        // The panel may close while the timeline loads. Close() cannot remove that scene, because
        // scene_ is still 0 then, so the callback removes it itself. The life is taken now, at the
        // request, to belong to this opening of the panel.
        TimelineTools::Instance().LoadTimeline(timeline, [this, life = WhileOpen()](int scene) {
            if (life.Ended()) return TimelineTools::Instance().RemoveTimeline(scene);
            Play(scene);
        });
    }

    void Play(int scene) {
        // Stored first, so that each later way out, even the one without a director, removes the
        // scene through Close().
        scene_ = scene;
        engine::TimelineDirector* const director =
            TimelineTools::Instance().GetTimelineController(scene);
        if (!director) return Close();
        // Places the cut-scene away from the court, so that the court is not visible behind it.
        director->Transform().SetPosition({100, 100, 100});
        director->Transform().SetLocalScale({1, 1, 1});
        // Subscribed before Play(), so that the end of the timeline cannot be missed.
        director->stopped.Add(WhileOpen(), [this] { Close(); });
        MatchHud::Current().HideAll();
        Dress(director->Object());
        constexpr float ShortLength = 1.3f;  // in seconds
        const int opponent = BattleManager::GetInstance().gameStartShowData->RobotId;
        // insert() reports false for an id that is already in the set, and then the timeline
        // starts near its end: one of 8 seconds starts at 6.7. One shorter than 1.3 seconds would
        // give a negative time, so it starts at 0. The id is added when the cut-scene starts, so
        // one that is interrupted counts as shown too.
        if (!knownOpponents_.insert(opponent).second)
            director->SetTime(std::max(director->Length() - ShortLength, 0.0f));
        director->Play();
    }
    // Gives the character in the cut-scene the opponent's body, avatar and racket. Without a
    // character or a table row, the scene plays with the look it was loaded with.
    void Dress(const engine::SceneObject& scene) const {
        auto* const character = scene.GetInChildren<BoneCtrl>();
        const Configs::RobotNumericConf* const opponent =
            RobotNumericConfManager::Get(BattleManager::GetInstance().gameStartShowData->RobotId);
        if (!character || !opponent) return;
        WearAvatarLook(*character,
                       RoleAssetHelper::GetPartPath(static_cast<int>(opponent->Sex),
                                                    ActorPart::Body, true, "body01"),
                       opponent->AvatarId);
        const auto& equipment = BattleManager::GetInstance().rivalInfo.wearEquipDic;
        // A rival without a racket entry keeps the racket that the character already has.
        if (const auto racket = equipment.find(Configs::EquipPart::Racket);
            racket != equipment.end())
            character->ReplacePart(ActorPart::Racket,
                                   EquipModels::GetEquipModelPath(racket->second, false,
                                                                  static_cast<int>(opponent->Sex)));
        engine::Detach(ShowWhenDressed(*character, WhileOpen()), "UiBossShow", WhileOpen());
    }
    // Hides the character until the clothes and the racket are loaded.
    static engine::Task<> ShowWhenDressed(const BoneCtrl& character, engine::Life life) {
        constexpr int MaxTime = 500;  // in milliseconds
        // Lets the task notice that the scene was removed during the wait. The character reference
        // cannot tell, so it is used only after this one has been checked.
        const engine::Ref figure = &character.Object();
        figure->SetActive(false);
        const auto isDressed = [&] {
            // A missing figure also ends the wait, since nothing is left to show. The body is
            // checked as well, because a character without one may simply not have begun dressing.
            return !figure || (character.GetPart(ActorPart::Body) && !character.IsDressing());
        };
        engine::Task<> dressed = engine::WaitUntil(isDressed, life);
        // After half a second the character appears even if parts are still loading, so that a
        // slow load does not leave the cut-scene empty.
        co_await engine::FinishedWithin(dressed, MaxTime);
        if (figure) figure->SetActive(true);
    }

    int scene_ = 0;
    std::set<int> knownOpponents_;  // ids of the opponents whose whole cut-scene has been shown
};
PANEL(UiBossShowPanel);

}  // namespace
