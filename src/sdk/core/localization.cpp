#include "sdk/core/localization.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <boost/algorithm/string/trim.hpp>

#include "engine/files/files.h"
#include "sdk/core/logger.h"
#include "sdk/core/tovik_csv.h"

using engine::SystemLanguage;

namespace sdk {

SystemLanguage InternalLocalization::CurrentLanguage() const {
    if (current_) return *current_;
    const auto* info = ModuleRegister::Find<IRegisterNativePlatformInfo>();
    return info ? info->CurrentLanguage() : engine::SystemInfo::Language();
}

std::string InternalLocalization::CurrentLanguageCode() const {
    switch (CurrentLanguage()) {
        case SystemLanguage::Chinese:
        case SystemLanguage::ChineseSimplified:
            return "zh";
        case SystemLanguage::ChineseTraditional:
            return "zh-hant";
        default:
            return "en";
    }
}

void InternalLocalization::SetLanguage(SystemLanguage language) {
    if (language == CurrentLanguage()) return;
    current_ = language;
    OnLanguageChange.Call(language);
}

std::string InternalLocalization::GetLocalizedString(const std::string& identifier) const {
    if (identifier.empty()) return {};
    const auto found = localizedStrings_.find(identifier + "#" + CurrentLanguageCode());
    return found == localizedStrings_.end() ? identifier : found->second;
}

void InternalLocalization::LoadStringsFromResources(const std::string& fileName) {
    if (fileName.empty()) return;
    // All paths in the package are lower-case.
    const std::string name =
        boost::algorithm::to_lower_copy(fileName.substr(0, fileName.rfind('.')));
    const engine::Result<std::string> text =
        engine::ReadFile(engine::GetFolders().package + "/tsdk/localization/" + name + ".csv");
    if (!text)
        return Logger::Core().Warning(
            "本地化文件不存在，请检查语言文件 {} 是否存在于 Resources/TSDK/Localization 目录下",
            fileName);
    std::vector<std::vector<std::string>> rows = TovikCSV::LoadText(*text, ',');
    if (rows.size() < 2)
        return Logger::Core().Warning("本地化文件 {} 解析失败，请检查文件格式", fileName);
    std::vector<std::string>& header = rows.front();
    for (std::string& cell : header) {
        boost::algorithm::trim(cell);
        boost::algorithm::to_lower(cell);
    }
    if (header.size() < 2)
        return Logger::Core().Warning("本地化文件 {} 解析失败，列数必须大于 1", fileName);
    const std::size_t identifiers = std::ranges::find(header, "identifier") - header.begin();
    if (identifiers == header.size())
        return Logger::Core().Warning("本地化文件 {} 解析失败，缺少 Identifier 列", fileName);
    for (std::size_t i = 1; i < rows.size(); ++i) {
        std::string identifier;
        for (std::size_t column = 0; column < rows[i].size(); ++column) {
            if (column >= header.size())
                return Logger::Core().Error("本地化文件 {} 解析失败，第 {} 行的列数过多", fileName,
                                            i + 1);
            if (column == identifiers)
                identifier = rows[i][column];
            else
                localizedStrings_[identifier + "#" + header[column]] = rows[i][column];
        }
    }
}

void TovikLocalization::SetLanguage(SystemLanguage language) {
    if (auto* localization = ModuleRegister::Find<IRegisterLocalization>())
        localization->SetLanguage(language);
}

}  // namespace sdk
