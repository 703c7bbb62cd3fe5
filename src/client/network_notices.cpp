/*
 * Turns the network's wishes into UI calls and keeps them out of a running match. Tips check
 * MayInterrupt() and are dropped, while the mask, the logout, the announcement and the bulletin
 * are handed to AfterMatch::Do() to run later.
 */
#include "client/network_notices.h"

#include "client/after_match.h"
#include "core/app.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "login/login_helper.h"
#include "net/network_system.h"
#include "ui/panels/messages.h"

NetworkNotices::NetworkNotices() {
    AfterMatch::OnMatchStart().Add(GetLife(), [this] {
        // Takes away a mask from before the match. The second call puts the wish for it behind the
        // match.
        UINetReqMask::Close();
        OpenReqMask();
    });
}

bool NetworkNotices::MayInterrupt() {
    return !AfterMatch::IsPlaying();
}
void NetworkNotices::OpenReqMask() {
    AfterMatch::Do([] {
        const auto& network = App::Instance->networkSystem;
        // Looks at the network system of that moment, which may have been replaced since the call.
        if (network && network->needCircleMask) UINetReqMask::Open();
    });
}
void NetworkNotices::CloseReqMask() {
    UINetReqMask::Close();
}
void NetworkNotices::ShowTip(const std::string& text) {
    if (MayInterrupt()) UITips::Show(text);
}
void NetworkNotices::CloseTip() {
    UITips::Close();
}
void NetworkNotices::LogoutGameServer(const std::string& reason) {
    AfterMatch::Do([reason] {
        if (App::Instance->accountCode.empty()) return;  // the player has already logged out
        LoginHelper::LogoutGameServer();
        UITips::Show(reason);
    });
}
void NetworkNotices::OpenAnnouncement() {
    AfterMatch::Do(LoginHelper::OpenAnnouncement);
}
void NetworkNotices::LatestBulletin() {
    AfterMatch::Do([] { Datas().userData->LatestBulletin(); });
}
