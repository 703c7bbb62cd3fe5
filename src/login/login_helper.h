// Logs the player in and out. Before the first login, the player must accept the agreement; then
// the SDK, the crash reports and the analytics are started.
//
//   LoginHelper::LoginAPP();          // when the player presses start
//   LoginHelper::Logout();            // logs out of the account
//   LoginHelper::LogoutGameServer();  // leaves the game, but not the account
#pragma once

#include <string>

#include "core/settings/app_setting.h"

struct LoginHelper {
    static const AppSetting& GetAppSetting();
    // Returns the game's ID at the account service. Test and release servers use different IDs.
    static const std::string& TOVIKID();

    static void InitTovikAgreement();
    // Asks the player to accept the agreement. Then starts the SDK, the crash reports and the
    // analytics, or quits the game if the player declines. A player who has accepted the agreement
    // before is only asked again if `isForce` is true.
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

    // Logs out of the account and returns to the entry screen.
    static void Logout();
    // Disconnects from the game server and returns to the entry screen. The player stays logged in
    // to the account.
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
