// Shows the matches: creates a view for each match, and passes the calls of the simulation
// (match/match_view.h) on to it.
//
// src/match_view shows the simulation and changes it only through the player's input. It uses
// panels and the device through match_hud.h and maps/map_loading_screen.h.
//
// The folders, in three groups. A folder uses only folders of the groups above its own, except that
// views/ uses scene/:
//
//   breaks/      drinks between rallies, close-ups
//   cameras/     the main camera
//   characters/  bodies, clothes, movements
//   crowd/       the audience
//   maps/        the lobby's background, scenes of matches
//   rings/       where the player's shots go
//   timelines/   cut-scenes, sounds of long rallies
//
//   scene/       the objects that all matches share, such as trails and markers
//   views/       the view of one match, with its players and its shuttle
//
//   hud/         signs and gauges
//   modes/       the views of lessons and drills
//   play/        loads matches, turns swipes into shots
#pragma once

#include "match/match_view.h"
#include "match_view/match_hud.h"
#include "match_view/timelines/multy_hit_sfx_controller.h"
#include "match_view/views/rv_game_view.h"

class MatchPresenter : public MatchView {
  public:
    MatchPresenter();
    ~MatchPresenter() override;

    // Returns the view of the current match, or null.
    RVGameView* View() const { return view_.get(); }

    void OnEnterGame(RVGameLogic& logic) override;
    void OnStartGame() override;
    void OnHitOpAdd(const HitOp& op) override;
    void UpdateTime(float delta) override;
    void OnAllFinish() override;
    void OnLeaveCourt() override;
    bool MustMatchWait() const override { return MatchHud::Current().MustMatchWait(); }
    void OnDestroyGame(const RVGameLogic& logic) override;
    void PreLoadTimeline(int timelineId, std::function<void()> done) override;

    void OnShuttleReady() override;
    void OnShuttleHit(const HitInfo& info) override;
    void OnShuttleFallCalcEnd(const Fix64_3& fallPoint, const HitInfo& info) override;
    void OnShuttleNet() override;
    void OnShuttleFallNet() override;
    void OnShuttleFinish(const FinishState& state) override;
    void ShowShuttle(bool show) override;

    void OnActorReady(const Actor& actor) override;
    void PlayAnimation(const Actor& actor, std::string_view name, int blendTime) override;
    void PlayMoveAnimation(const Actor& actor, std::string_view name, Fix64 speed) override;
    void SetAnimSpeed(const Actor& actor, float speed) override;
    void OnPlanToServe(const Actor& actor, bool planned) override;
    void ShowHeldShuttle(const Actor& actor, bool show) override;

    void PlaySfx(std::string_view key) override;

  protected:
    // Creates the view for the mode of the match.
    virtual std::unique_ptr<RVGameView> MakeView(RVGameLogic& logic, RVGameScene& scene) const;

  private:
    ActorView* Find(const Actor& actor) const;

    std::shared_ptr<RVGameView> view_;
    MultyHitSfxController multyHitSfx_;
};
