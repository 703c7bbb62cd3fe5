/*
 * Presents both players before a match and films their characters on a stage of their own.
 * Versus::SetPlayers() fills in the texts and avatars first; Versus::Show() then loads the stage,
 * which renders both characters into a temporary texture, and reveals the attribute rows
 * meanwhile. Skeletons and clothes arrive at their own pace, so Versus::OnFrame() asks the stage
 * for its picture until there is one. Versus::OnDisabled() drops picture and stage, so that the
 * next opponent starts with an empty image.
 */
#include "ui/match/opponent/versus.h"

#include "assets/assets_manager.h"
#include "config/tables/rank_score.h"
#include "data/match/actor_data.h"
#include "data/match/rank_data.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "engine/draw/screen.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/tasks/wait.h"
#include "engine/ui/text.h"
#include "match/actors/actor_info.h"
#include "match/actors/actor_part.h"
#include "match/player_facts.h"
#include "match_view/characters/bone_ctrl.h"
#include "match_view/characters/dress_actor.h"
#include "match_view/characters/play_animation_sample.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(UIPlayerMatchItem);
COMPONENT(Versus);
COMPONENT(VersusStage);

void UIPlayerMatchItem::ShowRank(const std::string& name, int score) {
    nameText->text = name;
    const Configs::RankScore* const rank = RankData::GetRankScoreConf(score);
    rankPlate->SetActive(rank != nullptr);  // opponents of story levels have no rank
    if (!rank) return;
    rankName->text = rank->Name;
    UIMgr::SetSprite(*rankIcon, RankData::GetRankIconPath(*rank));
}

void UIPlayerMatchItem::ShowSelf() {
    const PlayerDatas& datas = Datas();
    ShowRank(datas.userData->nickName, datas.rankData->rankScore);
    headItem->InitSelf();
}

void UIPlayerMatchItem::ShowRobotData(const std::string& name, const std::string& avatarUrl,
                                      int score) {
    ShowRank(name, score);
    headItem->InitByUrl(avatarUrl);
}

// Takes its parameters by value, because the coroutine goes on after its caller has returned. With
// five rows, the first appears after 250 ms and the fifth after 650 ms.
engine::Task<> RevealOneByOne(std::size_t count, std::function<void(std::size_t shown)> show,
                              engine::Life life) {
    constexpr int FirstPause = 250, NextPause = 100;  // milliseconds
    // Starts from an empty list, so rows of an earlier opponent don't stay during the first pause.
    show(0);
    co_await engine::Delay(FirstPause, engine::TimeKind::Unscaled, life);
    for (std::size_t shown = 1; shown <= count; ++shown) {
        show(shown);
        co_await engine::Delay(NextPause, engine::TimeKind::Unscaled, life);
    }
}

// Takes a temporary texture that is given back only in OnDestroyed(), so call this once for each
// stage.
void VersusStage::Show(const ActorInfo& rival) {
    constexpr int Width = 1000, Height = 800;
    picture_ = engine::RenderTexture::GetTemporary(Width, Height);
    camera->targetTexture = picture_;
    Add(*left, Datas().actorData->GenActorInfo(), PlayerFacts::Current().PlayerSex(),
        &PlayAnimationSample::PlayRacket);
    Add(*right, rival, rival.sex, &PlayAnimationSample::PlayStaticIdle);
}

void VersusStage::Add(engine::SceneObject& place, const ActorInfo& actor, int sex,
                      void (PlayAnimationSample::*move)()) {
    AssetsManager::Load(
        this, RoleAssetHelper::GetActorBipPath(sex, false),
        [&place, actor, sex, move](const engine::AssetRef<engine::ViewTemplate>& skeleton) {
            engine::SceneObject& character = skeleton->Instantiate(&place);
            DressActor(*character.Get<BoneCtrl>(), actor, sex, false);
            (character.Get<PlayAnimationSample>()->*move)();
        });
}

// A character counts as ready when its skeleton exists, it has a body and no clothes are still
// being put on. One unready character holds back the whole picture.
engine::AssetRef<engine::RenderTexture> VersusStage::Picture() const {
    const auto isDressed = [](const engine::SceneObject& place) {
        const auto* const character = place.GetInChildren<BoneCtrl>();
        return character && character->GetPart(ActorPart::Body) && !character->IsDressing();
    };
    return isDressed(*left) && isDressed(*right) ? picture_ : nullptr;
}

void VersusStage::OnDestroyed() {
    // Empties picture_ in the same step, so that no reference to the returned texture is left
    // here.
    if (picture_) engine::RenderTexture::ReleaseTemporary(std::exchange(picture_, nullptr));
}

void Versus::OnFrame() {
    // Stops asking once the image has a texture. OnDisabled() clears it, which starts the polling
    // again for the next stage.
    if (stage_ && !players->texture) players->texture = stage_->Picture();
}

void Versus::OnDisabled() {
    // The image lets go of the texture before the stage that releases it is destroyed.
    if (players) players->texture = nullptr;
    if (stage_) stage_->Object().Destroy();
    stage_ = nullptr;
}

void Versus::SetPlayers(const ActorInfo& rival) {
    MyMatchInfo->ShowSelf();
    OtherMatchInfo->ShowRobotData(rival.nickName, rival.headUrl, rival.score);
    myTitleItem->InitSelf();
    otherTitleItem->InitById(rival.titleId);
}

void Versus::Show(const ActorInfo& rival, const engine::Life& life) {
    AssetsManager::Load(this, "AssetRaw/Prefabs/PhotoStudio/VersusStage.prefab",
                        [this, rival, life](const engine::AssetRef<engine::ViewTemplate>& scene) {
                            // The template may arrive after the panel has closed. A stage created
                            // then would outlive the page, because OnDisabled() has already run
                            // and nothing else here destroys it.
                            if (life.Ended()) return;
                            engine::SceneObject& stage = scene->Instantiate();
                            // The match may change scenes while the page is visible; the stage
                            // must not disappear with the old scene.
                            stage.KeepAcrossScenes();
                            stage_ = stage.Get<VersusStage>();
                            stage_->Show(rival);
                        });
    // The characters appear together with the page. UIMgr::KeepFrame() would do nothing, because
    // the match is already open behind the page.
    engine::Screen::KeepFrameWhile(
        [self = engine::Ref(this)] { return self && !self->players->texture; });
    std::vector<int> values;
    for (const Configs::Attribute attribute : Attributes)
        values.push_back(rival.attribute.GetFinalValue(attribute));
    // Copies the values, because the rows are revealed after this method has returned. values[i]
    // belongs to Attributes[i], so both must keep the same order.
    const auto show = [this, values](std::size_t count) {
        rows_.Show(*matchvstip, *MatchGroupParent, count,
                   [&](UIMatchVSTipItem& row, int i) { row.ShowData(Attributes[i], values[i]); });
    };
    engine::Detach(RevealOneByOne(values.size(), show, life), "Versus", life);
}
