/*
 * Counts the home side's returns and smashes in a rally and turns them into sounds. The noise of
 * the audience comes from an object that is loaded once, at the first Reset(), and the wanted
 * state is remembered here until it is there.
 */
#include "match_view/timelines/multy_hit_sfx_controller.h"

#include "engine/scene/template.h"
#include "match/match_view.h"
#include "match/rally/game_logic.h"
#include "match_view/load_asset.h"

void MultyHitSfxController::Reset() {
    catchNum_ = roundSmashNum_ = 0;
    if (sfxRef_ || isLoading_) return;
    isLoading_ = true;
    LoadAsset<engine::ViewTemplate>(this, "AssetRaw/Prefabs/Others/MultyHitSfx.prefab",
                                    [this](const auto& noise) {
                                        isLoading_ = false;
                                        if (!noise) return;
                                        engine::SceneObject& object = noise->Instantiate();
                                        // sfxRef_ is used again in later matches, so the object
                                        // has to survive a change of scene.
                                        object.KeepAcrossScenes();
                                        sfxRef_ = object.Get<MultiHitSfxRef>();
                                        // The noise may have been started or ended during loading,
                                        // so the remembered state is applied now.
                                        SetNoise(isPlayingNoise_);
                                    });
}

void MultyHitSfxController::SetNoise(bool isPlaying) {
    isPlayingNoise_ = isPlaying;
    if (sfxRef_) sfxRef_->isPlayingNoise = isPlaying;
}

void MultyHitSfxController::HitOnce(const RVGameLogic& logic, const HitInfo& info) {
    if (logic.gameType == GameType::SpecializeTraining ||  // drills have no long rallies
        !logic.actorMgr.IsHomeField(info.hitActorID))
        return;
    if (info.shotType == ShotType::Stand_Smash || info.shotType == ShotType::Fly_Smash) {
        ++roundSmashNum_;
        MatchView::Current().PlaySfx(roundSmashNum_ == 1 ? "fight_spike_01" : "fight_spike_02");
    }
    // Without an earlier hit this one opens the rally and is no return. Smashes are counted above,
    // before this check. The second return brings catchNum_ to 2 and starts the noise.
    if (logic.badmintonLogic.lastHitInfo.IsEmpty()) return;
    if (++catchNum_ > 1) StartPlayNoise();
}
