// Shows the progress of a lesson: a mark for each repetition, and praise when one succeeds.
#include "core/timers/timer_system.h"
#include "core/utils/ui_const.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/framework/behaviours/fade_in_from_bottom.h"
#include "ui/framework/lists/copies.h"
#include "ui/framework/ui_mgr.h"
#include "ui/match/match_panels.h"
#include "ui/panels/guide.h"
#include "ui/panels/messages.h"

namespace {

struct UIGuideAssistViewProperties : UIViewProperties {
    NODES(engine::SceneObject, hitCountState, tipsLayer, lightItem, countDownState);
    NODES(engine::Text, title);
    NODES(FadeInFromBottom, congratulation);
};

// The match drives this view through LessonBoard: ShowLesson opens it and lays out the marks,
// ShowProgress updates them, and EndLesson closes it.
class UIGuideAssistViewPanel
    : public MatchPanel<UIGuideAssistView, UIGuideAssistViewProperties, LessonBoard> {
    void Internal_Initialize() override { Nodes().congratulation->Hide(); }

    // The nodes are filled in the callback of Open. It captures count and title by value, so it
    // doesn't depend on the caller's string.
    void ShowLesson(int count, const std::string& title) override {
        Open([this, count, title] {
            InitHitCount(count);
            Nodes().title->text = title;
        });
    }
    void ShowProgress(int done, const std::string& title) override {
        // Progress reported before the view is initialized is dropped, and curValue_ keeps its old
        // value.
        if (!IsInit()) return;
        ShowHitCount(done);
        Nodes().title->text = title;
    }
    void ShowHint(const std::string& text) override { UITips::Show(text); }
    void EndLesson() override {
        if (State() != UIState::Close) Close();
    }

    void InitHitCount(int count) {
        Nodes().hitCountState->SetActive(true);
        Nodes().countDownState->SetActive(false);
        hitCountGos_.Show(*Nodes().lightItem, *Nodes().tipsLayer, count,
                          [](engine::Image& mark, int) {
                              UIMgr::SetSprite(mark, UIConst::GUIDE_BASE_SCORE_ICON);
                          });
    }

    void ShowHitCount(int curCount) {
        // With three marks and curCount 2, marks 0 and 1 are complete and mark 2 gets the base
        // icon again, so a lower count also takes marks back.
        for (int i = 0; i < hitCountGos_.Count(); ++i)
            UIMgr::SetSprite(hitCountGos_[i], i < curCount ? UIConst::GUIDE_COMPLETE_SCORE_ICON
                                                           : UIConst::GUIDE_BASE_SCORE_ICON);
        // Stores the new count and compares the old one with it. Going from 1 to 2 brings praise;
        // repeating 2 or falling back to 0 doesn't.
        if (std::exchange(curValue_, curCount) < curCount) Congratulate();
    }

    void Congratulate() {
        TimerSystem& timers = *App::Instance->timerSystem;
        // Without this, a success 1 second after the last one would have its praise faded out by
        // the old timer after only 0.2 seconds.
        if (congratulationDisTask_) timers.Stop(congratulationDisTask_);
        congratulationDisTask_ = timers.GetTimer(
            GetLife(),
            [this] {
                if (IsInit()) Nodes().congratulation->FadeOut();
            },
            1.2f);
        Nodes().congratulation->FadeIn();
    }

    Copies<engine::Image> hitCountGos_;
    // The progress that was shown last. It is not reset at the start of a lesson, so the first
    // success may get no praise.
    int curValue_ = 0;
    TimerSystem::Task congratulationDisTask_;
};
PANEL(UIGuideAssistViewPanel);

}  // namespace
