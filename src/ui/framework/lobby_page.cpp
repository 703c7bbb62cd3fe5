#include "ui/framework/lobby_page.h"

#include "engine/tasks/wait.h"
#include "ui/framework/turns.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/lobby.h"

static engine::Task<> OpenAtHome(IUIViewBehaviour& panel) {
    const engine::Life life = panel.GetLife();
    // The player is just leaving the home page. After two frames, the home page is no longer on
    // top, and the panel no longer waits for its turn. The conditions below rely on both.
    co_await engine::WaitFrames(2, life);
    const auto isOpenedAgain = [&panel] {
        return Turns::IsWaiting(panel.Info().name) || panel.State() != UIState::Close;
    };
    co_await engine::WaitUntil([&] { return isOpenedAgain() || UIMgr::IsTopView(UIMain::Uid); },
                               life);
    if (!isOpenedAgain()) panel.Open();
}

void PutOffUntilHome(IUIViewBehaviour& panel) {
    const std::string& name = panel.Info().name;
    const bool isLoading = Turns::IsListed(name) && panel.State() == UIState::Loading;
    if (isLoading || Turns::IsWaiting(name))
        engine::Detach(OpenAtHome(panel), name, panel.GetLife());
}
