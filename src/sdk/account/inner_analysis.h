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
    // Reports a click. If it has started a request, `isPending` is true: the click is also saved,
    // so that ReportButtonClickResClear() can report it again with the result of the request.
    static void ReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                  const std::string& postData, bool isPending);
    // Saves a click without reporting it. ReportButtonClickResClear() reports it later.
    static void SaveReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                      const std::string& postData);
    // Reports a click together with its result.
    static void ReportButtonClickRes(const std::string& pageName, const std::string& buttonName,
                                     const std::string& postData, std::int32_t resCode,
                                     const std::string& resMassage);
    // Reports the click that was saved last, together with its result.
    static void ReportButtonClickResClear(std::int32_t resCode, const std::string& resMassage);
    // Reports the click that was saved last, together with the account service's decision whether
    // the account may play. Removes the player's token from the report.
    static void ReportLimitStatus(const LoginLimitStatus& status);
};

}  // namespace sdk
