/*
 * Runs the steps of a login in one coroutine and turns their weights into a progress bar. Start
 * creates run_, which marks the flow as running and whose life ends it when Cancel resets it.
 * ExecuteAll awaits one step after another through ExecuteOne, which moves the bar while the step
 * works. The first exception ends the loop and is sent as an event, while success closes the
 * loading screen.
 */
#include "client/game_init_flow.h"

#include <map>

#include "core/analytics_reports.h"
#include "core/app.h"
#include "core/events/app_events.h"
#include "core/events/dispatch.h"
#include "engine/engine.h"
#include "engine/tasks/clock.h"
#include "engine/tasks/log.h"
#include "engine/tasks/wait.h"
#include "ui/panels/lobby.h"

using engine::Clock;
using engine::Log;

void ProgressHandler::SetTipsText(const std::string& text) {
    UILoading::SetTipsText(text);
}

void ProgressHandler::StartPage(int page) {
    if (page == curPage_) return;
    curPage_ = page;
    currentProgress_ = curFakeProgress_ = 0;
}

void ProgressHandler::SetProgressFakeWeight(float fakeWeight) {
    // Replaces the previous estimate instead of adding to it. With 0.25 done and an estimate of
    // 0.5, the bar shows 75.
    curFakeProgress_ = fakeWeight;
    UILoading::Progress((currentProgress_ + curFakeProgress_) * 100);
}

void ProgressHandler::AddProgress(float weight) {
    // The finished share takes the place of the estimate, so the bar does not count it twice. The
    // limit absorbs rounding errors in the sum of the shares.
    currentProgress_ = std::min(currentProgress_ + weight, 1.0f);
    curFakeProgress_ = 0;
    UILoading::Progress(currentProgress_ * 100);
}

void ProgressHandler::SetProgress(int progress) {
    const int percent = std::clamp(progress, 0, 100);
    currentProgress_ = static_cast<float>(percent) / 100;
    curFakeProgress_ = 0;
    UILoading::Progress(static_cast<float>(percent));
}

GameInitFlow& GameInitFlow::Instance() {
    return engine::Engine::Part<GameInitFlow>();
}

void GameInitFlow::Start(std::span<const InitStep> steps) {
    if (run_) return;
    run_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(ExecuteAll(steps), "GameInitFlow", run_->GetLife());
}

engine::Task<> GameInitFlow::ExecuteAll(std::span<const InitStep> steps) {
    // This copy still tells whether this run has ended when run_ is already empty or belongs to a
    // later run.
    const engine::Life run = run_->GetLife();
    progressHandler_ = {};
    std::map<int, int> pageWeight;
    // The sum must be known before the first step of a page: among the weights 5, 10 and 5, the
    // step with 10 fills half of the bar.
    for (const InitStep& step : steps) pageWeight[step.page] += step.weight;
    const bool logsTimes = !App::Instance->IsOnlineRelease();
    if (logsTimes) Log::Info("Init", "[Init] 开始执行 Init Flow");
    const double begin = Clock::RealTime();
    // Empty means success, so the message of an InitFailedException must not be empty.
    std::string failure;
    for (std::int64_t i = 0; i < std::ssize(steps) && failure.empty(); ++i) {
        const InitStep& step = steps[i];
        if (logsTimes) Log::Info("Init", "[Init] execute {} 第{}步", step.name, i);
        const double stepBegin = Clock::RealTime();
        // InitFailedException is caught first because it is a std::exception too. Its text reaches
        // the player, while the text of others only goes to the log.
        try {
            const engine::Task<> executed = ExecuteOne(step, pageWeight[step.page]);
            co_await executed;
        } catch (const InitFailedException& error) {
            failure = error.what();
        } catch (const std::exception& error) {
            Log::Error("Init", "{}: {}", step.name, error.what());
            failure = "游戏加载失败";
        }
        // After a cancellation, run_ may belong to a new run, which the code below must not reset.
        if (run.Ended()) co_return;
        if (logsTimes)
            Log::Info("Init", "[Init] end {} 第{}步耗时: {:.0f} 毫秒", step.name, i,
                      (Clock::RealTime() - stepBegin) * 1000);
        // A step that failed is reported too. The index starts at 0.
        AnalyticsReports::Current().ReportTovikEvent("progress_bar_events",
                                                     {{"progress_bar_step", i}});
    }
    // Reset before the event, because Start does nothing while run_ is set, and a listener may
    // want to start again.
    run_.reset();
    if (!failure.empty()) co_return Dispatch(EventsDef::ON_NET_ERROR, failure);
    if (logsTimes)
        Log::Info("Init", "[Init] Init Flow 结束，总耗时: {:.0f} 毫秒",
                  (Clock::RealTime() - begin) * 1000);
    progressHandler_.SetProgress(99);
    UILoading::Close();
}

// Runs one step. The step does not report its progress, so the progress bar moves at a constant
// speed and stops at the end of the step's share of the bar.
engine::Task<> GameInitFlow::ExecuteOne(const InitStep& step, int pageWeight) {
    ProgressHandler::SetTipsText(step.stepName);
    progressHandler_.StartPage(step.page);
    engine::Task<> work = step.execute();
    const float share = static_cast<float>(step.weight) / static_cast<float>(pageWeight);
    constexpr double LateAfter = 5;
    const char* lateText = step.lateText;
    const double realBegin = Clock::RealTime();
    // The estimate takes 0.04 seconds per unit of weight: 0.2 seconds for 5, 1.4 seconds for 35. A
    // weight must be above 0, because the progress is divided by this.
    const float duration = 0.04f * static_cast<float>(step.weight);
    const double begin = Clock::Time();
    while (!work.Done()) {
        co_await engine::FinishedWithin(work, 1);  // waits at most until the next frame
        if (lateText && Clock::RealTime() - realBegin > LateAfter)
            ProgressHandler::SetTipsText(std::exchange(lateText, nullptr));
        const float progress = static_cast<float>(Clock::Time() - begin) / duration;
        progressHandler_.SetProgressFakeWeight(std::clamp(progress, 0.0f, 1.0f) * share);
    }
    // Passes an exception of the step on to ExecuteAll, before the share is added.
    work.Result();
    progressHandler_.AddProgress(share);
}
