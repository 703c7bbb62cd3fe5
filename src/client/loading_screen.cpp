#include "client/loading_screen.h"

#include "engine/tasks/wait.h"
#include "ui/match/back_to_lobby.h"
#include "ui/panels/lobby.h"
#include "ui/panels/messages.h"

namespace {

engine::Task<> OpenAfterDelay(engine::Life loading) {
    constexpr int LoadingDelay = 300;  // milliseconds
    co_await engine::Delay(LoadingDelay, engine::TimeKind::Unscaled);
    // The loading screen takes time to open. If the match or the lobby is ready before that, closes
    // the loading screen at once.
    UILoading::Open([loading] {
        if (loading.Ended()) UILoading::Close();
    });
}

}  // namespace

void LoadingScreen::OpenLoading() {
    loading_ = std::make_unique<engine::CancellationSource>();
    engine::Detach(OpenAfterDelay(loading_->GetLife()), "the loading screen", loading_->GetLife());
}
void LoadingScreen::CloseLoading() {
    if (std::exchange(loading_, nullptr) && UILoading::IsOpen()) UILoading::Close();
}
void LoadingScreen::Progress(int percent) {
    UILoading::Progress(static_cast<float>(percent));
}
void LoadingScreen::OnMapFailed(const std::string&) {
    BackToLobby([] { UIPopupTip::ShowTips("无法开始比赛", "球馆加载失败，请重新下载游戏内容。"); });
}
