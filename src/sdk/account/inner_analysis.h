// Reports how the SDK's own pages are used: pages shown, buttons clicked and their results. Reports
// never contain passwords, codes or tokens.
#pragma once

#include <cstdint>
#include <string>

namespace sdk {

struct LoginLimitStatus;

class InnerAnalysis {
  public:
    static void Initialize();

    static void ReportPageShow(const std::string& pageName);
    // A pending click is saved until ReportButtonClickResClear() reports it with its result.
    static void ReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                  const std::string& postData, bool isPending);
    static void SaveReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                      const std::string& postData);
    static void ReportButtonClickRes(const std::string& pageName, const std::string& buttonName,
                                     const std::string& postData, std::int32_t resCode,
                                     const std::string& resMassage);
    static void ReportButtonClickResClear(std::int32_t resCode, const std::string& resMassage);
    // Reports the result of the check after a login for the pending click, without the token.
    static void ReportLimitStatus(const LoginLimitStatus& status);
};

}  // namespace sdk
