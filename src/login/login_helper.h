// What the game does with the maker's platform around a login, in this order: the agreement, then
// the SDK, crash reports and analytics, then the login itself; and the ways back out of it.
//
//   LoginHelper::LoginAPP();          // a player presses start
//   LoginHelper::Logout();            // he leaves his account
//   LoginHelper::LogoutGameServer();  // he enters the game anew, with the same account
#pragma once

#include <string>

#include "core/settings/app_setting.h"

struct LoginHelper {
    static const AppSetting& GetAppSetting();
    // The game's id at the maker's platform, by the environment in which it runs.
    static const std::string& TOVIKID();

    static void InitTovikAgreement();
    // Whoever has not accepted it is asked now; whoever does not want to, leaves. Once it is
    // accepted, everything begins that may send something about the player. Forced, he is asked in
    // any case.
    static void OpenAgreeProtocolView(bool isForce);
    static bool IsAgreeProtocol();
    static void InitTovikSDK();
    static void InitCrashReport();
    static void SetCrashReportUser(const std::string& device_id, const std::string& player_id,
                                   const std::string& open_id);

    // The device remembers whether an account is logged in.
    static bool IsLoginState();
    static void SetLoginState(bool isLoggedIn);
    static bool IsMiniGamePrivacyAgreementAgreed();
    static void SetMiniGamePrivacyAgreementAgreed(bool isAgreed);

    static void LoginAPP();
    static void LoginMiniGame();

    // Both end whatever runs and lead back to the entry screen, from wherever they are called.
    static void Logout();
    static void LogoutGameServer();

    // The player's own page with the maker.
    static void OpenUserCenter();
    static void OpenCustomerUI();
    // The latest one, if there is any.
    static void OpenAnnouncement();

    // In the browser.
    static void OpenPrivacyPolicyUrl();
    static void OpenTermsOfUseUrl();
    static void OpenChildProtocolUrl();
    static void OpenBeiAn();
};
