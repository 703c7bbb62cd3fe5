#include "drive/motion_monitor.h"

#include <fmt/format.h>

#include "core/app.h"
#include "engine/draw/virtual_camera.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/step.h"
#include "engine/ui/input.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_controller.h"
#include "match_view/characters/foot_steps.h"
#include "match_view/characters/role_appearance_ctrl.h"
#include "match_view/scene/rv_game_scene.h"
#include "match_view/views/actor_view.h"
#include "match_view/views/rv_game_view.h"

using engine::Vector3;

namespace {

// The highest speeds of ordinary movements, in metres or degrees per second. A leap is much faster.

// The view moves sideways with the player and the opponent, turns towards the opponent, and widens
// for high shuttles.
constexpr float ViewSpeed = 14, TurnSpeed = 20, WideningSpeed = 30;
// A hit shakes the view. At full strength, the shake turns it by this many degrees per second.
constexpr float ShakeSpeed = 50;
// The speed of a foot relative to the body, while the foot moves as animated or takes a quick step
// to the place where an animation begins. During a run, twice the speed of the body is added.
constexpr float FootSpeed = 18;

float Speed(const Fix64_3& velocity) {
    return engine::Length(Vector3(velocity));
}

std::string Time(double seconds) {
    const int minutes = static_cast<int>(seconds / 60);
    return fmt::format("{}:{:05.2f}", minutes, seconds - 60 * minutes);
}

}  // namespace

MotionMonitor::MotionMonitor() {
    engine::During(engine::Phase::Draw).Add(owner_.GetLife(), [this] { Check(); });
    engine::Input::Events().Add(owner_.GetLife(),
                                [this](const engine::WindowEvent& event) { OnInput(event); });
}

// Remembers the last presses and releases.
void MotionMonitor::OnInput(const engine::WindowEvent& event) {
    using Kind = engine::WindowEvent::Kind;
    if (event.kind != Kind::Down && event.kind != Kind::Up) return;
    constexpr std::size_t MaxTouches = 6;
    if (touches_.size() == MaxTouches) touches_.pop_front();
    touches_.push_back(fmt::format("{} {} {:.0f} {:.0f}", Time(engine::Clock::UnscaledTime()),
                                   event.kind == Kind::Down ? "down" : "up", event.position.x,
                                   event.position.y));
}

void MotionMonitor::Check() {
    const RVGameView* const view = RVGameScene::CurView();
    const GameState state = view ? view->gameLogic.curState : GameState::None;
    // Before a serve, everything is placed anew.
    if (state != GameState::SINGLE_NORMAL && state != GameState::SINGLE_FINISH)
        return before_.clear();
    if (engine::Clock::UnscaledDeltaTime() == 0) return;
    now_.clear();
    AddView();
    AddShuttle(*view);
    for (const ActorView* player :
         {view->actorViewMgr.GetHomeView(), view->actorViewMgr.GetAwayView()})
        if (player) AddPlayer(*player);
    for (const auto& [name, now] : now_)
        if (const auto before = before_.find(name); before != before_.end())
            Compare(name, before->second, now);
    std::swap(before_, now_);
}

void MotionMonitor::AddView() {
    const engine::Camera* const camera = engine::Camera::Main();
    const auto* const brain = camera ? camera->Object().Get<engine::CameraBrain>() : nullptr;
    const auto& control = App::Instance->virCam;
    // While another virtual camera takes over, or a lesson points at something, the view moves
    // faster.
    if (!camera || (brain && brain->IsBlending()) || (control && control->IsGuideControl)) return;
    const engine::VirtualCamera* const live = brain ? brain->Live() : nullptr;
    const auto* const noise = live ? live->Object().Get<engine::CameraNoise>() : nullptr;
    const float shake = noise ? noise->amplitude * ShakeSpeed : 0;
    const Vector3 forward = camera->Transform().Rotation() * Vector3(0, 0, 1);
    now_["the view"] = {camera->Transform().Position(), ViewSpeed};
    // For small angles, the distance between two directions is the angle.
    now_["the view's direction"] = {forward * (1 / engine::DegreesToRadians), TurnSpeed + shake,
                                    "°"};
    now_["the view's width"] = {{camera->fieldOfView, 0}, WideningSpeed, "°"};
}

void MotionMonitor::AddShuttle(const RVGameView& view) {
    const RVBadmintonLogic& shuttle = view.gameLogic.badmintonLogic;
    // The shuttle slows down quickly. If it was hit in this frame, it was faster at first.
    const float speed = std::max(Speed(shuttle.curVelocity), Speed(shuttle.lastHitInfo.velocity));
    now_["the shuttle"] = {view.badmintonView.GetPosition(),
                           std::max(speed, RVBadmintonView::CatchUpSpeed)};
}

void MotionMonitor::AddPlayer(const ActorView& player) {
    const std::string name = player.IsHomeCourt() ? "the player" : "the opponent";
    const Vector3 position = player.GetPosition();
    // The visible player is a little behind the simulated one. After a run to a tapped position has
    // ended, the player may still move at its speed.
    const Actor& actor = player.ActorLogic();
    const Fix64 speed =
        Fix64::Max(actor.moveCtrl.curSpeed, actor.props.GetSpeed() * actor.manualMoveSpeed);
    now_[name] = {position, static_cast<float>(speed)};
    const RoleAppearanceCtrl* const role = player.RoleShowCtrl();
    const FootSteps* const steps =
        role && role->actorGo ? role->actorGo->Get<FootSteps>() : nullptr;
    const auto before = before_.find(name);
    if (!steps || before == before_.end()) return;
    const float bodySpeed =
        engine::Length(position - before->second.value) / engine::Clock::UnscaledDeltaTime();
    for (std::size_t i = 0; i < steps->feet.size(); ++i)
        if (steps->feet[i])
            now_[fmt::format("{}'s {} foot", name, i == 0 ? "left" : "right")] = {
                steps->feet[i]->Transform().Position() - position, FootSpeed + 2 * bodySpeed};
}

void MotionMonitor::Compare(const std::string& name, const Sample& before, const Sample& now) {
    // The visible positions lie between two steps of the simulation, so they don't move by exactly
    // the same distance in each frame.
    constexpr float Unevenness = 1.3f, Tolerance = 0.05f;
    const float distance = engine::Length(now.value - before.value);
    const float speed = std::max(before.speed, now.speed) * Unevenness;
    if (distance <= speed * engine::Clock::UnscaledDeltaTime() + Tolerance ||
        std::ranges::count(faults_, name, &Fault::what) > 0)
        return;
    std::string text = fmt::format("{} leapt by {:.2f} {} ({}", name, distance, now.unit,
                                   Time(engine::Clock::UnscaledTime()));
    for (const std::string& touch : touches_) text += ", " + touch;
    text += ")";
    engine::Log::Warning("Motion", "{}", text);
    faults_.push_back({name, std::move(text)});
}
