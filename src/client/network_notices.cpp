#include "client/network_notices.h"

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
void NetworkNotices::OpenAnnouncement() {
    UIAnnounce::Open();
}
