// What the SDK measures of its own pages: which one was shown, which button was pressed, and what
// came of it. Never a password, a code or a token.
#pragma once

#include <cstdint>
#include <string>

namespace sdk {

struct LoginLimitStatus;

class InnerAnalysis {
  public:
    static void Initialize();

    static void ReportPageShow(const std::string& pageName);
    // What comes of a pending click is reported by whoever learns it, with
    // ReportButtonClickResClear.
    static void ReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                  const std::string& postData, bool isPending);
    static void SaveReportButtonClick(const std::string& pageName, const std::string& buttonName,
                                      const std::string& postData);
    static void ReportButtonClickRes(const std::string& pageName, const std::string& buttonName,
                                     const std::string& postData, std::int32_t resCode,
                                     const std::string& resMassage);
    static void ReportButtonClickResClear(std::int32_t resCode, const std::string& resMassage);
    // The result of a pending click that led as far as this; its token stays out.
    static void ReportLimitStatus(const LoginLimitStatus& status);
};

}  // namespace sdk
