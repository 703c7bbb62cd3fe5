// Level 6 teaches how to run: the player taps the place where the shuttle will land.
#include "core/events/match_events.h"
#include "engine/anim/tween_values.h"
#include "engine/draw/virtual_camera.h"
#include "guide/lessons/lv_guide.h"
#include "match/rally/game_logic.h"
#include "match_view/cameras/virtual_camera_controller.h"

namespace {

// Shows the player's half of the court from above while this object exists.
class CameraHold {
  public:
    explicit CameraHold(const std::function<void()>& arrived) : camera_(App::Instance->virCam) {
        if (!camera_) {
            arrived();
            return;
        }
        camera_->IsGuideControl = true;
        constexpr float Seconds = 0.3f;
        move_ = engine::TweenPosition(camera_, {0, 5, -12.5f}, Seconds);
        move_.Unscaled().OnComplete(arrived);
        engine::VirtualCamera* const lens = camera_->Object().Get<engine::VirtualCamera>();
        widen_ = engine::TweenField(lens, &engine::VirtualCamera::fieldOfView,
                                    lens->fieldOfView + 10, Seconds);
        widen_.Unscaled();
    }
    CameraHold(const CameraHold&) = delete;
    ~CameraHold() {
        move_.Kill();
        widen_.Kill();
        if (camera_) camera_->IsGuideControl = false;
    }

  private:
    const engine::Ref<VirtualCameraControlller> camera_;
    engine::Tween move_, widen_;
};

class LvGuide_6 : public LvGuideBase {
  public:
    LvGuide_6() : LvGuideBase(6) {}

    void Install() override {
        Listen(EventsDef::ON_HIT_RESULT_DOWNPOINT, &LvGuide_6::OnDownPoint);
        Listen(EventsDef::ON_SINGLE_FINISH, &LvGuide_6::OnSingleFinish);
    }
    // The hint does not return after lost rallies, because players rarely lose them by not running.
    bool IsTeaching() const override { return Score() < 2; }

  private:
    // Explains how to run, when the opponent returns the shuttle for the first time in a rally. The
    // match is paused only once at each score, even if the player loses the rally.
    void OnDownPoint() {
        if (!IsOpponentsShot() || !IsTeaching() || Logic().statisticsMgr.playerCurHitCount != 1 ||
            std::exchange(lastScore_, Score()) == Score())
            return;
        hold_.emplace();
        UIGuideTips::ShowDownPointGuide("点击地面进行快速移动", GuidTipsPosType::MiddleBall,
                                        GuideTipsMaskParameter{true}, [this, life = GetLife()] {
                                            if (!life.Ended()) Resume();
                                        });
        MatchHud::Current().ChangeSlideType(SlideType::Normal, true);
        if (hold_) camera_.emplace([] { UIGuideTips::SetDownPointMask(); });
        ReportEvent(1, Shown);
    }
    void Resume() {
        camera_.reset();
        hold_.reset();
        UIGuideTips::Close();
    }

    int lastScore_ = -1;  // the player's score at the last hint
    std::optional<MatchHold> hold_;
    std::optional<CameraHold> camera_;
};

}  // namespace

std::unique_ptr<LvGuideBase> MakeMoveGuide() {
    return std::make_unique<LvGuide_6>();
}
