/*
 * Sorts the network's wishes by whether a match is on. The mask, the logout, the announcement and
 * the bulletin go through AfterMatch::Do(), which holds them back until the match is over, while
 * tips ask MayInterrupt() at once and are lost if it says no.
 */
#include "client/network_messages.h"

#include "client/after_match.h"
#include "core/app.h"
#include "core/automatic_action.h"
#include "data/player_datas.h"
#include "data/user_datas.h"
#include "login/login_helper.h"
#include "net/network_system.h"
#include "ui/panels/messages.h"

NetworkMessages::NetworkMessages() {
    AfterMatch::OnMatchStart().Add(GetLife(), [this] {
        // A mask left open would cover the match. OpenReqMask() then asks for it again, now behind
        // the match.
        UINetReqMask::Close();
        OpenReqMask();
    });
}

bool NetworkMessages::MayInterrupt() {
    return !AfterMatch::IsPlaying();
}
void NetworkMessages::OpenReqMask() {
    AfterMatch::Do("mask", [] {
        const auto& network = App::Instance->networkSystem;
        // Read when the action runs, so a mask that is no longer needed by then stays closed.
        if (network && network->needCircleMask) UINetReqMask::Open();
    });
}
void NetworkMessages::CloseReqMask() {
    UINetReqMask::Close();
}
void NetworkMessages::ShowTip(const std::string& text) {
    if (MayInterrupt()) UITips::Show(text);
}
void NetworkMessages::CloseTip() {
    if (MayInterrupt()) UITips::Close();  // during a match, the open tip belongs to the match
}
void NetworkMessages::LogoutGameServer(const std::string& reason) {
    AfterMatch::Do("logout", [reason] {
        if (App::Instance->accountCode.empty()) return;  // the player has already logged out
        LoginHelper::LogoutGameServer();
        UITips::Show(reason);
    });
}
void NetworkMessages::OpenAnnouncement() {
    AfterMatch::Do("announcement", [] {
        const AutomaticAction action;
        LoginHelper::OpenAnnouncement();
    });
}
void NetworkMessages::LatestBulletin() {
    AfterMatch::Do("bulletin", [] { Datas().userData->LatestBulletin(); });
}
