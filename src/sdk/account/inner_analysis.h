// Reports how players use the SDK's pages: which pages were shown, which buttons were clicked, and
// the result of the request that a click has started. Reports must not contain passwords, codes or
// tokens.
#pragma once

#include <cstdint>
#include <string>

namespace sdk {

struct LoginLimitStatus;

class InnerAnalysis {
  public:
    static void Initialize();

    static void ReportPageShow(const std::string& pageName);
    // Reports a click. If it is pending (its request has no result yet), also saves it for
    // ReportButtonClickResClear().
    static void ReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                  const std::string& postData, bool isPending);
    // Saves a click without reporting it.
    static void SaveReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                      const std::string& postData);
    // Reports a click together with its result.
    static void ReportButtonClickRes(const std::string& pageName, const std::string& buttonName,
                                     const std::string& postData, std::int32_t resCode,
                                     const std::string& resMassage);
    // Reports the saved click together with its result.
    static void ReportButtonClickResClear(std::int32_t resCode, const std::string& resMassage);
    // Reports the saved click together with the account service's decision whether the account may
    // play, but without the player's token.
    static void ReportLimitStatus(const LoginLimitStatus& status);
};

}  // namespace sdk
