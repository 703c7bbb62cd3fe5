// Logs the player in and out. The order is: the agreement, then the SDK, crash reports and
// analytics, then the login itself.
//
//   LoginHelper::LoginAPP();          // when the player presses start
//   LoginHelper::Logout();            // leaves the account
//   LoginHelper::LogoutGameServer();  // enters the game again with the same account
#pragma once

#include <string>

#include "core/settings/app_setting.h"

struct LoginHelper {
    static const AppSetting& GetAppSetting();
    // Returns the game's id at the account service, which depends on the environment.
    static const std::string& TOVIKID();

    static void InitTovikAgreement();
    // Asks the player to accept the agreement, unless they have done so before and isForce is
    // false. If they refuse, the game quits. Otherwise this starts all services that may send data
    // about the player.
    static void OpenAgreeProtocolView(bool isForce);
    static bool IsAgreeProtocol();
    static void InitTovikSDK();
    static void InitCrashReport();
    static void SetCrashReportUser(const std::string& device_id, const std::string& player_id,
                                   const std::string& open_id);

    // Return and set whether an account is logged in. This is saved on the device.
    static bool IsLoginState();
    static void SetLoginState(bool isLoggedIn);
    static bool IsMiniGamePrivacyAgreementAgreed();
    static void SetMiniGamePrivacyAgreementAgreed(bool isAgreed);

    static void LoginAPP();
    static void LoginMiniGame();

    // End the current game and return to the entry screen. Can be called from anywhere.
    static void Logout();
    static void LogoutGameServer();

    // Opens the page where players manage their account.
    static void OpenUserCenter();
    static void OpenCustomerUI();
    // Opens the latest announcement, if there is one.
    static void OpenAnnouncement();

    // Open a page in the browser.
    static void OpenPrivacyPolicyUrl();
    static void OpenTermsOfUseUrl();
    static void OpenChildProtocolUrl();
    static void OpenBeiAn();
};
