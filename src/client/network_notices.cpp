#include "client/network_notices.h"

#include "data/player_datas.h"
#include "data/user_datas.h"
#include "login/login_helper.h"
#include "ui/panels/lobby.h"

void NetworkNotices::OpenReqMask() {
    UINetReqMask::Open();
}
void NetworkNotices::CloseReqMask() {
    UINetReqMask::Close();
}
void NetworkNotices::ShowTip(const std::string& text) {
    UITips::Show(text);
}
void NetworkNotices::CloseTip() {
    UITips::Close();
}
void NetworkNotices::LogoutGameServer() {
    LoginHelper::LogoutGameServer();
}
void NetworkNotices::OpenAnnouncement() {
    LoginHelper::OpenAnnouncement();
}
void NetworkNotices::LatestBulletin() {
    PlayerDatas::GetInstance().userData->LatestBulletin();
}
